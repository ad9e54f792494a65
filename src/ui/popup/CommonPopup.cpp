#include "ui/popup/CommonPopup.h"

#include "blackboard/BlackboardUtils.h"
#include "ui/popup/PopupManager.h"

namespace RedoDoror {

void CommonPopup::Open(SceneObject& popup) const {
    Blackboard* const board = Blackboard::Of(popup);
#define WRITE(field_) BlackboardUtils::SetOrCreateValue(board, #field_, field_);
    ENGINE_EACH(WRITE, owner, title, text, eventButtonYes, buttonYesText, eventButtonNo, buttonNoText, eventButtonX,
                eventButtonBack, autoCloseYes, autoCloseNo, autoCloseX, useCloseButton, useBackButton)
#undef WRITE
    PopupManager::Instance()->Open(popup);
}

}
