/*
 * Checks small parts of views one at a time: gauges, rolling numbers, countdowns, buttons, a pool
 * of objects and the blur of the painter. Most tests add a component to one object in a world of
 * their own, start it and run frames with Pass, while callbacks write what they hear into local
 * variables to be compared. The test of the blur needs no world and reads pixels back from a
 * texture.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "TestFolders.h"
#include "app/objects/MetaObjectUtils.h"
#include "engine/draw/Quads.h"
#include "engine/draw/paint/TexturePainter.h"
#include "engine/object/World.h"
#include "events/EventBehaviour.h"
#include "spare/views/MetaObjectPooler.h"
#include "views/effects/DeferredSetters.h"
#include "views/effects/MetaIncreaseNumber.h"
#include "views/effects/ProgressEffect.h"
#include "views/metagames/CommonMetaGamePlayButton.h"
#include "views/popups/InformationPage.h"
#include "views/timers/CloseButtonTimer.h"

using namespace Korvane;

namespace Test {

struct ViewPartsTest : testing::Test {
    // The margin keeps the rounding of the summed steps from adding one frame too many.
    void Pass(double seconds, double step = 0.05) {
        for (double passed = 0; passed < seconds - 1e-6; passed += step) world.Frame(step);
    }

    // Must stand before the object, which is created in it.
    World world;
    SceneObject& object = SceneObject::Create("Widget");
};

}

using namespace Test;

TEST_F(ViewPartsTest, AGaugeIsFullOnceForEachLapEvenInALongFrame) {
    // The second step is more than half of the effect's time, so a frame jumps far and could skip
    // the moment when a lap is full.
    for (const double step : {0.05, 0.3}) {
        std::vector<int> laps;
        float way = 0;
        const Routine effect =
            MetaContextElementUtils::IncreaseProgressEffect({.fromDelta = 0.5f,
                                                             .toDelta = 0.25f,
                                                             .overflow = 5,
                                                             .increaseEffectTime = 0.5f,
                                                             .resetCallback = [&](int lap) { laps.push_back(lap); }},
                                                            [&](float value) { way = value; });
        effect.Start();
        Pass(6, step);
        EXPECT_FALSE(effect.IsRunning());
        EXPECT_EQ(laps, (std::vector{1, 2, 3, 4, 5}));
        // The callback receives the way covered, not the place: from 0.5 to 5 laps and 0.25 is
        // 4.75.
        EXPECT_EQ(way, 4.75f);
    }
}

TEST_F(ViewPartsTest, APageOfInformationReadsNumbersFromTextsToo) {
    auto& page = object.Add<InformationDataBase>();
    // Nothing has been set yet, and an index without a value gives 0 or, for a text as below, an
    // empty one.
    EXPECT_EQ(page.GetInformationData<int>(0), 0);
    page.SetInformationData({"250", 2.5f, "Ada"});
    EXPECT_EQ(page.GetInformationData<int64_t>(0), 250);
    // The fraction is dropped, so 2.5 gives 2.
    EXPECT_EQ(page.GetInformationData<int>(1), 2);
    EXPECT_EQ(page.GetInformationData<std::string>(2), "Ada");
    EXPECT_EQ(page.GetInformationData<std::string>(3), "");
}

TEST_F(ViewPartsTest, ARollingNumberGoesOnFromWhereItIsUnlessTheGoalFalls) {
    auto& number = object.Add<MetaIncreaseNumber>();
    int64_t shown = 0;
    const auto roll = [&](int64_t from, int64_t to, double multiplier = 1, bool isForce = false) {
        number.Reset({}, {.from = from,
                          .to = to,
                          .seconds = 1,
                          .multiplier = multiplier,
                          .isForce = isForce,
                          .formatCallback = [&](int64_t credit) { shown = credit; }});
    };
    roll(100, 200);
    Pass(0.5);
    EXPECT_EQ(shown, 150);
    // The goal rises from 200 to 300, so the number stays at 150 and its new start of 0 is
    // ignored.
    roll(0, 300);
    EXPECT_EQ(shown, 150);
    // The goal falls from 300 to 120, so it begins again from the given 20.
    roll(20, 120);
    EXPECT_EQ(shown, 20);
    Pass(2);
    // The goal falls from 120 to 0, but with force the number holds where it is, and the
    // multiplier shows it as 120 * 2 = 240.
    roll(0, 0, 2, true);
    EXPECT_EQ(shown, 240);
    EXPECT_EQ(MetaIncreaseNumber::GetMultipliedCredit(2.5, 1), 2);

    roll(0, 500);
    Pass(0.5);
    // Jumps to the goals of what still rolls and tells whether there was anything to end.
    EXPECT_TRUE(MetaIncreaseNumber::EndAll(object));
    EXPECT_EQ(shown, 500);
    EXPECT_FALSE(MetaIncreaseNumber::EndAll(object)) << "all has been told";
}

TEST_F(ViewPartsTest, AValueWaitsUntilItsAnimatorIsActive) {
    const TestFolders folders;
    AddBundle("lamps", {{"Lamp.object.json", R"({"name": "Lamp", "active": false,
        "ContextAnimator": {"animator": ".", "propertyName": "On"},
        "Animator": {"graph": {"parameters": {"On": false}, "states": {"Idle": 0}}}})"}});
    SceneObject& lamp = *MetaObjectUtils::MakePrefab("lamps", "Lamp", &object);
    // An inactive animator can't take the value yet. It has to be kept through the frames that
    // follow and set after the waking.
    MetaContextElementUtils::SetPropertySafty(Element::Of(&lamp), true);
    Pass(0.2);
    lamp.SetActive(true);
    Pass(0.05);
    EXPECT_TRUE(Element::Of(&lamp).GetBool());
}

TEST_F(ViewPartsTest, ACloseButtonComesWhenItsSecondsAreCountedDown) {
    auto& timer = object.Add<CloseButtonTimer>();
    std::string counted;
    // Begins as true so that the false checked below must have come from the timer.
    bool hasButton = true;
    // The same text may be told many times in a second, so repeats are dropped and the digits
    // alone remain.
    timer.onChangeValue.listeners.Add([&](std::string text) { counted += counted.ends_with(text) ? "" : text; });
    timer.onButtonState.listeners.Add([&](bool shows) { hasButton = shows; });
    // A second before the start must not count, or the digits would not be 321.
    Pass(1);
    timer.StartTimer(3);
    Pass(2.9);
    EXPECT_FALSE(hasButton);
    Pass(0.2);
    EXPECT_TRUE(hasButton);
    EXPECT_EQ(counted, "321");
}

TEST_F(ViewPartsTest, APlayButtonPlaysOnceForATapAndOnAndOnWhenHeld) {
    auto& button = object.Add<CommonMetaGamePlayButton>();
    int plays = 0;
    object.Add<EventBehaviour>().Register("OnPlay", Callback<void()>([&] { ++plays; }));
    button.Init(&object, "OnPlay");
    const CapturedLog withoutSounds;
    // The plays add up over the three presses. A tap plays once, a long hold plays and turns on
    // auto play, and the next press turns that off without playing.
    for (const auto& [held, playsThen, isAuto] :
         {std::tuple(0.3, 1, false), std::tuple(1.0, 2, true), std::tuple(1.0, 2, false)}) {
        PointerEvent event;
        button.OnPress(event);
        Pass(held);
        button.OnRelease(event);
        EXPECT_EQ(plays, playsThen);
        EXPECT_EQ(button.IsAutoPlay(), isAuto);
    }
}

TEST_F(ViewPartsTest, APoolMakesOnlyWhatItLacks) {
    MetaObjectPooler pool(&object);
    pool.AddInstance(3, false);
    const auto first = pool.GetInstance(2);
    EXPECT_EQ(pool.InstanceCount(), 3);
    // One of the three is still free, so four are made: 2 + 5 = 7 in use.
    EXPECT_EQ(pool.GetInstance(5).size(), 5u);
    EXPECT_EQ(pool.ActivedCount(), 7);
    // Releasing the same one twice must count once, or it could be handed out to two users.
    for (int i = 0; i < 2; ++i) first[0]->Get<MetaObjectController>()->ReleaseInstance();
    EXPECT_FALSE(first[0]->IsActive());
    Destroy(*first[1]);
    Pass(0.05);
    // Of the 7 one was released and one destroyed. The pool notices the destroyed one without
    // being told.
    EXPECT_EQ(std::pair(pool.ActivedCount(), pool.InactivedCount()), std::pair(5, 1));
    EXPECT_EQ(pool.GetInstance(), first[0]);
}

TEST(BlurTest, WhatIsDrawnBeforeIsSoftAndWhatComesAfterIsSharp) {
    Texture frame(128, 64);
    TexturePainter painter;
    const auto fill = [&](float left, float right, Color color) {
        Quads(painter).Add(nullptr, {Vector2{left, 0}, {right, 0}, {right, 64}, {left, 64}}, {}, color);
    };
    painter.Begin(frame);
    fill(0, 128, {0, 0, 0, 1});
    fill(0, 64, {1, 1, 1, 1});
    painter.Blur(8);
    fill(120, 128, {1, 0, 0, 1});
    painter.Finish();
    // Takes the middle row, away from the upper and lower edges. Red alone is enough, as it is 1
    // in white and in red and 0 in black.
    const auto redAt = [&](int x) { return ToColor(frame.GetPixels()[32 * 128 + x]).r; };
    // The blur must not darken the border of the frame, where there is nothing beyond to mix in.
    EXPECT_EQ(redAt(0), 1);
    EXPECT_NEAR(redAt(64), 0.5, 0.1);
    EXPECT_GT(redAt(68), 0.05);
    // The edge at 120 was drawn after the blur, so it goes from 0 to 1 between two neighbouring
    // pixels.
    EXPECT_EQ(redAt(119), 0);
    EXPECT_EQ(redAt(120), 1);
}
