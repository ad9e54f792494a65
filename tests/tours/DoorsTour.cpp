#include <fstream>

#include "engine/files/Files.h"
#include "engine/ui/canvas/Canvas.h"
#include "events/EventSender.h"
#include "local/features/Levels.h"
#include "tours/Tour.h"

namespace Korvane {

// What opens with the player's level, by the numbers that players get.
struct DoorsTour : Tour {
    DoorsTour() {
        for (const char* const file : {"doors", "levels", "bets", "early_access"}) {
            Amend(file, "null");
            Amend(file, ReadText(InProject(fmt::format("content/server/{}.json", file))));
        }
    }
    static std::string ReadText(const std::filesystem::path& path) {
        std::ostringstream text;
        text << std::ifstream(path).rdbuf();
        return text.str();
    }

    void Begin(int level) {
        Prepare([=](Local::Call& call) { Local::SetLevel(call, level); });
        Start();
    }
    void RiseByASpin() {
        Prepare([](Local::Call& call) { call.player.me.requiredExp = 1; });
        Enter("golden");
        Spin();
    }
    void PageToEarlyAccess() {
        for (Run(0.5); !Find("Slot Tag Green"); Run(0.5)) Tap("Button Next Page");
        Run(0.5);
    }
    void BeginWithOffers() {
        Amend("campaigns", R"({"isOn": true})");
        Begin(13);
        Prepare([](Local::Call& call) { call.player.Number("bucks/left") = 1000; });
    }
    void BuyMembership() {
        WaitForText("WHY WAIT?");
        Stop("offer");
        Tap("IAM Buy Button");
        WaitForText("with your bucks?");
        Tap("Button Yes");
        WaitUntilGone("IAM Buy Button");
    }
};

TEST_F(DoorsTour, ANewcomerSeesWhenTheOthersOpen) {
    Start();
    Stop("first machines");
    for (Run(0.5); !Find("Slot Lock Without Button") && !Find("Slot Lock"); Run(0.5)) Tap("Button Next Page");
    Stop("padlocks");
    Enter("golden");
    Stop("bar");
    Tap("In Game/Button Max");
    Run(0.5);
    EXPECT_EQ(Get("./totalBetCredit"), 4000);
    Stop("highest bet");
}

TEST_F(DoorsTour, ANewFeatureLeadsThere) {
    Begin(3);
    RiseByASpin();
    Leave();
    WaitForText("UNLOCKED!");
    Stop("unlocked");
    Tap("New Feature/Button Check");
    WaitFor("Popup Challenge");
    Stop("there");
}

TEST_F(DoorsTour, ANewLevelTellsWhatHasGrown) {
    Begin(11);
    RiseByASpin();
    WaitForText("LEVEL");
    Run(1);
    Stop("grown");
}

TEST_F(DoorsTour, TheNextMachinesAreOfferedToMembers) {
    BeginWithOffers();
    PageToEarlyAccess();
    Stop("tile");
    TapAt(Canvas::LocalToScreen(*Find("Slot Tag Green"), {}));
    BuyMembership();
    TapAt(Canvas::LocalToScreen(*Find("Slot Tag Green"), {}));
    WaitForText("Free spins left today: 40");
    Stop("member");
    Tap("Early Access Tile");
    WaitFor("In Game");
    const int64_t coins = Me().credit;
    NextRound(R"({"wins": false})");
    Spin();
    EXPECT_EQ(Me().credit, coins);
}

TEST_F(DoorsTour, WhoBecomesAMemberSeesThePadlocksGo) {
    BeginWithOffers();
    EventSender::SendGlobalEvent({"OnEnterEarlyAccess"});
    WaitFor("Early Access Tile/Lock");
    Tap("Early Access Tile");
    BuyMembership();
    WaitForText("Free spins left today: 40");
    EXPECT_FALSE(Find("Early Access Tile/Lock"));
    Stop("open");
}

}
