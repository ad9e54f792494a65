/*
 * Plays the wheel bonus and draws the curtain between wheel and reels. PlayTurn goes through the
 * results of one turn: the main wheel stops at the given segment, then a jackpot is paid, a second
 * wheel is run first, or a consolation popup appears. Money passes through JackpotWinCoroutine
 * alone, which keeps the board, the bonus, the turn credit and the noted total in step. The wheels
 * have to be prepared by ChangeTo before a turn is played.
 */
#include "machines/cloud/SLCWheelBonus.h"

#include "core/text/FormatUtility.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::SLC {  // cloud

namespace {

// Their order gives the numbers 0 and 1, which are compared with the "awardType" of a result.
enum AwardType { PLAIN_JACKPOT, MULTIPLIED_JACKPOT };
constexpr int GRAND = 4;

bool IsJackpot(int awardType) { return awardType == PLAIN_JACKPOT || awardType == MULTIPLIED_JACKPOT; }

}

void SLCWheelBonusAdmin::Close() {
    // Comes first, so that no routine switches something back on after it has been closed.
    StopRoutines();
    popupAdmin->CloseAll();
    stage->SetActive(false);
    transition->SetActive(false);
}

Routine SLCWheelBonusAdmin::ChangeTo(Scene scene) {
    // Switching it off and on again starts the curtain anew, even if it is still active from the
    // last change.
    transition->SetActive(false);
    transition->SetActive(true);
    GSManager::Play("Transition");
    co_await Seconds(0.5f);
    // Asked before the stage is switched, because afterwards the old state could no longer be
    // told. A change from reels to reels makes no wheel sound.
    const bool hadWheel = mainWheel->IsActive() || bonusWheel->IsActive();
    stage->SetActive(scene == Scene::Wheel);
    sceneObject->GetAbove<MachineFlow>()->ChangeMusic(scene == Scene::Wheel        ? "Bonus_Music"
                                                      : scene == Scene::BonusReels ? "Free_Spins_Music"
                                                                                   : "Music");
    if (scene == Scene::Wheel) PrepareWheels();
    if (scene == Scene::Wheel || hadWheel) GSManager::Play(hadWheel ? "Wheel Disappear" : "Wheel Appear");
}

void SLCWheelBonusAdmin::PrepareWheels() const {
    std::vector<std::string> main, bonus;
    for (const std::string& key : mainWheelFaces) main.push_back(MachineText(key));
    for (const int factor : bonusWheelFaces) bonus.push_back(MachineText("TIMES", {factor}));
    mainWheel->SetPrizes(main);
    bonusWheel->SetPrizes(bonus);
    // Back to the state before a spin, with the main wheel unmarked and its button hidden,
    // whatever the last bonus left behind.
    ShowBonusWheel(false);
    MarkGrandJackpot(false);
    mainWheelButton->SetActive(false);
}

Routine SLCWheelBonusAdmin::PlayTurn(int turnIndex) {
    const auto turns = BonusValue<BlackboardList>("wheelResultList");
    for (const Ref<Blackboard>& result : InnerList<Ref<Blackboard>>(turns.at(turnIndex))) {
        const int type = result->GetValue<int>("awardType");
        // The award index is compared for jackpots alone; a result without one is never grand.
        const bool isGrand = IsJackpot(type) && result->GetValue<int>("awardIndex") == GRAND;
        co_await MainWheelCoroutine(result->GetValue<int>("segmentIndex"), isGrand);
        if (!IsJackpot(type)) {
            co_await popupAdmin->PopupCoroutine(SLCPopupAdmin::BETTER_LUCK);
            continue;
        }
        co_await (type == MULTIPLIED_JACKPOT ? BonusJackpotWinCoroutine(result) : JackpotWinCoroutine(result));
        // Free games show it themselves, after their last wheel.
        if (isGrand && turnIndex + 1 == std::ssize(turns) && !*Noted<bool>("isFreeSpin"))
            co_await popupAdmin->PopupCoroutine(SLCPopupAdmin::FREE_GAME_RESULT);
        // A short rest before the next result, which a press can skip.
        co_await PauseUnlessPressed(this, 0.5f);
    }
}

Routine SLCWheelBonusAdmin::MainWheelCoroutine(int segmentIndex, bool isGrand) {
    // Brings the main wheel back if the last result ended on the bonus wheel.
    ShowBonusWheel(false);
    MarkGrandJackpot(false);
    // Cleared before the button appears, so a click from an earlier spin can't start this one.
    isSpinWanted = false;
    mainWheelButton->SetActive(true);
    co_await AwaitPlayer(this, [this] { return isSpinWanted; }, mainWheelPreparationTime);
    mainWheelButton->SetActive(false);
    co_await mainWheel->PushTo(segmentIndex);
    // Marked after the wheel has come to rest, so the win isn't given away during the spin.
    MarkGrandJackpot(isGrand);
    GSManager::Play("First Wheel Scatter Win");
    co_await PauseUnlessPressed(this, 1);
}

