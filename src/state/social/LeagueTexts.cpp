/*
 * Turns league records into what the screens show: the player's club's standing, the row of a
 * club, the week's result and the table of rewards. Places count from 0 in the records and are
 * shown as ranks from 1, while tiers are shown as they are. LeagueUnit decides who moves, and
 * coins pass through AsClubReward once on their way out.
 */
#include "state/social/LeagueTexts.h"

#include "core/text/StringTableUtils.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "wire/enums/Club.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using ClientModels::TierChangeType;
using StringTableUtils::GetGlobalText;

namespace {

// The club's multiplier is already in the result, so callers must not apply it again.
int64_t GetRewardOfPlace(Blackboard* league, int place) {
    return AsClubReward(ItemAt(ReadValue<List<int64_t>>(league, "rewardCreditList"), place));
}

}

int64_t AsClubReward(int64_t coins) {
    return NumberUtils::GetMultiplierNumeratorValue(coins, ClubUtils::GetClubRewardMultiplierNumerator());
}

std::string GetTierSprite(int tier) { return GetGlobalText("TEXT_CLUB_TIER_SPRITE", {tier}); }

std::string GetLeagueTimeText(int64_t left) {
    const auto [days, hours, minutes, seconds] = TimeUtils::TimestampMSToDHMS(left);
    if (left < 1) return GetGlobalText("CLUB_LEAGUE_BREAK_TIME_TEXT");
    // Below a day the seconds are shown, above it they are dropped: 90,061,000 ms read as 1 day, 1
    // hour and 1 minute.
    if (days < 1) return GetGlobalText("CLUB_LEAGUE_LEFT_TIME_HOUR_TEXT", {hours, minutes, seconds});
    return GetGlobalText("CLUB_LEAGUE_LEFT_TIME_DAY_TEXT", {days, hours, minutes});
}

LeagueStanding LeagueStanding::Of(Blackboard* leagueResponse) {
    const auto clubs = ReadValue<BlackboardList>(leagueResponse, "clubList");
    Blackboard* const mine = FindElement(clubs, "id", GetMyClubId());
    // Without the player's club or any rewards the standing stays at its defaults, and no place is
    // looked up.
    if (!mine || ReadValue<List<int64_t>>(leagueResponse, "rewardCreditList").empty()) return {};
    // The place is the position in clubList, so it holds only while that list is in the order of
    // the ranks.
    const int place = clubs.IndexOf(mine);
    const LeagueUnit unit = LeagueUnit::Of(leagueResponse);
    return {GetGlobalText("CLUB_LEAGUE_CURRENT_RANK_TEXT", {place + 1}),
            GetGlobalText("CLUB_LEAGUE_REWARD_COIN_TEXT", {GetRewardOfPlace(leagueResponse, place)}),
            GetTierSprite(unit.GetNextTier(place)), unit.GetZone(place)};
}

LeagueRow LeagueRow::Of(Blackboard* club, int place) {
    const bool isMine = ReadValue<int64_t>(club, "id") == GetMyClubId();
    // The player's club has its finished text put into a second one that marks it. The rank is
    // left unmarked.
    const auto marked = [isMine](std::string_view key, std::initializer_list<Value> arguments) {
        const std::string text = GetGlobalText(key, arguments);
        return isMine ? GetGlobalText("CLUB_LEAGUE_CELL_MY_CLUB_FORMAT", {text}) : text;
    };
    const int mostMembers = ClubUtils::GetClubMaxMemberCount(ReadValue<int>(club, "level"));
    return {.rank = GetGlobalText("CLUB_LEAGUE_CELL_RANK_TEXT", {place + 1}),
            .name = marked("CLUB_CELL_NAME", {ReadLetters(club, "name")}),
            .message = marked("CLUB_CELL_DESCRIPTION", {ReadLetters(club, "motd")}),
            .members = marked("CLUB_CELL_MEMBER_COUNT", {ReadValue<int>(club, "members"), mostMembers}),
            .points = marked("CLUB_LEAGUE_CELL_POINT_TEXT", {ReadValue<int64_t>(club, "leaguePoint")}),
            .isMine = isMine,
            .isPrivate = ReadValue<ClientModels::ClubJoinType>(club, "joinType") == ClientModels::ClubJoinType::PRIVATE,
            .requiredLevel = ReadValue<int>(club, "minPlayerLevel")};
}

LeagueResult LeagueResult::Of(Blackboard* result) {
    const auto change = ReadValue<TierChangeType>(result, "tierChange");
    const auto coins = ReadValue<int64_t>(result, "rewardCredit");
    // A reward counts only until it expires. After that the text is the one without a reward, even
    // if there were coins.
    const bool pays = coins > 0 && TimeUtils::GetTimeStamp() < ReadValue<int64_t>(result, "rewardExpireTimestamp");
    const int tier = ReadValue<int>(result, "leagueTier");
    // Going up and going down share one key: without a reward it is
    // POPUP_LEAGUE_RESULT_CHANGED_WITH_OUT_REWARD_TEXT.
    const std::string key =
        fmt::format("POPUP_LEAGUE_RESULT_{}{}_TEXT", change == TierChangeType::REMAIN ? "REMAIN" : "CHANGED",
                    pays ? "" : "_WITH_OUT_REWARD");
    return {change, GetGlobalText("POPUP_LEAGUE_CLUB_TIER_TEXT", {tier}),
            GetGlobalText(key, {ReadValue<int>(result, "rank") + 1, tier, AsClubReward(coins)}), pays};
}

std::vector<LeagueRewardGroup> LeagueRewardGroup::Of(Blackboard* leagueResponse) {
    const LeagueUnit unit = LeagueUnit::Of(leagueResponse);
    // The bools count as 0 or 1, so a tier that can't be left upwards or downwards stays the same.
    const int up = unit.tier + unit.CanPromote(), down = unit.tier - unit.CanDemote();
    const int lastRewarded = static_cast<int>(ReadValue<List<int64_t>>(leagueResponse, "rewardCreditList").size()) - 1;
    // Four groups from the top: those who go up, two that remain, and those who go down. With
    // indexPromote 2, indexRewardChange 5, indexDemote 8 and unitMaxNum 10 they are ranks 1-3,
    // 4-5, 6-8 and 9-10. rewardedAs is the place whose reward stands for the group, here 0, 3, 7
    // and the last one in the list.
    const struct {
        int lastRank, tier, rewardedAs;
    } rows[] = {{unit.indexPromote + 1, up, 0},
                {ReadValue<int>(leagueResponse, "indexRewardChange"), unit.tier, unit.indexPromote + 1},
                {unit.indexDemote, unit.tier, unit.indexDemote - 1},
                {ReadValue<int>(leagueResponse, "unitMaxNum"), down, lastRewarded}};
    std::vector<LeagueRewardGroup> groups;
    // Each group starts right after the one before: exchange hands out the current first rank and
    // stores the next, here 1, 4, 6 and 9. The rows must therefore stay in the order of their
    // ranks.
    for (int firstRank = 1; const auto& [lastRank, tier, rewardedAs] : rows)
        groups.push_back(
            {std::exchange(firstRank, lastRank + 1), lastRank, tier, GetRewardOfPlace(leagueResponse, rewardedAs)});
    return groups;
}

}
