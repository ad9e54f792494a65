/*
 * Holds one bool per item of a list and ties toggles to items while these are shown. OnInitialize
 * sets the length and must come before Push; Push sets a toggle from the list and listens to it,
 * and Pop ends that.
 */
#include "core/Namespaces.h"
#include "engine/ui/control/Toggle.h"

namespace Korvane {

// Keeps what is chosen in a long list, of whose items only those that show have a toggle.
class DynamicScrollToggleSimulator : public Component {
    OBJECT(DynamicScrollToggleSimulator)

    void OnInitialize(int length, bool value) {
        while (!shown.empty()) Pop(shown.begin()->first);
        // The toggles are popped before this, because their callbacks captured the former list.
        toggleValueList = List<bool>();
        for (int i = 0; i < length; ++i) toggleValueList.push_back(value);
    }
    // The toggle stands for that item until it is popped.
    void Push(int index, Ref<Toggle> toggle) {
        // Frees the toggle that stood for this item before, so that it no longer writes to it.
        Pop(index);
        // Done before the listener is added, so that `keep` doesn't run for it.
        toggle->Set(toggleValueList.at(index));
        const Callback<void(bool)> keep = [values = toggleValueList, index](bool isOn) mutable {
            values[index] = isOn;
        };
        toggle->onChanged.listeners.Add(keep);
        shown[index] = {toggle, keep};
    }
    void Pop(int index) {
        const auto taken = shown.extract(index);
        if (taken && taken.mapped().toggle) taken.mapped().toggle->onChanged.listeners.Remove(taken.mapped().keep);
    }
    void SelectAll(bool value) {
        for (size_t i = 0; i < toggleValueList.size(); ++i) toggleValueList[i] = value;
        // Items without a toggle have no callback, which is why the list is written directly
        // above.
        for (const auto& [index, item] : shown)
            if (item.toggle) item.toggle->Set(value);
    }
    List<bool> GetToggleList() const { return toggleValueList; }

private:
    struct Shown {
        Ref<Toggle> toggle;
        Callback<void(bool)> keep;
    };

    List<bool> toggleValueList;
    std::map<int, Shown> shown;
};
DESCRIBE(DynamicScrollToggleSimulator, Component, OPERATIONS(OnInitialize, Push, Pop, SelectAll, GetToggleList))

}
