/*
 * Turns the entries of a club's news feed into a message and the caption of their like button.
 * ClubNews::Of picks the builder by the entry's type, and the builders share the helpers above
 * them for rewards, captions and string keys. Amounts come from the entry's reward and count as 0
 * when it is of another type, which leads to the plain caption. The last functions serve the
 * arena: they tell whether an entry belongs to the running event and pass its opponent on to the
 * arena's record.
 */
#include "state/social/ClubNews.h"

#include "core/text/StringTable.h"
#include "core/text/StringTableUtils.h"
#include "state/challenges/MissionTitles.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/Club.h"
#include "wire/enums/Club.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Common.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using FreebieLevelUtils::FreebieType;
using StringTableUtils::GetGlobalText;

namespace {

// Gives 0 when there is no reward, when it lacks the key or when its type is another one. Callers
// can therefore ask for coins and gems in turn without looking at the type first.
int64_t GetFeedReward(Blackboard* entry, RewardType type, const char* key) {
    const auto reward = ReadValue<Ref<Blackboard>>(entry, "reward");
    const Variable* const amount = reward ? reward->GetVariable(key) : nullptr;
    return amount && ReadValue(reward, "type", RewardType::UNKNOWN) == type ? amount->GetValue().To<int64_t>() : 0;
}
int64_t GetFeedCoins(Blackboard* entry) { return GetFeedReward(entry, RewardType::CREDIT, "credit"); }
int64_t GetFeedGems(Blackboard* entry) { return GetFeedReward(entry, RewardType::GEM, "gem"); }

std::string GetLikeCaption(const char* key, int64_t amount) {
    // With nothing to gain, the button names no amount.
    return amount > 0 ? GetGlobalText(key, {amount}) : GetGlobalText("BUTTON_LIKE");
}

std::string GetClubCoinsCaption(Blackboard* entry) {
    // The amount is raised by the club's reward multiplier first, so the button shows what the
    // multiplier makes of it rather than the entry's bare credit.
    return GetLikeCaption(
        "BUTTON_LIKE_WITH_COIN",
        NumberUtils::GetMultiplierNumeratorValue(GetFeedCoins(entry), ClubUtils::GetClubRewardMultiplierNumerator()));
}

std::string GetClubRewardCaption(Blackboard* entry) {
    const int64_t gems = GetFeedGems(entry);
    // Gems go before coins and are shown as they are; the club's multiplier applies to coins only.
    return gems > 0 ? GetLikeCaption("BUTTON_LIKE_WITH_GEM", gems) : GetClubCoinsCaption(entry);
}

// A member's gift is for the others.
std::string GetGiftCaption(Blackboard* entry, int64_t coins, FreebieType type) {
    // For the player's own entry the amount is set to 0, which gives the plain caption. For others
    // the coins are scaled by the level multiplier of the given freebie type.
    return GetLikeCaption("BUTTON_LIKE_WITH_COIN",
                          IsAboutMe(entry) ? 0 : FreebieLevelUtils::GetLevelMultiplierNumeratorValue(coins, type));
}

// "3rd" among the first hundred, "7%" behind them.
std::string GetCompetitionRankText(Blackboard* entry) {
    // A missing rank becomes INT_MAX and so falls through to the percentile instead of passing for
    // a top place. Rank 250 with percentile 7 gives "7%", and with percentile 0 an empty text.
    const int rank = ReadValue(entry, "rank", INT_MAX), percentile = ReadValue<int>(entry, "percentile");
    if (rank <= 100) return std::to_string(rank) + StringTableUtils::customProvider(rank, "Ordinal;WithoutValue");
    return percentile >= 1 ? fmt::format("{}%", percentile) : "";
}

bool IsFeedOf(Blackboard* entry, ClubFeedType type) { return ReadValue(entry, "type", ClubFeedType::UNKNOWN) == type; }

// The order of the tests decides: a challenge that ran out of time comes before a stamp, and a
// stamp before the event's own text. Only the last case mentions gems, and only without points. An
// event challenge with 0 points and 5 gems gives
// CLUB_NEWS_FEED_EVENT_CHALLENGE_COMPLETE_TEXT_WITH_GEM.
std::string GetChallengeEndKey(Blackboard* entry, bool hasPoints) {
    if (IsFeedOf(entry, ClubFeedType::CLUB_CHALLENGE_TIME_OVER))
        return hasPoints ? "CLUB_NEWS_FEED_CHALLENGE_TIME_OVER_TEXT_WITH_LP"
                         : "CLUB_NEWS_FEED_CHALLENGE_TIME_OVER_TEXT";
    if (ReadValue<bool>(entry, "isStampAwarded"))
        return hasPoints ? "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT_WITH_LP_AND_STAMP_TROPHY"
                         : "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT_WITH_STAMP_TROPHY";
    const std::string key = ReadValue<bool>(entry, "isEvent") ? "CLUB_NEWS_FEED_EVENT_CHALLENGE_COMPLETE_TEXT"
                                                              : "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT";
    return key + (hasPoints ? "_WITH_LP" : GetFeedGems(entry) > 0 ? "_WITH_GEM" : "");
}

// These entries just report, mostly with the name of the member they are about. A type without a
// case gives an empty text.
std::string GetFeedLogText(Blackboard* entry) {
    const auto about = [&](const char* key) { return GetGlobalText(key, {ReadLetters(entry, "name")}); };
    switch (ReadValue(entry, "type", ClubFeedType::UNKNOWN)) {
    case ClubFeedType::COLEADER_PROMOTE: return about("CLUB_NEWS_FEED_PROMOTE_TEXT");
    case ClubFeedType::COLEADER_DEMOTE: return about("CLUB_NEWS_FEED_DEMOTE_TEXT");
    case ClubFeedType::JOIN: return about("CLUB_NEWS_FEED_JOIN_TEXT");
    case ClubFeedType::LEADER_CHANGE: return about("CLUB_NEWS_FEED_LEADER_CHANGE_TEXT");
    case ClubFeedType::CREATE: return about("CLUB_NEWS_FEED_CREATED_TEXT");
    case ClubFeedType::LEVEL_UP: return GetGlobalText("CLUB_NEWS_FEED_LEVEL_UP_TEXT", {ReadValue<int>(entry, "level")});
    default: return "";
    }
}

bool IsOfRunningEvent(Blackboard* entry) {
    // The event may be missing between two runs, and an entry of an earlier run has another
    // eventId; both count as not running.
    const EventRef event = GetMetaGameEventInfo(false);
    return entry && event && event->id == ReadValue<int>(entry, "eventId");
}

}

