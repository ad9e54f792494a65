/*
 * Hands a popup its data through its blackboard and opens it, with the data written first.
 */
#include "ui/popup/CommonPopup.h"

#include "blackboard/BlackboardUtils.h"
#include "ui/popup/PopupManager.h"

namespace RedoDoror {

void CommonPopup::SetData(SceneObject& popup) const {
    Blackboard* const board = Blackboard::Of(popup);
    if (owner) BlackboardUtils::SetOrCreateValue(board, "owner", owner);
// Each field's name becomes its key, so renaming a field also changes the key under which the
// popup's graph must look.
#define WRITE(field_) BlackboardUtils::SetOrCreateValue(board, #field_, field_);
    ENGINE_EACH(WRITE, title, text, eventButtonYes, buttonYesText, eventButtonNo, buttonNoText, eventButtonX,
                eventButtonBack, autoCloseYes, autoCloseNo, autoCloseX, useCloseButton, useBackButton)
#undef WRITE
}

void CommonPopup::Open(SceneObject& popup) const {
    SetData(popup);
    PopupManager::Instance()->Open(popup);
}

}
