#pragma once

#include "state/Lists.h"
#include "state/StateValue.h"
#include "wire/codec/AnyMessage.h"
#include "wire/messages/Forward.h"

// The player's friends, and those who ask to be. Who is blocked isn't among them.
namespace Korvane::BlackboardQueryUtils {

BlackboardList GetFriendList();
BlackboardList GetFriendList(bool isAccepted);
inline Blackboard* GetFriendInfo(const std::string& userId, const BlackboardList& targetList) {
    return FindElement(targetList, "userId", userId);
}
inline bool IsContainsUser(const std::string& userID, const BlackboardList& targetList) {
    return GetFriendInfo(userID, targetList);
}
inline bool IsMyFriend(const std::string& userID) { return IsContainsUser(userID, GetFriendList(true)); }
bool IsFacebookFriend(const std::string& userID);
std::string GetFriendNameById(const std::string& userId);

inline constexpr StateValue<List<std::string>> ONLINE_FRIENDS{"/onlineFriendUserIdList"};
void SetOnlineFriends(const List<std::string>& userIds);
// Friends from the player's club show there.
BlackboardList GetMyOnlineFriendList();

// Each tells of its change.
void AddFriend(const ClientModels::Nested<ClientModels::FriendInfo>& friendInfo);
void RemoveFriend(const std::string& userId);
void RejectAllRequests();
// False when there was no request.
bool UpdateFriendItemAsAccepted(const std::string& userId);
// The same with all that follows for the suggestions. A new friend may have asked first.
void Befriend(const ClientModels::Nested<ClientModels::FriendInfo>& other);
void Unfriend(const std::string& userId);
// The requests that the server hasn't accepted are gone.
void AcceptAllFriends(const ClientModels::FriendAcceptAllResponse& answer);
// The key of what the player reads of that error. Null where it has nothing to do with the code.
const char* GetFriendCodeRefusal(const std::string& code, ClientModels::Error error);

void RemoveOnlineFriendUserID(const std::string& userID);

int GetFriendCollect();      // gifts from friends to be collected
int GetFriendCoinRequest();  // requests that come with a gift

// Whether the link that invites friends has a badge, until the player has seen it.
bool GetFriendInviteLinkVersion();
void SetFriendInviteLinkVersion();

}
