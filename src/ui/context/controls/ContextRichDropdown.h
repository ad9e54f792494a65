#pragma once

#include "engine/ui/control/Dropdown.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

// Its number is the chosen option, its flag whether the player can choose.
class ContextRichDropdown : public ContextCompositor,
                            public IContextIntProperty,
                            public IContextBooleanProperty,
                            public IContextListenable<int> {
    OBJECT(ContextRichDropdown)

    Ref<Dropdown> dropdown;

    void SetIntProperty(int value) override { dropdown->SetValue(value); }
    int GetIntProperty() const override { return dropdown->GetValue(); }
    void SetBooleanProperty(bool value) override { dropdown->SetInteractable(value); }
    bool GetBooleanProperty() const override { return dropdown->GetInteractable(); }
    void AddListener(Callback<void(int)> action) override { callBack.Add(std::move(action)); }
    // Content connects it to the event of the dropdown.
    void OnValueChanged(int value) { callBack(value); }

private:
    Callbacks<int> callBack;
};

}
