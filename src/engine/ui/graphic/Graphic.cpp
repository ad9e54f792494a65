/*
 * Marks the object for a new layout, then tells the listeners.
 */
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

void Graphic::ChangeLayout() {
    Layout::Mark(*sceneObject);
    onLayoutChanged();
}

DESCRIBE(Graphic, UiComponent, FIELDS(color, tint, material, pointerTarget))

}
