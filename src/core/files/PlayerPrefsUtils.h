#pragma once

#include <cstdint>
#include <string_view>

#include "core/Namespaces.h"

// What else is kept among the player's preferences.
namespace RedoDoror::PlayerPrefsUtils {

// For what comes once on each device: true until it has been asked for a key, which changes to 1 then, or from 1 to 0.
bool IsFirstTime(std::string_view key, int untouched = 0);

// Numbers of 64 bits, as texts. One that is no number throws std::runtime_error.
void SetInt64(std::string_view key, int64_t value);
int64_t GetInt64(std::string_view key, int64_t defaultValue);
// Keeps the default when there is none.
int64_t GetOrCreateInt64(std::string_view key, int64_t defaultValue);

}
