#pragma once

#include "core/events/ChannelBehaviour.h"

namespace Korvane {

// Lets gestures enlarge and move a picture as large as the camera's view, which it always covers.
class ZoomInOutController : public ChannelBehaviour {
    OBJECT(ZoomInOutController)

    static constexpr float MIN_ZOOM_SCALE = 1, MAX_ZOOM_SCALE = 2, ZOOM_SENSITIVITY = 0.1f;

    Ref<SceneObject> rootTransform;  // is scaled; its own when there is none
    Ref<SceneObject> areaTransform;  // is moved; its first child when there is none

    ZoomInOutController();
    void OnFirstFrame() override;

    // After a change of the camera's view.
    void InitBoundary() { FitAreaToBoundary(); }
    void FitAreaToBoundary();

private:
    void OnZoom(const EventData& event);
    void OnScroll(const EventData& event);
    void MoveArea(Vector3 to);

    float currentZoomScale = 1;
};

}