Routine SLCWheelBonusAdmin::BonusJackpotWinCoroutine(Ref<Blackboard> result) {
    const int index = result->GetValue<int>("awardIndex");
    // Checked before anything is noted or shown, so a wrong index leaves no popup open.
    if (index < 0 || index >= std::ssize(jackpots->popup->ranks))
        throw std::out_of_range("the machine has no such jackpot");
    // The popup reads both notes when it starts, so they must be set before it. The credit is the
    // one before multiplying.
    Noted<int>("jackpotIndex").Set(index);
    Noted<int64_t>("jackpotCredit").Set(result->GetValue<int64_t>("jackpotAwardAmountWithoutMultiplier"));
    // Runs beside the following steps, not before them. It is held here because it ends only after
    // the finish event below, and is awaited then.
    const Routine preview = popupAdmin->PopupCoroutine(SLCPopupAdmin::JACKPOT);
    co_await Seconds(2);
    co_await BonusWheelCoroutine(result->GetValue<Ref<Blackboard>>("bonusWheelResult"));
    co_await JackpotWinCoroutine(result);
    GSManager::Play("Wheel Disappear");
    ContentEvent::SendEvent("SLC_FINISH_BONUS_WHEEL");
    Ref(bonusWheel->Get<Animator>())->SetTrigger("Leave");
    // The bonus wheel is switched off after the popup has left, which also gives its own leaving
    // animation some time.
    co_await preview;
    bonusWheel->sceneObject->SetActive(false);
}

Routine SLCWheelBonusAdmin::BonusWheelCoroutine(Ref<Blackboard> bonusWheelResult) {
    // Tells the waiting jackpot popup to make room before the wheel is shown.
    ContentEvent::SendEvent("SLC_ENTER_BONUS_WHEEL");
    GSManager::Play("Bonus Wheel Appear");
    ShowBonusWheel(true);
    co_await PauseUnlessPressed(this, 1.2f);
    co_await bonusWheel->PushTo(bonusWheelResult->GetValue<int>("segmentIndex"));
    GSManager::Play("Second Wheel Scatter Win");
    co_await PauseUnlessPressed(this, 1.2f);
}

Routine SLCWheelBonusAdmin::JackpotWinCoroutine(Ref<Blackboard> result) {
    const int index = result->GetValue<int>("awardIndex");
    const int64_t amount = result->GetValue<int64_t>("jackpotAwardAmount");
    co_await jackpots->Present(index, amount);
    // SetTotalWin overwrites the member, so the old sum is kept as the start of the count. With
    // 1000 before and 500 won, the total is 1500 at once, and the label counts from 1000 to 1500.
    const int64_t before = totalWinCredit;
    SetTotalWin(before + amount);
    // Goes before UpdateTurnCredit, so the bonus already holds the amount when the turn credit is
    // updated.
    BonusUtils::AddBonusEarnCredit(amount);
    MachineEvents::UpdateTurnCredit(true);  // its banner has counted
    Noted<int64_t>("totalEarnCredit").Set(*Noted<int64_t>("totalEarnCredit") + amount);
    co_await CountCredit(totalWinBoard->text, totalWinCredit, 0.8f, before);
    co_await PauseUnlessPressed(this, 0.6f);
}

void SLCWheelBonusAdmin::ShowBonusWheel(bool isShown) const {
    // One wheel is switched on as the other goes off, so the two are not seen together.
    bonusWheel->sceneObject->SetActive(isShown);
    mainWheel->sceneObject->SetActive(!isShown);
}

void SLCWheelBonusAdmin::MarkGrandJackpot(bool isWon) const {
    Ref(mainWheel->Get<Animator>())->SetBool("Grand Jackpot", isWon);
}

void SLCWheelBonusAdmin::SetTotalWin(int64_t credit) {
    totalWinBoard->Show(FormatUtility::CommaNumberFormat(totalWinCredit = credit));
    // A total of zero hides the board, which is how a new bonus begins.
    totalWinBoard->sceneObject->SetActive(credit > 0);
}

DESCRIBE(SLCWheelBonusAdmin, Component,
         FIELDS(popupAdmin, jackpots, stage, transition, mainWheelButton, totalWinBoard, mainWheel, bonusWheel,
                mainWheelFaces, bonusWheelFaces, mainWheelPreparationTime),
         OPERATIONS(OnClickWheel))

}
