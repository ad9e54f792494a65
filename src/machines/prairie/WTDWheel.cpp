/*
 * Presents a bonus result on a prize wheel. The admin takes the outcome from the bonus response,
 * turns the wheel's object on and has the controller spin to a sector with that outcome; after a
 * pause it sends a content event and hides the wheel. Jackpots and free games share one row of
 * outcome numbers, split at JACKPOT_COUNT, and the sectors, their faces and the admin's target all
 * have to follow it.
 */
#include "blackboard/BlackboardTree.h"
#include "engine/base/Random.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::WTD {  // prairie

using namespace BlackboardUtils;

namespace {

// An outcome below it is that jackpot; the others are the combinations of free games.
constexpr int JACKPOT_COUNT = 4;

// Starts its own animation whenever it is enabled. The controller uses the same animator to
// trigger "Win" on the sector where the wheel rests.
class WTDWheelSector : public Component {
    OBJECT(WTDWheelSector)

    Ref<Animator> animator;
    std::string animationState;

    void OnEnable() override { animator->Play(animationState); }
};
DESCRIBE(WTDWheelSector, Component, FIELDS(animator, animationState))

class WTDBonusWheelController : public Component {
    OBJECT(WTDBonusWheelController)

    std::vector<int> freeSpinCombinationIndexes;  // the outcome of each sector
    std::string freeSpinCombinationsPath = "./game/freeSpinCombination";
    Ref<PrizeWheel> wheel;
    Ref<Animator> bonusWheelAnimator;
    SceneEvent<> onWheelStart, onWheelStopped;
    float startSpinningDuration = 1.5f;

    // The faces are built anew at each enabling, so the locks fit the bet of that moment. Face,
    // segment and outcome of a sector share one index; locked jackpots are also greyed.
    void OnEnable() override {
        std::vector<std::string> faces;
        for (const int outcome : freeSpinCombinationIndexes) faces.push_back(FaceOf(outcome));
        wheel->SetPrizes(faces);
        for (size_t i = 0; i < faces.size(); ++i)
            if (IsLocked(freeSpinCombinationIndexes[i]))
                Ref(wheel->SegmentAt(static_cast<int>(i)).Get<Image>())->color = {0.32f, 0.3f, 0.36f, 1};
    }

    // Until it rests on any of the sectors that have the outcome.
    Routine StartSpinning(int targetIndex) {
        const int count = static_cast<int>(freeSpinCombinationIndexes.size());
        std::vector<int> positions;
        for (int i = 0; i < count; ++i)
            if (freeSpinCombinationIndexes[i] == targetIndex) positions.push_back(i);
        // Thrown before onWheelStart, so listeners don't hear of a start that has no stop.
        if (positions.empty()) throw std::out_of_range(fmt::format("no sector has the outcome {}", targetIndex));
        // Several sectors may carry the outcome, and one is drawn by chance. This relies on Range
        // leaving out its upper bound.
        const int position = positions[Random::Range(0, static_cast<int>(positions.size()))];

        onWheelStart();
        bonusWheelAnimator->SetBool("Spinning", true);
        co_await PauseUnlessPressed(this, startSpinningDuration);
        // The wheel's target runs against the order of the sectors: of 8 sectors, position 2 is
        // pushed to 5 and position 7 to 0. SegmentAt below takes the position as it is.
        co_await wheel->PushTo(count - 1 - position);
        onWheelStopped();
        bonusWheelAnimator->SetBool("Spinning", false);
        Ref(wheel->SegmentAt(position).Get<WTDWheelSector>())->animator->SetTrigger("Win");
    }

private:
    // A jackpot that this bet can't win.
    static bool IsLocked(int outcome) {
        // The first test also guards the list, which is indexed by jackpot: outcome 4 and above
        // stop here. A bet equal to the minimum isn't locked.
        return outcome < JACKPOT_COUNT &&
               FindValue<int64_t>("./betCredit") <
                   FindValue<List<int64_t>>("./game/jackpotInfo/eligibleMinBetPerJackpot").at(outcome);
    }
    std::string FaceOf(int outcome) const {
        if (outcome < JACKPOT_COUNT)
            return MachineText(fmt::format("JACKPOT_{}", outcome)) + (IsLocked(outcome) ? " 🔒" : "");
        // Outcome 6 reads the combination at index 2. Its value needs at least two numbers, or
        // at() throws.
        const auto games =
            FindValue<List<int>>(fmt::format("{}/{}/value", freeSpinCombinationsPath, outcome - JACKPOT_COUNT));
        return MachineText("SECTOR", {games.at(0), games.at(1)});
    }
};
DESCRIBE(WTDBonusWheelController, Component,
         FIELDS(freeSpinCombinationIndexes, freeSpinCombinationsPath, wheel, bonusWheelAnimator, onWheelStart,
                onWheelStopped, startSpinningDuration))

// The wheel only shows which of the spin's results comes next.
class WTDBonusWheelAdmin : public MachineFeature {
    OBJECT(WTDBonusWheelAdmin)

    std::string combinationIndexPath = "combinationIndex", onWheelStoppedContentEvent = "WTDWheelFeatureEnded";
    Ref<WTDBonusWheelController> bonusWheelController;
    float winDuration = 3;
    int freeSpinBonusId = 25200, jackpotBonusId = 25202;

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        // Has to come before the spin, because the controller fills the wheel in its OnEnable.
        bonusWheelController->sceneObject->SetActive(true);
        co_await SpinWheel();
        OnTurnEnd();
    }
    void OnTurnEnd() override { bonusWheelController->sceneObject->SetActive(false); }

private:
    Routine SpinWheel() {
        co_await bonusWheelController->StartSpinning(GetTargetIndex());
        co_await PauseUnlessPressed(this, winDuration);
        ContentEvent::SendEvent(onWheelStoppedContentEvent);
    }

    int GetTargetIndex() const {
        // Free games come first if both bonuses have a response. A combination index of 2 becomes
        // outcome 6, and a missing one counts as 0, so outcome 4. The jackpot index is an outcome
        // already.
        if (Blackboard* const games = BonusUtils::GetBonusResponse(freeSpinBonusId))
            return FindVariable<int>(games, combinationIndexPath).Or(0) + JACKPOT_COUNT;
        if (const Blackboard* const jackpot = BonusUtils::GetBonusResponse(jackpotBonusId))
            return jackpot->GetValue<int>("jackpotIndex");
        throw std::runtime_error("No bonus found");
    }
};
DESCRIBE(WTDBonusWheelAdmin, MachineFeature,
         FIELDS(combinationIndexPath, onWheelStoppedContentEvent, bonusWheelController, winDuration, freeSpinBonusId,
                jackpotBonusId))

}

}
