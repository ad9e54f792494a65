/*
 * Hands out the singleton's cameras by type; a value outside the enum, as from a cast, gives null.
 */
#include "core/images/CameraManager.h"

namespace RedoDoror {

Camera* CameraManager::Get(CameraType cameraType) {
    switch (cameraType) {
    case CameraType::MainCamera: return Instance()->mainCamera;
    case CameraType::PopupCamera: return Instance()->popupCamera;
    }
    return nullptr;
}

DESCRIBE(CameraManager, Component, FIELDS(mainCamera, popupCamera))

}
