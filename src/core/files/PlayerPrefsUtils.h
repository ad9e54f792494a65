#pragma once

#include <cstdint>
#include <string_view>

#include "core/Namespaces.h"

// Numbers of 64 bits among the player's preferences, which have them as texts. One that is no number throws
// std::runtime_error.
namespace RedoDoror::PlayerPrefsUtils {

void SetInt64(std::string_view key, int64_t value);
int64_t GetInt64(std::string_view key, int64_t defaultValue);
// Keeps the default when there is none.
int64_t GetOrCreateInt64(std::string_view key, int64_t defaultValue);

}
