#pragma once

#include "engine/ui/control/Slider.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

// A slider that can be kept within a part of its range.
class ContextSlider : public ContextCompositor, public IContextFloatProperty {
    OBJECT(ContextSlider)

    Ref<Slider> slider;
    bool isUseRestrictRange = false;
    float minRangeValue = 0;
    float maxRangeValue = 1;

    float GetFloatProperty() const override { return slider->GetValue(); }
    void SetFloatProperty(float value) override { slider->SetValue(value); }
    void SetSliderRangeParameter(bool useRange, float minValue, float maxValue);

    // From now on it alone hears of the slider, besides what content has bound.
    void OnFirstFrame() override;

private:
    void ChangedSliderValue(float value);
};

}
