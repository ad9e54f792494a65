/*
 * Runs a club's part in the poker event: who meets whom, what each side scores and what a place in
 * the ranking pays. A PokerLeague holds references into the player's save, so even its const
 * methods change it. Settle closes an old event and lets Begin set up a group of eight; Score then
 * adds the player's points to the day, GetMatch and Rank read them, and Close turns the ranking
 * into an award. Rivals' points are computed from the clock. Whatever indexes the clubs or splits
 * the event into days needs a record that passes IsWhole.
 */
#include "local/features/poker/PokerLeague.h"

#include "engine/base/Saturating.h"
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "local/features/News.h"
#include "local/features/Seasons.h"
#include "local/features/league/League.h"
#include "local/features/social/Residents.h"
#include "wire/enums/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

namespace {

// Both arrays turn a table's index into its field, so their order must stay that of the tables in
// PointsOf.
constexpr int64_t VuzerOzuzeviClub::* POINTS[] = {&VuzerOzuzeviClub::casino_1, &VuzerOzuzeviClub::casino_2,
                                                  &VuzerOzuzeviClub::casino_3};
constexpr MessageList<UserProfile> VuzerOzuzeviMvpInfo::* BEST_PLAYERS[] = {
    &VuzerOzuzeviMvpInfo::casino_1, &VuzerOzuzeviMvpInfo::casino_2, &VuzerOzuzeviMvpInfo::casino_3};

PokerLeague::Points PointsOf(const VuzerOzuzeviClub& club) { return {club.casino_1, club.casino_2, club.casino_3}; }

// A tied table counts for neither side: 5 3 2 against 5 1 4 is one win each, which makes the match
// a draw.
int CountWins(const PokerLeague::Points& mine, const PokerLeague::Points& theirs) {
    int wins = 0;
    for (int table = 0; table < PokerLeague::TABLES; ++table) wins += mine[table] > theirs[table];
    return wins;
}

UserProfile DescribeMember(const ClubMemberListInfo& member) {
    return {.userId = member.userId, .name = member.name, .profileUrl = member.profileUrl, .tier = member.tier};
}

const EndRule POKER_EVENTS{[](Call& call) { PokerLeague(call).Settle(); }};

}

// The other references are bound through call, which is declared before them and is therefore set
// first.
PokerLeague::PokerLeague(Call& call) : call(call), event(FindEvent(call, EventInfoType::POKER_MASTERS)) {}

void PokerLeague::Settle() const {
    // Close still needs the old clubId, so it is cleared only afterwards. At 0 it makes TakesPart
    // false until Begin sets a new one.
    if (Seasons{call, "poker", eventId, [this] { Close(); }}.Settle(event)) clubId = 0;
    const ClubRecord* const club = FindMyClub(call);
    // Someone who changes clubs during an event no longer takes part, so he begins anew with the
    // new club, and Begin clears his points.
    if (event && club && !TakesPart() && club->tierInfo->leagueTier >= Whole(rules["leastTier"])) Begin(*club);
}

void PokerLeague::Need() const {
    if (!IsOn()) throw Refusal{Error::POKER_MASTERS_NOT_ACTIVE_ERROR};
    if (!TakesPart()) throw Refusal{Error::POKER_MASTERS_NOT_ELIGIBLE_ERROR};
}

bool PokerLeague::TakesPart() const {
    // A player without a club and a cleared record could both hold 0, so equal ids alone would not
    // do.
    return event && event->id == eventId && call.player.me.clubId > 0 && call.player.me.clubId == clubId && IsWhole();
}

int PokerLeague::GetDay() const {
    // The clamp needs at least one day, which IsWhole ensures through end > start. Time left over
    // after the last full match still belongs to the last day.
    return static_cast<int>(std::clamp<int64_t>((call.now - start) / GetMatchTime(), 0, CountDays() - 1));
}

bool PokerLeague::IsBoosted() const {
    // TakesPart comes first because GetDay relies on a whole record. With matches of 24 hours and
    // 60 boost minutes, the first day is boosted from hour 23 on.
    return TakesPart() && call.now >= start + (GetDay() + 1) * GetMatchTime() - Whole(rules["boostMinutes"]) * MINUTE;
}

