#pragma once

#include "analytics/Columns.h"
#include "wire/messages/Forward.h"

// Reports of clubs and friends that need more than their columns.
namespace Korvane::BiEventUtils {

struct ClickedClub {
    static ClickedClub Of(const ColumnSource& club);

    int64_t id = 0;
    Value name;
    int level = 0, members = 0;
    ClientModels::ClubJoinType joinType{};
};
void SendClubClick(const ClickedClub& club, int index, const std::string& listType, const std::string& contextId);

struct ClubSearch {
    std::string contextId, sourceContextId;
    std::string searchType;  // "name" or "filter"
    std::string openType;
    int resultCount = 0;
    std::string text;  // for a name; for a filter, the rest
    int minClubLevel = 0, minPlayerLevel = 0;
    std::string clubType;  // "private", "public" or any other for both
    bool isAvailableForMe = false, isFriendsInside = false;
};
void SendClubSearch(const ClubSearch& search);
void SendNewsfeedFilter(ClientModels::ClubFeedFilterType filter);

// `place` is where the player was seen: "in_game", "profile" or "woe".
void SendLike(const std::string& place, const std::string& userId);
void SendFriendCollect(int64_t credit, int givers);
// `type` is 0, or 1 for members of the player's club.
void SendInvite(const List<std::string>& userIds, int type);

}
