/*
 * Presses the back button under a held clock and checks which subscriber answers: the one with the
 * highest number, if enough time has passed and nothing forbids it.
 */
#include "app/input/BackButtonManager.h"
#include "blackboard/Boards.h"
#include "engine/app/Input.h"
#include "engine/object/SceneObject.h"
#include "engine/text/Date.h"
#include "engine/ui/Ui.h"
#include "gtest/gtest.h"

using namespace Korvane;

TEST(BackButtonTest, ClosesWhatIsOnTop) {
    Boards boards;
    Ui::Join(boards.world);
    HeldClock clock(1'800'000'000'000);
    auto& manager = SceneObject::Create("Back").Add<BackButtonManager>();
    std::string closed;
    const auto press = [&](int64_t later) {
        clock.Set(Now() + later);
        Input::Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        boards.world.Frame(0.02);
        return std::exchange(closed, "");
    };
    EXPECT_EQ(press(0), "");
    manager.SubscribeBackButton([&] { closed += "lobby"; }, 1);
    // The number 1 is already taken, so this one is not called; lobby answers later.
    manager.SubscribeBackButton([&] { closed += "other"; }, 1);
    manager.SubscribeBackButton([&] { closed += "popup", manager.UnSubscribeBackButton(2); }, 2);
    // The first press counted although nobody was subscribed. At 500 ms the next is refused
    // without starting the wait anew, so 1 ms more, 501 in all, is enough.
    EXPECT_EQ(press(500), "") << "too soon";
    EXPECT_EQ(press(1), "popup");
    EXPECT_EQ(press(501), "lobby");
    EXPECT_EQ(press(-1'000'000), "lobby") << "the clock was set back";

    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnDisableBackButton"});
    EXPECT_EQ(press(501), "");
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnEnableBackButton"});
    boards.main.SetValue("IsPlayingTutorial", true);
    EXPECT_EQ(press(501), "");
}
