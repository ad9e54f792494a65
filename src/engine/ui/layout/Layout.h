#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

// Arranges rectangles where something changed, once a frame, after all updates and before the drawing.
class Layout {
public:
    // What the object wants of its size, or what it arranges, has changed.
    static void Mark(const SceneObject& changed);

    // At once: all that is marked, or an object with what it arranges below.
    static void Run();
    static void Run(SceneObject& object);
    static bool IsRunning() { return running; }

    // Calls OnLaidOut once, after the next run.
    static void TellWhenDone(UiComponent& component);

    // What the components of an object want together.
    static Lengths GetLengths(const SceneObject& object, Axis axis);

private:
    static void Arrange(SceneObject& object, Axis axis);

    static bool running;
};

}
