/*
 * Plays a bet from the stake to the total. PlayRound turns the answer into BallFall records, so
 * that goal, multiplier and order travel with each ball, and drops them on the board, which pays
 * as they land. PlayFever does the same for a bonus, ball by ball. Both wait in PlayUntil, which
 * also gives the wheel its turns whenever board->wheelBalls has some and the board is at rest.
 * Recover brings everything back to rest, wherever a round broke off.
 */
#include "core/host/MetaSystem.h"
#include "engine/object/World.h"
#include "machines/splash/PLKWheel.h"
#include "slot/engine/content/GameTree.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/views/SingleCreditSoundController.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::PLK {  // splash

using namespace BlackboardUtils;
using namespace MachineEvents;

namespace {

constexpr int FEVER_ID = 24502;
constexpr const char *MUSIC = "Music", *FEVER_MUSIC = "Bonus_Music";

// The pot in the middle: how many balls it has, and in a fever how many are still to fall.
class PLKFeverController : public Component {
    OBJECT(PLKFeverController)

    Ref<Label> countText, caption;
    Ref<Animator> potAnimator;
    // In a fever: what the next ball is worth, the lights that fall on the board and around it, and what sways there.
    Ref<Animator> badge;
    std::vector<Ref<SceneObject>> lights;
    std::vector<Ref<Animator>> plants;

    // Of "./game/fullCount".
    void ShowProgress(int progress) {
        constexpr int STEP = 100;
        countText->SetText(MachineText("PROGRESS", {progress, FindValue<int>("./game/fullCount")}));
        // One state for each full 100, up to 2: 99 gives 0, 100 gives 1 and 350 gives 2.
        potAnimator->SetInt("State", std::min(progress / STEP, 2));
    }
    void Heat(int progress) {
        ShowProgress(progress);
        potAnimator->SetTrigger("Trigger");
    }
    void Open() {
        count = BALLS_OF_A_BET;
        ShowFever(true);
        caption->SetText(MachineText("BALLS_LEFT"));
        ShowCount();
    }
    void Close() {
        ShowFever(false);
        caption->SetText(MachineText("FEVER"));
        HideBadge();
    }
    void TakeBall(int64_t multiplier) {
        // Counted before the ball falls, so the pot shows those that come after it: the first of
        // five leaves 4, and a retrigger then makes it 7.
        --count;
        ShowCount();
        // The same worth twice in a row leaves the badge up and only sounds the count. Once the
        // wheel has hidden it, even the same worth pops up again.
        const bool isNew = !badge->sceneObject->IsActive() || badge->GetInt("Worth") != multiplier;
        GSManager::Play(isNew ? "Super Ball Popup" : "Fever Count");
        if (!isNew) return;
        HideBadge();  // so that it pops up anew
        badge->sceneObject->SetActive(true);
        badge->SetInt("Worth", static_cast<int>(multiplier));
    }
    void HideBadge() const { badge->sceneObject->SetActive(false); }
    void Retrigger() {
        count += BALLS_OF_A_RETRIGGER;
        ShowCount();
    }

private:
    void ShowFever(bool isOn) const {
        for (const auto& light : lights) light->SetActive(isOn);
        for (const auto& plant : plants) plant->SetBool("Sways", isOn);
    }
    void ShowCount() {
        countText->SetText(std::to_string(count));
        potAnimator->SetTrigger("Trigger");
    }

    int count = 0;
};
DESCRIBE(PLKFeverController, Component, FIELDS(countText, caption, potAnimator, badge, lights, plants),
         OPERATIONS(Heat, Retrigger))

// A turn drops five balls. Those in the goals of the wheel turn it, those in the pot fill it until a fever comes.
class PLKFlow : public GameFlow {
    OBJECT(PLKFlow)

    Ref<PLKBallGenerator> board;
    Ref<PLKWheel> wheel;
    Ref<PLKFeverController> fever;
    Ref<PopupAdmin> popups;
    Ref<SingleCreditSoundController> counting;  // of what balls and the wheel have won

