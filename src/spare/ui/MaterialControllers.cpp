#include "core/Namespaces.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/graphic/Graphic.h"

// Each writes its fields into a material, so that clips can animate an effect. All that show the material change with
// it.
namespace RedoDoror {

namespace {

const int GREY = MaterialValues::IdOf("_EffectAmount");
const int LEVEL = MaterialValues::IdOf("_Level");
const int COLOR = MaterialValues::IdOf("_Color");

Material* MaterialOf(const SceneObject& object) {
    const auto* const graphic = object.Get<Graphic>();
    return graphic ? graphic->material.Get() : nullptr;
}

class GrayScaleController : public Component {
    OBJECT(GrayScaleController)

    Ref<Material> material;  // without one, that of the graphic beside it, and the value that it has
    float grayScale = 0;

    void OnCreate() override {
        if (material) return;
        material = MaterialOf(*sceneObject);
        if (material) grayScale = material->GetFloat(GREY);
    }
    void OnEnable() override {
        if (material) material->SetFloat(GREY, grayScale);
    }
    void OnFieldsWritten() override { OnEnable(); }
};
DESCRIBE(GrayScaleController, Component, FIELDS(material, grayScale))

class Dissolving : public Component {
public:
    float alphaCut = 0;  // 1 leaves nothing
    Color setColor;

    void OnEnable() override {
        MaterialValues* const values = GetValues();
        if (!values) return;
        values->SetFloat(LEVEL, alphaCut);
        values->SetColor(COLOR, setColor);
    }
    void OnFieldsWritten() override { OnEnable(); }

protected:
    // Where the fields go.
    virtual MaterialValues* GetValues() const = 0;
    void Read(const MaterialValues* values) {
        if (!values) return;
        alphaCut = values->GetFloat(LEVEL);
        setColor = values->GetColor(COLOR);
    }
};

class DissolveController : public Dissolving {
    OBJECT(DissolveController)

    Ref<Material> material;

    void OnCreate() override {
        if (!material) Read(material = MaterialOf(*sceneObject));
    }

protected:
    MaterialValues* GetValues() const override { return material; }
};
DESCRIBE(DissolveController, Component, FIELDS(material, alphaCut, setColor))

// Without materials of its own, it dissolves what is drawn beside it and leaves others with the same material alone.
class DissolveControllerSkeletal : public Dissolving {
    OBJECT(DissolveControllerSkeletal)

    std::vector<Ref<Material>> material;  // the first one counts

    void OnCreate() override {
        if (!material.empty()) return;
        renderer = Get<Renderer>();
        if (renderer) Read(renderer->material);
    }

protected:
    MaterialValues* GetValues() const override {
        if (!material.empty()) return material[0];
        return renderer ? &renderer->values : nullptr;
    }

private:
    Ref<Renderer> renderer;
};
DESCRIBE(DissolveControllerSkeletal, Component, FIELDS(material, alphaCut, setColor))

}

}
