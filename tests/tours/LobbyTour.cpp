#include <fmt/core.h>

#include "engine/object/SceneObject.h"
#include "local/features/Wallet.h"
#include "tours/Tour.h"

namespace Korvane {

struct LobbyTour : Tour {
    // One that is only there to be seen, with the default thumbnail.
    void AddMachine(int gameId, std::string_view slot = "{}", int minLevel = 1) {
        Amend(fmt::format("machines/{}", gameId),
              fmt::format(
                  R"({{"game": {{"gameId": {}, "gameTitle": "Default", "minLevel": {}}}, "slot": {}, "bets": [1]}})",
                  gameId, minLevel, slot));
    }
    void Tell(std::string_view message, std::string_view fields) {
        Amend("tour", fmt::format(R"({{"answers": {{"{}": {{{}}}}}}})", message, fields));
    }
};

TEST_F(LobbyTour, EntersAMachineByItsTile) {
    Start();
    Stop("lobby");
    Tap("Slot List/Slot Long/Anchor");
    WaitFor("Game Loading");
    EXPECT_EQ(Get<int>("/enterGameInfo/gameId"), 1);
    EXPECT_EQ(Get<std::string>("/enterGameInfo/fromType"), "featured");
}

}
