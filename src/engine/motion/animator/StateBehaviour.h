#pragma once

#include "engine/object/Object.h"

namespace Engine {

class Animator;
struct PlayingState;

// Code that content attaches to a state of an animator. Each animator has its own.
class StateBehaviour : public Object {
    OBJECT(StateBehaviour)

    virtual void OnEnter(Animator&, const PlayingState&) {}
    // Each frame that the state plays in, its first and last ones too.
    virtual void OnPlay(Animator&, const PlayingState&) {}
    virtual void OnLeave(Animator&, const PlayingState&) {}
};

}
