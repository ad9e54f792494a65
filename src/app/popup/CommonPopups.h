#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"

// Popups of the lobby that serve many features. What a CommonPopup can say, the first two understand.
namespace Korvane::MetaPopupUtils {

// A message with one button, whose event goes to the owner. The popup shows the message as its title.
void SetCommonOKPopupData(SceneObject& popup, SceneObject* owner, const std::string& content,
                          const std::string& buttonText);
SceneObject* OpenOKPopup();
// Not open yet.
Task<Ref<SceneObject>> OpenOKPopupCoroutine(Ref<SceneObject> parent);

SceneObject* OpenYesNo(const std::string& content, Callback<void()> yesAct);

// Pages to leaf through.
struct InformationPopup {
    int pageCount = 0;
    std::string infoTemplateFormat;  // of the names of the pages' templates
    std::string infoTextFormat;      // of the keys of their texts
    int startIndex = 0;
    std::string bundle;                                       // of the templates; that of the lobby by default
    std::string infoTitleFormat = "POPUP_INFORMATION_TITLE";  // of the keys of their titles
};
// The callback may add to the popup before it opens.
Task<Ref<SceneObject>> OpenCommonInformationPopupCoroutine(Ref<SceneObject> caller, InformationPopup information,
                                                           Callback<void(SceneObject&)> callback = {});

}
