#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

// Rules over all that is on a canvas from its scene object down.
class CanvasGroup : public UiComponent {
    OBJECT(CanvasGroup)

    float alpha = 1;
    bool blocksPointer = true;  // else pointers reach what lies behind
    bool ignoresAbove = false;  // the groups above it don't count

    // Whether controls react.
    bool IsInteractable() const { return interactable; }
    void SetInteractable(bool value);
    // For a moment they don't, but look as if they did.
    void SetDeaf(bool value);

    // What all groups that count for an object say together.
    struct Rules {
        float alpha = 1;
        bool interactable = true;
        bool looksInteractable = true;
        bool blocksPointer = true;
    };
    static Rules GetRules(const SceneObject* object);
    static bool AllowsInput(const SceneObject& object) { return GetRules(&object).interactable; }

    void OnEnable() override { Tell(); }
    void OnDisable() override { Tell(); }
    void OnFieldsWritten() override { Tell(); }

private:
    void Tell() const;

    bool interactable = true;
    bool isDeaf = false;
};

}
