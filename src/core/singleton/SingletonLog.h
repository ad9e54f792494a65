#pragma once

#include <cstddef>

#include "core/Namespaces.h"

namespace Engine {
class Class;
class SceneObject;
}

namespace RedoDoror {

// What the singleton bases write about the search for an instance.
namespace SingletonLog {

// Whether one was found. Several are an error.
bool IsOnlyOne(const char* tag, const Class& type, size_t found);
void Created(const Class& type, const SceneObject& object);
void Ended(const Class& type);

}

}
