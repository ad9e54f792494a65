#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Control.h"

namespace Engine {

enum class SlideTo { Right, Left, Top, Bottom };
ENUM_NAMES(SlideTo, Right, Left, Top, Bottom)

// A control with a handle that moves along the rectangle above the handle.
class SlideControl : public Control {
    OBJECT(SlideControl)

    SlideTo direction = SlideTo::Right;  // where the values grow
    Ref<Rectangle> handle;
    SceneEvent<float> onChanged;

    void OnEnable() override;
    void OnFieldsWritten() override;
    void OnPress(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { Follow(event); }

protected:
    SlideControl() = default;

    // The value from 0 to 1, and the part of the way that the handle covers.
    virtual float GetPart() const = 0;
    virtual void SetPart(float part) = 0;
    virtual float GetHandleLength() const { return 0; }
    virtual const Rectangle* GetTrack() const;
    virtual void Show();

    Axis GetAxis() const { return direction <= SlideTo::Left ? Axis::Horizontal : Axis::Vertical; }
    bool IsReversed() const { return direction == SlideTo::Left || direction == SlideTo::Bottom; }
    // Stretches a rectangle over a part of the one above it, from and to as values grow.
    void Span(Rectangle& rectangle, float from, float to) const;

private:
    float PlaceOn(const Rectangle& track, const PointerEvent& event) const;
    void Follow(const PointerEvent& event);

    float grabbed = 0;  // from the begin of the handle to where the pointer holds it
};

class Slider : public SlideControl {
    OBJECT(Slider)

    float min = 0;
    float max = 1;
    bool wholeNumbers = false;
    Ref<Rectangle> fill;  // spans from the lowest value to the present one; a filled image shows its part

    float GetValue() const { return value; }
    void SetValue(float value) { Set(value, true); }
    // Without telling those who listen.
    void SetQuietly(float value) { Set(value, false); }

protected:
    float GetPart() const override;
    void SetPart(float part) override { SetValue(min + (max - min) * part); }
    const Rectangle* GetTrack() const override;
    void Show() override;

private:
    void Set(float wanted, bool tell);

    float value = 0;
};

class Scrollbar : public SlideControl {
    OBJECT(Scrollbar)

    int steps = 0;  // it stops only at so many places, unless 0

    float GetValue() const { return value; }
    void SetValue(float value) { Set(value, true); }
    void SetQuietly(float value) { Set(value, false); }
    // The part of the whole that is in view.
    float GetSize() const { return size; }
    void SetSize(float size);

protected:
    float GetPart() const override { return value; }
    void SetPart(float part) override { SetValue(part); }
    float GetHandleLength() const override { return size; }

private:
    void Set(float wanted, bool tell);

    float value = 0;
    float size = 0.2f;
};

}
