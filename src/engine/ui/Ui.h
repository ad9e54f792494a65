#pragma once

#include "engine/object/Callback.h"

namespace Engine {

class World;

// Gives a world its canvases' part in each frame: the player's input, and the layout before the drawing.
namespace Ui {

void Join(World& world);

// All is in its place, and will be drawn now.
inline Callbacks<> onBeforeDraw;

}

}
