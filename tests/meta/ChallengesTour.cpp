#include "local/features/Events.h"
#include "tours/Tour.h"

namespace Korvane {

class ChallengesTour : public Tour {
protected:
    void SetUp() override {
        Amend("challenges", R"({"DAILY": {"missions": [[
            {"missionType": "SPIN_ANY", "info": {}, "completeCount": 2}]]}})");
    }
};

TEST_F(ChallengesTour, MissionsAreDoneInPlayAndClaimedInThePopup) {
    Start();
    Tap("Button Lobby Challenge");
    WaitForText("Spin the reels");
    Stop("daily");
    Tap("Tab Expert");
    Stop("expert");
    Tap("Tab Master");
    Stop("master");
    Tap("Tab Club");
    Stop("club");
    Back();
}

}