VuzerOzuzeviCasinoType PokerLeague::GetCasino(int table) const {
    // Steps of 3 keep the three tables different: event 7000 gives 8, 1 and 4.
    return static_cast<VuzerOzuzeviCasinoType>((eventId / 1000 + 3 * table) % 10 + 1);
}

// Reads the times of the event itself rather than the saved ones, so it also works for who does
// not take part. There must be an event. A rest shorter than a match is left out.
MessageList<VuzerOzuzeviEventSchedule> PokerLeague::GetSchedule() const {
    MessageList<VuzerOzuzeviEventSchedule> days;
    const int64_t length = GetMatchTime(event->startTimestamp, event->endTimestamp);
    for (int64_t day = event->startTimestamp; day + length <= event->endTimestamp; day += length)
        days.push_back({.startTimestamp = day, .endTimestamp = day + length});
    return days;
}

// The rivals are others in each event.
void PokerLeague::Begin(const ClubRecord& club) const {
    // Begin reads eventId and end but writes neither, so both must already be those of the new
    // event. The tier has to be set before GetTier picks the rivals by it.
    start = event->startTimestamp;
    clubId = club.clubInfo->id;
    tier = club.tierInfo->leagueTier;
    std::vector<ClubRecord> rivals = GetRivals(call, GetTier());
    if (std::ssize(rivals) < CLUBS - 1) throw std::runtime_error("league.json has too few rivals for the poker");
    // The sort key mixes the club's id with the event's, so the seven that are taken change from
    // event to event.
    std::ranges::sort(rivals, {},
                      [this](const ClubRecord& rival) { return Scatter(rival.clubInfo->id, eventId, 1'000'000); });
    clubs = {};
    // The player's club must be the first, since index 0 stands for it throughout.
    clubs.push_back({.clubId = clubId, .clubInfo = DescribeClub(club)});
    for (int i = 0; i < CLUBS - 1; ++i)
        clubs.push_back({.clubId = rivals[i].clubInfo->id, .clubInfo = DescribeClub(rivals[i])});
    // These records are kept by day number alone. Without clearing them, the points and finished
    // matches of the last event would show up in this one.
    for (int day = 0; day < CountDays(); ++day) {
        OwnPoints(day) = {};
        Record(day) = {};
    }
}

// Who has left the club, or has never come to a table, hears nothing of it.
void PokerLeague::Close() const {
    const ClubRecord* const club = FindMyClub(call);
    if (!club || club->clubInfo->id != clubId || !IsWhole() || !HasPlayed()) return;
    const auto ranking = Rank();
    // The rank is raised for each club passed, so it counts from 1.
    for (int rank = 0; const VuzerOzuzeviLeaguePoint& each : ranking)
        if (++rank; each.clubId == clubId) Award(*club, rank, each.leaguePoint);
}

// The gems wait in the club's feed.
void PokerLeague::Award(const ClubRecord& club, int rank, int leaguePoints) const {
    const int64_t gems = GetGems(rank);
    PostToClub(
        call, club, ClubFeedType::POKER_MASTERS_END_REWARD,
        ClubFeedVuzerOzuzeviEndReward{
            .rank = rank, .gemReward = RewardInfo{.type = RewardType::GEM, .value = RewardInfoValueGem{.gem = gems}}});
    Announce(call, PollType::POKER_MASTERS_END, PollDataVuzerOzuzeviEnd());
    // Kept in the save, where TellPokerResult picks it up for the client.
    ending = {.rank = rank,
              .leaguePoint = leaguePoints,
              .reward = VuzerOzuzeviReward{.gem = gems},
              .eventId = GetEventId(),
              .tier = GetTier()};
    if (rank > 3) return;
    // Trophies are appended, oldest first, and GetPokerTrophies turns them round. The season
    // number grows only here, so it counts the player's trophies, not the events he has played.
    Trophies().push_back({.clubId = clubId,
                          .receiveTimestamp = end,
                          .eventId = GetEventId(),
                          .rank = rank,
                          .tier = GetTier(),
                          .season = static_cast<int>(++call.player.Number("poker/seasons"))});
}

// A save may lack a record, or hold any number.
bool PokerLeague::IsWhole() const {
    // Eight clubs keep every index in range, end > start gives at least one day, and the limit on
    // days bounds the loops over them.
    return std::ssize(clubs) == CLUBS && start > 0 && end > start && CountDays() <= MOST_DAYS;
}

