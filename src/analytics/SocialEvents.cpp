/*
 * Reports what the player does with clubs and friends: clicks and searches in the club list, the
 * newsfeed filter, likes, collected gifts and invitations. Each sender turns its arguments into
 * the columns of one event and passes them to SendAE. Along the way it maps enums and indexes to
 * reported names, and looks up what the caller doesn't pass, such as the size of the friend list.
 */
#include "analytics/SocialEvents.h"

#include "analytics/BiEventUtils.h"
#include "state/Lists.h"
#include "state/social/Friends.h"
#include "wire/enums/Club.h"

namespace Korvane::BiEventUtils {

using namespace ClientModels;
using BlackboardQueryUtils::ItemAt;

ClickedClub ClickedClub::Of(const ColumnSource& club) {
    // The values are given in the order of the fields of ClickedClub, so a field added there needs
    // its place here.
    return {club.Long("id"), club.Text("name"), club.Int("level"), club.Int("members"),
            club.Enum<ClubJoinType>("joinType")};
}

void SendClubClick(const ClickedClub& club, int index, const std::string& listType, const std::string& contextId) {
    Columns dict{{"club_id", club.id},
                 {"club_name", club.name},
                 {"club_level", club.level},
                 {"club_member_count", club.members},
                 {"club_type", club.joinType == ClubJoinType::PRIVATE ? "private" : "public"},
                 {"index", index},
                 {"list_type", listType}};
    AppendUnlessEmpty(dict, "context_id", contextId);
    SendAE("client_click_club_list", dict);
}

void SendClubSearch(const ClubSearch& search) {
    // This is the kind of club looked for. The "type" column further down is something else, the
    // way the search was opened.
    const std::string& type = search.clubType;
    Columns dict{
        {"context_id", search.contextId}, {"search_type", search.searchType}, {"result_count", search.resultCount}};
    // A search by name reports its text and none of the filters, even if they are set. Any other
    // search type reports the filters and leaves the text out.
    if (search.searchType == "name") dict["search_string"] = search.text;
    else
        Append(dict, {{"min_club_level", search.minClubLevel},
                      {"min_player_level", search.minPlayerLevel},
                      {"is_available_for_me", search.isAvailableForMe},
                      {"is_friends_inside", search.isFriendsInside},
                      {"club_type", type == "private" || type == "public" ? type : "all"}});
    Append(dict, {{"source_context_id", search.sourceContextId}, {"type", search.openType}});
    SendAE("client_club_search", dict);
}

void SendNewsfeedFilter(ClubFeedFilterType filter) {
    const List<std::string> names{"all", "rewards", "requests", "messages"};
    // The enum counts from 1 and the list from 0: filter 1 is "all" and filter 4 is "messages".
    // "unknown" is the fallback for a value that has no name here.
    SendAE("client_click_club_newsfeed_filter", {{"type", ItemAt(names, static_cast<int>(filter) - 1, "unknown")}});
}

void SendLike(const std::string& place, const std::string& userId) {
    SendAE("client_like",
           {{"type", place}, {"target_user_id", userId}, {"slot_enter_context_id", GetSlotEnterContextID()}});
}

void SendFriendCollect(int64_t credit, int givers) {
    SendAE("client_friend_collect",
           {{"earn_coin", credit},
            {"received_friend_count", givers},
            {"total_friend_count", static_cast<int>(BlackboardQueryUtils::GetFriendList(true).size())},
            {"vip_lounge_extra_reward", GetVipLoungeExtraReward(credit, "FRIENDS_BONUS")}});
}

void SendInvite(const List<std::string>& userIds, int type) {
    // An invitation to nobody is not an event.
    if (userIds.empty()) return;
    SendAE("client_invite", {{"type", ItemAt(List<std::string>{"default", "club_member"}, type)},
                             {"target_user_id", Json(Json::List(userIds.begin(), userIds.end())).Write()},
                             {"slot_enter_context_id", GetSlotEnterContextID()}});
}

}
