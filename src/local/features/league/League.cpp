/*
 * Ranks clubs of a tier by their points, closes finished weeks, and turns the player's wins into
 * points. Rivals aren't stored: MakeRival derives them from tier, number, week and hour, so the
 * same question gets the same answer. UpdateLeague writes the totals of the stored clubs, which
 * RankTier then sorts among the rivals; handlers that show points call it first. SettleWeeks runs
 * the old week through AddUpPoints and CloseWeek before it clears the player's points. Places
 * count from 0 inside, while ranks in lists count from 1.
 */
#include "local/features/league/League.h"

#include "engine/text/Date.h"
#include "local/features/Ends.h"
#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/metagames/VipLounge.h"
#include "local/features/shop/Products.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

namespace {

// A rival's id holds its tier and its number: number 7 of tier 3 is 103007, and DescribeRival
// takes that apart again. So a tier can't have more than 1000 rivals without running into the ids
// of the next, and the ids of stored clubs have to stay below the first one.
constexpr int64_t FIRST_RIVAL_ID = 100'000, RIVAL_IDS_A_TIER = 1000, LEAGUE_WEEK = 7 * DAY;
constexpr std::string_view RIVAL_MEMBER = "rival-";  // a user id goes on with his club and his seat

using Clubs = std::vector<ClubListInfo>;

const Json& LeagueRules(const Call& call) { return call.catalogue["league"]; }
int LeagueRule(const Call& call, std::string_view name) { return static_cast<int>(Whole(LeagueRules(call)[name])); }
// Its places that go up and down, and what each of them brings in the lowest tier.
ClubLeagueResponse GetUnitRules(const Call& call) { return FromJson<ClubLeagueResponse>(LeagueRules(call)["unit"]); }
int GetHighestTier(const Call& call) { return GetUnitRules(call).maxOpenedLeagueTier; }
// Cut down to the full hour, so that rivals and residents gain points in steps and two requests
// within an hour see the same standings.
int64_t GetRankingTime(const Call& call) { return call.now / HOUR * HOUR; }
// The first moment after the week, which already belongs to the next one.
int64_t GetEndOf(int64_t week) { return GetFirstDayOf(week + 1) * DAY; }

// The list has the coins of the lowest tier, and each tier adds that much again: 500 in the list
// are 1500 in tier 2, before AtStakes. The list needs an entry for the place.
int64_t GetLeagueReward(const Call& call, int tier, int place) {
    return AtStakes(call, GetUnitRules(call).rewardCreditList.at(place) * (tier + 1));
}

// So much of the points of a whole week as its hours have brought by now.
int64_t GetEarnedSoFar(const Call& call, int64_t week, int64_t weekly) {
    // A week that is over has nothing left, so it yields its points in full, which SettleWeeks
    // relies on. In a running week, 7000 points after two whole days are 7000 * 2 / 7 = 2000.
    const int64_t left = std::max<int64_t>(GetEndOf(week) - GetRankingTime(call), 0);
    return weekly * (LEAGUE_WEEK - left) / LEAGUE_WEEK;
}

// From one of the lists that rivals are made of, which begins again after its end.
std::string PickForRival(const Call& call, std::string_view list, int64_t turn) {
    // The list must not be empty, since the turn is taken modulo its length.
    const Json::List& all = LeagueRules(call)["rivals"][list].Items();
    return all[turn % all.size()].Text();
}

// Nothing in here may depend on the request or on real chance, or a rival would change between two
// looks at it. Week and hour enter through its points alone; name, symbol and members stay the
// same from week to week.
ClubListInfo MakeRival(const Call& call, int tier, int number, int64_t week) {
    const Json& rules = LeagueRules(call)["rivals"];
    const int64_t id = FIRST_RIVAL_ID + tier * RIVAL_IDS_A_TIER + number;
    // Counts on through the tiers, so neighbours get different words. Adjective and noun move on
    // together: with lists of 4 and 5 words a pair comes again after 20 rivals.
    const int64_t serial = tier * Whole(rules["count"]) + number;
    // Between 20 and 119 percent of the tier's points, drawn anew for each week. With 1000 weekly
    // points, a rival of tier 1 that draws 30 makes 1000 * 2 * 50 / 100 = 1000.
    const int64_t weekly = Whole(rules["weeklyPoints"]) * (tier + 1) * (20 + Scatter(id, week, 100)) / 100;
    // The second number given to Scatter tells the draws for one id apart: 1 for the symbol, 2 for
    // the members, 3 for their names, 10 and up for their tiers. A new draw needs a number of its
    // own, or it goes along with another one.
    return {.id = id,
            .name = PickForRival(call, "adjectives", serial) + " " + PickForRival(call, "nouns", serial),
            .symbol = PickForRival(call, "symbols", Scatter(id, 1, 1000)),
            .motd = PickForRival(call, "mottos", serial),
            .members = 3 + static_cast<int>(Scatter(id, 2, 7)),
            .level = 1 + tier / 2,
            .leagueTier = tier,
            .leaguePoint = GetEarnedSoFar(call, week, weekly),
            .minPlayerLevel = 1,
            .joinType = ClubJoinType::PRIVATE};
}

// They share its points, the first most. He leads it.
MessageList<ClubMemberListInfo> MakeMembers(const Call& call, const ClubListInfo& rival) {
    MessageList<ClubMemberListInfo> members;
    for (int64_t seat = 0, pointsLeft = rival.leaguePoint; seat < rival.members; ++seat) {
        // Shares fall evenly towards the last seat, who takes what is left, so the sum is the
        // club's points exactly. With 3 members and 600 points: 600 * 2 / 4 = 300, then 300 * 2 /
        // 3 = 200, then 100 * 2 / 2 = 100.
        const int64_t share = rival.members - seat, points = pointsLeft * 2 / (share + 1);
        pointsLeft -= points;
        // Seats are 7 names apart in the list. A list whose length is 7 would give the whole club
        // one name.
        members.push_back({.name = PickForRival(call, "members", Scatter(rival.id, 3, 1000) + 7 * seat),
                           .userId = fmt::format("{}{}-{}", RIVAL_MEMBER, rival.id, seat),
                           .tier = static_cast<int>(Scatter(rival.id, 10 + seat, 2 + rival.leagueTier / 3)),
                           .authority = seat == 0 ? ClubAuthority::LEADER : ClubAuthority::MEMBER,
                           .donation = share * rival.level * 10'000,
                           .contribution = share * rival.level * 450'000,
                           .lastOnlineTimestamp = GetRankingTime(call) - (seat + 1) * HOUR,
                           .leaguePoint = points});
    }
    return members;
}

int CountRivals(const Call& call) { return static_cast<int>(Whole(LeagueRules(call)["rivals"]["count"])); }

// The clubs of a tier by their points, with as many rivals as there is room for.
Clubs RankTier(Call& call, int tier, int64_t week, size_t room = SIZE_MAX) {
    // Stored clubs come first and aren't cut off by the room; rivals fill up what they leave, from
    // number 0 on. So a unit has the rivals with the lowest numbers, and without a room the whole
    // tier is ranked.
    Clubs clubs;
    for (const ClubRecord* const club : GetClubs(call))
        if (club->tierInfo->leagueTier == tier) clubs.push_back(DescribeClub(*club));
    for (int number = 0; number < CountRivals(call) && clubs.size() < room; ++number)
        clubs.push_back(MakeRival(call, tier, number, week));
    // Stable, so that at equal points a stored club stays ahead of the rivals and the order is the
    // same at each request.
    std::ranges::stable_sort(clubs, std::greater(), &ClubListInfo::leaguePoint);
    for (int rank = 0; ClubListInfo & club : clubs) club.rank = ++rank;
    return clubs;
}

Clubs RankUnit(Call& call, int tier, int64_t week) { return RankTier(call, tier, week, GetUnitRules(call).unitMaxNum); }

TierChangeType GetTierChange(const Call& call, int tier, int place) {
    const ClubLeagueResponse unit = GetUnitRules(call);
    // Both bounds belong to their zones, and places count from 0: an indexPromote of 2 lifts the
    // first three. The highest tier has nowhere to go up to and the lowest nowhere down, which
    // leaves REMAIN there.
    if (place <= unit.indexPromote && tier < unit.maxOpenedLeagueTier) return TierChangeType::PROMOTE;
    return place >= unit.indexDemote && tier > 0 ? TierChangeType::DEMOTE : TierChangeType::REMAIN;
}

// The player's points are those that he has won; the residents' come with the hours.
void AddUpPoints(const Call& call, ClubRecord& club, int64_t week) {
    // Begins from 0 and writes the residents' points instead of adding to them, so it can run any
    // number of times within an hour with the same result.
    club.tierInfo->leaguePoint = 0;
    for (ClubMemberListInfo& member : club.clubMemberList) {
        // Between 50 and 149 percent of the tier's points, by the resident and the week.
        const int64_t weekly = LeagueRule(call, "residentsWeeklyPoints") * (club.tierInfo->leagueTier + 1) *
                               (50 + Scatter(NumberOf(member.userId), week, 100)) / 100;
        // The player's points exist nowhere else, so they must not be overwritten here.
        if (member.userId != call.player.me.userId) member.leaguePoint = GetEarnedSoFar(call, week, weekly);
        club.tierInfo->leaguePoint += member.leaguePoint;
    }
}

// A club id of 0 means that no result is waiting.
ClubLeagueRewardPopupInfo& UntoldResult(Call& call) {
    return call.player.Kept<ClubLeagueRewardPopupInfo>("league/result");
}

// The reward waits in the club's feed.
void CloseWeek(Call& call, ClubRecord& club, int64_t week) {
    // A reference into the club: place, coins, change and trophies belong to the tier in which the
    // week was played, so they have to be worked out before it moves.
    int& tier = club.tierInfo->leagueTier;
    const int place = GetLeaguePlace(call, club, week);
    const int64_t coins = GetLeagueReward(call, tier, place);
    const TierChangeType change = GetTierChange(call, tier, place);
    AwardTrophies(call, club, week, place);
    // Adds 1, takes 1 away or leaves the tier, as at most one of the two comparisons holds.
    tier += (change == TierChangeType::PROMOTE) - (change == TierChangeType::DEMOTE);

    const RewardInfo reward{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = coins}};
    PostToClub(call, club, ClubFeedType::CLUB_LEAGUE_REWARD,
               ClubFeedContentClubLeagueReward{.rank = place, .reward = reward});
    // Tells the new tier. The change is cast by its number, so both enumerations need the same
    // values in the same order.
    PostToClub(
        call, club, ClubFeedType::CLUB_TIER_INFO,
        ClubFeedContentClubTierInfo{.leagueTier = tier, .tierChange = static_cast<ClubLeagueTierChangeType>(change)});
    UntoldResult(call) = {.leagueTier = tier,
                          .rank = place,
                          .tierChange = change,
                          .clubId = club.clubInfo->id,
                          .rewardExpireTimestamp = call.now + LEAGUE_WEEK,
                          .rewardCredit = coins};
}

