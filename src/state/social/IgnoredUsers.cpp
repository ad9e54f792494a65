/*
 * Keeps three sets in memory: the blocked, the muted, and those hidden in the chat, which gathers
 * ids from both. Whoever is added to one of the first two is added to the third as well, while
 * each removal decides for itself whether the chat's entry goes too. IsIgnoredUser stands apart
 * from the sets and goes by reports and a stored list.
 */
#include "state/social/IgnoredUsers.h"

#include <unordered_set>

#include "engine/files/Preferences.h"
#include "events/EventSender.h"
#include "state/Changes.h"
#include "state/PlayerRecord.h"
#include "state/social/SuggestedUsers.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

class UserSet {
public:
    void Clear() { hashes.clear(); }
    void Add(const std::string& userId) { hashes.insert(Hash(userId)); }
    void Add(const List<std::string>& userIds) {
        for (const std::string& id : userIds) Add(id);
    }
    bool Remove(const std::string& userId) { return hashes.erase(Hash(userId)) > 0; }
    // The player's own id and the empty one are turned away here at the lookup, as Add takes them
    // in.
    bool Has(const std::string& userId) const {
        return !hashes.empty() && !userId.empty() && userId != GetMyUserId() && hashes.contains(Hash(userId));
    }

private:
    // As wide as it gets: who shares it with a blocked user is blocked with him.
    static uint64_t Hash(const std::string& userId) { return std::hash<std::string>()(userId); }

    std::unordered_set<uint64_t> hashes;
};

UserSet blockedUserList, muteUserList, ignoreChatUserList;

// The chat's set is only added to, because it also holds ids from the other list, and clearing it
// would show those users again.
void Replace(UserSet& set, const List<std::string>& userList) {
    set.Clear();
    set.Add(userList);
    ignoreChatUserList.Add(userList);
}

}

void ClearBlockedUserList() {
    for (UserSet* const set : {&blockedUserList, &muteUserList, &ignoreChatUserList}) set->Clear();
}

void UpdateBlockedUserList(const List<std::string>& userList) { Replace(blockedUserList, userList); }
void UpdateMuteUserList(const List<std::string>& userList) { Replace(muteUserList, userList); }

void AppendMuteUserList(const std::string& userId) {
    if (userId.empty()) return;
    muteUserList.Add(userId);
    ignoreChatUserList.Add(userId);
}

void RemoveMuteUserID(const std::string& userId) {
    muteUserList.Remove(userId);
    if (!blockedUserList.Has(userId)) ignoreChatUserList.Remove(userId);
}

void AppendBlockedUserID(const std::string& userId) {
    if (userId.empty()) return;
    blockedUserList.Add(userId);
    ignoreChatUserList.Add(userId);
    RemoveSuggest(userId);
    EventSender::SendGlobalMetaEvent({"OnBlockedUserChanged"});
}

void RemoveBlockedUserID(const std::string& userId) {
    // Someone who is muted but not blocked ends here, and so stays hidden in the chat.
    if (userId.empty() || !blockedUserList.Remove(userId)) return;
    ignoreChatUserList.Remove(userId);
    // The friend list leaves out blocked users, so he may be back in it now.
    Changes::Tell();
    EventSender::SendGlobalMetaEvent({"OnBlockedUserChanged"});
}

bool IsBlockedUserId(const std::string& userId) { return blockedUserList.Has(userId); }
bool IsMuteUserId(const std::string& userId) { return muteUserList.Has(userId); }
bool IsIgnoreUserID(const std::string& userId) { return ignoreChatUserList.Has(userId); }

bool IsIgnoredUser(const std::string& userId, int reportCount) {
    const auto threshold = BlackboardUtils::FindVariable<int>("/values/misc/HIDE_PROFILE_REPORT_THRESHOLD");
    // Reaching the threshold is enough: with 10, the tenth report hides the profile. Without the
    // setting, reports don't count.
    if (threshold && reportCount >= *threshold) return true;
    const std::string list = ":" + Preferences::Current().GetText("ignore_list") + ":";
    // The colons make whole ids match: in ":12:345:" the id 345 is found, but 34 isn't. An empty
    // id would look for "::", which is just what an empty list becomes.
    return !userId.empty() && list.find(":" + userId + ":") != list.npos;
}

}