    // At the bet that is set.
    void ShowProgress() {
        // An operation can be called before Build has run. Such a call is passed over, and Build
        // shows the progress itself.
        if (isBuilt) fever->ShowProgress(BetValue<int>("count"));
    }

protected:
    Routine Build() override {
        board->Build(FindValue<List<int64_t>>("./game/goalMultipliers"));
        // Has to be set before ShowProgress below, which does nothing without it.
        isBuilt = true;
        fever->Close();
        ShowProgress();
        co_return;
    }

    Task<bool> PlayRound() override {
        BeginSpin();
        board->BeginSpin();
        GSManager::Play("Spin_Start");
        SendSlotEvent("SpinSlotMachine");
        const bool isAnswered = co_await Stake([](auto success, auto failure) {
            MetaSystem::SlotSpin(FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(),
                                 success, failure);
        });
        // The board is already cleared by now, but no ball has fallen and nothing is reported.
        if (!isAnswered) co_return false;
        SendSlotEvent("StopSlotMachine");
        auto falls = ReadFalls(SpinValue<List<int>>("goalList"), SpinValue<List<int64_t>>("ballMultiplierList"));
        if (falls.size() != BALLS_OF_A_BET) throw std::out_of_range("a bet drops five balls");
        const auto progress = SpinValue<List<int>>("progressList");
        // A list that is too short throws here, before the first ball falls.
        for (size_t i = 0; i < falls.size(); ++i) falls[i].progress = progress.at(i);
        {
            // One watch for all five balls: a single press hurries those in the air and those
            // still to come.
            const EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
            for (const BallFall& fall : falls) {
                // A ball released during slow motion would move while the others stand still. If a
                // ball has earned the wheel, this also waits for the board to empty and plays it
                // before the next drop.
                co_await PlayUntil(press, [this] { return !board->IsSlowMotion(); });
                board->BallGenerate(fall);
                co_await PauseUnlessPressed(this, 0.3f);
            }
            while (!board->IsEmpty() || board->IsSlowMotion()) {
                if (press.heard) board->Hurry();
                co_await NextFrame();
            }
            SendSlotEvent("StoppedSlotMachine");  // what follows can be skipped
            // Nothing is left to wait for, so this only plays the wheels that the last balls have
            // earned, and returns at once if there are none.
            co_await PlayUntil(press, [] { return true; });
        }
        if (Blackboard* const result = BonusUtils::GetNextUnusedBonusResponse(FEVER_ID)) co_await PlayFever(result);
        // After a fever the pot still shows its count of balls, which Close leaves there; this
        // puts the progress back.
        ShowProgress();
        ReportSpin(FindValue<int64_t>("./spin/earnCredit"));
        co_await AwaitCount();
        co_return true;
    }

    Routine Recover() override {
        GameTree::EndAllInSpin();
        ChangeMusic(MUSIC);
        // Also empties wheelBalls, so no turn of the wheel is carried into the next round.
        board->Clear();
        wheel->stage->SetActive(false);
        fever->Close();
        ShowProgress();
        // Both events are sent, however far the broken round had come with them.
        SendSlotEvent("StopSlotMachine");
        SendSlotEvent("StoppedSlotMachine");
        co_return;
    }

private:
    // The bar tells what balls and the wheel have won. What takes it long is celebrated anyway.
    Routine AwaitCount() {
        // Seconds: a bar that would count for 5 is left after 3, and the turn credit is updated
        // either way.
        constexpr float PATIENCE = 3;
        const Patience patience;
        for (float time = 0; counting->IsPlaying() && time < PATIENCE && !patience.IsOver();
             time += World::Current().clock.delta)
            co_await NextFrame();
        UpdateTurnCredit(true);
    }

