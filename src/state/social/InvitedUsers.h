#pragma once

#include <set>
#include <string>

#include "state/Lists.h"

// Whom the player has asked to his machine, or reminded to play. The device remembers until when each of them can't be
// asked again.
namespace Korvane::BlackboardQueryUtils {

void KeepInvitedUsers(const Engine::List<std::string>& userIds);
void KeepNudgedUser(const std::string& userId);
// The others are forgotten.
std::set<std::string> GetInvitedUsers();
std::set<std::string> GetNudgedUsers();

// A friend or a member of the club, whose profile that is, can be reminded, but not at night.
bool CanBeNudged(Blackboard* userInfo, bool isFriend);
bool IsNightAt(Blackboard* userInfo);

}