ClubNews ClubNews::OfWin(Blackboard* entry) {
    // The bonus is read from the entry's winBonus and not from its reward, unlike the other
    // amounts of coins.
    return {GetGlobalText(IsAboutMe(entry) ? "CLUB_NEWS_FEED_EPIC_WIN_BONUS_ME_TEXT"
                                           : "CLUB_NEWS_FEED_EPIC_WIN_BONUS_TEXT"),
            GetGiftCaption(entry, ReadValue<int64_t>(entry, "winBonus"), FreebieType::EPIC_WIN_SHARE)};
}

ClubNews ClubNews::OfOffer(Blackboard* entry) {
    // The player's own entry tells him the coins, those of others the member's name.
    return {IsAboutMe(entry) ? GetGlobalText("CLUB_NEWS_FEED_RECEIVE_OFFER_ME_TEXT", {GetFeedCoins(entry)})
                             : GetGlobalText("CLUB_NEWS_FEED_RECEIVE_OFFER_TEXT", {ReadLetters(entry, "name")}),
            GetGiftCaption(entry, GetFeedCoins(entry), FreebieType::CLUB_DEAL_BONUS)};
}

std::string GetAgeOfNews(Blackboard* entry) {
    return ClubUtils::GetClubFeedLeftTimeText(TimeUtils::GetTimeStamp() -
                                              ReadValue<int64_t>(entry, "createdTimestamp"));
}

int GetGameOfMission(Blackboard* mission) {
    // An unknown mission type counts as no game, even if the mission holds a gameId.
    const bool isKnown =
        mission && ChallengeUtils::ClubChallengeMissionTypeToText(mission) != ChallengeUtils::UNKNOWN_MISSION;
    return isKnown ? ReadValue(mission, "gameId", -1) : -1;
}

ClubNews ClubNews::OfMission(Blackboard* entry) {
    // The caption is set before the early returns, so an entry whose mission is missing or unknown
    // still has its button, with an empty message.
    ClubNews news{.likeButton = GetClubRewardCaption(entry)};
    const auto mission = ReadValue<Ref<Blackboard>>(entry, "mission");
    if (!mission) return news;
    const std::string title = ChallengeUtils::ClubChallengeMissionTypeToText(mission);
    if (title == ChallengeUtils::UNKNOWN_MISSION) return news;
    const auto points = ReadValue<int64_t>(entry, "leaguePoint");
    // League points take precedence over gems in the choice of text. Both arguments are passed to
    // each of the three texts, title first, so a translation must keep to these positions.
    news.message = GetGlobalText(points >= 1              ? "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT_WITH_LP"
                                 : GetFeedGems(entry) > 0 ? "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT_WITH_GEM"
                                                          : "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT",
                                 {title, points});
    return news;
}

ClubNews ClubNews::OfChallenge(Blackboard* entry) {
    const auto points = ReadValue<int64_t>(entry, "leaguePoint");
    // One league point is enough for the texts that name points.
    return {GetGlobalText(GetChallengeEndKey(entry, points >= 1), {points}), GetClubRewardCaption(entry)};
}

ClubNews ClubNews::OfLeagueReward(Blackboard* entry) {
    // The entry counts ranks from 0 and the text from 1, so rank 0 reads as 1.
    return {GetGlobalText("CLUB_NEWS_FEED_LEAGUE_REWARD_TEXT", {ReadValue<int>(entry, "rank") + 1}),
            GetClubCoinsCaption(entry)};
}

