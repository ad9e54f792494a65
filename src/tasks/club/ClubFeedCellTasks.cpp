// What the entries of a club's news feed say, and what their buttons promise.

#include "state/challenges/MissionTitles.h"
#include "state/metagames/Competitions.h"
#include "state/metagames/MetaGames.h"
#include "state/rules/FreebieLevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/social/ClubFigures.h"
#include "tasks/club/ClubTask.h"
#include "views/icons/MetaIconUtils.h"
#include "wire/messages/Event.h"

namespace Korvane::MetaTasks {

namespace {

using FreebieLevelUtils::FreebieType;

// What every cell does. Returns the entry, without which nothing is done.
Board BeginFeedCell(const At<Board>& path, int cellIndex, const Backgrounds& backgrounds, const Out<Text>& age) {
    // A missing board becomes an empty one. The caller gets nullptr and must stop before it reads
    // from the entry, and neither the age nor the background is touched.
    const Board entry = path.Or({});
    if (!entry) return nullptr;
    // The text is made from the time passed since the entry was created: created at 940 and shown
    // at 1000, it gets 60.
    age = ClubUtils::GetClubFeedLeftTimeText(TimeUtils::GetTimeStamp() - ReadValue<int64_t>(entry, "createdTimestamp"));
    // Neighbouring cells alternate between two backgrounds: cell 4 shows number 0, cell 5 number
    // 1.
    ShowBackground(backgrounds, cellIndex % 2);
    return entry;
}

// The parameters of all cells, and of those with a text and a like button.
#define FEED_CELL int cellIndex, Backgrounds bgList, At<Board> clubFeedInfoValue, Out<Text> leftTimeAgoText
// The actions use these parameter names in their bodies, so a rename here must be followed in each
// of them. Their own parameters come after these.
#define LIKABLE_FEED_CELL FEED_CELL, Out<Text> messageText, Out<Text> likeButtonText

// Gives the amount only if the entry has a reward, the reward has the key and its type is the one
// asked for; otherwise 0. A gem reward asked for its credits gives 0. Since a reward has one type,
// coins and gems are never both above zero for the same entry.
int64_t GetFeedReward(Blackboard* entry, RewardType type, const char* key) {
    const auto reward = ReadValue<Board>(entry, "reward");
    const Variable* const amount = reward ? reward->GetVariable(key) : nullptr;
    return amount && ReadValue(reward, "type", RewardType::UNKNOWN) == type ? amount->GetValue().To<int64_t>() : 0;
}
int64_t GetFeedCoins(Blackboard* entry) { return GetFeedReward(entry, RewardType::CREDIT, "credit"); }
int64_t GetFeedGems(Blackboard* entry) { return GetFeedReward(entry, RewardType::GEM, "gem"); }

// Zero or less falls back to the plain like caption, so callers pass 0 to say that nothing is
// promised.
Text GetLikeCaption(const char* key, int64_t amount) {
    return amount > 0 ? GetGlobalText(key, {amount}) : GetGlobalText("BUTTON_LIKE");
}

// The coins are raised by the club's reward multiplier before they are shown.
Text GetClubCoinsCaption(Blackboard* entry) {
    return GetLikeCaption(
        "BUTTON_LIKE_WITH_COIN",
        NumberUtils::GetMultiplierNumeratorValue(GetFeedCoins(entry), ClubUtils::GetClubRewardMultiplierNumerator()));
}

// Gems go first and are shown without the multiplier. An entry without gems falls through to the
// coins and, if there are none of those, to the plain caption.
Text GetClubRewardCaption(Blackboard* entry) {
    const int64_t gems = GetFeedGems(entry);
    return gems > 0 ? GetLikeCaption("BUTTON_LIKE_WITH_GEM", gems) : GetClubCoinsCaption(entry);
}

// A member's gift is for the others.
Text GetGiftCaption(Blackboard* entry, int64_t coins, FreebieType type) {
    // On the player's own entry the amount is forced to 0, which gives the plain caption. For
    // others the coins are scaled by level for the given kind of gift.
    return GetLikeCaption("BUTTON_LIKE_WITH_COIN",
                          IsAboutMe(entry) ? 0 : FreebieLevelUtils::GetLevelMultiplierNumeratorValue(coins, type));
}

// "3rd" among the first hundred, "7%" behind them.
Text GetCompetitionRankText(Blackboard* entry) {
    // A missing rank counts as the worst possible, so such an entry is described by its
    // percentile.
    const int rank = ReadValue(entry, "rank", INT_MAX), percentile = ReadValue<int>(entry, "percentile");
    // Rank 100 is still an ordinal. Rank 101 needs a percentile of at least 1, otherwise the text
    // is empty.
    if (rank <= 100) return std::to_string(rank) + StringTableUtils::customProvider(rank, "Ordinal;WithoutValue");
    return percentile >= 1 ? fmt::format("{}%", percentile) : "";
}

// An entry without a type reads as UNKNOWN and so matches none of the types asked for here.
bool IsFeedOf(Blackboard* entry, ClubFeedType type) { return ReadValue(entry, "type", ClubFeedType::UNKNOWN) == type; }

// This cell needs only the age and the background, so the returned entry is not used.
ACTION(GetClubFeedMessageInfoBB, "Get Club Feed Message Info BB", FEED_CELL) {
    BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
};

ACTION(GetClubFeedWinBonusInfoBB, "Get Club Feed Win Bonus Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    // The win bonus lies on the entry itself, not in its reward board like the coins of the other
    // cells.
    likeButtonText = GetGiftCaption(entry, ReadValue<int64_t>(entry, "winBonus"), FreebieType::EPIC_WIN_SHARE);
    messageText = GetGlobalText(IsAboutMe(entry) ? "CLUB_NEWS_FEED_EPIC_WIN_BONUS_ME_TEXT"
                                                 : "CLUB_NEWS_FEED_EPIC_WIN_BONUS_TEXT");
};

ACTION(GetClubFeedReceiveOfferInfoBB, "Get Club Feed Receive Offer Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    likeButtonText = GetGiftCaption(entry, GetFeedCoins(entry), FreebieType::CLUB_DEAL_BONUS);
    // The player's own entry tells the coins as stored, without the level scaling of the caption.
    // The others' view tells the name instead.
    messageText = IsAboutMe(entry) ? GetGlobalText("CLUB_NEWS_FEED_RECEIVE_OFFER_ME_TEXT", {GetFeedCoins(entry)})
                                   : GetGlobalText("CLUB_NEWS_FEED_RECEIVE_OFFER_TEXT", {ReadLetters(entry, "name")});
};

ACTION(GetClubFeedMissionCompleteInfoBB, "Get Club Feed Mission Complete Info BB", LIKABLE_FEED_CELL,
       Out<bool> useSlotThumbnail, Out<ObjectRef> missionIconObject, Out<int> gameID) {
    // Both are set before the entry is checked, so that even a cell without an entry does not keep
    // the game of an earlier one. -1 stands for no game.
    gameID = -1;
    useSlotThumbnail = false;
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    likeButtonText = GetClubRewardCaption(entry);
    // Text and icon are reset before the mission is looked at, so an entry without a mission does
    // not show what the cell held before.
    messageText = "";
    Discard(missionIconObject);
    const auto mission = ReadValue<Board>(entry, "mission");
    if (!mission) return;

    // A mission without a known title keeps the empty text and game -1, but an icon is still tried
    // below.
    if (const Text title = ChallengeUtils::ClubChallengeMissionTypeToText(mission);
        title != ChallengeUtils::UNKNOWN_MISSION) {
        const auto points = ReadValue<int64_t>(entry, "leaguePoint");
        gameID = ReadValue(mission, "gameId", -1);
        // League points decide first, then gems: an entry with 5 points and 10 gems gets the text
        // about points.
        messageText = GetGlobalText(points >= 1              ? "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT_WITH_LP"
                                    : GetFeedGems(entry) > 0 ? "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT_WITH_GEM"
                                                             : "CLUB_NEWS_FEED_MISSION_COMPLETE_TEXT",
                                    {title, points});
    }
    // This must come after the block above, because the icon is made with the game id that was set
    // there. The chained assignment keeps the icon both in the output and for the test below.
    const ObjectRef icon = missionIconObject = ObjectRef(MetaIconUtils::MakeClubChallengeMissionIconObject(
        mission, gameID.Get(), {self.sceneObject, "Anchor/Contents/Club Symbol Area"}));
    // The slot's thumbnail stands in only when no icon could be made.
    useSlotThumbnail = !icon;
};

// The order of the tests matters: running out of time beats a stamp, and a stamp beats the
// distinction between event and ordinary challenges. Gems count only in that last case.
Text GetChallengeEndKey(Blackboard* entry, bool hasPoints) {
    if (IsFeedOf(entry, ClubFeedType::CLUB_CHALLENGE_TIME_OVER))
        return hasPoints ? "CLUB_NEWS_FEED_CHALLENGE_TIME_OVER_TEXT_WITH_LP"
                         : "CLUB_NEWS_FEED_CHALLENGE_TIME_OVER_TEXT";
    if (ReadValue<bool>(entry, "isStampAwarded"))
        return hasPoints ? "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT_WITH_LP_AND_STAMP_TROPHY"
                         : "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT_WITH_STAMP_TROPHY";
    const Text key = ReadValue<bool>(entry, "isEvent") ? "CLUB_NEWS_FEED_EVENT_CHALLENGE_COMPLETE_TEXT"
                                                       : "CLUB_NEWS_FEED_CHALLENGE_COMPLETE_TEXT";
    // The suffix is added to either base, so the string table needs all three forms of both. An
    // event challenge with gems but no points gives
    // CLUB_NEWS_FEED_EVENT_CHALLENGE_COMPLETE_TEXT_WITH_GEM.
    return key + (hasPoints ? "_WITH_LP" : GetFeedGems(entry) > 0 ? "_WITH_GEM" : "");
}

ACTION(GetClubFeedChallengeCompleteInfoBB, "Get Club Feed Challenge Complete or TimeOver Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    const auto points = ReadValue<int64_t>(entry, "leaguePoint");
    likeButtonText = GetClubRewardCaption(entry);
    messageText = GetGlobalText(GetChallengeEndKey(entry, points >= 1), {points});
};

ACTION(GetClubFeedLeagueRewardInfoBB, "Get Club Feed League Reward Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    likeButtonText = GetClubCoinsCaption(entry);
    // This rank counts from 0, so 0 is shown as 1. The ranks in GetCompetitionRankText are shown
    // as they are.
    messageText = GetGlobalText("CLUB_NEWS_FEED_LEAGUE_REWARD_TEXT", {ReadValue<int>(entry, "rank") + 1});
};

ACTION(GetClubFeedLeagueTierInfoBB, "Get Club Feed League Tier Info BB", LIKABLE_FEED_CELL) {
    using Change = ClubLeagueTierChangeType;
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    // An entry without a change reads as REMAIN and gets the text about staying.
    const Change change = ReadValue(entry, "tierChange", Change::REMAIN);
    // The coins are shown as stored; unlike in the league reward cell, no club multiplier is
    // applied.
    likeButtonText = GetLikeCaption("BUTTON_LIKE_WITH_COIN", GetFeedCoins(entry));
    messageText = GetGlobalText(change == Change::DEMOTE    ? "CLUB_NEWS_FEED_LEAGUE_TIER_DEMOTE_TEXT"
                                : change == Change::PROMOTE ? "CLUB_NEWS_FEED_LEAGUE_TIER_PROMOTE_TEXT"
                                                            : "CLUB_NEWS_FEED_LEAGUE_TIER_STAY_TEXT",
                                {ReadValue<int>(entry, "leagueTier")});
};

// Member changes and the founding name a person, a level-up names the level. Any other type, a
// missing one included, gives an empty text.
Text GetFeedLogText(Blackboard* entry) {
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

ACTION(GetClubFeedLogInfoBB, "Get Club Feed Log Info BB", FEED_CELL, Out<Text> message) {
    if (const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText))
        message = GetFeedLogText(entry);
};

ACTION(GetClubFeedDidaRuvevozResultInfoBB, "Get Club Feed DidaRuvevoz Result Info BB", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    likeButtonText = GetLikeCaption("BUTTON_LIKE_WITH_GEM", GetFeedGems(entry));
    // The end of the competition tells rank and gems; any other type that reaches this cell is
    // told as a completed round with its league points.
    messageText =
        IsFeedOf(entry, ClubFeedType::BOSS_RAIDERS_END_REWARD)
            ? GetGlobalText("BOSS_RAIDERS_CLUB_NEWS_FEED_END_REWARD",
                            {GetCompetitionRankText(entry), GetFeedGems(entry)})
            : GetGlobalText("BOSS_RAIDERS_CLUB_NEWS_FEED_ROUND_COMPLETE", {ReadValue<int64_t>(entry, "leaguePoint")});

    // The cell may have shown the boss of another theme before.
    SceneObject* const area = RootOf(self).Optional("Boss Riaders Icon Area").GetObject();
    // The prefab's name holds the theme, so finding a child of that name means the right boss is
    // already there and can stay.
    const Text icon = fmt::format("Club News Feed Boss Raiders Icon_{}", ReadValue<int>(entry, "themeId"));
    if (!area || area->Find(icon)) return;
    // The old icons go before the new one is made, otherwise two bosses would share the area.
    for (const auto& before : area->GetChildren()) Destroy(*before);
    MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), icon, area);
};

