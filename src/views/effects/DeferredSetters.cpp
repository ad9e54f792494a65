/*
 * Applies a setting to a component once that is active. The functions that return a routine pack
 * the setting into a lambda and pass it to WhenActive, which checks the target once a frame; the
 * others start such a routine and return at once. The lambdas capture by value, because they run
 * after the caller's arguments may be gone.
 */
#include "views/effects/DeferredSetters.h"

#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneObject.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane {

namespace MetaContextElementUtils {

namespace {

// A routine whose first parameter is a component would be that component's, which can't run while it is inactive.
Routine WhenActive(std::function<void()> set, Ref<Component> target) {
    while (target && !target->IsActive()) co_await NextFrame();
    // The wait also ends when the target is gone, so it is checked again before the setter uses
    // it.
    if (target) set();
}

}

void SetPropertySafty(ContextElement* element, const Value& value) { SetPropertyCoroutine(element, value).Start(); }

Routine SetPropertyCoroutine(Ref<ContextElement> element, Value value) {
    const auto set = [=] {
        // The type that the value holds picks the setter, and a value of another type changes
        // nothing.
        if (const auto* const flag = value.As<bool>()) SetBooleanProperty(element, *flag);
        else if (const auto* const number = value.As<int>()) SetIntProperty(element, *number);
        else if (const auto* const fraction = value.As<float>()) SetFloatProperty(element, *fraction);
    };
    return WhenActive(set, element);
}

void SetAnimatorTriggerSafty(ContextElement* element, const std::string& key) {
    SetAnimatorTriggerCoroutine(element, key).Start();
}

Routine SetAnimatorTriggerCoroutine(Ref<ContextElement> element, std::string key) {
    const auto set = [=] {
        if (auto* const animator = element->Get<Animator>()) animator->SetTrigger(key);
    };
    return WhenActive(set, element);
}

}

void MetaAnimatorUtils::SetAnimSafty(Component* behaviour, Animator* anim, const std::string& param, bool value) {
    if (behaviour) SetAnimSaftyCoroutine(anim, param, value).Start(behaviour);
}

Routine MetaAnimatorUtils::SetAnimSaftyCoroutine(Ref<Animator> anim, std::string param, bool value) {
    return MetaContextElementUtils::WhenActive([=] { anim->SetBool(param, value); }, anim);
}

}
