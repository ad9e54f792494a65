/*
 * Opens the machine's popups and waits until they are closed. Tell fills in the texts, and Show
 * activates the popup and awaits it; OnPlayCoroutine counts a sum that CountTo has left, waits for
 * a choice and hides the popup. CountTo therefore has to come before the opening.
 */
#include "slot/machine/show/MachinePopups.h"

#include "blackboard/BlackboardUtils.h"
#include "core/spin/AutoSpinPatience.h"
#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/object/World.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "ui/popup/Popup.h"

namespace ZaruDovido::Slot {

namespace {

constexpr float POPUP_HIDING_SECONDS = 0.16f;

}

void MachinePopup::Choose(int index) {
    if (counting) counting->End();
    // The first choice stands. During a count, index 0 only ends the count and takes another press
    // to close; another index does both.
    if (choice >= 0 || (counting && index == 0)) return;  // a button closes it at once
    choice = index;
    if (!choiceSounds.empty()) GSManager::Play(choiceSounds.at(index));
}

void MachinePopup::OnPress() {
    // Where choices have sounds, a press that names none is ignored, and doesn't end the count
    // either.
    if (choiceSounds.empty()) Choose(0);
}

void MachinePopup::CountTo(int64_t credit, float seconds) {
    counted = credit;
    countSeconds = seconds;
}

Routine MachinePopup::OnPlayCoroutine() {
    const SoundScene scene("Content_Popup");
    choice = -1;
    // Taken out as it is read, so the next opening doesn't count the same sum again.
    if (const int64_t credit = std::exchange(counted, 0); credit > 0) {
        counting.emplace();
        co_await CountCredit(number, credit, countSeconds, 0, [this] { return counting->IsOver(); });
        counting.reset();
    }
    const bool isAutoSpin = BlackboardUtils::FindValue<bool>("./autoSpin");
    const int choices = std::max(static_cast<int>(choiceSounds.size()), 1);
    const float own = choices > 1 ? AutoSpinPatience::CHOOSE : AutoSpinPatience::READ;
    // A set time comes first; else auto spin brings its own patience, and without it the popup
    // waits for the player without end.
    const float patience = seconds > 0 ? seconds : isAutoSpin ? own : INFINITY;
    for (float time = 0; choice < 0 && time < patience; time += World::Current().clock.delta) co_await NextFrame();
    // Set directly and not through Choose, so this choice makes no sound.
    if (choice < 0) choice = Random::Range(0, choices);
    Ref(Get<Animator>())->SetBool("Active", false);
    co_await Seconds(POPUP_HIDING_SECONDS);
}

void PopupAdmin::OnCreate() {
    RegisterEvent("OpenGamePopup", [this](const EventData& event) { OpenByEvent(event.value.To<int>()); });
}

// One that is open stands among the popups, and would outlast its machine.
void PopupAdmin::OnDestroy() {
    if (Popup* const popup = shown ? shown->Get<Popup>() : nullptr) popup->Dismiss();
}

Routine PopupAdmin::OpenByEvent(int index) {
    co_await Open(index);
    ContentEvent::SendEvent("ClosedGamePopup", index);
}

Routine PopupAdmin::Show(Ref<GamePopup> popup) {
    // Kept until it closes, so OnDestroy can find and dismiss it.
    shown = popup;
    popup->sceneObject->SetActive(true);
    co_await popup->OpenPopup();
    popup->sceneObject->SetActive(false);
    shown = nullptr;
}

Routine PopupAdmin::Announce(std::string number, std::string caption, std::string detail, Ref<MachinePopup> on) {
    GSManager::Play("Free_Spins");
    return Tell(std::move(number), std::move(caption), std::move(detail), on);
}

Routine PopupAdmin::Tell(std::string number, std::string caption, std::string detail, Ref<MachinePopup> on) {
    MachinePopup& popup = on ? *on : *banner;
    // This isn't a coroutine itself, so the texts are in place before Show is called.
    popup.number->SetText(std::move(number));
    popup.caption->SetText(std::move(caption));
    popup.detail->SetText(std::move(detail));
    return Show(&popup);
}

Routine PopupAdmin::ShowTotal() {
    const int64_t credit = BonusUtils::GetTotal(), bet = BlackboardUtils::FindValue<int64_t>("./turn/totalBetCredit");
    if (const Ref<GameFlow> flow = sceneObject->GetAbove<GameFlow>()) {
        flow->winShow->Clear();
        flow->winShow->NoteCounted(credit);
    }
    MachineEvents::UpdateTurnCredit(true);  // the bar may still count what came last
    const int grade = WinShow::FindBigWin(credit) + 1;
    const LoopedSound fanfare(credit >= bet ? fmt::format("Win_{}", grade + 2) : "");  // as a great win of that size
    // A grade of 2 counts for 2.4 seconds, and from 4 on it stays at 3.6. This has to come before
    // Tell, which opens the popup.
    total->CountTo(credit, 1.2f + 0.6f * static_cast<float>(std::min(grade, 4)));
    co_await Tell(FormatUtility::CommaNumberFormat(credit),
                  MachineText(BonusUtils::IsInsideAnother() ? "BONUS_WIN" : "TOTAL_WIN"), {}, total);
}

DESCRIBE(MachinePopup, GamePopup, FIELDS(number, caption, detail, seconds, choiceSounds), OPERATIONS(Choose))
DESCRIBE(PopupAdmin, FeatureModule, FIELDS(popupList, banner, total), OPERATIONS(Open, Announce, ShowTotal))

}
