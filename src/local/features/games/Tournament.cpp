/*
 * Moves the player's standing through three states: waiting, playing and breaking. SettleRound
 * acts on the time, ending a round that is over and setting up the next one after the break, while
 * ScoreTurn acts on the player's turns, starting a waiting round and adding to its tallies.
 * FillPool and Rank work out the pool and the ranks from those tallies again at each scored turn.
 * A standing has no id until SettleRound has found the feature open, so ScoreTurn, TellStanding
 * and ExplainTournament get theirs from GetStanding and must cope with null.
 */
#include <cmath>

#include "local/features/Doors.h"
#include "local/features/Ends.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

// The tournament against the residents. A round begins with the player's first spin; his score is what he wins, theirs
// a share of what he bets, drawn for each round. The first ranks get a prize and go on to a round with more to win.
namespace Korvane::Local {

namespace {

using Standing = TournamentInfoForMetaInfo;

const Json& TournamentRules(const Call& call) { return call.catalogue["tournament"]; }
// Returned by reference, so callers assign and count through it. The names in use are "rounds",
// "staked", "won" and one "pace/" for each resident's user id.
int64_t& Tally(Call& call, const std::string& name) { return call.player.Number("tournament/" + name); }
const Json::List& GetShares(const Call& call) { return TournamentRules(call)["shares"].Items(); }

// Ranks count from 1, so rank 1 reads shares[0], and a rank of 0 must not be passed. A rank past
// the end of the list wins nothing.
int64_t GetBasePrize(const Call& call, const Standing& standing, size_t rank) {
    return rank <= GetShares(call).size() ? Hundredths(standing.baseTotalPrize, Whole(GetShares(call)[rank - 1])) : 0;
}
int64_t GetPrize(const Call& call, const Standing& standing, size_t rank) {
    // Rounded to the nearest credit: a base of 1001 at a bonus of 1.5 is 1501.5 and pays 1502.
    return std::llround(static_cast<double>(GetBasePrize(call, standing, rank)) * standing.serialWinBonus);
}

// That nobody has bet for yet.
int64_t GetLeastPool(const Call& call) {
    const Json& rules = TournamentRules(call);
    return std::max(Whole(rules["pool"]), AtStakes(call, Whole(rules["poolAtStakes"])));
}

// It grows with what the player bets in the round.
void FillPool(Call& call, Standing& standing) {
    constexpr int64_t STEP = 1000;
    const int64_t share = Hundredths(Tally(call, "staked"), Whole(TournamentRules(call)["percentOfBets"]));
    // Rounded down to whole thousands, but never below the least pool: with a least pool of 5000,
    // a share of 7900 gives 7000 and a share of 3200 gives 5000.
    standing.baseTotalPrize = std::max(GetLeastPool(call), share / STEP * STEP);
}

void SetStreak(const Call& call, Standing& standing, int wins) {
    const Json::List& multipliers = TournamentRules(call)["multipliers"].Items();
    standing.serialWinCount = wins;
    // A streak longer than the list stays at the last multiplier: with four of them, six wins read
    // index 3. The count itself isn't cut. The list must not be empty, or at() throws.
    standing.serialWinBonus = multipliers.at(std::min<size_t>(wins, multipliers.size() - 1)).Number();
}

// Returns the player's rank.
int Rank(Call& call, Standing& standing) {
    const UserInfoMe& me = call.player.me;
    std::vector<TournamentRankInfo> ranks;
    // A pace is a percentage of the player's own stakes: 20000 staked at a pace of 90 scores
    // 18000.
    for (const UserProfile& resident : GetResidents(call))
        ranks.push_back(
            {.score = Tally(call, "staked") * Tally(call, "pace/" + resident.userId) / 100, .profile = resident});
    ranks.push_back({.score = Tally(call, "won"), .profile = DescribePlayer<UserProfile>(me)});
    // The player was added last and the sort is stable, so on equal scores he ranks below the
    // residents.
    std::ranges::stable_sort(ranks, std::greater(), &TournamentRankInfo::score);
    int mine = 0;
    // Numbers the sorted entries from 1 and picks out the player's by his user id.
    for (int rank = 0; TournamentRankInfo & each : ranks)
        if (each.rank = ++rank; each.profile->userId == me.userId) mine = rank;

    // Up to three entries from a place counted from 0, fewer where the list ends.
    const auto three = [&](int first) {
        MessageList<TournamentRankInfo> some;
        for (int i = first; i < std::min<int>(first + 3, ranks.size()); ++i) some.push_back(ranks[i]);
        return some;
    };
    standing.topRankList = three(0);
    // The player with one neighbour on each side, moved inward at the ends. Of ten, rank 5 starts
    // at index 3 and shows 4 to 6, rank 10 starts at 7 and shows 8 to 10, and rank 1 starts at 0.
    // With fewer than three entries the bound is negative and the outer max makes it 0.
    standing.myRankList = three(std::max(0, std::min<int>(mine - 2, ranks.size() - 3)));
    return mine;
}

void AwaitRound(Call& call, Standing& standing) {
    // The new value is built before it is assigned, so the streak can still be read from the old
    // one. Fields not named here, such as the times and the last result, go back to their
    // defaults.
    standing = {.tournamentId = "tournament-" + std::to_string(++Tally(call, "rounds")),
                .status = TournamentStatus::WAITING,
                .serialWinCount = standing.serialWinCount,
                .baseTotalPrize = GetLeastPool(call),
                .maxRankToAdvance = static_cast<int>(GetShares(call).size())};
    // The bonus isn't among the fields carried over, so it is looked up again from the count.
    SetStreak(call, standing, standing.serialWinCount);
}

int64_t GetLength(const Call& call) { return Whole(TournamentRules(call)["minutes"]) * MINUTE; }
// In milliseconds, as call.now is: 30 seconds are 30000.
int64_t GetPause(const Call& call) { return Whole(TournamentRules(call)["breakSeconds"]) * 1000; }

void BeginRound(Call& call, Standing& standing) {
    standing.status = TournamentStatus::PLAYING;
    standing.startTimestamp = call.now;
    standing.endByTimestamp = call.now + GetLength(call);
    // The end of the break is fixed at the start as well, so a round that is settled late doesn't
    // make the break longer.
    standing.breakUntilTimestamp = standing.endByTimestamp + GetPause(call);
    // Cleared before ScoreTurn adds the turn that began the round, so that turn counts in full.
    Tally(call, "staked") = Tally(call, "won") = 0;
    // The lowest and the highest pace, both of which can be drawn. A resident keeps his pace for
    // the round, because Rank reads it again at each turn.
    const Json::List& paces = TournamentRules(call)["paces"].Items();
    for (const UserProfile& resident : GetResidents(call))
        Tally(call, "pace/" + resident.userId) =
            std::uniform_int_distribution(Whole(paces.at(0)), Whole(paces.at(1)))(call.chance);
}

// Leaves the prize to the inbox message and adds no credit itself. The result, the message and the
// announcement tell of the streak the round was played with, so the new one may be set only after
// them.
void EndRound(Call& call, Standing& standing) {
    const int rank = Rank(call, standing);
    const int64_t prize = GetPrize(call, standing, rank);
    standing.status = TournamentStatus::BREAKING;
    standing.prevTournamentResult = TournamentResultInfo{.rank = rank,
                                                         .baseWinCredit = GetBasePrize(call, standing, rank),
                                                         .tournamentSerialWinCount = standing.serialWinCount,
                                                         .serialWinBonus = standing.serialWinBonus,
                                                         .actualWinCredit = prize};
    if (prize > 0)
        AddToInbox(call, {.type = InboxTypes::TOURNAMENT_WIN,
                          .extraData = InboxExtraTournamentWin{.basicWinCredit = GetBasePrize(call, standing, rank),
                                                               .actualWinCredit = prize,
                                                               .serialWinCount = standing.serialWinCount,
                                                               .rank = rank,
                                                               .serialWinBonus = standing.serialWinBonus,
                                                               .tournamentId = standing.tournamentId},
                          .rewardCauseType = RewardCauseType::TOURNAMENT_WIN});
    Announce(call, PollType::TOURNAMENT_END,
             PollDataTournamentEnd{.rank = rank,
                                   .winCredit = prize,
                                   .tournamentId = standing.tournamentId,
                                   .serialWinCount = standing.serialWinCount,
                                   .serialWinBonus = standing.serialWinBonus});
    // What counts is the prize, not the rank: one that comes to 0 ends the streak as a low rank
    // does.
    SetStreak(call, standing, prize > 0 ? standing.serialWinCount + 1 : 0);
}

Standing& KeptStanding(Call& call) { return call.player.Kept<Standing>("tournament"); }

void SettleRound(Call& call) {
    if (!IsOpen(call, LockedFeatureType::TOURNAMENT)) return;
    Standing& standing = KeptStanding(call);
    // Read before EndRound can change the status. Outside a round the length is 0, which leaves
    // just the pause for the break.
    const int64_t length = standing.status == TournamentStatus::PLAYING ? GetLength(call) : 0;
    Until(call, standing.endByTimestamp, length);
    Until(call, standing.breakUntilTimestamp, length + GetPause(call));
    // Ending comes before the check for the next round, so when both times have passed, one call
    // ends the round and sets up a new one. A waiting round has no time limit here; it stays until
    // ScoreTurn begins it.
    if (standing.status == TournamentStatus::PLAYING && call.now >= standing.endByTimestamp) EndRound(call, standing);
    if (standing.tournamentId.empty() ||
        (standing.status == TournamentStatus::BREAKING && call.now >= standing.breakUntilTimestamp))
        AwaitRound(call, standing);
}

// Null below its level.
Standing* GetStanding(Call& call) { return KeptStanding(call).tournamentId.empty() ? nullptr : &KeptStanding(call); }

template <class Response>
void TellStanding(Call& call, Response& answer) {
    // Without a standing the answer's field is left alone. The revision is written to the answer's
    // copy, not to the standing that is kept.
    if (const Standing* const standing = GetStanding(call)) {
        answer.tournamentInfo = *standing;
        answer.tournamentInfo->revision = static_cast<double>(call.ordinal);
    }
}

void ScoreTurn(Call& call) {
    Standing* const standing = GetStanding(call);
    // A turn without a bet doesn't begin a round, but what it wins counts once one is being
    // played.
    if (standing && standing->status == TournamentStatus::WAITING && call.turn.bet > 0) BeginRound(call, *standing);
    if (!standing || standing->status != TournamentStatus::PLAYING) return;
    Tally(call, "staked") += call.turn.bet;
    Tally(call, "won") += call.turn.win;
    // Both read the tallies, so they come after the additions. Rank is called for the lists it
    // fills in; its result isn't needed here.
    FillPool(call, *standing);
    Rank(call, *standing);
}

void ExplainTournament(Call& call, const TournamentInfoRequest&, TournamentInfoResponse& answer) {
    const Standing* const standing = GetStanding(call);
    if (!standing) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    TournamentInfo& info = Made(answer.info);
    info = {.tournamentId = standing->tournamentId,
            .status = standing->status,
            .endByTimestamp = standing->endByTimestamp,
            .breakUntilTimestamp = standing->breakUntilTimestamp,
            .serialWinCount = standing->serialWinCount,
            .serialWinBonus = standing->serialWinBonus,
            .maxRankToAdvance = standing->maxRankToAdvance,
            .startTimestamp = standing->startTimestamp,
            .periodMin = static_cast<int>(Whole(TournamentRules(call)["minutes"]))};
    // One entry for each rank that advances, at the present pool and bonus, so the amounts can
    // change from one request to the next while the round is played.
    for (int rank = 1; rank <= standing->maxRankToAdvance; ++rank)
        info.prizeList.push_back({.fromRank = rank, .toRank = rank, .actualPrize = GetPrize(call, *standing, rank)});
    for (const Json& multiplier : TournamentRules(call)["multipliers"].Items())
        info.serialWinBonusList.push_back(multiplier.Number());
}

// The first three have no path: they add the standing to answers of these types, which are made
// elsewhere.
const Feature TOURNAMENT{
    {TellStanding<RoomEnterResponseV4>},
    {TellStanding<RoomMetaInfoResponse>},
    {TellStanding<SlotSpinResponseV3>},
    {"/v0/tournament/info", ExplainTournament},
};
const EndRule TOURNAMENT_ROUNDS{SettleRound};
const TurnRule TOURNAMENT_SCORE{ScoreTurn};

}

}
