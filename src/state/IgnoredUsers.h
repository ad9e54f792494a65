#pragma once

#include <string>

namespace Korvane::BlackboardQueryUtils {

// Whether the player doesn't see that one: he is on the player's list, or many have reported him.
bool IsIgnoredUser(const std::string& userId, int reportCount);

}
