#include "tours/Holes.h"
#include "tours/Tour.h"
#include "wire/messages/Session.h"

namespace Korvane {

// A server that never sends a part of its answers: that may show as nothing, but the player can go on.
struct GapsTour : Tour {
    GapsTour() { Tolerate(""); }

    void TurnTheDailyWheel() {
        Tap("Button Daily Spin");
        Tap("Button Auto Spin");
        WaitUntil("the wheel to rest", [&] { return TryTap("Daily Spin/Button Close"); });
        WaitUntilGone("Daily Spin");
    }
};

TEST_F(GapsTour, TheLoginLacksOneOfItsSettings) {
    for (const auto& part : ClientModels::Values::TABLE.fields) {
        if (part.kind != ClientModels::FieldKind::Message || part.isRepeated || part.name == "assetBundleInfo")
            continue;
        SCOPED_TRACE(part.name);
        const Holes hole("values/" + std::string(part.name));
        Start();
        EXPECT_EQ(hole.count, 1);
        TurnTheDailyWheel();
        Enter("golden");  // it sells its bonus
        Spin();
        Leave();
        Skip(Local::DAY);
    }
}

TEST_F(GapsTour, TheDailyBonusLacksItsWheel) {
    const Holes hole("dailyBonusResult/wheelBonus");
    Start();
    Skip(Local::DAY);
    Start();
    Tap("Daily Bonus/Button Spin");
    Tap("Daily Bonus/Button Collect");
    WaitUntilGone("Daily Bonus");
    EXPECT_EQ(hole.count, 1);
}

}