VuzerOzuzeviClub& PokerLeague::OwnPoints(int day) const {
    return call.player.Kept<VuzerOzuzeviClub>(fmt::format("poker/points/{}", day));
}

bool PokerLeague::HasPlayed() const {
    for (int day = 0; day < CountDays(); ++day)
        if (PointsOf(OwnPoints(day)) != Points()) return true;
    return false;
}

// The last club stays where it is, and the others go round.
int PokerLeague::GetOpponent(int club, int day) {
    // The clubs 0 to 6 meet where their numbers add up to the day, modulo 7. The one that would
    // meet itself gets club 7 instead. On day 1 the pairs are 0-1, 2-6, 3-5 and 4-7. After seven
    // days the pairs repeat.
    constexpr int LAST = CLUBS - 1;
    if (club == LAST) return day * (CLUBS / 2) % LAST;
    const int other = ((day - club) % LAST + LAST) % LAST;
    return other == club ? LAST : other;
}

// Grows by whole minutes from 0 to the full amount and stays there when the match is over. With
// 1000 points per match, tier 5 and 100 percent, the whole is 1500, and halfway through it is 750.
// At most 28 days of three tables keep the day's part of the key below 100, so the keys of two
// events never meet.
int64_t PokerLeague::GetStrength(int club, int day, int table) const {
    const int64_t length = GetMatchTime(), begun = start + day * length;
    const int64_t played = std::clamp<int64_t>((call.now - begun) / MINUTE * MINUTE, 0, length);
    const int64_t percent = 30 + Scatter(clubs[club].clubId, eventId * 100 + day * TABLES + table, 141);
    const int64_t whole = Whole(rules["pointsPerMatch"]) * (10 + tier) / 10 * percent / 100;
    return whole * played / length;
}

MessageList<VuzerOzuzeviContribution> PokerLeague::GetPlayers(int club, int day, int table) const {
    const bool isMine = club == 0;
    const std::optional<ClubRecord> rival = isMine ? std::nullopt : DescribeRival(call, clubs[club].clubId);
    const ClubRecord* const record = isMine ? FindClub(call, clubId) : rival ? &*rival : nullptr;
    MessageList<VuzerOzuzeviContribution> players;
    if (!record) return players;
    // The player is left out here and added at the end with his real points, while residents share
    // the computed ones.
    const auto residents = Those(record->clubMemberList, [this](const ClubMemberListInfo& member) {
        return member.userId != call.player.me.userId;
    });
    // Each has a table where he plays most.
    const auto count = static_cast<int64_t>(residents.size());
    int64_t left = GetStrength(club, day, table);
    // A small club of the player's gets only part of its strength: at 5 percent for each, ten
    // residents bring half of it.
    if (isMine) left = left * std::min<int64_t>(count * Whole(rules["percentOfResident"]), 100) / 100;
    // Shares fall by one from resident to resident: four of them split 100 points into 40, 30, 20
    // and 10. The last takes what is left, so rounding loses nothing. Without residents the loop
    // never divides.
    const int64_t shares = count * (count + 1) / 2, all = left;
    for (int64_t turn = 0; turn < count; ++turn) {
        const ClubMemberListInfo& member = residents[(turn + table + day) % count];
        const int64_t points = turn == count - 1 ? left : all * (count - turn) / shares;
        left -= points;
        players.push_back({.profile = DescribeMember(member), .point = points});
    }
    if (isMine && call.player.me.clubId == clubId)
        players.push_back(
            {.profile = DescribePlayer<UserProfile>(call.player.me), .point = OwnPoints(day).*POINTS[table]});
    return GreatestFirst(players, &VuzerOzuzeviContribution::point);
}

PokerLeague::Points PokerLeague::GetPoints(int club, int day) const {
    Points points{};
    for (int table = 0; table < TABLES; ++table) {
        // A rival's total needs no list of players. The own club's does, as the player's points
        // are part of it.
        if (club != 0) points[table] = GetStrength(club, day, table);
        else
            for (const VuzerOzuzeviContribution& each : GetPlayers(club, day, table))
                points[table] = Engine::Saturating::Sum(points[table], each.point);
    }
    return points;
}

