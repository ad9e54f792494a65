/*
 * Checks the timers that write the time left into a text or a gauge, call back at a reserved time,
 * or let the faces of a tag take turns. The tests give them a Face, which keeps what it was last
 * told, and move time with Pass, which sets the held clock and then runs two short frames. The tag
 * is the exception: its turns follow the time of the frames, so its test runs those itself.
 */
#include "BuildScene.h"
#include "blackboard/Boards.h"
#include "core/text/StringTableUtils.h"
#include "engine/motion/animator/Animator.h"
#include "engine/text/Date.h"
#include "ui/context/ContextProperties.h"
#include "views/timers/EventTagController.h"
#include "views/timers/RemainingTimerController.h"
#include "views/timers/RemainingTimerGaugeController.h"
#include "views/timers/SimpleReserveTimer.h"

using namespace Korvane;
using TimeUtils::ONE_DAY_MS;
using TimeUtils::ONE_HOUR_MS;

namespace Test {

// Stands in for both a label and a gauge. The fixture adds one directly, while the last test has
// two made by type name from JSON.
class Face : public ContextElement, public IContextText, public IContextFloatProperty {
    OBJECT(Face)

    void SetText(const std::string& value) override { text = value; }
    std::string GetText() const override { return text; }
    void SetFloatProperty(float value) override { number = value; }
    float GetFloatProperty() const override { return number; }

private:
    std::string text;
    // No share of time is negative, so -1 tells that no timer has written here.
    float number = -1;
};
DESCRIBE(Face, ContextElement)

struct TimersTest : testing::Test {
    TimersTest() {
        SceneObject::Create("Strings").Add<StringTable>([&](StringTable& table) {
            table.globalBlackboard = &SceneObject::Create("Global").Add<BlackboardHolder>();
        });
        // The numbers in braces choose from the parts of the time: 4 gives the hours, 2 the
        // minutes and 3 the seconds, while 0 gives the days.
        StringTableUtils::UpdateString(StringTableType::Global, {{"TIME", "{4}:{2}:{3}"},
                                                                 {"OUT", "in {0}"},
                                                                 {"SOON", "only {0}"},
                                                                 {"TIME_FORMAT_COMMON_TIME_LEFT", "{0} days"}});
    }
    // The clock jumps by the whole amount, but the frames last only 0.34 seconds together. A timer
    // that added up frame times would not end here.
    void Pass(int64_t milliseconds) {
        now += milliseconds;
        clock.Set(now);
        boards.world.Frame(0.33);
        boards.world.Frame(0.01);
    }

    Boards boards;
    // Must stand before the clock, which is initialised from it.
    int64_t now = 1'800'000'000'000;
    HeldClock clock{now};
    int ends = 0;
    Face& face = SceneObject::Create("Face").Add<Face>();
};

}

using namespace Test;

TEST_F(TimersTest, ATextCountsDown) {
    auto& timer = SceneObject::Create("Timer").Add<RemainingTimerController>();
    timer.Init({.textElement = &face,
                .timeFormatKey = "TIME",
                .outputFormatKey = "OUT",
                .warningFormatKey = "SOON",
                .useCommonTimer = true,
                .callback = [&] { ++ends; }});
    timer.sceneObject->SetActive(false);
    // The second time is when the warning begins. While the object is inactive nothing is written;
    // the text appears on waking, before any frame.
    timer.StartTimer(now + ONE_DAY_MS, now + 1000);
    EXPECT_EQ(face.GetText(), "");
    timer.sceneObject->SetActive(true);
    // A full day or more is told by the common format in days, anything shorter by the format
    // given to Init.
    EXPECT_EQ(face.GetText(), "in 1 days");
    Pass(1000);
    // Exactly at the warning time the usual format still holds; a second later the warning takes
    // over.
    EXPECT_EQ(face.GetText(), "in 23:59:59");
    Pass(1000);
    EXPECT_EQ(face.GetText(), "only 23:59:58");
    Pass(ONE_DAY_MS - 2000);
    // At the end the bare time stands there, without the words of either format around it.
    EXPECT_EQ(face.GetText(), "0:0:0");
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(timer.IsStarted());
    timer.StartTimer(now + 1000);
    // Stopping is not ending: the callback must stay silent even after the time has passed.
    timer.StopTimer();
    Pass(2000);
    EXPECT_EQ(ends, 1);
}

