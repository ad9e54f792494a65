#pragma once

#include <exception>

#include "engine/object/Object.h"

namespace Engine {

// Logs the exception under way with the object's path. Only inside a catch.
void LogFailure(const Object& object);

// Runs what belongs to an object. What it throws is logged and doesn't reach the caller.
template <class F>
void Guarded(const Object& object, F&& run) {
    try {
        run();
    } catch (...) {
        LogFailure(object);
    }
}

}
