#pragma once

#include <string>

#include "engine/describe/Value.h"

namespace Engine {

// What channels, routers and graphs carry: an event by its name, an id (the slot index on slot channels, else 0) and
// one typed value, or none.
struct EventData {
    std::string name;
    int id = 0;
    Value value;
};

}
