/*
 * Checks that GetRandomGameID picks among playable games, with a board that AddGame fills through
 * the message serializer and a seeded generator that makes the draws repeatable.
 */
#include "state/GameQueries.h"

#include "engine/base/Random.h"
#include "slot/SlotWorld.h"
#include "wire/copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

using namespace Korvane;
using ClientModels::SlotFlagStatusType;

namespace {

struct GameQueriesTest : SlotWorld {
    template <class T>
    void Add(const char* list, const T& message) {
        Blackboard* const element = BlackboardUtils::CreateBlackboard("element");
        ClientAPI2Blackboard::Serialize(element, message);
        BlackboardUtils::AddToBlackboardList(MainBlackboard::Get(), list, element);
    }
    // A game needs an entry in both lists, the level in gameInfoList and the status in slotList.
    void AddGame(int id, int minLevel, SlotFlagStatusType status = SlotFlagStatusType::NONE) {
        ClientModels::GameInfo game;
        game.gameId = id;
        game.minLevel = minLevel;
        Add("gameInfoList", game);
        ClientModels::Slot slot;
        slot.gameId = id;
        // The flags are optional and must exist before their status is set.
        slot.flags = ClientModels::SlotFlags();
        slot.flags->status = status;
        Add("slotList", slot);
    }
};

}

TEST_F(GameQueriesTest, ARandomGameIsOneThatThePlayerCanPlay) {
    using BlackboardQueryUtils::GetRandomGameID;
    EXPECT_EQ(GetRandomGameID(0, 99, 0), -1);
    AddGame(10, 1);
    AddGame(11, 5);
    AddGame(12, 6);
    AddGame(13, 1, SlotFlagStatusType::COMING_SOON);
    AddGame(14, 1);
    Random::Seed(3);
    std::map<int, int> counts;
    // 12 needs level 6, 13 is coming soon and 14 is the game passed in, which leaves 10 and 11.
    // 300 draws give about 150 for each with a standard deviation near 9, so 40 is a wide margin.
    for (int i = 0; i < 300; ++i) ++counts[GetRandomGameID(14, 5, 0)];
    EXPECT_EQ(counts.size(), 2u);
    EXPECT_NEAR(counts[10], 150, 40);
    EXPECT_NEAR(counts[11], 150, 40);
}
