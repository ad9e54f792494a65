#include "ui/context/controls/AnimationPreserve.h"

#include "engine/object/SceneObject.h"

namespace RedoDoror {

namespace {

// It may not have heard yet that it is active, when something above it or beside it already has.
bool IsSwitchedOn(const Animator& animator) {
    for (const SceneObject* object = animator.sceneObject; object; object = object->GetParent())
        if (!object->IsActive()) return false;
    return animator.IsEnabled();
}

}

void AniPreserveParam::SetParam(const Animator& anim, NameHash name, ParameterKind kind) {
    type = kind;
    paramName = name;
    if (type == ParameterKind::Float) data = anim.GetFloat(paramName);
    else if (type == ParameterKind::Int) data = anim.GetInt(paramName);
    else if (type == ParameterKind::Bool) data = anim.GetBool(paramName);
}

void AnimationPreserve::Init(Animator* ani) {
    animator = ani;
    paramList.clear();
}

void AnimationPreserve::SaveState() {
    if (!animator || !animator->IsActive()) return;
    paramList.clear();
    for (const MotionParameter& parameter : animator->GetParameters())
        paramList.emplace_back().SetParam(*animator, parameter.hash, parameter.kind);
}

void AnimationPreserve::Preserve() const {
    if (!animator || !IsSwitchedOn(*animator)) return;
    for (const AniPreserveParam& param : paramList) {
        if (param.type == ParameterKind::Float) animator->SetFloat(param.paramName, static_cast<float>(param.data));
        else if (param.type == ParameterKind::Int) animator->SetInt(param.paramName, static_cast<int>(param.data));
        else if (param.type == ParameterKind::Bool) animator->SetBool(param.paramName, param.data != 0);
    }
}

namespace {

// Lets the animator beside it go on with its parameters after a pause. It stands before the animator, so that it still
// finds them when the scene object is switched off.
class AnimatorStatePreserver : public Component {
    OBJECT(AnimatorStatePreserver)

    void OnCreate() override { preserveController.Init(Get<Animator>()); }
    void OnFirstFrame() override { preserveController.SaveState(); }
    void OnEnable() override { preserveController.Preserve(); }
    void OnDisable() override { preserveController.SaveState(); }

private:
    AnimationPreserve preserveController;
};
DESCRIBE(AnimatorStatePreserver, Component)

}

}
