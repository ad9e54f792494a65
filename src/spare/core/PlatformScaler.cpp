#include "core/screen/TargetPlatform.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Gives its scene object another scale on some platforms.
class PlatformScaler : public Component {
    OBJECT(PlatformScaler)

    TargetPlatform platform{};
    Vector3 scale{1, 1, 1};

    void OnCreate() override {
        if (IsForThisPlatform(platform)) sceneObject->transform.scale = scale;
    }
};

DESCRIBE(PlatformScaler, Component, FIELDS(platform, scale))

}
