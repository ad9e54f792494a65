/*
 * Lets credit views count on a text and checks what they show, how long they take and which events
 * they send. SpyText keeps each string it is given, and the fixture's listener collects event
 * names in heard. Time passes only through world.Frame, so a test decides exactly how far a count
 * has come.
 */
#include "SlotWorld.h"
#include "core/events/MessageDispatcher.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/content/ContentCountAnimator.h"
#include "slot/engine/content/ContentJackpotCredit.h"
#include "slot/engine/content/ContentTurnCredit.h"
#include "ui/context/controls/ContextTexts.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

// A text that keeps everything that it showed.
class SpyText : public ContextCompositor, public IContextText {
    OBJECT(SpyText)
    void SetText(const std::string& text) override { shown.push_back(text); }
    std::string GetText() const override { return shown.empty() ? "" : shown.back(); }

    std::vector<std::string> shown;
};
DESCRIBE(SpyText, ContextCompositor)

struct CreditViewsTest : SlotWorld {
    CreditViewsTest() {
        MessageDispatcher::Register("OnCreditEvent", listener);
        MessageDispatcher::Register("OnContentUIEvent", listener);
    }
    // The listener points into this fixture, so both registrations have to end with it.
    ~CreditViewsTest() override {
        MessageDispatcher::UnRegister("OnCreditEvent", listener);
        MessageDispatcher::UnRegister("OnContentUIEvent", listener);
    }
    int Heard(std::string_view name) const { return static_cast<int>(std::ranges::count(heard, name)); }

    std::vector<std::string> heard;
    MessageDispatcher::EventDelegate listener = [this](const EventData& event) { heard.push_back(event.name); };
    // Declared before the text, which is added to it during initialization.
    SceneObject& object = SceneObject::Create("Win");
    SpyText& text = object.Add<SpyText>();
};

}

