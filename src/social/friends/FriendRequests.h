#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/time/Routine.h"

// What the screens ask of the server about friends. Each tells the player of a refusal, changes the state whether or
// not anybody still waits, and then lets all hear CHANGED on "OnMetaUIEvent".
namespace Korvane::FriendRequests {

inline constexpr const char* CHANGED = "RefreshFriend";

Routine Add(std::string userId);
// The key of what the player is to read: empty when he has a new friend.
Task<std::string> AddByCode(std::string code);
Routine Accept(std::string userId);
Routine Reject(std::string userId);
Routine Remove(std::string userId);
Routine AcceptAll();
Routine RejectAll();
// A suggestion, which the server needn't know.
void Dismiss(const std::string& userId);

// Whether there were any.
Task<bool> CollectGifts();
Task<bool> SendGifts();
Routine UpdateOnlineList();

}
