/*
 * Opens the popups that many features share. Those with settings are loaded first, get their
 * values on the blackboard, and are opened last, so that everything is in place when they show.
 * Texts, owners and page formats travel only through these keys, which the popup scenes read by
 * name.
 */
#include "app/popup/CommonPopups.h"

#include "app/objects/MetaStringDefine.h"
#include "app/popup/MetaPopupUtils.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"
#include "ui/popup/CommonPopup.h"
#include "ui/popup/PopupManager.h"

namespace Korvane::MetaPopupUtils {

void SetCommonOKPopupData(SceneObject& popup, SceneObject* owner, const std::string& content,
                          const std::string& buttonText) {
    CommonPopup{
        .owner = owner, .title = content, .buttonYesText = buttonText, .useCloseButton = true, .useBackButton = true}
        .SetData(popup);
}

SceneObject* OpenOKPopup() { return OpenPopup("Popup Common OK Scene", nullptr); }

// The bundles have it under both names.
Task<Ref<SceneObject>> OpenOKPopupCoroutine(Ref<SceneObject> parent) {
    return OpenPopupCoroutine(MetaStringDefine::LOBBY_BUNDLE_NAME(), "Popup Common Ok Scene", parent);
}

// The answer comes back through yesAct alone; for No there is no listener here, just the automatic
// closing.
SceneObject* OpenYesNo(const std::string& content, Callback<void()> yesAct) {
    SceneObject* const popup = LoadPopup("Popup Common Yes No Scene", PopupManager::Instance()->sceneObject);
    if (!popup) return nullptr;
    Blackboard* const board = Blackboard::Of(*popup);
    // The popup owns itself, so its button events don't go to whoever asked.
    BlackboardUtils::SetOrCreateValue(board, "owner", popup);
    BlackboardUtils::SetOrCreateValue(board, "text", content);
    BlackboardUtils::SetOrCreateValue(board, "buttonYesText", "Yes");
    BlackboardUtils::SetOrCreateValue(board, "buttonNoText", "No");
    BlackboardUtils::SetOrCreateValue(board, "autoCloseYes", true);
    BlackboardUtils::SetOrCreateValue(board, "autoCloseNo", true);

    const Ref elements = popup->Get<ContextElement>();
    // Has to follow the values above and precede the search, which needs the elements below to be
    // known.
    elements->UpdateContext(true);
    const Ref button = ContextUtils::FindElement(elements, "Button Yes", ContextSearchingType::ChildrenDeepSearch);
    // The listener keeps its own copy of yesAct, because the button is pressed long after this
    // function has returned.
    button->Cast<IContextClickable>()->AddListenerOnClick([yesAct](ContextElement&) { yesAct(); });
    OpenPopup(popup);
    return popup;
}

Task<Ref<SceneObject>> OpenCommonInformationPopupCoroutine(Ref<SceneObject> caller, InformationPopup information,
                                                           Callback<void(SceneObject&)> callback) {
    const Ref popup = LoadPopup("Popup Information Scene");  // at once, or a double click would open two
    if (!popup) co_return popup;
    // The structure was passed by value, so filling in the default doesn't touch the caller's.
    if (information.bundle.empty()) information.bundle = MetaStringDefine::LOBBY_BUNDLE_NAME();
    Blackboard* const board = Blackboard::Of(*popup);
    // The default name that MetaObjectUtils::GetCaller looks for, so the popup's scene can find
    // its caller with it.
    BlackboardUtils::SetOrCreateValue(board, "caller", caller);
    BlackboardUtils::SetOrCreateValue(board, "pageCount", information.pageCount);
    BlackboardUtils::SetOrCreateValue(board, "index", information.startIndex);
    BlackboardUtils::SetOrCreateValue(board, "bundle", information.bundle);
    BlackboardUtils::SetOrCreateValue(board, "dotPrefabFormat", "Information Dots");
    // The formats are handed over unfilled, beside the page count and the index.
    BlackboardUtils::SetOrCreateValue(board, "infoPrefabFormat", information.infoTemplateFormat);
    BlackboardUtils::SetOrCreateValue(board, "infoTextFormat", information.infoTextFormat);
    BlackboardUtils::SetOrCreateValue(board, "infoTitleFormat", information.infoTitleFormat);
    // Runs after all values are set, so it may replace them as well as add to them, and before the
    // popup opens.
    callback(*popup);
    OpenPopup(popup);
    co_return popup;
}

}