VuzerOzuzeviClub PokerLeague::DescribeSide(int club, int day) const {
    const Points points = GetPoints(club, day);
    return {.id = eventId * CLUBS + club,
            .eventId = GetEventId(),
            .groupId = std::to_string(tier),
            .day = day,
            .clubId = clubs[club].clubId,
            .opponentClubId = clubs[GetOpponent(club, day)].clubId,
            .casino_1 = points[0],
            .casino_2 = points[1],
            .casino_3 = points[2]};
}

// One that is over is kept as it was, whoever joins or leaves the club later.
VuzerOzuzeviSetInfo PokerLeague::GetMatch(int day) const {
    // A reference into the save, so the assignment further down stores the match. It is stored at
    // the first look after its end, and from then on this returns early.
    auto& kept = Record(day).setInfo;
    if (kept) return *kept;
    const int opponent = GetOpponent(0, day);
    VuzerOzuzeviSetInfo match{.myClub = DescribeSide(0, day),
                              .myClubInfo = *clubs[0].clubInfo,
                              .myClubMvpList = VuzerOzuzeviMvpInfo(),
                              .opponentClub = DescribeSide(opponent, day),
                              .opponentClubInfo = *clubs[opponent].clubInfo};
    const Points mine = PointsOf(*match.myClub), theirs = PointsOf(*match.opponentClub);
    match.myClubSetPoint = CountWins(mine, theirs);
    match.opponentClubSetPoint = CountWins(theirs, mine);
    for (int table = 0; table < TABLES; ++table)
        for (const VuzerOzuzeviContribution& each : GetPlayers(0, day, table))
            if (auto& best = (*match.myClubMvpList).*BEST_PLAYERS[table]; each.point > 0 && best.size() < 3)
                best.push_back(*each.profile);
    if (IsOver(day)) kept = match;
    return match;
}

MessageList<VuzerOzuzeviContribution> PokerLeague::GetPlayers(bool ofMyClub, int table) const {
    return GetPlayers(ofMyClub ? 0 : GetOpponent(0, GetDay()), GetDay(), table);
}

VuzerOzuzeviContribution PokerLeague::GetMine(int table) const {
    for (const VuzerOzuzeviContribution& each : GetPlayers(true, table))
        if (each.profile->userId == call.player.me.userId) return each;
    return {};
}

MessageList<VuzerOzuzeviLeaguePoint> PokerLeague::Rank() const {
    // Adds up in a copy, so that calling this again does not count the same matches twice.
    MessageList<VuzerOzuzeviLeaguePoint> standing;
    for (const VuzerOzuzeviLeaguePoint& club : clubs) standing.push_back(club);
    for (int day = 0; day < CountDays() && IsOver(day); ++day) {
        const VuzerOzuzeviSetInfo own = GetMatch(day);
        std::array<Points, CLUBS> points;
        for (int club = 1; club < CLUBS; ++club) points[club] = GetPoints(club, day);
        // The own side comes from the stored match, as its members may have changed since. Rivals'
        // points for a finished day no longer move and can be computed again.
        points[0] = PointsOf(*own.myClub);
        for (int club = 0; club < CLUBS; ++club) {
            const Points &mine = points[club], &theirs = points[GetOpponent(club, day)];
            const int wins = CountWins(mine, theirs), losses = CountWins(theirs, mine);
            // The comparison is worth 1 in a draw and 0 in a loss.
            standing[club].leaguePoint += wins > losses ? 3 : wins == losses;
            for (const int64_t each : mine)
                standing[club].totalPoint = Engine::Saturating::Sum(standing[club].totalPoint, each);
        }
    }
    // Equal league points are decided by all the points scored at the tables.
    return GreatestFirst(
        standing, [](const VuzerOzuzeviLeaguePoint& club) { return std::pair(club.leaguePoint, club.totalPoint); });
}

// Each tier adds a tenth: 500 gems become 650 at tier 3. Ranks beyond the list give 0, which
// ListFinalRewards takes as its end.
int64_t PokerLeague::GetGems(int rank) const {
    const Json::List& gems = rules["gems"].Items();
    return rank >= 1 && rank <= std::ssize(gems) ? Whole(gems[rank - 1]) * (10 + tier) / 10 : 0;
}

void PokerLeague::Score(int table, int64_t points) const {
    // A reference into the save, so the sum counts at once for GetMatch and GetPlayers.
    int64_t& own = OwnPoints(GetDay()).*POINTS[table];
    own = Engine::Saturating::Sum(own, points);
}

}
