/*
 * Keeps for each club a list of its past weeks, the newest first, with trophies for its place in
 * the league and for its days of the challenge. AwardTrophies puts a finished week in front when
 * the league closes it; InventPast makes up older ones for a club that is looked at for the first
 * time. WeeksOf is the way to the list, and FillPage cuts pages for the client out of it. Rewards
 * hang on the front entry, from where they are claimed, or sent by letter when the next week comes
 * or the member leaves.
 */
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/league/League.h"
#include "local/features/poker/PokerLeague.h"
#include "wire/messages/Game.h"

// What the clubs have won, week by week. Those that the player hasn't founded have a past from the start.
namespace Korvane::Local {

namespace {

using Weeks = MessageList<ClubTrophyInfo>;

const Json& TrophyRules(const Call& call) { return call.catalogue["league"]["trophies"]; }
// By the place in the league, and by the days of the challenge. 0 where there is no trophy.
int64_t GetGemsFor(const Call& call, std::string_view kind, int64_t rank) {
    // The list in the catalogue is indexed by the rank itself, from 0; a rank past its end earns
    // nothing. For the challenge the index is the number of days, so its first entry stands for no
    // day at all.
    const Json::List& gems = TrophyRules(call)[kind].Items();
    return rank < std::ssize(gems) ? Whole(gems[rank]) : 0;
}

ClubTrophyInfo BeginWeek(const Call& call, int64_t week, int tier) {
    return {.week = GetWeekNumber(week),
            .tier = tier,
            .season = static_cast<int>(week - Whole(TrophyRules(call)["weekBeforeFirstSeason"]))};
}

// Day 0 is the Sunday on which the week begins. It appends to the day list, so that must be empty
// before.
void CompleteDays(ClubTrophyInfo& info, auto wasDone) {
    for (int day = 0; day < 7; ++day)
        if (wasDone(day)) info.completedDayList.push_back(day);
    info.completedDays = static_cast<int>(info.completedDayList.size());
}

ClubTrophyInfo DescribeMyWeek(Call& call, const ClubRecord& club, int64_t week, int place) {
    // Takes the tier that the club has now. For a finished week it must therefore run before the
    // club moves up or down.
    ClubTrophyInfo info = BeginWeek(call, week, club.tierInfo->leagueTier);
    info.leagueRank = place;
    CompleteDays(info, [&](int day) { return WasClubChallengeDone(call, GetFirstDayOf(week) + day); });
    return info;
}

bool WinsTrophies(const Call& call, const ClubRecord& club) {
    return club.tierInfo->leagueTier >= GetClubRules(call).CLUB_TROPHY_MIN_TIER;
}

// The weeks before one, the newest first.
Weeks InventPast(const Call& call, const ClubRecord& club, int64_t firstReal) {
    // The id and the week decide all, so a club would get the same past again. With firstReal 2800
    // and 3 weeks of past, it has 2799, 2798 and 2797. These weeks get no rewards, so there is
    // nothing in them to claim or to send.
    const int64_t id = club.clubInfo->id;
    Weeks weeks;
    for (int64_t week = firstReal - 1; week >= firstReal - Whole(TrophyRules(call)["weeksOfPast"]); --week) {
        ClubTrophyInfo info = BeginWeek(call, week, club.tierInfo->leagueTier);
        // A place from 0 to 5.
        info.leagueRank = Scatter(id, week, 6);
        // Three days in four are done on average. Counting the days on from week to week gives
        // each its own draw.
        CompleteDays(info, [&](int day) { return Scatter(id, week * 7 + day, 4) > 0; });
        weeks.push_back(info);
    }
    return weeks;
}

// The newest first.
Weeks& WeeksOf(Call& call, const ClubRecord& club, int64_t firstReal) {
    const std::string name = fmt::format("league/trophies/{}", club.clubInfo->id);
    // A reference to what is kept for the player, so a change to the list is a change to his file.
    Weeks& weeks = call.player.Kept<ClubTrophyCommonResponse>(name).clubTrophyList;
    // A club that he has founded reaches such a tier only by closing a week, and is known here by then.
    const bool isKnown = std::exchange(call.player.Number(name + "/known"), 1);
    // Happens at the first look or not at all: a club that was below the tier at that time is
    // known from then on, and gets no past when it rises.
    if (!isKnown && WinsTrophies(call, club)) weeks = InventPast(call, club, firstReal);
    return weeks;
}

// The running week isn't in the list yet, so an invented past ends with the one before it.
Weeks& WeeksOf(Call& call, const ClubRecord& club) { return WeeksOf(call, club, GetLeagueWeek(call.now)); }

Weeks& MyWeeks(Call& call) {
    UpdateLeague(call);
    return WeeksOf(call, NeedMyClub(call));
}

bool IsAnyWeek(const Call&, const ClubTrophyInfo&) { return true; }
// Asks the catalogue and not the reward, because older weeks have lost theirs but still show their
// trophy.
bool HasLeagueTrophy(const Call& call, const ClubTrophyInfo& info) {
    return GetGemsFor(call, "leagueGems", info.leagueRank) > 0;
}
bool HasChallengeCup(const Call& call, const ClubTrophyInfo& info) {
    return GetGemsFor(call, "challengeGems", info.completedDays) > 0;
}

// A page of those before the week that was last seen. Returns whether there are more.
bool FillPage(const Call& call, Weeks& page, const Weeks& weeks, int lastSeenWeek, auto counts) {
    for (const ClubTrophyInfo& info : weeks) {
        // The list runs from new to old, so the next page has the weeks with a smaller number than
        // the last one seen. A last seen week of 0 or less asks for the first page.
        if ((lastSeenWeek > 0 && info.week >= lastSeenWeek) || !counts(call, info)) continue;
        // Looks one fitting week further than the page holds. With pages of 2, a third one returns
        // true, while exactly two return false, and the client doesn't ask for an empty page. The
        // page must come in empty.
        if (std::ssize(page) == Whole(TrophyRules(call)["page"])) return true;
        page.push_back(info);
    }
    return false;
}

void EnterTrophyRoom(Call& call, const SimpleRequest&, ClubTrophyEnterResponse& answer) {
    const Weeks& weeks = MyWeeks(call);
    const ClubRecord& club = NeedMyClub(call);
    const int64_t week = GetLeagueWeek(call.now);
    // The running week is described on its own, with the place that the club would have if the
    // week ended now.
    answer.thisWeekInfo = DescribeMyWeek(call, club, week, GetLeaguePlace(call, club, week));
    answer.todayDay = static_cast<int>(Today(call) - GetFirstDayOf(week));
    std::tie(answer.thisWeekInfo->dailyMissionProgress, answer.thisWeekInfo->dailyMissionMaxProgress) =
        CountTodaysClubMissions(call);
    answer.hasClubTrophyHistory = !weeks.empty();
    answer.nextExists = FillPage(call, answer.clubTrophyList, weeks, 0, IsAnyWeek);
    for (const ClubTrophyInfo& info : weeks) {
        auto &league = answer.bestLeagueTrophy, &challenge = answer.bestChallengeCup;
        // A lower rank is better. Equal ones don't replace the first, so the newest of the best
        // weeks is shown; the same goes for the cups below.
        if (!league || info.leagueRank < league->leagueRank) league = info;
        if (!challenge || info.completedDays > challenge->completedDays) challenge = info;
    }
}

// The filter is part of the type, so each path in the table gets a plain function of its own.
template <auto COUNTS>
void ListWeeks(Call& call, const ClubTrophyCommonRequest& request, ClubTrophyCommonResponse& answer) {
    answer.nextExists = FillPage(call, answer.clubTrophyList, MyWeeks(call), request.lastSeenWeek, COUNTS);
}

void ListAllTrophies(Call& call, const ClubTrophyHistoryAllRequest& request, ClubTrophyHistoryAllResponse& answer) {
    UpdateLeague(call);
    const std::optional<ClubRecord> rival = DescribeRival(call, request.clubId);
    // Ids of rivals are tried first, since no stored record exists for them.
    const ClubRecord* const club = rival ? &*rival : FindClub(call, request.clubId);
    if (!club) throw Refusal{Error::CLUB_NOT_EXIST_ERROR};
    const Weeks& weeks = WeeksOf(call, *club);
    answer.nextExists =
        FillPage(call, answer.leagueTrophyList, weeks, request.leagueTrophyLastSeenWeek, HasLeagueTrophy);
    // Both lists have their own last seen week, and both must be filled, so the second result is
    // added to the first instead of replacing it.
    answer.nextExists |=
        FillPage(call, answer.challengeCupList, weeks, request.challengeCupLastSeenWeek, HasChallengeCup);
    answer.vuzerOzuzeviTrophyList = GetPokerTrophies(call, request.clubId, request.vuzerOzuzeviTrophyLastSeenTimestamp);
}

// Only the newest week has rewards. Those of the one before have been claimed, or sent.
void ClaimTrophyReward(Call& call, const ClubTrophyRewardClaimRequest& request, ClubTrophyRewardClaimResponse& answer) {
    const Weeks& weeks = MyWeeks(call);
    if (weeks.empty()) throw Refusal{Error::INVALID_META_GAME_ERROR};
    // Any category other than the league counts as the challenge.
    const auto reward =
        request.trophyCategory == ClubTrophyCategory::LEAGUE ? weeks[0].leagueReward : weeks[0].challengeReward;
    // Checks and marks in one step, ahead of the gems. A week without such a reward is refused in
    // the same way as one that was claimed.
    if (!reward || std::exchange(reward->isClaimed, true)) throw Refusal{Error::INVALID_META_GAME_ERROR};
    answer.rewardResult = Grant(call, Json::Object{{"gems", reward->gem}})[0];
}

const Feature TROPHIES{{"/v0/club/trophy/enter", EnterTrophyRoom},
                       {"/v0/club/trophy/list", ListWeeks<IsAnyWeek>},
                       {"/v0/club/trophy/league_trophy_history", ListWeeks<HasLeagueTrophy>},
                       {"/v0/club/trophy/challenge_cup_history", ListWeeks<HasChallengeCup>},
                       {"/v0/club/trophy/history/all", ListAllTrophies},
                       {"/v0/club/trophy/reward/claim", ClaimTrophyReward}};

}

void SendUnclaimedTrophies(Call& call, const ClubRecord& club) {
    const Weeks& weeks = WeeksOf(call, club);
    if (weeks.empty()) return;
    for (const auto& [cause, reward] : {std::pair(RewardCauseType::CLUB_LEAGUE_TROPHY, weeks[0].leagueReward),
                                        std::pair(RewardCauseType::CLUB_CHALLENGE_TROPHY, weeks[0].challengeReward)}) {
        // Marked before the letter is written, so that the gems don't go out twice, by letter and
        // by claim.
        if (!reward || std::exchange(reward->isClaimed, true)) continue;
        const Json& letter = TrophyRules(call)["letters"][NameOf(cause)];
        AddToInbox(call, DescribeRewards(Json::Object{{"gems", reward->gem}})[0], cause, letter["title"].Text(),
                   letter["message"].Text());
    }
}

void AwardTrophies(Call& call, const ClubRecord& club, int64_t week, int place) {
    // Must come before the check of the tier. It makes the club known even while it wins nothing,
    // or a founded club that rises later would get an invented past. Passing the closed week makes
    // an invented past end before it, so the week isn't listed twice.
    Weeks& weeks = WeeksOf(call, club, week);
    if (!WinsTrophies(call, club)) return;
    ClubTrophyInfo info = DescribeMyWeek(call, club, week, place);
    // A place or number of days without gems leaves the reward unset, which the claim and the
    // letters take for nothing to give.
    if (const int64_t gems = GetGemsFor(call, "leagueGems", place))
        info.leagueReward = ClubTrophyRewardInfo{.gem = gems};
    if (const int64_t gems = GetGemsFor(call, "challengeGems", info.completedDays))
        info.challengeReward = ClubTrophyRewardInfo{.gem = gems};
    // Has to run while the previous week is still in front and still has its rewards: after the
    // lines below, they would be gone.
    SendUnclaimedTrophies(call, club);
    Weeks all;
    all.push_back(info);
    for (ClubTrophyInfo older : weeks) {
        // Just the front entry may have rewards, as neither the claim nor the letters look any
        // further.
        older.leagueReward = older.challengeReward = {};
        all.push_back(older);
    }
    weeks = all;
}

}
