#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Control.h"

namespace Engine {

class Toggle;

// Toggles of which one at most is on.
class ToggleGroup : public UiComponent {
    OBJECT(ToggleGroup)

    bool mayBeOff = false;  // the player can turn the last one off

    // The first one that is on.
    Toggle* GetOn() const;
    void TurnAllOff(bool tell = true);

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

// A switch, such as a check box or a tab.
class Toggle : public Control {
    OBJECT(Toggle)

    Ref<Graphic> mark;  // seen while it is on
    SceneEvent<bool> onChanged;

    bool IsOn() const { return on; }
    void Set(bool on) { Turn(on, true); }
    // Without telling those who listen.
    void SetQuietly(bool on) { Turn(on, false); }

    void SetGroup(ToggleGroup* group);

    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsWritten() override;
    void OnClick(PointerEvent&) override { Click(); }
    void OnSubmit() override { Click(); }

private:
    friend class ToggleGroup;
    void Click();
    void Turn(bool value, bool tell);
    void JoinGroup(bool joins);
    void ShowMark();

    bool on = false;
    Ref<ToggleGroup> group;
};

}