// Only the player's club changes its tier. Weeks in which he has never come don't count.
void SettleWeeks(Call& call) {
    // The new week is noted before any return, so a finished week is settled once, even when the
    // player has no club to settle it for.
    const int64_t week = GetLeagueWeek(call.now), last = std::exchange(call.player.Number("league/week"), week);
    ClubRecord* const club = FindMyClub(call);
    if (last <= 0 || last == week || !club) return;
    // A clock that went back closes nothing, and neither does a week that was over before he
    // joined. After a longer break it is the week of his last visit that is closed.
    if (last < week && club->myClubInfo->joinedTimestamp < GetEndOf(last)) {
        // Brings each club to its full points of the old week, since the place depends on the
        // others as well. The player's own points still have to be there at this time; they are
        // cleared further down.
        for (ClubRecord* const each : GetClubs(call)) AddUpPoints(call, *each, last);
        CloseWeek(call, *club, last);
    }
    // The club's total follows with the next UpdateLeague.
    if (ClubMemberListInfo* const me = FindMember(*club, call.player.me.userId)) me->leaguePoint = 0;
}

void ShowUnit(Call& call, const SimpleRequest&, ClubLeagueResponse& answer) {
    UpdateLeague(call);
    const ClubRecord& club = NeedMyClub(call);
    const int tier = club.tierInfo->leagueTier;
    const int64_t week = GetLeagueWeek(call.now);
    // Replaces the whole answer, so the fields of this club have to be set after it. The coins of
    // the lowest tier that come with it are then overwritten place by place, up to unitMaxNum.
    answer = GetUnitRules(call);
    answer.tierInfo = *club.tierInfo;
    answer.endTimestamp = GetEndOf(week);
    for (int place = 0; place < answer.unitMaxNum; ++place)
        answer.rewardCreditList[place] = GetLeagueReward(call, tier, place);
    for (const ClubListInfo& each : RankUnit(call, tier, week)) answer.clubList.push_back(each);
}

