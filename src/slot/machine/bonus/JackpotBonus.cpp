#include "slot/machine/bonus/JackpotBonus.h"

#include "blackboard/BlackboardUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

Routine JackpotBonus::PlayBonus() {
    if (trigger != SymbolAttribute())
        for (const auto& symbol : flow().reels().FindShown(trigger)) symbol->Play("Win");
    const auto result = FindValue<Ref<Blackboard>>("./bonus/response");
    const int jackpotIndex = result->GetValue<int>("jackpotIndex");
    co_await BlinkBoard(jackpotIndex);
    BonusUtils::AddRestOfBonusCredit();
    co_await ShowPopup(jackpotIndex, result->GetValue<int64_t>("earnCredit"));
    BonusUtils::BIjackpot();
    if (result->GetValue<bool>("needsClaim")) BonusUtils::ClaimBonus(bonusId);
}

Ref<Blackboard> JackpotBonus::TakeNext() const {
    Blackboard* const result = BonusUtils::GetNextUnusedBonusResponse(bonusId);
    if (!result) throw std::runtime_error("the answer lacks the result of a jackpot");
    SetOrCreateValue(result, "used", true);
    return result;
}

Routine JackpotBonus::Pay(Ref<Blackboard> result) {
    BonusUtils::BeginBonus1(result);
    co_await PlayBonus();
    BonusUtils::EndBonus();
}

Routine JackpotBonus::Present(int jackpotIndex, int64_t credit) {
    co_await BlinkBoard(jackpotIndex);
    co_await ShowPopup(jackpotIndex, credit);
}

Routine JackpotBonus::BlinkBoard(int jackpotIndex) {
    popup->caption->color = colors.at(jackpotIndex);
    popup->caption->SetText(MachineText("JACKPOT_WON", {MachineText(fmt::format("JACKPOT_{}", jackpotIndex))}));
    MachineEvents::SendContentUIEvent("WinJP", jackpotIndex);
    MachineEvents::WinJackpotSignboard(jackpotIndex);
    GSManager::Play("Free_Spins");
    co_await PauseUnlessPressed(this, 2);
}

Routine JackpotBonus::ShowPopup(int jackpotIndex, int64_t credit) {
    GSManager::TransitionTo("Content_Win", 0);
    GSManager::Play("Win_Big");
    const Routine shown = flow().popups->Show(popup);
    CountCredit(popup->number, credit, popup->seconds / 2);
    co_await shown;
    MachineEvents::SendContentUIEvent("ResetJackpot", jackpotIndex);
    GSManager::TransitionTo("Content_Main", 0);
}

DESCRIBE(JackpotBonus, MachineFeature, FIELDS(popup, colors, trigger))

}
