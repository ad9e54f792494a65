#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/control/Control.h"

namespace Engine {

class Button : public Control {
    OBJECT(Button)

    SceneEvent<> onClick;

    // As if the player had clicked it: nothing when it doesn't react.
    void Click();

    void OnClick(PointerEvent&) override { Click(); }
    void OnSubmit() override { Click(); }
};

}
