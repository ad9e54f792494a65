#pragma once

#include "engine/base/Math.h"

namespace Engine {

enum class ScreenOrientation {
    Unknown,
    Portrait,
    PortraitUpsideDown,
    LandscapeLeft,
    LandscapeRight,
    AutoRotation,
};

// The screen, and what the game asks of it. What is changed here takes effect before the next frame.
struct Screen {
    static constexpr int NEVER = -1, AS_SYSTEM = -2;

    int width = 1280, height = 720;  // in pixels
    bool fullScreen = false;
    ScreenOrientation orientation = ScreenOrientation::AutoRotation;
    // Where automatic rotation may turn it. With portrait alone a screen that lies stands up, and the other way round.
    bool autorotateToPortrait = false;
    bool autorotateToPortraitUpsideDown = false;
    bool autorotateToLandscapeLeft = true;
    bool autorotateToLandscapeRight = true;
    int targetFrameRate = 60;      // 0 for as many as the display shows
    int sleepTimeout = AS_SYSTEM;  // in seconds until the display may dim

    float dotsPerInch = 160;
    // What no notch or round corner covers, in pixels from the lower left corner.
    Rect GetSafeArea() const { return {0, 0, static_cast<float>(width), static_cast<float>(height)}; }
    Vector2 GetSize() const { return {static_cast<float>(width), static_cast<float>(height)}; }
    bool IsPortrait() const { return height > width; }

    // Turns it when the game has come to want it the other way. A window that the player makes tall stays tall.
    void Turn();

    static Screen& Current();

private:
    enum class Side { Either, Standing, Lying };
    Side GetWantedSide() const;

    Side turnedTo = Side::Lying;
};

}
