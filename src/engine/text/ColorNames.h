#pragma once

#include <optional>
#include <string_view>

#include "engine/base/Math.h"

namespace Engine {

// "#rgb", "#rrggbb", either with alpha behind it, or a common name such as "orange".
std::optional<Color> ColorNamed(std::string_view name);

}
