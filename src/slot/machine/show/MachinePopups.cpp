#include "slot/machine/show/MachinePopups.h"

#include "blackboard/BlackboardUtils.h"
#include "core/text/FormatUtility.h"
#include "engine/object/World.h"
#include "slot/machine/MachineFlow.h"
#include "ui/popup/Popup.h"

namespace ZaruDovido::Slot {

namespace {

constexpr float AUTO_SPIN_PATIENCE = 5, POPUP_HIDING_SECONDS = 0.16f;

}

Routine MachinePopup::OnPlayCoroutine() {
    choice = -1;
    const bool isAutoSpin = BlackboardUtils::FindValue<bool>("./autoSpin");
    const float patience = seconds > 0 ? seconds : isAutoSpin ? AUTO_SPIN_PATIENCE : INFINITY;
    for (float time = 0; choice < 0 && time < patience; time += World::Current().clock.delta) co_await NextFrame();
    choice = std::max(choice, 0);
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
    shown = popup;
    popup->sceneObject->SetActive(true);
    co_await popup->OpenPopup();
    popup->sceneObject->SetActive(false);
    shown = nullptr;
}

Routine PopupAdmin::Announce(std::string number, std::string caption, std::string detail) {
    banner->number->SetText(std::move(number));
    banner->caption->SetText(std::move(caption));
    banner->detail->SetText(std::move(detail));
    return Show(banner);
}

Routine PopupAdmin::ShowTotal() {
    return Announce(FormatUtility::CommaNumberFormat(BlackboardUtils::FindValue<int64_t>("./turn/earnCredit")),
                    MachineText("TOTAL_WIN"));
}

DESCRIBE(MachinePopup, GamePopup, FIELDS(number, caption, detail, seconds), OPERATIONS(Choose))
DESCRIBE(PopupAdmin, FeatureModule, FIELDS(popupList, banner), OPERATIONS(Open, Announce, ShowTotal))

}
