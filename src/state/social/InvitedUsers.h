#pragma once

#include <set>
#include <string>

#include "engine/base/List.h"

// Whom the player has asked to his machine. The device remembers until when each of them can't be asked again.
namespace Korvane::BlackboardQueryUtils {

void KeepInvitedUsers(const Engine::List<std::string>& userIds);
// The others are forgotten.
std::set<std::string> GetInvitedUsers();

}
