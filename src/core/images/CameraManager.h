/*
 * Gives static access to the two cameras that the component refers to, so callers need only a
 * CameraType.
 */
#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/draw/Camera.h"

namespace RedoDoror {

enum class CameraType { MainCamera, PopupCamera };
ENUM_NAMES(CameraType, MainCamera, PopupCamera)

// Names the cameras of the scene.
class CameraManager : public WeakComponentSingleton<CameraManager> {
    OBJECT(CameraManager)

    Ref<Camera> mainCamera, popupCamera;

    static Camera* Get(CameraType cameraType);
};

}
