#pragma once

#include <vector>

#include "core/Namespaces.h"
#include "engine/motion/animator/Animator.h"

namespace RedoDoror {

// A parameter of an animator as it was. Triggers have no value to keep.
struct AniPreserveParam {
    void SetParam(const Animator& anim, NameHash paramName, ParameterKind type);

    ParameterKind type{};
    NameHash paramName;
    double data = 0;
};

// Keeps the parameters of an animator, which forgets them while it is inactive.
class AnimationPreserve {
public:
    void Init(Animator* ani);
    // Both do nothing while the animator is switched off.
    void SaveState();
    void Preserve() const;

private:
    Ref<Animator> animator;
    std::vector<AniPreserveParam> paramList;
};

}
