#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Shows a game's tile out of a bundle that has to be downloaded first. After a failure it tries again when it is next
// enabled.
class SlotImageDLCController : public Component {
    OBJECT(SlotImageDLCController)

    Ref<SceneObject> loadingObject, backgroundObject, iconArea;

    void SetSlotImage(const std::string& targetBundleName, const std::string& targetAssetName, bool useDefaultIcon);
    // Shows the background alone.
    void ActiveException() { Show(false, true, false); }

    void OnEnable() override;

private:
    void Show(bool loading, bool background, bool icon) const;
    Routine Load();

    std::string bundleName, assetName;
    bool useBackground = false;
    Ref<SceneObject> iconObject;
    SoleRoutine loading;
};

}
