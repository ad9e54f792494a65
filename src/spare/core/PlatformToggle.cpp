#include "core/screen/TargetPlatform.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Shows its scene object only on some platforms, or on all others.
class PlatformToggle : public Component {
    OBJECT(PlatformToggle)

    TargetPlatform platform{};
    bool activate = false;

    void OnCreate() override { sceneObject->SetActive(IsForThisPlatform(platform) == activate); }
};

DESCRIBE(PlatformToggle, Component, FIELDS(platform, activate))

}
