#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/describe/Describe.h"

namespace Korvane {

// The values of the gestures, in units of the main camera's world.
struct GestureScrollData {
    RECORD(GestureScrollData)
    Vector2 movement;
};
struct GestureSwipeData {
    RECORD(GestureSwipeData)
    Vector2 startPosition, endPosition;
    float swipeScale = 0;  // its length
};
struct GestureZoomInOutData {
    RECORD(GestureZoomInOutData)
    Vector2 zoomPoint;
    float zoomScale = 0;  // above 0 for larger
};
struct GestureCorrectClickData {
    RECORD(GestureCorrectClickData)
    Vector2 clickPos;
    bool isPointerOverElement = false;
    Ref<SceneObject> clickedElement;
};

enum class GestureHandlerType { NONE, ZOOM_IN_OUT, SCROLL, SWIPE, CORRECT_CLICK };
ENUM_NAMES(GestureHandlerType, NONE, ZOOM_IN_OUT, SCROLL, SWIPE, CORRECT_CLICK)

// Makes events of what two fingers do, or the mouse and its wheel. A screen turns on the kinds that it wants:
//
//     ZOOM_IN_OUT     "ZOOM_IN", "ZOOM_OUT", "ZOOM_UN_TAB"
//     SCROLL          "SCROLL_TAB", "SCROLL_MOVE", "SCROLL_UN_TAB"
//     SWIPE           "SWIPE_LEFT", "SWIPE_RIGHT", "SWIPE_UPPER", "SWIPE_UNDER"
//     CORRECT_CLICK   "CORRECT_CLICK": a tap that didn't slip
class GestureManager : public WeakComponentSingleton<GestureManager> {
    OBJECT(GestureManager)

    static constexpr const char* ON_GESTURE_EVENT = "OnGestureEvent";

    float maxSwipeTime = 0.5f;  // of moving without a rest

    void OnEnable() override { SetCalled(Moment::Update, enabledKinds != 0); }
    void OnUpdate() override;

    void EnableGestureHandler(GestureHandlerType type, bool enableMultiTouch);
    void DisableGestureHandler(GestureHandlerType type);

private:
    enum class CursorState { NONE, TAB, HOLD, UN_TAB };
    struct Motion {
        CursorState state = CursorState::NONE;
        Vector2 began, previous, current;

        Vector2 GetDelta() const { return current - previous; }
    };

    bool Wants(GestureHandlerType type) const { return enabledKinds >> static_cast<int>(type) & 1; }
    bool IsEither(CursorState state) const { return fingers[0].state == state || fingers[1].state == state; }
    void Recognise();
    void CheckZoom() const;
    void CheckScroll() const;
    void CheckSwipe();
    void CheckClick();

    unsigned enabledKinds = 0;
    bool isMultiTouch = false;
    Motion fingers[2];
    float swipeTimeLeft = 0;
    std::optional<GestureCorrectClickData> click;  // while the finger that is down may still make one
};

}