// Needs no UpdateLeague, because the size of a tier doesn't depend on points.
void ListTiers(Call& call, const SimpleRequest&, ClubLeagueTiersResponse& answer) {
    answer.maxOpenedLeagueTier = GetHighestTier(call);
    for (int tier = 0; tier <= answer.maxOpenedLeagueTier; ++tier)
        answer.tierList.push_back({.leagueTier = tier,
                                   .clubs = static_cast<int>(RankTier(call, tier, GetLeagueWeek(call.now)).size()),
                                   .firstPlaceReward = GetLeagueReward(call, tier, 0),
                                   .opened = true});
}

void AddRows(MessageList<ClubListInfo>& list, const Clubs& clubs, int64_t start, int64_t count) {
    // A negative start counts as 0. A start behind the end, or a count of 0 or less, adds nothing.
    for (int64_t index = std::max<int64_t>(start, 0); index < std::ssize(clubs) && count-- > 0; ++index)
        list.push_back(clubs[index]);
}

void ListTopClubs(Call& call, const SimpleRequest&, ClubLeagueTopResponse& answer) {
    UpdateLeague(call);
    answer.currentMaxLeagueTier = GetHighestTier(call);
    AddRows(answer.topClubList, RankTier(call, answer.currentMaxLeagueTier, GetLeagueWeek(call.now)), 0,
            LeagueRule(call, "topClubs"));
}

