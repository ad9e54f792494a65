/*
 * Plays the bonus of two wheels that a power-up opens: the left one stops at a prize, the right
 * one at a factor, and the popup shows the credit. The amount comes from the answer and is not
 * worked out from the wheels. RespinWheel leads through it, with Open and Close around the show to
 * change the stage and the music. The bonus stays begun until the power-up shows the credit.
 */
#include "core/text/FormatUtility.h"
#include "machines/medusa/MDUPowerUps.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/show/StripWheel.h"
#include "slot/machine/symbols/CoinSymbolBehaviour.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

constexpr const char* WHEEL_MUSIC = "Wheel Game BGM";
constexpr int MEDUSA_SEGMENT = 11;  // of the right wheel

}

Routine MDURespinWheelController::RespinWheel(Ref<BaseSymbol> powerUp) {
    const Ref<Blackboard> result = BonusUtils::GetNextUnusedBonusResponse(bonusId);
    BonusUtils::BeginBonus1(result);
    const int64_t credit = result->GetValue<int64_t>("earnCredit");
    // Noted for the symbols, whose texts read the credit from here. "ShowWheelEarnCredit" at the
    // end depends on it.
    Noted<Ref<Blackboard>>("respinWheelBonus").Set(result);
    Open();
    co_await PauseUnlessPressed(this, 1.3f);

    co_await StripWheel::SpinTo(leftWheel, result->GetValue<int>("leftWheelIndex"));
    GSManager::Play("Wheel Stop");
    leftWheelWin->SetTrigger("Win");
    co_await PauseUnlessPressed(this, 0.5f);
    co_await StripWheel::SpinTo(rightWheel, result->GetValue<int>("rightWheelIndex"));
    co_await Cheer(result->GetValue<int>("rightWheelIndex") == MEDUSA_SEGMENT);
    GSManager::Stop(WHEEL_MUSIC);
    if (result->GetValue<bool>("isJackpot")) {
        co_await jackpot->Present(result->GetValue<int>("jackpotIndex"), credit);
        co_await PauseUnlessPressed(this, 0.5f);
    }

    MachineEvents::SendWinEvent("WheelResult");
    BonusUtils::AddRestOfBonusCredit();
    // The jackpot has presented its credit already, so the number stands at once. Other wins count
    // up.
    if (result->GetValue<bool>("isJackpot")) popup->number->SetText(FormatUtility::CommaNumberFormat(credit));
    else popup->CountTo(credit, 1.5f);
    flow().winShow->NoteCounted(credit);
    co_await flow().popups->Show(popup);
    Ref(stage->Get<Animator>())->SetTrigger("Outro");
    // Gives "Outro" its time, since Close switches the stage off.
    co_await Seconds(0.35f);
    Close();
    co_await PauseUnlessPressed(this, 0.5f);
    powerUp->Play("ShowWheelEarnCredit");
    BonusUtils::ClaimBonus(bonusId);
    BonusUtils::EndBonus();
    co_await PauseUnlessPressed(this, 0.5f);
}

void MDURespinWheelController::Open() {
    MachineEvents::SendWinEvent("Wheel");
    MachineEvents::SendSoundEvent("StopBgm");
    // Has to be read before ChangeMusic, or Close would bring back the music of the wheel.
    musicBefore = flow().music;
    flow().ChangeMusic(WHEEL_MUSIC);
    stage->SetActive(true);
    std::vector<std::string> prizes, factors;
    for (const int bets : BlackboardUtils::FindValue<List<int>>("./game/leftWheel"))
        prizes.push_back(CoinSymbolBehaviour::TextOf(bets));
    // The size so far is the index of the factor being added, so the text for the medusa goes to
    // the one that has 11 before it.
    for (const int factor : BlackboardUtils::FindValue<List<int>>("./game/rightWheel"))
        factors.push_back(MachineText(factors.size() == MEDUSA_SEGMENT ? "MEDUSA_TIMES" : "TIMES", {factor}));
    StripWheel::Fill(*leftWheel, prizes);
    StripWheel::Fill(*rightWheel, factors);
}

void MDURespinWheelController::Close() {
    // The end of the turn closes the wheel too, also where RespinWheel has done so or it was not
    // opened. The second call must not start the music again.
    if (!stage->IsActive()) return;
    stage->SetActive(false);
    MachineEvents::SendSoundEvent("StartBgm");
    if (flow().music == WHEEL_MUSIC) flow().ChangeMusic(musicBefore);  // else the turn has ended early
}

Routine MDURespinWheelController::Cheer(bool isMedusa) {
    GSManager::Play(isMedusa ? "Medusa Wheel Stop" : "Wheel Stop");
    rightWheelWin->SetTrigger(isMedusa ? "Medusa" : "Win");
    // The medusa takes two pauses of 1 second, with the left wheel joining in between. Other
    // results take one of 1.5.
    co_await PauseUnlessPressed(this, isMedusa ? 1 : 1.5f);
    if (!isMedusa) co_return;
    leftWheelWin->SetTrigger("Medusa");
    co_await PauseUnlessPressed(this, 1);
}

DESCRIBE(MDURespinWheelController, MDUPowerUpController,
         FIELDS(bonusId, stage, leftWheel, rightWheel, leftWheelWin, rightWheelWin, jackpot, popup))

}