ClubNews ClubNews::OfLeagueTier(Blackboard* entry) {
    using Change = ClubLeagueTierChangeType;
    // A missing tierChange reads as REMAIN and gives the text for staying. The coins below are
    // shown without the club's multiplier, unlike those of OfLeagueReward.
    const Change change = ReadValue(entry, "tierChange", Change::REMAIN);
    return {GetGlobalText(change == Change::DEMOTE    ? "CLUB_NEWS_FEED_LEAGUE_TIER_DEMOTE_TEXT"
                          : change == Change::PROMOTE ? "CLUB_NEWS_FEED_LEAGUE_TIER_PROMOTE_TEXT"
                                                      : "CLUB_NEWS_FEED_LEAGUE_TIER_STAY_TEXT",
                          {ReadValue<int>(entry, "leagueTier")}),
            GetLikeCaption("BUTTON_LIKE_WITH_COIN", GetFeedCoins(entry))};
}

ClubNews ClubNews::OfBossRaid(Blackboard* entry) {
    // The end of the raid tells the rank and the gems, a finished round its league points. The
    // button promises gems in both cases.
    return {
        IsFeedOf(entry, ClubFeedType::BOSS_RAIDERS_END_REWARD)
            ? GetGlobalText("BOSS_RAIDERS_CLUB_NEWS_FEED_END_REWARD",
                            {GetCompetitionRankText(entry), GetFeedGems(entry)})
            : GetGlobalText("BOSS_RAIDERS_CLUB_NEWS_FEED_ROUND_COMPLETE", {ReadValue<int64_t>(entry, "leaguePoint")}),
        GetLikeCaption("BUTTON_LIKE_WITH_GEM", GetFeedGems(entry))};
}

ClubNews ClubNews::OfArenaResult(Blackboard* entry) {
    return {GetGlobalText("CLUB_ARENA_CLUB_NEWS_FEED_END_REWARD", {GetCompetitionRankText(entry), GetFeedGems(entry)}),
            GetLikeCaption("BUTTON_LIKE_WITH_GEM", GetFeedGems(entry))};
}

ClubNews ClubNews::OfArenaHelp(Blackboard* entry, StringTableType table) {
    // The caller chooses the table for the message, while the button's caption comes from the
    // global one.
    return {StringTableUtils::GetString(table, "CLUB_ARENA_CLUB_NEWS_FEED_HELP_TEXT", {ReadLetters(entry, "name")}),
            GetLikeCaption("BUTTON_LIKE_WITH_ENERGY", GetFeedReward(entry, RewardType::CLUB_ARENA_ENERGY, "energy"))};
}

ClubNews ClubNews::OfLog(Blackboard* entry) { return {.message = GetFeedLogText(entry)}; }

// Joining, promotions, a new level and the like have no case here and reach OfLog through the
// default, as does an unknown type, which ends up with an empty message.
ClubNews ClubNews::Of(Blackboard* entry) {
    switch (ReadValue(entry, "type", ClubFeedType::UNKNOWN)) {
    case ClubFeedType::WIN_BONUS: return OfWin(entry);
    case ClubFeedType::CLUB_OFFER_BONUS: return OfOffer(entry);
    case ClubFeedType::CLUB_MISSION_COMPLETE: return OfMission(entry);
    case ClubFeedType::CLUB_CHALLENGE_COMPLETE:
    case ClubFeedType::CLUB_CHALLENGE_TIME_OVER: return OfChallenge(entry);
    case ClubFeedType::CLUB_LEAGUE_REWARD: return OfLeagueReward(entry);
    case ClubFeedType::CLUB_TIER_INFO: return OfLeagueTier(entry);
    case ClubFeedType::BOSS_RAIDERS_ROUND_COMPLETE:
    case ClubFeedType::BOSS_RAIDERS_END_REWARD: return OfBossRaid(entry);
    case ClubFeedType::CLUB_ARENA_END_REWARD: return OfArenaResult(entry);
    case ClubFeedType::CLUB_ARENA_HELP: return OfArenaHelp(entry);
    // A member's own words pass the bad word filter before they are shown, and there is no like
    // button for them.
    case ClubFeedType::MESSAGE: return {.message = StringTable::BadWordFilter(ReadLetters(entry, "message"))};
    default: return OfLog(entry);
    }
}

bool CanHelpInArena(Blackboard* entry) {
    // The like count stands for help already given: at 1 or more nobody else can come. The player
    // can't answer his own call.
    return !IsAboutMe(entry) && ReadValue<int>(entry, "like") == 0 && IsOfRunningEvent(entry);
}

bool ChooseOpponentOf(Blackboard* entry) {
    // Checked before anything is written, so an old entry leaves the current target as it is.
    if (!IsOfRunningEvent(entry)) return false;
    BlackboardUtils::SetOrCreateValue(ClubArenaUtils::ClubArenaInfo(), "targetUserId",
                                      ReadValue<std::string>(entry, "opponentUserId"));
    return true;
}

}