    // The wheel plays alone: once all balls have landed, and before the next one starts.
    Routine PlayUntil(const EventWatch& press, std::function<bool()> isDone) {
        // Both are asked again after each round of the loop, so a wheel that is earned while the
        // caller still waits is played before this returns.
        while (!board->wheelBalls.empty() || !isDone()) {
            if (press.heard) board->Hurry();
            // The wheel waits for the whole board, so that all balls that earned it are in the
            // queue before it is sorted: the fourth may land before the first.
            if (board->wheelBalls.empty() || !board->IsEmpty() || board->IsSlowMotion()) {
                co_await NextFrame();
                continue;
            }
            co_await PauseUnlessPressed(this, 0.8f);  // the last ball is seen to land
            fever->HideBadge();
            wheel->stage->SetActive(true);
            std::ranges::sort(board->wheelBalls, {}, &BallFall::order);  // as the server has spun it for them
            // A ball leaves the queue only after its turn, as its multiplier is read from the
            // front.
            for (; !board->wheelBalls.empty(); board->wheelBalls.pop_front()) {
                co_await wheel->PlayWheel(board->wheelBalls.front().multiplier);
                co_await AwaitCount();
                co_await PauseUnlessPressed(this, 0.4f);
            }
            wheel->stage->SetActive(false);
        }
    }

    std::vector<BallFall> ReadFalls(const List<int>& goals, const List<int64_t>& multipliers) const {
        if (goals.size() != multipliers.size()) throw std::out_of_range("each ball needs a goal and a multiplier");
        std::vector<BallFall> falls;
        // The lookup of the goal is made for its check alone: a goal that the board lacks throws
        // here, not halfway through the drops. Progress and retriggers keep their defaults for the
        // caller to fill in.
        for (size_t i = 0; i < goals.size(); ++i) {
            (void)board->goalList.at(goals[i]);
            falls.push_back({.goal = goals[i], .multiplier = multipliers[i], .order = static_cast<int>(i)});
        }
        return falls;
    }

    Routine PlayFever(Ref<Blackboard> result) {
        BonusUtils::BeginBonus1(result);
        auto falls = ReadFalls(BonusValue<List<int>>("goalList"), BonusValue<List<int64_t>>("ballMultiplierList"));
        const auto retriggers = BonusValue<List<bool>>("feverRetriggerList");
        for (size_t i = 0; i < falls.size(); ++i) falls[i].isRetrigger = retriggers.at(i);
        GSManager::Play("Fever Open");
        co_await popups->Tell(std::to_string(BALLS_OF_A_BET), MachineText("FEVER_BALLS"), MachineText("FEVER_DETAIL"));
        ChangeMusic(FEVER_MUSIC);
        fever->Open();
        // Runs over as many balls as the answer lists, not a fixed five. Only the count in the pot
        // starts at five, and each retrigger lifts it by three.
        for (const BallFall& fall : falls) {
            // Made anew for each ball, so a press during one doesn't hurry the next.
            const EventWatch press(SPIN_BUTTON, SPIN_BUTTON);
            fever->TakeBall(fall.multiplier);
            board->Hurry(false);  // a press is for one ball
            co_await PauseUnlessPressed(this, 0.5f);
            board->BallGenerate(fall);
            // Unlike in a plain spin, the board has to be empty before the next ball, so each
            // falls alone.
            co_await PlayUntil(press, [this] { return board->IsEmpty() && !board->IsSlowMotion(); });
            co_await PauseUnlessPressed(this, fall.isRetrigger ? 1.8f : 0.3f);
        }
        // The bar gets its time to catch up before the popup tells the total.
        co_await AwaitCount();
        co_await PauseUnlessPressed(this, 0.4f);
        co_await popups->ShowTotal();
        fever->Close();
        ChangeMusic(MUSIC);
        // Read and reported while the bonus is still open, as EndBonus comes right after.
        BonusUtils::Report(FEVER_ID, FindValue<int64_t>("./bonus/earnCredit"));
        BonusUtils::EndBonus();
    }

    bool isBuilt = false;
};
DESCRIBE(PLKFlow, GameFlow, FIELDS(board, wheel, fever, popups, counting), OPERATIONS(ShowProgress))

}

}