void LocateInRanking(Call& call, const SimpleRequest&, ClubLeagueRankingListPrefetchResponse& answer) {
    UpdateLeague(call);
    const ClubRecord* const mine = FindMyClub(call);
    answer.userNotInClub = !mine;
    answer.maxClubLeagueTier = GetHighestTier(call);
    // A player without a club is shown the highest tier, and his index and club stay unset.
    answer.userClubLeagueTier = mine ? mine->tierInfo->leagueTier : answer.maxClubLeagueTier;
    answer.lastUpdatedTimestamp = GetRankingTime(call);
    for (const ClubListInfo& club : RankTier(call, answer.userClubLeagueTier, GetLeagueWeek(call.now))) {
        if (club.id != call.player.me.clubId) continue;
        answer.userClubLeagueIndex = club.rank - 1;
        answer.clubInfo = club;
    }
}

void ListRanking(Call& call, const ClubLeagueRankingListRequest& request, ClubLeagueRankingListResponse& answer) {
    // Refused before anything is ranked, since MakeRival would make up clubs for any tier.
    if (request.tier < 0 || request.tier > GetHighestTier(call)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    UpdateLeague(call);
    AddRows(answer.clubList, RankTier(call, request.tier, GetLeagueWeek(call.now)), request.startIndex, request.count);
    answer.lastUpdatedTimestamp = GetRankingTime(call);
}

// What the club deal that is on sale adds.
int GetPercentOfDeal(Call& call) {
    // Without a boost among the rewards the deal adds 0; a numerator of 150 adds 50.
    int64_t percent = 100;
    for (const auto& reward : FindProduct(call, static_cast<int>(Whole(call.catalogue["clubs"]["dealId"]))).rewardList)
        if (const auto* const boost = reward.value.As<RewardInfoValueLPBoost>()) percent = boost->multiplierNumerator;
    return static_cast<int>(percent) - 100;
}

// The higher his VIP tier, the more points the player earns; and for a while after a club deal, or with a badge of the
// lounge, which counts as an event.
LPBoostInfo GetBoost(Call& call) {
    const Engine::List<int> percents = GetClubRules(call).LEAGUE_POINT_BOOST;
    // Tiers beyond the list get its last percentage. The list must have at least one entry.
    const int byTier = percents.at(std::min<size_t>(call.player.me.tier, percents.size() - 1));
    const int byDeal = static_cast<int>(GetLeaguePointPercent(call)) - 100;
    const int byLounge = static_cast<int>(WithLounge(call, 100, &VipLoungeBenefitInfo::LP_BOOST)) - 100;
    // The three parts are added, not multiplied: 10 by tier, 50 by the deal and 20 by the lounge
    // make 80, so a win counts 180 percent.
    return {.isActive = byTier + byDeal + byLounge > 0,
            .isGlobalEnabled = byLounge > 0,
            .eventPercent = byLounge,
            .isTierBoostEnabled = true,
            .tierBoostPercent = byTier,
            .isPurchaseBoostEnabled = true,
            .purchasePercent = byDeal,
            .totalPercent = byTier + byDeal + byLounge};
}

void TellStanding(Call& call, ClubInfoResponse& answer) {
    const ClubRecord* const club = FindClub(call, answer.clubInfo->id);
    if (!club) return;
    const int place = GetLeaguePlace(call, *club, GetLeagueWeek(call.now));
    answer.leagueInfo = ClubLeagueInfo{.rank = place + 1,
                                       .tierChange = GetTierChange(call, club->tierInfo->leagueTier, place),
                                       .unitNum = GetUnitRules(call).unitMaxNum};
    // The boosts are the player's own, so they are told with his club alone.
    if (!club->myClubInfo) return;
    answer.lpBoostInfo = GetBoost(call);
    answer.lpBoostInfo->purchasePercentMax = GetPercentOfDeal(call);
}

void TellProfileOfRival(Call& call, UserInfoProfileResponse& answer) {
    if (!answer.user || !answer.user->userId.starts_with(RIVAL_MEMBER)) return;
    UserInfo& user = *answer.user;
    // The user id reads like "rival-103007-2": the number ends at the second hyphen, which gives
    // the club. FindMember then compares the whole id, so a seat that the club doesn't have leaves
    // the answer as it was.
    const auto club = DescribeRival(call, std::strtoll(user.userId.c_str() + RIVAL_MEMBER.size(), nullptr, 10));
    const ClubMemberListInfo* const member = club ? FindMember(*club, user.userId) : nullptr;
    if (!member) return;
    user.name = member->name;
    user.tier = member->tier;
    user.like = member->tier * 60 + 12;
    user.level = 20 * (member->tier + 1);
    user.credit = member->contribution;
    user.clubId = club->clubInfo->id;
    answer.clubInfo = *club->clubInfo;
    answer.clubTierInfo = *club->tierInfo;
}

void TellLeagueWeek(Call& call, LobbyResponseV8& lobby) {
    const int64_t week = GetLeagueWeek(call.now);
    lobby.clubLeagueOpened = true;
    lobby.clubLeagueCurrentWeek = lobby.clubTrophyCurrentWeek = GetWeekNumber(week);
    // The week is told to everybody, the end of the league just to members.
    if (call.player.me.clubId == 0) return;
    UpdateLeague(call);
    Made(lobby.clubBadgeInfo).leagueEndTimestamp = GetEndOf(week);
}

int64_t GetCoinsOfPoint(const Call& call) {
    return AtStakes(call, GetClubRules(call).LEAGUE->LEAGUE_POINT_UNIT_WIN_CREDIT);
}

// A point for every so many coins that he wins, by the bets of his level; what is left over counts towards the next.
void EarnLeaguePoints(Call& call) {
    if (call.turn.win <= 0 || call.player.me.clubId == 0) return;
    UpdateLeague(call);
    // Has to be above 0, as it divides the coins below.
    const int64_t unit = GetCoinsOfPoint(call);
    int64_t& coins = call.player.Number("league/coins");
    // With a unit of 1000, 300 coins left over and a boost of 50 percent, a win of 2000 makes
    // 3300: 3 points, and 300 stay. What is left isn't cleared at the end of a week.
    coins += call.turn.win * (100 + GetBoost(call).totalPercent) / 100;
    FindMember(NeedMyClub(call), call.player.me.userId)->leaguePoint += coins / unit;
    coins %= unit;
}

const Feature LEAGUE{{"/v0/club/league", ShowUnit},
                     {"/v0/club/league/tiers", ListTiers},
                     {"/v0/club/league/top", ListTopClubs},
                     {"/v0/club/league/list/prefetch", LocateInRanking},
                     {"/v0/club/league/list", ListRanking},
                     {TellStanding},
                     {TellProfileOfRival},
                     {TellLeagueWeek}};
const EndRule LEAGUE_WEEKS{SettleWeeks};
const TurnRule LEAGUE_POINTS{EarnLeaguePoints};

}

