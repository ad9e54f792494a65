/*
 * Keeps a slider within a narrower range by correcting it afterwards: OnFirstFrame binds
 * ChangedSliderValue, which sets a value outside back to the nearer limit.
 */
#include "ui/context/controls/ContextSlider.h"

namespace RedoDoror {

void ContextSlider::SetSliderRangeParameter(bool useRange, float minValue, float maxValue) {
    isUseRestrictRange = useRange;
    minRangeValue = minValue;
    maxRangeValue = maxValue;
}

void ContextSlider::OnFirstFrame() {
    if (!slider) return;
    slider->onChanged.listeners.Clear();
    slider->onChanged.listeners.Add(Bind(this, &ContextSlider::ChangedSliderValue));
}

void ContextSlider::ChangedSliderValue(float value) {
    if (!isUseRestrictRange) return;
    // With limits of 0.2 and 0.8, a value of 0.9 is set to 0.8, which is itself allowed, so a
    // further call changes nothing.
    if (value < minRangeValue) slider->SetValue(minRangeValue);
    else if (value > maxRangeValue) slider->SetValue(maxRangeValue);
}

DESCRIBE(ContextSlider, ContextCompositor, FIELDS(slider, isUseRestrictRange, minRangeValue, maxRangeValue))

}
