/*
 * Keeps track of who of the club is online and which feed entries the player has seen. The newest
 * ids come from the badge record in the state, the seen ones from the player prefs, and a badge
 * shows when the first are ahead. The seen ids belong to the club stored beside them, so the three
 * are written together.
 */
#include "state/social/Club.h"

#include <algorithm>

#include "core/files/PlayerPrefsUtils.h"
#include "state/Changes.h"
#include "wire/messages/Club.h"

namespace Korvane::BlackboardQueryUtils {

namespace {

List<std::string> onlineClubUserIDList;

constexpr const char* SEEN_NEWS = "LAST_CLUB_NEWS_FEED_ID";
constexpr const char* SEEN_REWARDS = "LAST_CLUB_REWARD_FEED_ID";
constexpr const char* SEEN_CLUB = "NEWS_FEED_CLUB_ID";
constexpr StateValue<int64_t> LATEST_NEWS{"/clubBadgeInfo/latestFeedRecordId"};
constexpr StateValue<int64_t> LATEST_REWARD{"/clubBadgeInfo/latestRewardFeedRecordId"};
constexpr StateValue<bool> NEW_STUFF{"/clubBadgeInfo/newStuffExists"};

// With 40 seen and 42 the latest, there is something new. Marks left by another club don't count,
// so after a change of club whatever is there is unseen.
bool IsUnseen(int64_t latest, const char* seen) {
    const int64_t clubId = GetMyClubId();
    if (clubId <= 0 || latest <= 0) return false;
    return PlayerPrefsUtils::GetInt64(SEEN_CLUB, 0) != clubId || PlayerPrefsUtils::GetInt64(seen, 0) < latest;
}

constexpr std::string_view TIERS[] = {"Mini",   "Minor",   "Major01", "Major02", "Major03", "Mega01", "Mega02",
                                      "Mega03", "Grand01", "Grand02", "Grand03", "Epic01",  "Epic02", "Epic03"};

}

void UpdateOnlineClubIDList() {
    auto online = List<std::string>::Empty();
    for (Blackboard* const member : GetOnlineClubMemberList())
        online.push_back(ReadValue<std::string>(member, "userId"));
    // The comparison minds the order, so the same members in another order count as a change too.
    if (!std::ranges::equal(online, onlineClubUserIDList)) Changes::Tell();
    onlineClubUserIDList = online;
}

bool IsOnlineClubMember(const std::string& userId) { return onlineClubUserIDList.Contains(userId); }

bool IsExistUnseenFeed() { return IsUnseen(LATEST_NEWS(), SEEN_NEWS); }
bool IsExistNewFeed() { return NEW_STUFF() || IsExistUnseenFeed(); }
bool IsExistNewRewardFeed() { return IsUnseen(LATEST_REWARD(), SEEN_REWARDS); }

void UpdateClubBadgeLastFeed(int64_t clubID, int64_t lastFeedID, int64_t lastRewardID) {
    PlayerPrefsUtils::SetInt64(SEEN_NEWS, lastFeedID);
    PlayerPrefsUtils::SetInt64(SEEN_REWARDS, lastRewardID);
    PlayerPrefsUtils::SetInt64(SEEN_CLUB, clubID);
}

void MarkNewsSeen(const ClientModels::ClubFeedListResponse& answer, ClientModels::ClubFeedFilterType filter) {
    if (filter != ClientModels::ClubFeedFilterType::ALL) return;
    const auto newest = [&](const StateValue<int64_t>& known) {
        // An empty page has no id to offer, so what the badge record knows counts as seen.
        return answer.feedList.empty() ? known() : answer.feedList[0].id;
    };
    UpdateClubBadgeLastFeed(GetMyClubId(), newest(LATEST_NEWS), newest(LATEST_REWARD));
}

ClientModels::ClubFeedFilterType GetClubFeedFilter(int tab) {
    using enum ClientModels::ClubFeedFilterType;
    // A tab outside the list gets the unfiltered feed.
    return ItemAt(List<ClientModels::ClubFeedFilterType>{ALL, MESSAGES, EPICS, REQUESTS}, tab, ALL);
}

void ClearClubBadgeInfo() {
    // A latest id of 0 makes IsUnseen false, which puts the badges out without touching the seen
    // marks.
    for (const auto& value : {LATEST_NEWS, LATEST_REWARD, GetClubLeagueEndTimestamp}) value.Set(0);
    NEW_STUFF.Set(false);
}

// A tier outside the table gets the picture of the lowest one, "Mini".
std::string_view GetTierGroupSpriteName(int clubTier) {
    return clubTier >= 0 && clubTier < static_cast<int>(std::size(TIERS)) ? TIERS[clubTier] : TIERS[0];
}

std::string_view GetTierGroupName(int clubTier) {
    const std::string_view sprite = GetTierGroupSpriteName(clubTier);
    // Cuts at the first zero, so "Grand03" gives "Grand"; "Mini" has none and stays whole.
    return sprite.substr(0, sprite.find('0'));
}

}
