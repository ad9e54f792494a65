#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Json.h"

namespace Engine {

// The names of the layers that scene objects are on.
namespace ObjectLayer {

// None for an unknown name.
std::optional<int> Named(std::string_view name);
// Takes all names from a list, by their numbers: ["Default", "Machine"].
void SetAll(const Json& list);

}

}
