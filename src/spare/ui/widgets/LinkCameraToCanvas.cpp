#include "core/images/CameraManager.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/canvas/Canvas.h"

namespace RedoDoror {

namespace {

// Has the canvas beside it shown by the camera of that name.
class LinkCameraToCanvas : public Component {
    OBJECT(LinkCameraToCanvas)

    CameraType cameraType = CameraType::MainCamera;

    void OnCreate() override { Link(); }
    void Link() { Ref(Get<Canvas>())->camera = CameraManager::Get(cameraType); }
};
DESCRIBE(LinkCameraToCanvas, Component, FIELDS(cameraType), OPERATIONS(Link))

}

}
