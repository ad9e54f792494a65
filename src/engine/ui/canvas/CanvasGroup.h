#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

// Rules over all that is on a canvas from its scene object down.
class CanvasGroup : public UiComponent {
    OBJECT(CanvasGroup)

    float alpha = 1;
    bool blocksPointer = true;  // else pointers reach what lies behind
    bool ignoresAbove = false;  // the groups above it don't count
    bool isDeaf = false;        // for a moment no press counts, though all looks as if it did

    // Whether controls react.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    // From now on no control reacts, and they look so, or as before.
    void StopReacting(bool looksAsBefore);

    // What all groups that count for an object say together.
    struct Rules {
        float alpha = 1;
        bool interactable = true;
        bool looksInteractable = true;
        bool blocksPointer = true;
        bool isDeaf = false;
    };
    static Rules GetRules(const SceneObject* object);
    static bool AllowsInput(const SceneObject& object) { return GetRules(&object).interactable; }
    static bool IsDeaf(const SceneObject& object) { return GetRules(&object).isDeaf; }

    void OnEnable() override { Tell(); }
    void OnDisable() override { Tell(); }
    void OnFieldsWritten() override { Tell(); }

private:
    void Tell() const;

    bool interactable = true, keepsLook = false;
};

}
