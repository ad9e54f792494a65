#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Whatever travels between two scene objects.
class IFromToTransformPair {
public:
    virtual ~IFromToTransformPair() = default;
    virtual SceneObject* From() const = 0;
    virtual SceneObject* To() const = 0;
};

// Places its scene object between two others, for clips that animate nothing but the weights: y is how much of the way
// it has gone, x how far it is off to the left of it, and z how far in front.
class DirectionalWeightPositionController : public Component, public IFromToTransformPair {
    OBJECT(DirectionalWeightPositionController)

    Ref<SceneObject> from, to;  // nothing happens while one is missing
    Vector3 weight;
    float width = 0;   // how far off a weight x of 1 is
    float height = 0;  // the same for z

    SceneObject* From() const override { return from; }
    SceneObject* To() const override { return to; }

    void OnLateUpdate() override;
};

// The same between two scales.
class DirectionalWeightScaleController : public Component {
    OBJECT(DirectionalWeightScaleController)

    Vector3 from, to;
    Vector3 weight;
    float width = 0;
    float height = 0;

    void OnLateUpdate() override;
};

}
