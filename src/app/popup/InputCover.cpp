/*
 * Opens an unseen popup when constructed and dismisses it when destroyed, if it still exists by
 * then.
 */
#include "app/popup/InputCover.h"

#include "app/popup/MetaPopupUtils.h"
#include "ui/popup/Popup.h"

namespace Korvane {

InputCover::InputCover() : popup(MetaPopupUtils::OpenPopup("Input Cover Scene", nullptr)) {}

InputCover::~InputCover() {
    if (auto* const open = popup ? popup->Get<Popup>() : nullptr) open->Dismiss();
}

}