ACTION(GetClubFeedClubArenaResultInfoBB, "", LIKABLE_FEED_CELL) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    likeButtonText = GetLikeCaption("BUTTON_LIKE_WITH_GEM", GetFeedGems(entry));
    messageText =
        GetGlobalText("CLUB_ARENA_CLUB_NEWS_FEED_END_REWARD", {GetCompetitionRankText(entry), GetFeedGems(entry)});
};

// Accepts a null entry, which the help action below relies on. Without a running event, or with
// another event's id, the answer is false.
bool IsOfRunningEvent(Blackboard* entry) {
    const EventRef event = GetMetaGameEventInfo(false);
    return entry && event && event->id == ReadValue<int>(entry, "eventId");
}

ACTION(GetClubFeedClubArenaHelpInfoBB, "", LIKABLE_FEED_CELL, StringTableType tableType) {
    const Board entry = BeginFeedCell(clubFeedInfoValue, cellIndex, bgList, leftTimeAgoText);
    if (!entry) return;
    const Element cell = RootOf(self);
    // Help is offered only on someone else's entry that has no like yet and belongs to the running
    // event. Exactly one of the two elements below is active, so a reused cell has to set both.
    const bool canHelp = !IsAboutMe(entry) && ReadValue<int>(entry, "like") == 0 && IsOfRunningEvent(entry);
    cell.Find("Button Help").SetActive(canHelp);
    cell.Find("Clear").SetActive(!canHelp);
    likeButtonText =
        GetLikeCaption("BUTTON_LIKE_WITH_ENERGY", GetFeedReward(entry, RewardType::CLUB_ARENA_ENERGY, "energy"));
    messageText = GetString(tableType, "CLUB_ARENA_CLUB_NEWS_FEED_HELP_TEXT", {ReadLetters(entry, "name")});
};

ACTION(ClubFeedClubArenaHelpEnterMetaGame, "", At<Board> clubFeedInfoValue, Out<bool> isSuccess) {
    const Board entry = clubFeedInfoValue.Or({});
    // The result is written on every path, but the target user is stored only when the entry
    // belongs to the running event.
    isSuccess = IsOfRunningEvent(entry);
    if (IsOfRunningEvent(entry))
        BlackboardUtils::SetOrCreateValue(ClubArenaUtils::ClubArenaInfo(), "targetUserId",
                                          ReadValue<Text>(entry, "opponentUserId"));
};

ACTION(GetClubFeedNoticeInfoBB, "Get Club Feed Notice Info BB", At<Board> clubInfoValue,
       At<ClubAuthority> myAuthorityValue, Out<Text> saveAsNoticeText) {
    // An authority that is not there counts as UNKNOWN, so the edit button shows for the leader
    // alone.
    RootOf(self)
        .Find("Button Edit Area")
        .SetActive(myAuthorityValue.Or(ClubAuthority::UNKNOWN) == ClubAuthority::LEADER);
    saveAsNoticeText = GetClubNotice(clubInfoValue.Or({}));
};

#undef LIKABLE_FEED_CELL
#undef FEED_CELL

}

}
