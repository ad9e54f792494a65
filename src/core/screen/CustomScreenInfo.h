#pragma once

#include "core/singleton/SettingsAssetSingleton.h"
#include "engine/base/Math.h"

namespace Engine {
class Camera;
class Canvas;
class Rectangle;
}

namespace RedoDoror {

// How the game keeps clear of a screen's notch.
class CustomScreenInfo : public SettingsAssetSingleton<CustomScreenInfo> {
    OBJECT(CustomScreenInfo)

    bool test = false;  // whether what follows applies
    Vector2 iPhoneXReferenceResolution;
    Rect iPhoneXCameraRect;  // in parts of the screen

    bool isNotch() const { return test; }
    static bool IsUknowniPhoneX();

    static void SetCustomCameraRect(Camera& camera);
    static void SetCustomReferenceResolution(Canvas& canvas);
    static void SetCustomRectTransformAnchor(Rectangle& rectangle);

private:
    static bool IsOn() { return Instance() && Instance()->test; }
};

}
