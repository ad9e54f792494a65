#pragma once

#include "engine/ui/control/Toggle.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextList.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

// To switch it on counts as a click.
class ContextToggle : public ContextCompositor, public IContextClickable, public IContextBooleanProperty {
    OBJECT(ContextToggle)

    Ref<Toggle> toggle;
    bool detectUnSelect = false;  // to switch it off counts too

    void AddListenerOnClick(ContextAction action) override;
    void RemoveAllListener() override { callBack.Clear(); }
    void DoClick() override { toggle->Set(true); }
    void SetBooleanProperty(bool value) override { toggle->Set(value); }
    bool GetBooleanProperty() const override { return toggle->IsOn(); }

private:
    void OnClickContext(bool isSelect);

    Callbacks<ContextElement&> callBack;
};

// The toggles below it as one choice: its number is the index of the one that is on, or -1.
class ContextToggleGroup : public ContextList, public IContextIntProperty, public IContextClickable {
    OBJECT(ContextToggleGroup)

    Ref<ToggleGroup> toggleGroup;

    void AddContextElement(ContextElement& element) override;
    // The caller keeps the index in range.
    void SetIntProperty(int index) override { GetToggles().at(index)->SetBooleanProperty(true); }
    int GetIntProperty() const override;
    void AddListenerOnClick(ContextAction action) override;
    void RemoveAllListener() override;
    // A click on all of them has no meaning.
    void DoClick() override {}

private:
    std::vector<ContextToggle*> GetToggles() const;
};

}
