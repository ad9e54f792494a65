#include "local/features/Events.h"
#include "tours/Tour.h"
#include "wire/messages/Event.h"

namespace Korvane {

using namespace ClientModels;

class ChallengesTour : public Tour {
protected:
    // The missions of a challenge that runs, all of them to spin so often.
    void AskForSpins(const std::string& challenge, std::initializer_list<int64_t> counts) {
        Prepare([&](Local::Call& call) {
            auto& missions = call.player.Kept<ChallengeInfoV1>("challenges/" + challenge).missionList;
            missions = {};
            for (const int64_t count : counts)
                missions.push_back({.missionType = ChallengeMissionType::SPIN_ANY, .completeCount = count});
        });
    }
};

TEST_F(ChallengesTour, MissionsAreDoneInPlayAndClaimedInThePopup) {
    Start();
    AskForSpins("DAILY", {1, 2, 2, 9});
    Tap("Button Lobby Challenge");
    WaitForText("Spin the reels");
    Stop("daily");
    Tap("Mission 1/Button Play");
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");
    Stop("machine");
    Spin();
    WaitForText("MISSION DONE");
    Stop("banner");
    Spin();
    WaitFor("In Game Challenge Complete");
    Stop("complete");
    Tap("In Game Challenge Complete/Button Claim");
    WaitFor("Popup Reward Challenge");
    Stop("reward");
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
    Tap("Button Collect");
    WaitUntilGone("Popup Reward Challenge");
    Stop("next");
    Tap("Tab Daily");
    WaitForText("The next one begins in");
    Stop("claimed");
    Back();
    Spin();
    EXPECT_EQ(Get<int64_t>("/me/credit"), Me().credit);
}

}
