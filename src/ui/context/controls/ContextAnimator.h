#pragma once

#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/controls/AnimationPreserve.h"

namespace RedoDoror {

// Makes one parameter of an animator the property of an element: a lamp that is lit, a tab, a fill level.
class ContextAnimator : public ContextCompositor,
                        public IContextBooleanProperty,
                        public IContextIntProperty,
                        public IContextFloatProperty {
    OBJECT(ContextAnimator)

    Ref<Animator> animator;
    std::string propertyName;
    bool isPreserve = false;  // the animator's parameters come back with the element

    void SetBooleanProperty(bool value) override { Set(&Animator::SetBool, value); }
    bool GetBooleanProperty() const override { return animator->IsActive() && animator->GetBool(propertyName); }
    void SetIntProperty(int value) override { Set(&Animator::SetInt, value); }
    int GetIntProperty() const override { return animator->IsActive() ? animator->GetInt(propertyName) : 0; }
    void SetFloatProperty(float value) override { Set(&Animator::SetFloat, value); }
    float GetFloatProperty() const override { return animator->IsActive() ? animator->GetFloat(propertyName) : 0; }

    void OnEnable() override {
        ContextCompositor::OnEnable();
        if (isPreserve) preserveController.Preserve();
    }

private:
    // A value for an inactive animator is lost.
    template <class T>
    void Set(void (Animator::*set)(NameHash, T), T value) {
        if (!animator->IsActive()) return;
        (animator.Get()->*set)(propertyName, value);
        if (isPreserve) OnSaveAniState();
    }
    void OnSaveAniState() {
        preserveController.Init(animator);
        preserveController.SaveState();
    }

    AnimationPreserve preserveController;
};

}
