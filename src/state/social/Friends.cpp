/*
 * Keeps accepted friends and open requests in one list, told apart by "accepted". Reading goes
 * through filters that leave out blocked users and build new lists, while changes are made to the
 * main blackboard's list or to the entries themselves. Befriend, Unfriend and AcceptAllFriends
 * join the single steps with what follows for the suggestions and for who is online.
 */
#include "state/social/Friends.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "engine/files/Preferences.h"
#include "state/Changes.h"
#include "state/PlayerRecord.h"
#include "state/social/IgnoredUsers.h"
#include "state/social/SuggestedUsers.h"
#include "wire/enums/Session.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::Error;
using ClientModels::FriendInfo;
using ClientModels::FriendType;

namespace {

constexpr const char* INVITE_LINK_BADGE = "ShowFriendInviteLinkBadge";
constexpr StateValue<bool> INVITE_LINK{"/values/misc/ENABLE_INVITE_INSTALL"};
constexpr StateValue<BlackboardList> ALL{"/friendList"};  // with the blocked ones

bool IsAccepted(Blackboard* entry) { return ReadValue<bool>(entry, "accepted"); }
int GetGiftCount(Blackboard* entry) { return ReadValue<int>(entry, "receivedGiftCount"); }

// The new list points to the same entries. Erasing from it changes nothing elsewhere, but a value
// set on an entry is seen by all who hold it.
template <class F>
BlackboardList Filter(const BlackboardList& list, const F& fits) {
    auto found = BlackboardList::Empty();
    std::copy_if(list.begin(), list.end(), std::back_inserter(*found), fits);
    return found;
}

}

// Blocked users are sifted out at each call, so one who is unblocked shows again without the list
// being loaded anew.
BlackboardList GetFriendList() {
    return Filter(ALL(), [](Blackboard* entry) { return !IsBlockedUserId(ReadValue<std::string>(entry, "userId")); });
}

BlackboardList GetFriendList(bool isAccepted) {
    return Filter(GetFriendList(), [isAccepted](Blackboard* entry) { return IsAccepted(entry) == isAccepted; });
}

bool IsFacebookFriend(const std::string& userID) {
    return ReadValue(GetFriendInfo(userID, GetFriendList()), "type", FriendType::UNKNOWN) == FriendType::FACEBOOK;
}

std::string GetFriendNameById(const std::string& userId) {
    return ReadValue<std::string>(GetFriendInfo(userId, GetFriendList()), "name");
}

// Doesn't look for an entry with the same id. Befriend therefore tries to accept an open request
// first.
void AddFriend(const ClientModels::Nested<FriendInfo>& friendInfo) {
    ClientAPI2Blackboard::SerializeToListEnd(MainBlackboard::Get(), "friendList", friendInfo);
    Changes::Tell();
}

void RemoveFriend(const std::string& userId) {
    RemoveElement(MainBlackboard::Get(), "friendList", "userId", userId);
    Changes::Tell();
}

void RejectAllRequests() {
    // Their blackboards stay, as the list on the screen goes on showing them.
    std::erase_if(*ALL(), [](Blackboard* entry) { return !IsAccepted(entry); });
    Changes::Tell();
}

bool UpdateFriendItemAsAccepted(const std::string& userId) {
    RemoveSuggest(userId);
    Blackboard* const request = GetFriendInfo(userId, GetFriendList(false));
    SetOrCreateValue(request, "accepted", true);
    Changes::Tell();
    return request;
}

void Befriend(const ClientModels::Nested<FriendInfo>& other) {
    // The condition does the work: it accepts the request if there is one, and only without one is
    // a new entry added.
    if (other && !UpdateFriendItemAsAccepted(other->userId)) AddFriend(other);
    UpdateCelebInfo();
}

void Unfriend(const std::string& userId) {
    RemoveFriend(userId);
    RemoveOnlineFriendUserID(userId);
    UpdateCelebInfo();
}

void AcceptAllFriends(const ClientModels::FriendAcceptAllResponse& answer) {
    for (const std::string& userId : answer.acceptedUserIdList) UpdateFriendItemAsAccepted(userId);
    // Must follow the accepting, since what is still a request now is what the server left out. Of
    // requests A, B and C with A and C accepted, only B is found and removed. The loop runs over a
    // filtered copy, so Unfriend can take entries out of the real list meanwhile.
    for (Blackboard* const request : GetFriendList(false)) Unfriend(ReadValue<std::string>(request, "userId"));
    UpdateCelebInfo();
}

const char* GetFriendCodeRefusal(const std::string& code, Error error) {
    // Anything but digits is refused whatever the server's error is. An empty code passes this
    // test and goes by the error.
    if (code.find_first_not_of("0123456789") != code.npos) return "ERROR_INVALID_FRIEND_CODE";
    switch (error) {
    case Error::FRIEND_COUNT_MAX_ERROR: return "ERROR_EXCEED_MAX_FRIEND";
    case Error::NOT_EXIST_FRIEND_CODE_ERROR: return "ERROR_NOT_EXIST_FRIEND_CODE";
    case Error::CANT_ADD_MYSELF_FRIEND_ERROR: return "ERROR_CANT_ADD_MYSELF_FRIEND";
    case Error::TARGET_ALREADY_FRIEND_ERROR: return "ERROR_TARGET_ALREADY_FRIEND";
    default: return nullptr;
    }
}

void SetOnlineFriends(const List<std::string>& userIds) {
    // The order counts too: the same ids in another order are a change.
    if (!std::ranges::equal(ONLINE_FRIENDS(), userIds)) Changes::Tell();
    ONLINE_FRIENDS.Set(userIds);
}

BlackboardList GetMyOnlineFriendList() {
    const auto online = ONLINE_FRIENDS();
    const int64_t clubId = GetMyClubId();
    return Filter(GetFriendList(true), [&](Blackboard* entry) {
        // A clubId of 0 means that the player has no club. Without that test, friends who have no
        // club either would be taken for clubmates and left out.
        return online.Contains(ReadValue<std::string>(entry, "userId")) &&
               (clubId == 0 || ReadValue<int64_t>(entry, "clubId") != clubId);
    });
}

void RemoveOnlineFriendUserID(const std::string& userID) {
    const auto online = ONLINE_FRIENDS();
    if (const int place = online.IndexOf(userID); place >= 0) online->erase(online->begin() + place);
}

int GetFriendCollect() {
    int gifts = 0;
    // A count below 0 adds nothing: 3, -1 and 2 make 5.
    for (Blackboard* const entry : GetFriendList(true)) gifts += std::max(GetGiftCount(entry), 0);
    return gifts;
}

int GetFriendCoinRequest() {
    const auto requests = GetFriendList(false);
    // Counts the requests and not their gifts: one that brings three gifts is still one.
    return static_cast<int>(
        std::count_if(requests.begin(), requests.end(), [](Blackboard* entry) { return GetGiftCount(entry) > 0; }));
}

// A device that has stored nothing reads 1 and shows the badge. While the feature is off nothing
// is stored, so the badge can still appear once it is on.
bool GetFriendInviteLinkVersion() { return INVITE_LINK() && Preferences::Current().GetInt(INVITE_LINK_BADGE, 1) > 0; }

void SetFriendInviteLinkVersion() {
    if (INVITE_LINK()) Preferences::Current().SetInt(INVITE_LINK_BADGE, 0);
}

}
