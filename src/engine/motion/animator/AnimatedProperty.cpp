/*
 * Blends what clips set for one property and puts the earlier value back once none does. Find
 * comes first; until it succeeds, Mix and Apply do nothing. In a round Mix sums up the shares,
 * then Apply writes the result or the remembered value. The changed flag tells whether the
 * property now holds the clips' value or its own.
 */
#include "engine/motion/animator/AnimatedProperty.h"

#include "engine/object/SceneObject.h"

namespace Engine {

void AnimatedProperty::Find(SceneObject& root, const std::deque<AnimatedProperty>& others) {
    if (IsFound()) return;
    changed = false;
    object = root.Find(target.object);
    if (!object) return;
    for (const auto& each : object->GetComponents())
        if (target.component && !component && each->GetClass().IsA(*target.component)) component = each.get();
    if (target.what != MotionTarget::What::Turn) return;
    // The object holds one rotation made of all three angles, so properties that turn it share one
    // vector; with separate ones, each would undo the others' parts.
    angles = std::make_shared<Vector3>();
    for (const AnimatedProperty& other : others)
        if (other.angles && other.object == object) angles = other.angles;
}

void* AnimatedProperty::Address() const {
    switch (target.what) {
    case MotionTarget::What::Position: return &object->transform.position.x + target.part;
    case MotionTarget::What::Turn: return &angles->x + target.part;
    case MotionTarget::What::Scale: return &object->transform.scale.x + target.part;
    case MotionTarget::What::Number: return static_cast<float*>(target.field->at(component.Get())) + target.part;
    default: return target.field->at(component.Get());
    }
}

void AnimatedProperty::Remember() {
    // Different angles can give the same rotation, so the kept ones are read anew only when
    // something else has turned the object.
    if (target.what == MotionTarget::What::Turn && object->transform.rotation != Quaternion::Angles(*angles))
        *angles = object->transform.rotation.Angles();
    if (target.IsNumber()) numberBefore = *static_cast<float*>(Address());
    else valueBefore = GetValue();
}

void AnimatedProperty::Mix(const MotionTrack& track, float time, float part, int inRound) {
    if (!IsFound()) return;
    if (round != inRound) {
        // While changed is set, the property holds what Apply wrote, which must not be taken for
        // the value before.
        if (!changed) Remember();
        round = inRound;
        number = share = 0;
        value = &valueBefore;
    }
    share += part;
    // Numbers add up. A step is taken whole from a clip with at least half, so at 0.5 each the
    // later call wins.
    if (target.IsNumber()) number += part * track.curve(time);
    else if (part >= 0.5f) value = &track.StepAt(time);
}

Component* AnimatedProperty::Apply(int firstRound) {
    const bool mixed = round >= firstRound;
    if ((!mixed && !changed) || !IsFound()) return nullptr;
    changed = mixed;
    // With 0.25 of 8 mixed and 4 before, this gives 2 + 0.75 * 4 = 5.
    const bool differs = target.IsNumber() ? SetNumber(mixed ? number + (1 - share) * numberBefore : numberBefore)
                                           : SetValue(mixed ? *value : valueBefore);
    return differs && component && component->GetClass().hooks & Component::Fields ? component : nullptr;
}

bool AnimatedProperty::SetNumber(float to) {
    float& at = *static_cast<float*>(Address());
    if (at == to) return false;
    at = to;
    if (target.what == MotionTarget::What::Turn) object->transform.rotation = Quaternion::Angles(*angles);
    return true;
}

Value AnimatedProperty::GetValue() const {
    if (target.what == MotionTarget::What::Active) return object->IsActive();
    if (target.what == MotionTarget::What::Enabled) return component->IsEnabled();
    return Value(*target.field->type, Address());
}

bool AnimatedProperty::SetValue(const Value& to) {
    if (GetValue() == to) return false;
    if (target.what == MotionTarget::What::Active) object->SetActive(*to.As<bool>());
    else if (target.what == MotionTarget::What::Enabled) component->SetEnabled(*to.As<bool>());
    else target.field->type->Assign(Address(), to.Data());
    return true;
}

}
