#pragma once

#include "engine/object/Component.h"

namespace Engine {

class Texture;

// Shows a part of the world on a part of the screen. It looks along its z, and may be tilted.
class Camera : public Component {
    OBJECT(Camera)

    float orthographicSize = 5;  // half the height that it shows, in units of the world
    float leastWidth = 0;        // of what it shows: where the screen is too narrow for that, it shows more height
    float depth = 0;             // cameras with a higher one are drawn over those with a lower one
    int cullingMask = -1;        // a bit for each layer of scene objects that it shows
    Rect rect{0, 0, 1, 1};       // the part of the screen, from its lower left corner to (1, 1)
    bool clears = true;          // fills its part of the screen before it draws
    Color backgroundColor{0, 0, 0, 1};
    Ref<Texture> targetTexture;  // drawn into in place of the screen, in the texture's size

    // The first active one that is called "Main Camera", else the lowest active one.
    static Camera* Main();
    // From the lowest depth on.
    static const std::vector<Camera*>& GetActive();

    float GetAspect() const;
    // Its part of the screen in pixels from the lower left corner.
    Rect GetPixels() const;
    Rect GetPixels(Vector2 screen) const;
    // The pixels that a unit of the world takes, when its part of the screen has that size.
    float GetScale(Vector2 pixels) const;
    // From the world to a screen of that size, in pixels from its lower left corner; z is the distance.
    Matrix ToPixels(Vector2 screen) const;
    // Screen places are in pixels from the lower left corner, as input has them.
    Vector2 WorldToScreen(Vector3 world) const;
    Vector3 ScreenToWorld(Vector2 screen) const;  // at the camera's own depth in the world
    // All that it shows at a place of the screen, or of the texture that it draws into.
    Ray GetRay(Vector2 pixel) const;

    void OnEnable() override;
    void OnDisable() override;
};

}
