#include "engine/ui/pointer/Hold.h"

#include "engine/object/Component.h"
#include "engine/ui/canvas/CanvasGroup.h"

namespace Engine {

Routine TellWhenHeld(Ref<Component> pressed, float seconds, Callback<void()> onHeld) {
    co_await RealSeconds(seconds);
    if (CanvasGroup::AllowsInput(*pressed->sceneObject)) onHeld();  // one may have opened in this very frame
}

}