TEST_F(TimersTest, AGaugeFills) {
    auto& timer = SceneObject::Create("Timer").Add<RemainingTimerGaugeController>();
    timer.Init({.gaugeElement = &face, .isInvertGauge = true, .callback = [&] { ++ends; }});
    // Start and end are the same, so there is no length to divide by. The gauge is left alone and
    // the callback comes at once.
    timer.StartTimer(now, now);
    EXPECT_EQ(face.GetFloatProperty(), -1) << "there is nothing to show";
    EXPECT_EQ(ends, 1);
    timer.StartTimer(now - 1000, now + 3000);
    // Of 4000 milliseconds 1000 have passed; inverted, the gauge shows the share that is left,
    // 3000 / 4000.
    EXPECT_EQ(face.GetFloatProperty(), 0.75f);
    Pass(5000);
    EXPECT_EQ(face.GetFloatProperty(), 0);
    // Another update after the end must not call back again.
    Pass(0);
    EXPECT_EQ(ends, 2);
}

TEST_F(TimersTest, AReservationIsCalledOnce) {
    auto& timer = SceneObject::Create("Timer").Add<SimpleReserveTimer>();
    const auto reserve = [&](int64_t after) { timer.SetReserveCallback(now + after, [&] { ++ends; }); };
    // A time that isn't in the future makes no reservation and calls nothing, as the count of 0
    // below confirms.
    reserve(0);
    EXPECT_FALSE(timer.ExistReserve());
    reserve(1000);
    Pass(500);
    EXPECT_EQ(ends, 0);
    Pass(500);
    Pass(500);
    EXPECT_EQ(ends, 1);
    reserve(1000);
    // Switching off drops a reservation for good. One made while the object is inactive, as
    // further below, survives the waking.
    timer.sceneObject->SetActive(false);
    timer.sceneObject->SetActive(true);
    Pass(2000);
    EXPECT_EQ(ends, 1) << "it was switched off";
    timer.sceneObject->SetActive(false);
    reserve(1000);
    timer.sceneObject->SetActive(true);
    Pass(2000);
    EXPECT_EQ(ends, 2);
}

TEST_F(TimersTest, TheFacesOfATagTakeTurns) {
    SceneObject& object = Build(R"({"name": "Tag", "components": [{"type": "RedoDoror.ContextCompositor"},
        {"type": "Korvane.EventTagController"}], "children": [
        {"name": "Text", "components": [{"type": "Test.Face"}]},
        {"name": "Remaining Timer", "components": [{"type": "RedoDoror.ContextCompositor"},
                                                   {"type": "BlackboardHolder"}],
         "children": [{"name": "Text", "components": [{"type": "Test.Face"}]}]}]})");
    auto& tag = *object.Get<EventTagController>();
    const SceneObject &text = *object.Find("Text"), &time = *object.Find("Remaining Timer/Text");
    tag.Initialize({.timer = {.targetTimestamp = now + 3 * ONE_HOUR_MS}, .defaultText = "Sale"});
    EXPECT_EQ(text.Get<Face>()->GetText(), "Sale");
    // The end is handed on through the blackboard of the child, not by a call to a timer.
    EXPECT_EQ(BlackboardUtils::FindValue<int64_t>(Blackboard::Of(*object.Find("Remaining Timer")), "targetTimestamp"),
              now + 3 * ONE_HOUR_MS);
    // With a single text and no list there are no turns to take, so both show.
    EXPECT_TRUE(text.IsActive() && time.IsActive());

    tag.Initialize({.textList = {"One", "Two"}, .changeDelay = 1, .changeSpd = 0.4f});
    const auto shown = [&](double seconds) {
        // The small margin keeps rounding in the subtraction from adding a frame.
        for (; seconds > 0.001; seconds -= 0.05) boards.world.Frame(0.05);
        // While taking turns exactly one of the two objects is active.
        EXPECT_NE(text.IsActive(), time.IsActive());
        return time.IsActive() ? "time" : text.Get<Face>()->GetText();
    };
    // A face stands for 1 second and the change takes 0.4. At 0.5 seconds the first stands still,
    // at 1.1 it has begun to shrink, at 1.7 the second has its full size, and at 3.1 the time has
    // its turn.
    EXPECT_EQ(shown(0.5), "One");
    EXPECT_EQ(shown(0.6), "One");
    EXPECT_LT(text.transform.scale.x, 1);
    EXPECT_EQ(shown(0.6), "Two");
    EXPECT_EQ(text.transform.scale.x, 1);
    EXPECT_EQ(shown(1.4), "time");
    object.SetActive(false);
    object.SetActive(true);
    // Waking starts the round from the first text rather than going on with the time.
    EXPECT_EQ(shown(0.1), "One");
}
