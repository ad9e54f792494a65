/*
 * Turns pointer and wheel input into messages on ON_GESTURE_EVENT. OnUpdate converts the events to
 * world coordinates and keeps, for up to two fingers, a Motion whose state runs from NONE through
 * TAB, HOLD and UN_TAB back to NONE. Recognise lets the checks of the enabled kinds read the
 * fingers and only then moves the states on, so each TAB and UN_TAB is seen in a single pass.
 * Updates are switched on only while some kind is enabled.
 */
#include "app/input/GestureManager.h"

#include "core/events/ChannelBridges.h"
#include "core/events/MessageDispatcher.h"
#include "engine/app/Input.h"
#include "engine/draw/Camera.h"
#include "engine/ui/pointer/InputRouter.h"

namespace Korvane {

namespace {

// The least that counts, in a frame and in all; the most that a tap may slip in a frame.
constexpr float LEAST_ZOOM = 0.05f, LEAST_SCROLL = 0.05f / 1.3f, LEAST_SWIPE = 0.5f, MOST_SLIP = 0.2f;
// Fingers that part from 2.0 to 2.1 give 0.1 * 1.5 = 0.15, above LEAST_ZOOM, so ZOOM_IN is sent.
// The wheel isn't scaled by this.
constexpr float ZOOM_SENSITIVITY = 1.5f;

void SendGestureEvent(const char* name, Value data = {}) {
    MessageDispatcher::Dispatch(GestureManager::ON_GESTURE_EVENT, {name, 0, std::move(data)});
}

void SendZoom(Vector2 point, float scale) {
    if (std::abs(scale) > LEAST_ZOOM)
        SendGestureEvent(scale > 0 ? "ZOOM_IN" : "ZOOM_OUT", GestureZoomInOutData{point, scale});
}

Vector2 ToCameraWorld(Vector2 screen) {
    const Vector3 world = Camera::Main() ? Camera::Main()->ScreenToWorld(screen) : Vector3();
    return {world.x, world.y};
}

// Hands all gestures to the graphs beside it.
CHANNEL_BRIDGE(GestureEventDispatcher, ON_GESTURE_EVENT, GestureManager::ON_GESTURE_EVENT)
DESCRIBE(GestureEventDispatcher, ChannelBridge)

}

void GestureManager::EnableGestureHandler(GestureHandlerType type, bool enableMultiTouch) {
    // No events were read while nothing was enabled, so the finger's old state may be stale.
    if (enabledKinds == 0) fingers[0] = {};
    enabledKinds |= 1u << static_cast<int>(type);
    isMultiTouch = enableMultiTouch;
    if (!isMultiTouch) fingers[1] = {};
    SetCalled(Moment::Update, true);
}

void GestureManager::DisableGestureHandler(GestureHandlerType type) {
    enabledKinds &= ~(1u << static_cast<int>(type));
    isMultiTouch = false;
    // The second pointer's events are skipped from here on, so a finger left in HOLD would never
    // be released.
    fingers[1] = {};
    SetCalled(Moment::Update, enabledKinds != 0);
}

void GestureManager::OnUpdate() {
    using enum InputEvent::Kind;
    for (const InputEvent& event : Input::GetEvents()) {
        // There are two fingers, so a third pointer must stop here. The test of the kind relies on
        // the order of the enum, with unwanted kinds after Scroll.
        if (event.kind > Scroll || event.pointer > (isMultiTouch ? 1 : 0)) continue;
        Motion& finger = fingers[event.pointer];
        const Vector2 place = ToCameraWorld(event.place);
        if (event.kind == Scroll) {
            if (Wants(GestureHandlerType::ZOOM_IN_OUT)) SendZoom(place, event.scroll.y);
        } else if (event.kind == PointerDown) {
            // Each press and release is looked at by itself, so that a tap within one frame isn't lost.
            finger = {CursorState::TAB, place, place, place};
            Recognise();
        } else if (finger.state == CursorState::HOLD) {
            finger.current = place;
            if (event.kind == PointerMove) continue;
            if (event.kind == PointerCancel) {
                // UN_TAB still follows, so that zoom and scroll learn of the end, but with no time
                // left and no click it makes neither swipe nor tap.
                swipeTimeLeft = 0;
                click.reset();
            } else if (finger.current != finger.previous) Recognise();
            finger.state = CursorState::UN_TAB;
            Recognise();
        }
    }
    // This pass also serves a finger at rest, for which CheckSwipe refills the time.
    if (IsEither(CursorState::HOLD)) Recognise();
}

void GestureManager::Recognise() {
    if (Wants(GestureHandlerType::ZOOM_IN_OUT)) CheckZoom();
    if (Wants(GestureHandlerType::SCROLL)) CheckScroll();
    if (Wants(GestureHandlerType::SWIPE)) CheckSwipe();
    if (Wants(GestureHandlerType::CORRECT_CLICK)) CheckClick();
    for (Motion& finger : fingers) {
        finger.previous = finger.current;
        if (finger.state == CursorState::TAB) finger.state = CursorState::HOLD;
        if (finger.state == CursorState::UN_TAB) finger.state = CursorState::NONE;
    }
}

void GestureManager::CheckZoom() const {
    if (IsEither(CursorState::NONE)) return;
    if (IsEither(CursorState::UN_TAB)) return SendGestureEvent("ZOOM_UN_TAB");
    const auto& [a, b] = fingers;
    SendZoom((a.current + b.current) * 0.5f,
             (Length(a.current - b.current) - Length(a.previous - b.previous)) * ZOOM_SENSITIVITY);
}

void GestureManager::CheckScroll() const {
    if (!IsEither(CursorState::HOLD)) {
        // Reached only if no finger is held, so a second finger that joins a held one, or leaves
        // it, sends neither of these.
        if (IsEither(CursorState::TAB)) SendGestureEvent("SCROLL_TAB");
        else if (IsEither(CursorState::UN_TAB)) SendGestureEvent("SCROLL_UN_TAB");
        return;
    }
    // One finger alone counts twice. Two that go apart are no scroll.
    const Vector2 a = fingers[fingers[0].state == CursorState::HOLD ? 0 : 1].GetDelta();
    const Vector2 b = fingers[fingers[1].state == CursorState::HOLD ? 1 : 0].GetDelta();
    const Vector2 movement = (a + b) * 0.5f;
    // With a = (0.1, 0) and b = (0.06, 0) the movement is 0.08 and counts. A finger at rest beside
    // a moving one gives a product of 0, so nothing is sent.
    if (Dot(a, b) > 0 && Length(movement) > LEAST_SCROLL) SendGestureEvent("SCROLL_MOVE", GestureScrollData{movement});
}

void GestureManager::CheckSwipe() {
    const Motion& finger = fingers[0];
    if (fingers[1].state != CursorState::NONE) return;
    if (finger.state != CursorState::UN_TAB) {
        // With maxSwipeTime at 0.5, a finger that moves for 0.3 before its release has 0.2 left
        // and may swipe; after 0.6 it is below 0 and can't.
        swipeTimeLeft = finger.current == finger.previous ? maxSwipeTime : swipeTimeLeft - World::Current().clock.delta;
        return;
    }
    const Vector2 way = finger.current - finger.began;
    const GestureSwipeData swipe{finger.began, finger.current, Length(way)};
    if (swipeTimeLeft <= 0) return;
    if (std::abs(way.x) > LEAST_SWIPE) SendGestureEvent(way.x < 0 ? "SWIPE_LEFT" : "SWIPE_RIGHT", swipe);
    else if (std::abs(way.y) > LEAST_SWIPE) SendGestureEvent(way.y < 0 ? "SWIPE_UNDER" : "SWIPE_UPPER", swipe);
}

void GestureManager::CheckClick() {
    const Motion& finger = fingers[0];
    if (fingers[1].state != CursorState::NONE || Length(finger.GetDelta()) > MOST_SLIP) {
        click.reset();
    } else if (finger.state == CursorState::TAB) {
        // What lies under the finger is taken at the press; only the place is filled in at the
        // release.
        click = GestureCorrectClickData{{}, InputRouter::IsOverObject(), InputRouter::GetSelected()};
    } else if (finger.state == CursorState::UN_TAB && click) {
        click->clickPos = finger.current;
        SendGestureEvent("CORRECT_CLICK", *std::exchange(click, std::nullopt));
    }
}

DESCRIBE_RECORD(GestureScrollData, FIELDS(movement))
DESCRIBE_RECORD(GestureSwipeData, FIELDS(startPosition, endPosition, swipeScale))
DESCRIBE_RECORD(GestureZoomInOutData, FIELDS(zoomPoint, zoomScale))
DESCRIBE_RECORD(GestureCorrectClickData, FIELDS(clickPos, isPointerOverElement, clickedElement))
DESCRIBE(GestureManager, Component, FIELDS(maxSwipeTime), OPERATIONS(EnableGestureHandler, DisableGestureHandler))

}
