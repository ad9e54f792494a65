#pragma once

#include "ui/context/ContextElement.h"

namespace Engine {
class Animator;
}

// An inactive animator forgets what it is told. These wait until theirs is active, and give up when it is gone.
namespace Korvane {

namespace MetaContextElementUtils {

// A flag, a whole number or a fraction.
void SetPropertySafty(ContextElement* element, const Value& value);
Routine SetPropertyCoroutine(Ref<ContextElement> element, Value value);
// Of the animator beside the element.
void SetAnimatorTriggerSafty(ContextElement* element, const std::string& key);
Routine SetAnimatorTriggerCoroutine(Ref<ContextElement> element, std::string key);

}

namespace MetaAnimatorUtils {

// Waits as a routine of that component.
void SetAnimSafty(Component* behaviour, Animator* anim, const std::string& param, bool value);
Routine SetAnimSaftyCoroutine(Ref<Animator> anim, std::string param, bool value);

}

}
