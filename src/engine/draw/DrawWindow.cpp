/*
 * Turns the window's Rectangle into the upright box of pixels that DrawPass cuts its things to; a
 * tilted one gets the box around its corners.
 */
#include "engine/draw/DrawWindow.h"

#include "engine/draw/Drawn.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/layout/Rectangle.h"

namespace Engine {

Rect DrawWindow::GetPixels(const View& view) const {
    const Rectangle* const rectangle = Get<Rectangle>();
    return rectangle ? view.Cover(rectangle->GetWorldCorners()) : Rect();
}

DESCRIBE(DrawWindow, Component)

}
