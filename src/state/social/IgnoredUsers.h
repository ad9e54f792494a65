#pragma once

#include <string>

#include "engine/base/List.h"

// Whom the player doesn't want to see: those whom he has blocked, and those whom he has muted in the chat. Only hashes
// of their ids are kept. The player himself is never one of them.
namespace Korvane::BlackboardQueryUtils {

void ClearBlockedUserList();  // the muted ones too
// Take the place of the former ones. The chat goes on hiding those until the next login.
void UpdateBlockedUserList(const Engine::List<std::string>& userList);
void UpdateMuteUserList(const Engine::List<std::string>& userList);

void AppendMuteUserList(const std::string& userId);
// The chat shows him again, unless he is blocked.
void RemoveMuteUserID(const std::string& userId);
void AppendBlockedUserID(const std::string& userId);
// The chat shows him again, muted or not.
void RemoveBlockedUserID(const std::string& userId);

bool IsBlockedUserId(const std::string& userId);
bool IsMuteUserId(const std::string& userId);
bool IsIgnoreUserID(const std::string& userId);  // hidden in the chat

// Whether his profile is hidden: he is on the list that the device keeps, or many have reported him.
bool IsIgnoredUser(const std::string& userId, int reportCount);

}
