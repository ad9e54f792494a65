#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/object/SceneObject.h"
#include "ui/clipping/SpritePanel.h"

// Colours that animations drive.
namespace RedoDoror {

namespace {

// Shifts the colours of the sprite beside it. The shift is written as a colour, as Shader::HslShift reads it.
class SpriteHSLColor : public Component {
    OBJECT(SpriteHSLColor)

    float hue = 0;         // from -180 to 180
    float saturation = 0;  // from -100 to 100
    float lightness = 0;

    void OnEnable() override { UpdateHSLColor(); }
    void OnFieldsWritten() override { UpdateHSLColor(); }

protected:
    virtual void SetColor(Color color) {
        if (auto* const renderer = Get<SpriteRenderer>()) renderer->color = color;
    }

private:
    void UpdateHSLColor() { SetColor(CalculateHSLDisplacement()); }
    Color CalculateHSLDisplacement() const {
        const auto displace = [](float value, float range, float units) {
            return std::clamp(value, -range, range) / units + 0.5f;
        };
        return {displace(hue, 180, 720), displace(saturation, 100, 200), displace(lightness, 100, 200)};
    }
};
DESCRIBE(SpriteHSLColor, Component, FIELDS(hue, saturation, lightness))

// The same for all sprites of the panel beside it.
class SpriteMaterialHSLColorProperty : public SpriteHSLColor {
    OBJECT(SpriteMaterialHSLColorProperty)

protected:
    void SetColor(Color color) override {
        if (auto* const panel = Get<SpritePanel>()) panel->color = color;
    }
};
DESCRIBE(SpriteMaterialHSLColorProperty, SpriteHSLColor)

class SpriteMaterialColorProperty : public Component {
    OBJECT(SpriteMaterialColorProperty)

    Color value;

    void OnEnable() override { Apply(); }
    void OnFieldsWritten() override { Apply(); }

private:
    void Apply() const {
        if (auto* const panel = Get<SpritePanel>()) panel->color = value;
    }
};
DESCRIBE(SpriteMaterialColorProperty, Component, FIELDS(value))

// Scenes may carry it; it does nothing.
class RendererSortingOrder : public Component {
    OBJECT(RendererSortingOrder)
};
DESCRIBE(RendererSortingOrder, Component)

}

}
