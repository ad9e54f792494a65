#pragma once

#include <exception>

#include "engine/object/Object.h"

namespace Engine {

// Logs the exception under way with what it came from, an object by its path. Only inside a catch.
void LogFailure(std::string_view from);
void LogFailure(const Object& object);

// What this throws is logged and doesn't reach the caller.
template <class From, class F>
void Guarded(const From& from, F&& run) {
    try {
        run();
    } catch (...) {
        LogFailure(from);
    }
}

}
