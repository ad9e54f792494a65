#pragma once

#include "core/Namespaces.h"
#include "engine/files/Preferences.h"

// What developers change by their panels: how the game behaves, and even who the player is. It lies apart from the
// player's own preferences. Unless the program was started for developers, nobody reads it: all is 0 and empty then.
namespace RedoDoror::DebugPreferences {

// For the current world.
void Open();
// Null until they are open.
Preferences* Get();

int GetInt(std::string_view key);
std::string GetText(std::string_view key);

}
