#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "engine/ui/pointer/InputComponent.h"

namespace RedoDoror {

namespace {

// Lies between a popup and all behind it. The player leaves the popup with the back key or by a press beside it.
class PopupShade : public InputComponent {
    OBJECT(PopupShade)

    SceneEvent<> onLeave;

    void Leave() { onLeave(); }

    bool OnBack() override {
        Leave();
        return true;
    }
    void OnClick(PointerEvent& event) override {
        if (event.target == sceneObject) Leave();
    }
};
DESCRIBE(PopupShade, InputComponent, FIELDS(onLeave), OPERATIONS(Leave))

}

}
