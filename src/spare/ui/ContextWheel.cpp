#include "engine/object/SceneObject.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

namespace {

// Its number is how far the wheel is turned, in degrees from 0 to 360. Its flag has no meaning.
class ContextWheel : public ContextCompositor, public IContextBooleanProperty, public IContextFloatProperty {
    OBJECT(ContextWheel)

    Ref<SceneObject> wheel;

    void SetBooleanProperty(bool) override {}
    bool GetBooleanProperty() const override { return true; }
    float GetFloatProperty() const override { return wheel->transform.rotation.Angles().z; }
    void SetFloatProperty(float value) override {
        Vector3 angles = wheel->transform.rotation.Angles();
        angles.z = value;
        wheel->transform.rotation = Quaternion::Angles(angles);
    }
};
DESCRIBE(ContextWheel, ContextCompositor, FIELDS(wheel))

}

}
