#pragma once

#include "engine/object/Component.h"

namespace Engine {

// Hears of the states of the machines that run on its scene object, by their names. One for each scene object.
class StateReceiver : public Component {
    OBJECT(StateReceiver)

    virtual void OnStateEnter(const std::string&) {}
    virtual void OnStateExit(const std::string&) {}
};

}
