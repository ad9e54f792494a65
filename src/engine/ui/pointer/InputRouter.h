#pragma once

#include "engine/ui/pointer/InputComponent.h"

namespace Engine {

// Brings the player's input to the scene objects that it is for.
class InputRouter {
public:
    // Takes the events of this frame. Looks for what is under a pointer only when there are some.
    static void Run();

    inline static int dragThreshold = 10;  // pixels: a pointer that moves less than that still clicks

    // Whether a press that reaches this object there is meant for it: not the second one of a double click whose first
    // one went to something else, nor one on what has only just come.
    static bool IsMeant(SceneObject* target, Vector2 place, int pointer = 0);
    // An object that stays stands for something else from now on, as a list's row for its next item: it counts as
    // having come just now, and a press that it is under ends.
    static void Renew(const SceneObject& object);

    // The object that keys go to, while nothing covers it.
    static SceneObject* GetSelected();
    static void Select(SceneObject* object);

    // Whether a pointer holds something down, which it may yet click.
    static bool IsPressing();
    // Whether a pointer is over something that catches it.
    static bool IsOverObject(int pointer = 0);
    // Whether the back key went down in this frame and no object took it.
    static bool IsBackPressed();

    // The first object from there up with a component that takes such events.
    static SceneObject* FindTaker(SceneObject* from, unsigned events);
    // Calls a hook of all components of an object that take such events.
    static void Send(SceneObject* to, unsigned events, void (InputComponent::*hook)(PointerEvent&),
                     PointerEvent& event);
};

}
