#pragma once

#include "engine/base/Json.h"
#include "engine/time/Routine.h"

namespace Korvane {

struct BugReport {
    std::string name, notes;
    Engine::Json details;       // if there are any
    std::string screenshot;     // a PNG, or none
    std::string project, type;  // as the settings name them
};

// Files it as a task of the tracker that the developer's settings name, with the rest as attachments. Returns why that
// has failed, or nothing. Neither the token nor an answer gets into the log.
Engine::Task<std::string> CreateTask(Engine::Json tracker, BugReport report);

}
