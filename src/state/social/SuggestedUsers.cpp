/*
 * Keeps the lists of suggested people free of those who no longer belong there, and reads them for
 * the views. The lists live on the main blackboard under their keys, and RemoveUsers edits them
 * there by a condition on the user id. UpdateCelebInfo goes through all four lists, the last of
 * them by UpdateChallengeFriendRecommendationList, which can also run alone.
 */
#include "state/social/SuggestedUsers.h"

#include "blackboard/MainBlackboard.h"
#include "state/Changes.h"
#include "state/PlayerRecord.h"
#include "state/social/Club.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

template <class F>
void RemoveUsers(const char* key, const F& isUnwanted) {
    Blackboard* const main = MainBlackboard::Get();
    const auto list = ReadValue<BlackboardList>(main, key);
    // Goes from the back, because a removal shifts the entries behind it: those are already
    // checked, and the smaller indexes still fit.
    for (int i = static_cast<int>(list.size()); --i >= 0;)
        if (isUnwanted(ReadValue<std::string>(list[i], "userId"))) RemoveAtBlackboardList(main, key, i);
}

}

BlackboardList GetCelebrityList() {
    const auto onlineFriends = ONLINE_FRIENDS();
    auto offline = BlackboardList::Empty();
    // Collects into a separate list, as being online is a passing state: a celebrity hidden now
    // can show again at the next call.
    for (Blackboard* const celebrity : StateValue<BlackboardList>{"/celebrityList"}()) {
        const auto id = ReadValue<std::string>(celebrity, "userId");
        if (!onlineFriends.Contains(id) && !IsOnlineClubMember(id)) offline.push_back(celebrity);
    }
    return offline;
}

BlackboardList GetChallengeFriendRecommendationList() {
    return GetOrCreateBlackboardList(MainBlackboard::Get(), "challengeFriendRecommendationList");
}

void RemoveSuggest(const std::string& userId) {
    RemoveElement(MainBlackboard::Get(), "friendRecommendationList", "userId", userId);
    Changes::Tell();
}

void UpdateCelebInfo() {
    const std::string me = GetMyUserId();
    const auto friends = GetFriendList(true);
    for (const char* const suggested : {"friendRecommendationList", "friendEncourageList"})
        RemoveUsers(suggested, [&](const std::string& id) {
            return id == me || IsBlockedUserId(id) || IsContainsUser(id, friends);
        });
    // Friends stay in this list; GetCelebrityList leaves them out just while they are online.
    RemoveUsers("celebrityList", [&](const std::string& id) { return id == me; });
    UpdateChallengeFriendRecommendationList();
}

void UpdateChallengeFriendRecommendationList() {
    const std::string me = GetMyUserId();
    const auto friends = GetFriendList(true);
    RemoveUsers("challengeFriendRecommendationList",
                [&](const std::string& id) { return id == me || IsContainsUser(id, friends); });
}

}
