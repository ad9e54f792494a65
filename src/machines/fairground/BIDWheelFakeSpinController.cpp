/*
 * Plays a bonus in which a strip wheel stops on the prize that the server has fixed. PlayBonus
 * fills the wheel with the prizes in credits, sometimes spins to a poorer segment first, then
 * spins to the real target and shows the total. The false stop is for show and changes neither the
 * target nor the credit. The two spins share the wheel's animationTime, which StartFakeSpin
 * shortens for the second.
 */
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/StripWheel.h"

namespace ZaruDovido::Slot::BID {  // fairground

namespace {

// A wheel of prizes. Before a rich one it may stop on a poor one: then the showman gives it another push.
class BIDWheelFakeSpinController : public MachineFeature {
    OBJECT(BIDWheelFakeSpinController)

    Ref<SceneObject> stage;
    Ref<AnimationLinearWheel> linearWheel;
    Ref<Animator> showman, pointer;
    Ref<SceneObject> shine;  // of the wheel that he has made richer

    Routine PlayBonus() override {
        const auto values = BlackboardUtils::FindValue<List<int>>("./game/wheelValueList");
        const int target = BonusValue<int>("targetSegmentIndex");
        co_await flow().Announce(SymbolAttribute::Scatter1, "🎡", MachineText("WHEEL"), MachineText("WHEEL_DETAIL"));
        const int64_t bet = BlackboardUtils::FindValue<int64_t>("./betCredit");
        std::vector<std::string> texts;
        // The list holds multiples of the bet: a value of 10 at a bet of 50 is written as 500.
        for (const int value : values) texts.push_back(FormatUtility::SimpleNumberFormat(value * bet));
        stage->SetActive(true);
        StripWheel::Fill(*linearWheel, texts);
        // Has to be set anew, since a false stop in an earlier bonus leaves the short time on the
        // wheel.
        linearWheel->animationTime = DEFAULT_SPIN_TIME;
        co_await PauseUnlessPressed(this, 0.8f);
        if (ShouldStartFakeSpin(values.at(target)))
            if (const int fake = FindFakeSegmentIndex(target, values); fake != INDEX_NOT_FOUND)
                co_await StartFakeSpin(fake);
        co_await Spin(target);
        pointer->SetTrigger("Win");
        GSManager::Play("Win_Medium");
        BonusUtils::AddRestOfBonusCredit();
        co_await PauseUnlessPressed(this, 1.5f);
        co_await flow().popups->ShowTotal();
        // Closes the stage here already. Running again at the real end of the turn does no harm,
        // as it just hides the two objects.
        OnTurnEnd();
    }

    void OnTurnEnd() override {
        stage->SetActive(false);
        shine->SetActive(false);
    }

private:
    static constexpr int WIN_THRESHOLD = 10, INDEX_SEGMENT_OFFSET = 2, INDEX_NOT_FOUND = -1;
    static constexpr Color RICH{0.2f, 0.62f, 1};  // what the showman makes of the wheel
    static constexpr float DEFAULT_SPIN_TIME = 12, FAST_SPIN_TIME = 1.5f;

    // Values below 10 are ruled out before a number is drawn; of the others about half get the
    // false stop.
    static bool ShouldStartFakeSpin(int value) { return value >= WIN_THRESHOLD && Random::Range(0.0f, 1.0f) > 0.5f; }

    // The next poor one after it, or else before it, but no neighbour.
    static int FindFakeSegmentIndex(int target, const List<int>& values) {
        const auto isPoor = [&](int segment) { return values.at(segment) < WIN_THRESHOLD; };
        // With values 5, 20, 2, 1, 50 and target 1, the search starts at 3 and takes it, passing
        // over the poor neighbour at 2. For target 4 nothing follows, so the second loop starts at
        // 2 and takes that. Neither wraps round the end.
        for (int i = target + INDEX_SEGMENT_OFFSET; i < std::ssize(values); ++i)
            if (isPoor(i)) return i;
        for (int i = target - INDEX_SEGMENT_OFFSET; i >= 0; --i)
            if (isPoor(i)) return i;
        return INDEX_NOT_FOUND;
    }

    Routine Spin(int segment) {
        GSManager::Play("Wheel Spin");
        co_await StripWheel::SpinTo(linearWheel, segment);
    }

    Routine StartFakeSpin(int segment) {
        co_await Spin(segment);
        GSManager::Play("SB Wheel Stop");
        // Set after the first spin has ended, so it applies to the one that PlayBonus starts next:
        // 1.5 in place of 12.
        linearWheel->animationTime = FAST_SPIN_TIME;
        co_await PauseUnlessPressed(this, 1);
        showman->SetTrigger("Blue In");
        pointer->SetTrigger("Win");
        for (const auto& segment : linearWheel->segmentList) Ref(segment->Get<Image>())->color = RICH;
        shine->SetActive(true);
        GSManager::Play("Free_Spins");
        co_await PauseUnlessPressed(this, 1.5f);
    }
};
DESCRIBE(BIDWheelFakeSpinController, MachineFeature, FIELDS(stage, linearWheel, showman, pointer, shine))

}

}