int GetWeekNumber(int64_t week) {
    // Week 1 begins on day 3, which gives 19700104. Such numbers keep the order of time but have
    // gaps, so compare them, and calculate with the plain week.
    const auto date = Engine::Date::Utc(GetFirstDayOf(week) * DAY);
    return date.year * 10'000 + date.month * 100 + date.day;
}

int64_t GetLeaguePoints(const Call& call, int64_t coins) { return coins / GetCoinsOfPoint(call); }

int64_t NumberOf(std::string_view userId) {
    uint32_t number = 0;
    // "ab" gives 97 * 31 + 98 = 3105. Longer ids wrap around at 32 bits, and the cast makes the
    // result independent of whether char has a sign. It seeds Scatter: another formula would
    // change the residents' points in a running week.
    for (const char letter : userId) number = number * 31 + static_cast<uint8_t>(letter);
    return number;
}

int64_t Scatter(int64_t a, int64_t b, int64_t limit) {
    // The standard lays down what a seed_seq generates, so the result is the same on each
    // platform. It takes the lower 32 bits of each number. The limit must be above 0.
    std::seed_seq seeds{a, b};
    uint32_t mixed = 0;
    seeds.generate(&mixed, &mixed + 1);
    return mixed % limit;
}

void UpdateLeague(Call& call) {
    const int64_t week = GetLeagueWeek(call.now);
    for (ClubRecord* const club : GetClubs(call)) {
        club->tierInfo->week = GetWeekNumber(week);
        AddUpPoints(call, *club, week);
    }
}