TEST_F(CreditViewsTest, ACountTakesItsTimeAndEndsOnTheCredit) {
    // The duration follows from how many units the target is worth: one unit takes 0.5 seconds,
    // ten take 4, and a hundred or far more take 10. A unit of 0 must not break the division and
    // takes 10 as well.
    const struct {
        int64_t unit, target;
        double seconds;
    } cases[] = {
        {1'000'000, 500'000, 0.361}, {1'000'000, 1'000'000, 0.5}, {101'000, 1'000'000, 2.973}, {100'000, 1'000'000, 4},
        {50'000, 1'000'000, 7.889},  {10'000, 1'000'000, 10},     {0, 1'000'000, 10},          {1, 987'654'321'987, 10},
    };
    for (const double frame : {0.003, 0.0167, 0.25}) {
        for (const auto& [unit, target, seconds] : cases) {
            auto& credit = SceneObject::Create("Credit").Add<ContentTurnCredit>();
            heard.clear();
            credit.UpdateCredit(&text, unit, target);
            double time = 0;
            // Ends with the event. The bound of 20 seconds makes a count that never arrives fail
            // the time check below.
            for (; Heard("UpdatedTurnCredit") == 0 && time < 20; time += frame) world.Frame(frame);
            EXPECT_EQ(text.GetText(), FormatUtility::CommaNumberFormat(target));
            // Allows one frame and one percent: for 4 seconds in frames of 0.25, that is 0.29.
            EXPECT_NEAR(time, seconds, frame + seconds * 0.01) << unit << " " << frame;
            world.Frame(frame);
            // One more frame must not send the event again.
            EXPECT_EQ(heard.size(), 1u);
        }
    }
}

TEST_F(CreditViewsTest, ASlowCountStillGrowsEachFrame) {
    auto& counter = object.Add<ContentCountAnimator>();
    counter.countNumberFormat = CountFormat::NumberFormat;
    counter.UpdateCount(&text, 1, 4);
    for (int i = 0; i < 6; ++i) world.Frame(0.001);
    // The start is shown at once, then each tiny frame still adds one. Four frames reach the
    // target, and the other two show nothing.
    EXPECT_EQ(text.shown, (std::vector<std::string>{"0", "1", "2", "3", "4"}));
    EXPECT_EQ(heard, std::vector<std::string>{"OnFinishContentCountAnimator"});
    // The counter already stands at 4, so neither the same target nor a lower one moves it or
    // sends an event.
    counter.UpdateCount(&text, 1, 4);
    counter.UpdateCount(&text, 1, 2);
    world.Frame(1);
    EXPECT_EQ(text.GetText(), "4");
    counter.UpdateCount(&text, 1, 20'000);
    counter.countNumberFormat = CountFormat::SimpleNumberFormat;
    // Setting a number breaks off the count to 20,000, which therefore never reports its end.
    counter.SetCount(&text, 12'345);
    world.Frame(1);
    EXPECT_EQ(text.GetText(), "12.3K");
    EXPECT_EQ(heard.size(), 1u) << "only a count that arrives tells so";
}

TEST_F(CreditViewsTest, TheTurnsWinCountsUpWhenItIsAskedTo) {
    object.Add<ContentTurnCredit>();
    object.Add(*Class::Find("RedoDoror.ContentTurnCreditController"));
    const auto update = [](const Value& isFast) {
        MessageDispatcher::Dispatch("OnCreditEvent", {"UpdateTurnCredit", 0, isFast});
    };
    update(false);
    EXPECT_TRUE(text.shown.empty()) << "there is no turn";

    Blackboard* const turn = GetOrCreateBlackboard(ContentBlackboard::Get(), "turn");
    SetOrCreateValue(turn, "totalBetCredit", int64_t{1000});
    SetOrCreateValue(turn, "earnCredit", int64_t{2500});
    // An empty value is neither fast nor slow, and the request is ignored.
    update({});
    EXPECT_TRUE(text.shown.empty());
    update(false);
    EXPECT_EQ(text.GetText(), "0");
    world.Frame(0.25);
    EXPECT_NE(text.GetText(), "2,500");
    for (int i = 0; i < 10; ++i) world.Frame(0.25);
    EXPECT_EQ(text.GetText(), "2,500");
    EXPECT_EQ(Heard("UpdatedTurnCredit"), 1);

    SetOrCreateValue(turn, "earnCredit", int64_t{99'000});
    // A fast update shows the win at once and sends no event, so the number heard stays at 1.
    update(true);
    EXPECT_EQ(text.GetText(), "99,000");
    world.Frame(1);
    EXPECT_EQ(Heard("UpdatedTurnCredit"), 1);
}

TEST_F(CreditViewsTest, AJackpotGrowsFromWhereItIs) {
    auto& jackpot = object.Add<ContentJackpotCredit>();
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) world.Frame(0.25);
        return text.GetText();
    };
    jackpot.Reset(&text, "", 1000, 2000, 2, 1.5, false);
    // Four frames are one second, half of the two: 1,500, shown times 1.5.
    EXPECT_EQ(frames(4), "2,250");
    // The 7 is ignored, as the count goes on from 1,500. A quarter of the way to 3,000 is 1,875.
    jackpot.Reset(&text, "", 7, 3000, 1, 1.5, false);
    EXPECT_EQ(frames(1), "2,812") << "1,875 × 1.5 = 2,812.5, to the even neighbour";
    // With the last argument true, neither the new target nor the same multiplier changes
    // anything: the five texts come from the five frames so far.
    jackpot.Reset(&text, "", 7, 9000, 1, 1.5, true);
    EXPECT_EQ(text.shown.size(), 5u);
    // The count stays at 1,875, but the new multiplier shows at once: 1,875 × 2.
    jackpot.Reset(&text, "", 7, 9000, 1, 2, true);
    EXPECT_EQ(text.GetText(), "3,750");
    EXPECT_EQ(frames(8), "6,000") << "with the new multiplier to the old target";
    // The target lies below the 3,000 reached, so the count starts from 100 after all. Half the
    // way to 500 is 300.
    jackpot.Reset(&text, "", 100, 500, 1, 1, false);
    EXPECT_EQ(frames(2), "300") << "it was won, and begins anew";
    jackpot.Reset(&text, "", 100, 700, 0, 1, false);
    EXPECT_EQ(text.GetText(), "700") << "no time to count";
}

TEST(ContentJackpotCredit, RefusesMoreThanACreditCanBe) {
    // 2.5 is rounded to the even neighbour, 2.
    EXPECT_EQ(ContentJackpotCredit::GetMultipliedCredit(5, 0.5), 2);
    // The product, 1e20, is beyond the range of a 64-bit integer, about 9.2e18.
    EXPECT_THROW(ContentJackpotCredit::GetMultipliedCredit(1e18, 100), std::overflow_error);
}
