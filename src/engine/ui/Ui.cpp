/*
 * Gives a world its pointer input and its layout, where canvases are fitted first so that
 * rectangles start from the right size.
 */
#include "engine/ui/Ui.h"

#include "engine/object/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/pointer/InputRouter.h"

namespace Engine {

void Ui::Join(World& world) {
    world.AddSystem(Stage::Input, InputRouter::Run);
    world.AddSystem(Stage::Layout, [] {
        Canvas::FitAllToView();
        Layout::Run();
        onBeforeDraw();
    });
}

}
