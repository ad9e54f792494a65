/*
 * Turns zoom and scroll gestures into a scale on one object and a position on another. Both
 * handlers end in MoveArea, which sets the wished position, announces the change and then pulls
 * the area back into its bounds. The bounds follow from currentZoomScale, so the scale has to be
 * updated before the area is moved.
 */
#include "app/input/ZoomInOutController.h"

#include "app/input/GestureManager.h"
#include "app/screen/MetaScreenManager.h"
#include "events/EventSender.h"

namespace Korvane {

ZoomInOutController::ZoomInOutController() {
    Listen(GestureManager::ON_GESTURE_EVENT, {{"ZOOM_IN", Bind(this, &Self::OnZoom)},
                                              {"ZOOM_OUT", Bind(this, &Self::OnZoom)},
                                              {"SCROLL_MOVE", Bind(this, &Self::OnScroll)}});
}

void ZoomInOutController::OnFirstFrame() {
    if (!rootTransform) rootTransform = sceneObject;
    // Without a child the area stays null, and the gestures then change nothing.
    if (!areaTransform && !sceneObject->GetChildren().empty()) areaTransform = sceneObject->GetChildren()[0].get();
}

void ZoomInOutController::OnZoom(const EventData& event) {
    const auto* const zoom = event.value.As<GestureZoomInOutData>();
    if (!zoom || !areaTransform) return;
    // The area's position is read before the root is scaled, because scaling moves whatever hangs
    // under the root.
    const Vector3 area = areaTransform->WorldPosition(), point{zoom->zoomPoint.x, zoom->zoomPoint.y, area.z};
    const float before = currentZoomScale;
    currentZoomScale = std::clamp(before + zoom->zoomScale * ZOOM_SENSITIVITY, MIN_ZOOM_SCALE, MAX_ZOOM_SCALE);
    rootTransform->transform.scale = {currentZoomScale, currentZoomScale, 1};
    MoveArea(point + (area - point) * (currentZoomScale / before));  // what is under the point stays there
}

void ZoomInOutController::OnScroll(const EventData& event) {
    const auto* const scroll = event.value.As<GestureScrollData>();
    if (scroll && areaTransform) MoveArea(areaTransform->WorldPosition() + Vector3(scroll->movement));
}

void ZoomInOutController::MoveArea(Vector3 to) {
    areaTransform->SetWorldPosition(to);
    EventSender::SendGlobalMetaEvent({"OnChangeScreenSize"});
    FitAreaToBoundary();
}

void ZoomInOutController::FitAreaToBoundary() {
    if (!areaTransform) return;
    // A picture as large as the view overhangs it by half the view times (scale - 1) on each side.
    // With a half width of 8 and a scale of 1.5, x may run from -4 to 4; at scale 1 the area is
    // centred. A scale below 1 would swap the limits of the clamp, which MIN_ZOOM_SCALE rules out.
    const Vector2 play = Vector2{MetaScreenManager::GetCameraWidthHalf(), MetaScreenManager::GetCameraHeightHalf()} *
                         (currentZoomScale - 1);
    const Vector3 area = areaTransform->WorldPosition();
    areaTransform->SetWorldPosition({std::clamp(area.x, -play.x, play.x), std::clamp(area.y, -play.y, play.y), area.z});
}

DESCRIBE(ZoomInOutController, ChannelBehaviour, FIELDS(rootTransform, areaTransform),
         OPERATIONS(InitBoundary, FitAreaToBoundary))

}
