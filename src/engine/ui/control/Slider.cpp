/*
 * Keeps a value, a handle and a pointer in step. The value becomes a part from 0 to 1, which Show
 * turns into anchors on the track; a pointer goes the other way, through PlaceOn and Follow to
 * SetPart. Both kinds end in a Set that ignores an unchanged value, shows a new one and then tells
 * the listeners, unless it is quiet.
 */
#include "engine/ui/control/Slider.h"

#include "engine/ui/canvas/Canvas.h"

namespace Engine {

namespace {

const Rectangle* Above(const Rectangle* rectangle) {
    const SceneObject* parent = rectangle ? rectangle->sceneObject->GetParent() : nullptr;
    return parent ? parent->Get<Rectangle>() : nullptr;
}

float ToStep(float part, int steps) {
    const auto ways = static_cast<float>(steps - 1);
    // 5 steps have 4 ways between them: 0.3 becomes 1.2, rounds to 1 and gives 0.25. Below 2 steps
    // the part stays as it is.
    return steps > 1 ? std::round(part * ways) / ways : part;
}

}

void SlideControl::OnEnable() {
    Control::OnEnable();
    Show();
}

void SlideControl::OnFieldsWritten() {
    Control::OnFieldsWritten();
    Show();
}

const Rectangle* SlideControl::GetTrack() const { return Above(handle); }

void SlideControl::Span(Rectangle& rectangle, float from, float to) const {
    Vector2 min = rectangle.GetAnchorMin(), max = rectangle.GetAnchorMax();
    // Reversed, 0.2 to 0.5 becomes 0.5 to 0.8; the ends change places so that min stays below max.
    Along(min, GetAxis()) = IsReversed() ? 1 - to : from;
    Along(max, GetAxis()) = IsReversed() ? 1 - from : to;
    rectangle.SetAnchors(min, max);
}

void SlideControl::Show() {
    // The handle's begin can move only along what the handle leaves free: at length 0.2, part 1
    // puts it at 0.8.
    const float length = GetHandleLength(), from = GetPart() * (1 - length);
    if (handle) Span(*handle, from, from + length);
}

float SlideControl::PlaceOn(const Rectangle& track, const PointerEvent& event) const {
    const Rect room = track.GetRect();
    const float length = Along(room.Size(), GetAxis());
    const auto place = Canvas::ScreenToLocal(*track.sceneObject, event.place);
    if (!place || length <= 0) return 0;
    const float part = Along(*place - Vector2{room.x, room.y}, GetAxis()) / length;
    return IsReversed() ? 1 - part : part;
}

void SlideControl::OnPress(PointerEvent& event) {
    Control::OnPress(event);
    const Rectangle* track = GetTrack();
    if (!track) return;
    const float length = GetHandleLength();
    // Beside the handle, its middle goes to the pointer: at length 0.2, a press at 0.75 gives
    // (0.75 - 0.1) / 0.8, about 0.81.
    grabbed = length / 2;
    // On the handle it stays where it is until it is moved.
    if (handle)
        if (const auto place = Canvas::ScreenToLocal(*handle->sceneObject, event.place);
            place && handle->GetRect().Contains(*place)) {
            grabbed = PlaceOn(*track, event) - GetPart() * (1 - length);
            return;
        }
    Follow(event);
}

void SlideControl::Follow(const PointerEvent& event) {
    const Rectangle* track = GetTrack();
    const float way = 1 - GetHandleLength();
    // A handle as long as the track has no way to go, and the division would be by 0.
    if (track && way > 0 && IsInteractable()) SetPart(Clamp01((PlaceOn(*track, event) - grabbed) / way));
}

float Slider::GetPart() const { return max != min ? Clamp01((value - min) / (max - min)) : 0; }

const Rectangle* Slider::GetTrack() const { return Above(handle ? handle : fill); }

void Slider::Show() {
    SlideControl::Show();
    if (!fill) return;
    Image* image = fill->Get<Image>();
    if (image && image->shape == ImageShape::Filled) image->fillAmount = GetPart();
    else Span(*fill, 0, GetPart());
}

void Slider::Set(float wanted, bool tell) {
    // min may lie above max, but std::clamp needs its limits in order.
    wanted = std::clamp(wanted, std::min(min, max), std::max(min, max));
    if (wholeNumbers) wanted = std::round(wanted);
    if (wanted == value) return;
    value = wanted;
    Show();
    if (tell) onChanged(value);
}

void Scrollbar::SetSize(float wanted) {
    if (size == Clamp01(wanted)) return;
    size = Clamp01(wanted);
    Show();
}

void Scrollbar::Set(float wanted, bool tell) {
    wanted = ToStep(Clamp01(wanted), steps);
    if (wanted == value) return;
    value = wanted;
    Show();
    if (tell) onChanged(value);
}

DESCRIBE(SlideControl, Control, FIELDS(direction, handle, onChanged))
DESCRIBE(Slider, SlideControl, FIELDS(min, max, wholeNumbers, fill, value), OPERATIONS(SetValue, SetQuietly))
DESCRIBE(Scrollbar, SlideControl, FIELDS(steps, value, size), OPERATIONS(SetValue, SetQuietly))

}
