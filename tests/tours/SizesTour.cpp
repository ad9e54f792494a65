/*
 * Resizes the window over and over, in the lobby, on its screens and in machines at play, and
 * checks that the layout settles. TakeSizes goes through some fixed sizes and then random ones,
 * calling ExpectRest after each, and ends at 1280 x 720 so that the taps that follow find a usual
 * window. While something is dragged or a turn is played, sizes change without that check.
 */
#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/ui/layout/Rectangle.h"
#include "events/Trigger.h"
#include "tours/Tour.h"

namespace Korvane {

// The player drags the edges of the window about, at any moment. Another --gtest_random_seed brings other sizes.
struct SizesTour : Tour {
    static constexpr int SIZES = 100;

    void TakeSize(int width, int height) {
        Screen::Current().width = width;
        Screen::Current().height = height;
        Frame();
    }
    void TakeAnySize() {
        const auto between = [this](double least, double most) {
            // Spreads the sizes evenly by ratio, so small windows come up as often as large ones.
            // The middle of 200 to 3840 is 200 * sqrt(19.2), about 876, where an even spread would
            // give 2020.
            return static_cast<int>(least * std::pow(most / least, std::uniform_real_distribution()(chance)));
        };
        TakeSize(between(200, 3840), between(200, 2160));
    }

    // While no time passes, there is soon nothing to be laid out anew.
    void ExpectRest() {
        constexpr int FRAMES = 5;
        const auto all = app->world.FindAll<Rectangle>();
        const std::vector<Ref<Rectangle>> rectangles(all.begin(), all.end());
        // Starts above 0 so that the loop runs at least once. Resizes of 12, 3 and 0 end it after
        // the third frame; if the fifth still has some, the check fails.
        int resized = 1;
        const Callback<void()> count = [&resized] { ++resized; };
        for (const auto& each : rectangles) each->onResized.Add(count);
        for (int frame = 0; frame < FRAMES && resized > 0; ++frame) {
            resized = 0;
            app->Frame(0);
        }
        for (const auto& each : rectangles)
            if (each) each->onResized.Remove(count);
        EXPECT_EQ(resized, 0) << "at " << Screen::Current().width << " x " << Screen::Current().height;
    }
    void TakeSizes(std::string_view place) {
        SCOPED_TRACE(place);
        for (const auto& [width, height] : {std::pair(450, 800), {883, 734}, {320, 240}, {200, 2000}, {3840, 2160}}) {
            TakeSize(width, height);
            ExpectRest();
        }
        // Stops at the first failure, so that the size reported isn't buried under a hundred more.
        for (int i = 0; i < SIZES && !HasFailure(); ++i) {
            TakeAnySize();
            ExpectRest();
        }
        TakeSize(1280, 720);
    }

    std::mt19937 chance{static_cast<unsigned>(GTEST_FLAG_GET(random_seed))};
};

TEST_F(SizesTour, TheLobbyAndItsScreensTakeAnySize) {
    Amend("vip_lounge", R"({"isOn": true})");
    Prepare([](Local::Call& call) { call.player.me.level = 30; });
    Start();
    TakeSizes("lobby");

    Input::Push({.kind = InputEvent::Kind::PointerDown, .place = {600, 300}});
    for (int i = 0; i < SIZES; ++i) {
        // Sweeps the pointer from 200 to 600 and back every 20 steps: i = 0 gives 200, i = 10
        // gives 600, i = 19 gives 240.
        Input::Push({.kind = InputEvent::Kind::PointerMove, .place = {600.f - 40 * std::abs(i % 20 - 10), 300}});
        TakeAnySize();
    }
    Input::Push({.kind = InputEvent::Kind::PointerUp, .place = {100, 300}});
    TakeSize(1280, 720);

    for (const auto& [button, screen] : {std::pair("Button Lobby Inbox", "Popup Manager/Inbox"),
                                         {"Button Lobby Challenge", "Popup Manager/Popup Challenge"},
                                         {"VIP Lounge Event Button", "VIP Lounge"}}) {
        Tap(button);
        WaitFor(screen);
        TakeSizes(screen);
        Back();
    }
}

TEST_F(SizesTour, MachinesTakeAnySizeWhileTheyPlay) {
    Start();
    for (const char* const machine : {"golden", "orbit", "medusa"}) {
        Enter(machine);
        TakeSizes(machine);
        NextRound(R"({"wins": true})");
        Tap("In Game/Button Spin");
        const EventTrigger ended(Find("In Game"), "OnContentEvent", "EndTurn");
        // Each check first takes another size, so the window changes throughout the turn until its
        // end is heard.
        WaitUntil("the end of the turn", [&] { return TakeAnySize(), PassTotal(), ended.IsTrigger(); }, 600);
        TakeSize(1280, 720);
        Leave();
    }
}

}
