#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Control.h"

namespace Engine {

class Label;

// Shows one of several texts, and all of them in a list to choose another one.
class Dropdown : public Control {
    OBJECT(Dropdown)

    Ref<Label> label;       // shows the chosen one
    Ref<SceneObject> list;  // inactive; copied to open, and in the copy its first toggle for each text
    SceneEvent<int> onChanged;

    const std::vector<std::string>& GetOptions() const { return options; }
    void SetOptions(std::vector<std::string> options);
    int GetValue() const { return value; }
    void SetValue(int value) { Choose(value, true); }
    // Without telling those who listen.
    void SetQuietly(int value) { Choose(value, false); }

    bool IsOpen() const { return opened && !opened->IsDestroyed(); }
    void Open();
    void Close();

    void OnEnable() override;
    void OnDisable() override;
    void OnClick(PointerEvent&) override { Open(); }
    void OnSubmit() override { Open(); }
    bool OnBack() override;

private:
    void Choose(int wanted, bool tell);
    void Show();
    void AddItems();
    void FitToItems();
    void KeepOnScreen();

    std::vector<std::string> options;
    int value = 0;
    Ref<SceneObject> opened;
    Ref<SceneObject> cover;  // behind the list, over all else: a click there closes it
};

}