int GetLeaguePlace(Call& call, const ClubRecord& club, int64_t week) {
    const Clubs unit = RankUnit(call, club.tierInfo->leagueTier, week);
    // A club that isn't in the unit gets the number of clubs in it, one behind the last place. The
    // totals of stored clubs are read as they stand, so they must have been added up for that
    // week.
    return static_cast<int>(std::ranges::find(unit, club.clubInfo->id, &ClubListInfo::id) - unit.begin());
}

std::optional<ClubRecord> DescribeRival(const Call& call, int64_t clubId) {
    if (clubId < FIRST_RIVAL_ID) return std::nullopt;
    const auto [tier, number] = std::div(clubId - FIRST_RIVAL_ID, RIVAL_IDS_A_TIER);
    // An id with a tier or number that the catalogue doesn't have is no rival, even if it lies
    // above the first one.
    if (tier > GetHighestTier(call) || number >= CountRivals(call)) return std::nullopt;
    const ClubListInfo rival =
        MakeRival(call, static_cast<int>(tier), static_cast<int>(number), GetLeagueWeek(call.now));
    ClubRecord record;
    ClubInfo& info = Made(record.clubInfo);
    info.id = rival.id;
    info.name = rival.name;
    info.symbol = rival.symbol;
    info.motd = rival.motd;
    info.level = rival.level;
    info.minPlayerLevel = rival.minPlayerLevel;
    info.joinType = rival.joinType;
    record.clubMemberList = MakeMembers(call, rival);
    for (const ClubMemberListInfo& member : record.clubMemberList) {
        info.totalContribution += member.contribution;
        info.exp += member.donation;
    }
    // The last tenth of its experience lies above the base: 600'000 in all have a base of 540'000.
    info.baseExp = info.exp - info.exp / 10;
    record.tierInfo =
        ClubTierInfo{.clubId = rival.id, .leaguePoint = rival.leaguePoint, .leagueTier = rival.leagueTier};
    return record;
}

std::vector<ClubRecord> GetRivals(const Call& call, int tier) {
    std::vector<ClubRecord> rivals;
    // A tier outside the league gives an empty list, because DescribeRival turns its ids down.
    for (int number = 0; number < CountRivals(call); ++number)
        if (auto rival = DescribeRival(call, FIRST_RIVAL_ID + tier * RIVAL_IDS_A_TIER + number))
            rivals.push_back(std::move(*rival));
    return rivals;
}

Nested<ClubLeagueRewardPopupInfo> TakeLeagueResult(Call& call) {
    if (UntoldResult(call).clubId == 0) return {};
    // Handing the result over clears it, so a second call returns nothing.
    return std::exchange(UntoldResult(call), {});
}

}
