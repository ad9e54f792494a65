/*
 * Answers the client's requests about the poker event and adds to the answers for spins, rooms,
 * the lobby and the club. Tickets move through one balance in the save: spins, free claims and
 * bonus prizes fill it, and PlayFlip takes the stake out, deals, scores and pays. Handlers that
 * read a match build a PokerLeague over the same save and call Need before anything that relies on
 * taking part. The tables POKER_REWARDS and POKER_MASTERS tie the functions to rewards, paths and
 * other features.
 */
#include "engine/base/Saturating.h"
#include "local/features/News.h"
#include "local/features/Rewards.h"
#include "local/features/games/Seat.h"
#include "local/features/poker/PokerDeal.h"
#include "local/features/poker/PokerLeague.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

// Bets earn tickets for the poker tables, and the tickets are staked there. A flip is paid with its answer: whatever
// the client shows of it then, its points, coins, gems and tickets are the player's.
namespace Korvane::Local {

namespace {

const Json& PokerRules(const Call& call) { return call.catalogue["poker_masters"]; }
// Hands out the saved balance itself, so callers change it in place.
int64_t& PokerTickets(Call& call) { return call.player.Number("poker/tickets"); }
int64_t GetTicketRest(const Call& call) { return Whole(PokerRules(call)["freeHours"]) * HOUR; }
int64_t& FreeTicketsAt(Call& call) { return Until(call, call.player.Number("poker/freeAt"), GetTicketRest(call)); }

// There must be an event, since GetEvent reads it unchecked; callers ask Need or IsOn first. The
// ticket count is the one at this moment, so call it after whatever changes the balance.
VuzerOzuzeviInfo DescribeEvent(Call& call, const PokerLeague& league) {
    return {.eventId = league.GetEvent().id,
            .isClubber = call.player.me.clubId > 0,
            .isClubQualified = league.TakesPart(),
            .endTimestamp = league.GetEvent().endTimestamp,
            .ticketCount = PokerTickets(call),
            .isPointMultiplyPhase = league.IsBoosted(),
            .schedule = league.GetSchedule(),
            .pointMultiplyPhaseDuration = Whole(PokerRules(call)["boostMinutes"]) * MINUTE};
}

void TellInfo(Call& call, const SimpleRequest&, VuzerOzuzeviInfoResponse& answer) {
    const PokerLeague league(call);
    // Without an event the answer just stays empty; unlike the other requests, this one refuses
    // nobody.
    if (league.IsOn()) answer.vuzerOzuzeviInfo = DescribeEvent(call, league);
}

MessageList<VuzerOzuzeviFinalReward> ListFinalRewards(const PokerLeague& league) {
    MessageList<VuzerOzuzeviFinalReward> rewards;
    // GetGems gives 0 beyond the last rank, which ends the loop. A rank with 0 gems in the middle
    // would cut the list short there.
    for (int rank = 1; const int64_t gems = league.GetGems(rank); ++rank)
        rewards.push_back({.tier = league.GetTier(), .rank = rank, .reward = VuzerOzuzeviReward{.gem = gems}});
    return rewards;
}

void EnterPoker(Call& call, const SimpleRequest&, VuzerOzuzeviEnterResponse& answer) {
    const PokerLeague league(call);
    // Need comes before the match and the ranking, because both index the eight saved clubs.
    league.Need();
    answer.vuzerOzuzeviInfo = DescribeEvent(call, league);
    answer.setInfo = league.GetMatch(league.GetDay());
    answer.casino_1Type = league.GetCasino(0);
    answer.casino_2Type = league.GetCasino(1);
    answer.casino_3Type = league.GetCasino(2);
    answer.rankList = league.Rank();
    answer.rewardList = ListFinalRewards(league);
    answer.tier = league.GetTier();
    answer.pointMultiplyPhaseDuration = answer.vuzerOzuzeviInfo->pointMultiplyPhaseDuration;
    answer.pointMultiplierNumerator = Whole(PokerRules(call)["boostNumerator"]);
    answer.freeTicketClaimTimestamp = FreeTicketsAt(call);
}

void ListPokerRanking(Call& call, const SimpleRequest&, VuzerOzuzeviRankingResponse& answer) {
    const PokerLeague league(call);
    league.Need();
    answer.rankList = league.Rank();
}

void ShowRecord(Call& call, const VuzerOzuzeviRecordRequest& request, VuzerOzuzeviRecordResponse& answer) {
    const PokerLeague league(call);
    league.Need();
    // Only the event in the save has records, and only days that have begun can be asked for. The
    // day becomes part of a key in the save, so it is checked before GetMatch.
    if (request.eventId != league.GetEventId() || request.day < 0 || request.day > league.GetDay())
        throw Refusal{Error::POKER_MASTERS_NOT_EXIST_ERROR};
    answer.setInfo = league.GetMatch(request.day);
}

// Turns the key into an index from 0 to 2. The number comes from the client and later selects
// array entries, so anything outside is refused.
int NeedTable(VuzerOzuzeviCasinoKey key) {
    const int table = static_cast<int>(key) - static_cast<int>(VuzerOzuzeviCasinoKey::CASINO_1);
    if (table < 0 || table >= PokerLeague::TABLES) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return table;
}

void EnterTable(Call& call, const VuzerOzuzeviEnterCasinoRequest& request, VuzerOzuzeviEnterCasinoResponse& answer) {
    const PokerLeague league(call);
    league.Need();
    const int table = NeedTable(request.casinoKey);
    answer.vuzerOzuzeviInfo = DescribeEvent(call, league);
    answer.setInfo = league.GetMatch(league.GetDay());
    answer.myClubParticipantList = league.GetPlayers(true, table);
    answer.opponentClubParticipantList = league.GetPlayers(false, table);
    answer.myContribution = league.GetMine(table);
    answer.ticketCount = PokerTickets(call);
    // The least stake; PlayFlip takes any whole number from 1 up to the balance.
    answer.ticketPerFlip = 1;
}

int64_t GetPointsFor(const Call& call, PokerHand hand) {
    // The list is indexed by the number of the hand, so it needs one entry for each PokerHand, in
    // the order of the enum.
    return Whole(PokerRules(call)["points"].Items().at(static_cast<size_t>(hand)));
}

// What the player has won is paid here, once; the client only shows it.
void PlayFlip(Call& call, const VuzerOzuzeviFlipRequest& request, VuzerOzuzeviFlipResponse& answer) {
    const PokerLeague league(call);
    league.Need();
    const int table = NeedTable(request.casinoKey);
    const int64_t stake = request.betTicket;
    // This check goes first: a negative stake would pass the next one and then add tickets instead
    // of taking them.
    if (stake < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    if (stake > PokerTickets(call)) throw Refusal{Error::POKER_MASTERS_NOT_ENOUGH_TICKET_ERROR};
    // The stake is gone before the deal, so tickets won as a bonus cannot help to pay for the same
    // flip.
    PokerTickets(call) -= stake;

    answer.flipResult = DealFlip(call, stake);
    const int64_t points = GetPointsFor(call, answer.flipResult->finalHandType);
    // The boost is in hundredths, and 100 leaves the points as they are. A stake of 3 on a hand of
    // 50 points with a boost of 150 earns 225.
    const int64_t boost = league.IsBoosted() ? Whole(PokerRules(call)["boostNumerator"]) : 100;
    answer.earnPoint = Engine::Saturating::Share(stake, points * boost, 100);
    // Has to come before GetMatch and GetPlayers below, or the answer would show the standing
    // without this flip.
    league.Score(table, answer.earnPoint);
    if (const auto& bonus = answer.flipResult->bonusRewardInfo) {
        const char* const kind = bonus->rewardType == RewardType::CREDIT ? "coins" : "gems";
        // Tickets are granted as an object with a count, coins and gems as a plain number. One
        // prize goes in, so the first result is the one to show.
        answer.bonusRewardResult =
            bonus->rewardType == RewardType::POKER_MASTERS_TICKET
                ? Grant(call, Json::Object{{"POKER_MASTERS_TICKET", Json::Object{{"count", bonus->amount}}}})[0]
                : Grant(call, Json::Object{{kind, bonus->amount}})[0];
    }

    // Described only after the grant, so that the ticket count includes tickets just won.
    answer.vuzerOzuzeviInfo = DescribeEvent(call, league);
    const VuzerOzuzeviSetInfo match = league.GetMatch(league.GetDay());
    answer.myClub = *match.myClub;
    answer.opponentClub = *match.opponentClub;
    answer.myContribution = league.GetMine(table);
    answer.myClubParticipantList = league.GetPlayers(true, table);
    answer.opponentClubParticipantList = league.GetPlayers(false, table);
}

// Grants of tickets end up here through POKER_REWARDS. The balance has 64 bits but the answer's
// total only 32, so the total shown stops at the greatest int.
RewardResultVuzerOzuzeviTicket GiveTickets(Call& call, const RewardInfoValueVuzerOzuzeviTicket& promise) {
    PokerTickets(call) += promise.count;
    return {.addedCount = promise.count,
            .totalCount = static_cast<int>(std::min<int64_t>(PokerTickets(call), INT32_MAX))};
}

// For who has none left, every few hours.
void ClaimFreeTickets(Call& call, const SimpleRequest&, VuzerOzuzeviClaimFreeTicketsResponse& answer) {
    const PokerLeague league(call);
    league.Need();
    // Both must hold: no ticket left, and the wait since the last claim over.
    if (PokerTickets(call) > 0 || call.now < FreeTicketsAt(call))
        throw Refusal{Error::POKER_MASTERS_FREE_TICKET_NOT_ELIGIBLE_ERROR};
    // The same moment goes into the answer and, through the reference, into the save, where it
    // holds off the next claim.
    FreeTicketsAt(call) = answer.freeTicketClaimTimestamp = call.now + GetTicketRest(call);
    answer.rewardResult = Grant(call, PokerRules(call)["freeReward"])[0];
    answer.vuzerOzuzeviInfo = DescribeEvent(call, league);
}

// The bets from which on there are more tickets for a spin, spread over those of the game.
std::vector<int> GetTicketLevels(const Json& machine) {
    // With 12 bets the levels are the indices 2, 4, 6, 8 and 10. Since 5/6 is the most, an index
    // stays below the number of bets. With few bets some repeat: 3 bets give 0, 1, 1, 2 and 2.
    const auto bets = static_cast<int>(machine["bets"].Items().size());
    std::vector<int> levels;
    for (int level = 1; level <= 5; ++level) levels.push_back(bets * level / 6);
    return levels;
}

int64_t CountTicketsFor(Call& call, const Json& machine, int64_t bet) {
    int64_t tickets = 0;
    const auto levels = GetTicketLevels(machine);
    // Each level that the bet reaches replaces the one before, so the highest counts. With 12
    // bets, a bet equal to the seventh reaches three levels and earns the third entry of the
    // tickets. Below the first level it is 0.
    for (size_t level = 0; level < levels.size(); ++level)
        if (bet >= Whole(machine["bets"].Items().at(levels[level])))
            tickets = Whole(PokerRules(call)["tickets"].Items().at(level));
    return tickets;
}

// The last part of a match is announced once, and that of the last match as the event's.
void AnnounceBoost(Call& call, const PokerLeague& league) {
    if (!league.IsBoosted()) return;
    // The day stays below 28, so a hundred numbers for each event keep the matches apart. The
    // product is made in 64 bits, as it could outgrow an int.
    const int64_t match = int64_t{league.GetEventId()} * 100 + league.GetDay();
    // Stores this match and compares it with the one told before in a single step, so spins and
    // the lobby together announce it once.
    if (std::exchange(call.player.Number("poker/boostTold"), match) == match) return;
    Announce(
        call,
        league.IsLastDay() ? PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE_NEAR_END
                           : PollType::POKER_MASTERS_POINT_MULTIPLY_PHASE,
        PollDataVuzerOzuzeviPointMultiplyPhase{.phaseDuration = Whole(PokerRules(call)["boostMinutes"]) * MINUTE,
                                               .pointMultiplierNumerator = Whole(PokerRules(call)["boostNumerator"])});
}

void EarnPokerTickets(Call& call, SlotSpinResponseV3& spin) {
    if (call.turn.bet <= 0) return;
    const PokerLeague league(call);
    if (!league.TakesPart()) return;
    // Comes before the chance of tickets, so that a spin without any still brings the news.
    AnnounceBoost(call, league);
    const auto machine = call.catalogue.GetMachines().find(call.turn.gameId);
    // The wish is used up by this spin, even if its bet is too low to earn anything.
    const bool isWished = std::exchange(call.player.Number("poker/nextSpinEarns"), 0) != 0;
    const auto oneIn = static_cast<uint64_t>(Whole(PokerRules(call)["oneSpinIn"]));
    // A wished spin skips the draw. Otherwise one spin in oneIn goes on, which therefore has to be
    // above 0.
    if (machine == call.catalogue.GetMachines().end() || (!isWished && call.chance() % oneIn != 0)) return;
    spin.earnVuzerOzuzeviTicket = CountTicketsFor(call, *machine->second, call.turn.bet);
    PokerTickets(call) += spin.earnVuzerOzuzeviTicket;
}

void TellPokerRoom(Call& call, RoomEnterResponseV4& room) {
    // The player's seat gives the number of the game, and a seat at none of the machines ends it
    // below.
    const auto machine = call.catalogue.GetMachines().find(static_cast<int>(Seat(call)));
    if (!PokerLeague(call).TakesPart() || machine == call.catalogue.GetMachines().end()) return;
    const std::vector<int> levels = GetTicketLevels(*machine->second);
    // Uses the same levels as CountTicketsFor, so what the room promises is what a spin pays.
    // Bundles count from 1, levels from 0.
    for (size_t i = 0; i < levels.size(); ++i)
        room.vuzerOzuzeviTicketBundleInfoList.push_back(
            {.betLevel = levels[i], .bundleType = static_cast<VuzerOzuzeviTicketBundleType>(i + 1)});
    // The least bet that earns a ticket at all.
    Made(room.metaEligibleBetThreshold).vuzerOzuzeviBetAmount = Whole((*machine->second)["bets"].Items().at(levels[0]));
}

void ListMyTrophies(Call& call, const VuzerOzuzeviTrophyHistoryRequest& request,
                    VuzerOzuzeviTrophyHistoryResponse& answer) {
    // The moment last seen asks for older trophies only, so the client can go back page by page; 0
    // gives them all.
    for (const VuzerOzuzeviClubTrophy& trophy :
         GetPokerTrophies(call, call.player.me.clubId, request.lastSeenTimestamp))
        answer.vuzerOzuzeviTrophyList.push_back(trophy);
}

void TellBestTrophy(Call& call, ClubTrophyEnterResponse& answer) {
    const auto trophies = GetPokerTrophies(call, call.player.me.clubId);
    answer.hasClubTrophyHistory |= !trophies.empty();  // poker has them for clubs of every tier
    // The list comes newest first and only a better rank replaces the one found, so among equal
    // ranks the newest stays.
    for (const VuzerOzuzeviClubTrophy& trophy : trophies)
        if (!answer.bestVuzerOzuzeviTrophy || trophy.rank < answer.bestVuzerOzuzeviTrophy->rank)
            answer.bestVuzerOzuzeviTrophy = trophy;
}

// How the last event has ended; the client shows each once.
void TellPokerResult(Call& call, ClubInfoResponse& answer) {
    const auto& result = call.player.Kept<VuzerOzuzeviRewardPopupInfo>("poker/result");
    // An event number of 0 means that no event has been closed yet.
    if (answer.myClubInfo && result.eventId != 0) answer.vuzerOzuzeviRewardPopup = result;
}

void TellPokerLobby(Call& call, LobbyResponseV8& lobby) {
    const PokerLeague league(call);
    // Tickets put aside earlier are granted before the return below, so they arrive even without
    // an event, and before DescribeEvent, so that its count includes them.
    for (const RewardInfo& tickets : TakeKeptRewards(call, RewardType::POKER_MASTERS_TICKET)) Grant(call, tickets);
    // Old trophies keep the tab open between events.
    if (league.IsOn() || !GetPokerTrophies(call, call.player.me.clubId).empty())
        lobby.isVuzerOzuzeviTrophyTabEnabled = true;
    if (!league.IsOn()) return;
    lobby.vuzerOzuzeviInfo = DescribeEvent(call, league);
    AnnounceBoost(call, league);
}

const RewardKinds POKER_REWARDS{{RewardType::POKER_MASTERS_TICKET, GiveTickets}};
// Entries with a path answer requests of their own. Those without one add to what other features
// answer: spin, room, lobby, club and trophies.
const Feature POKER_MASTERS{
    {"/v0/poker_masters/info", TellInfo},
    {"/v0/poker_masters/enter", EnterPoker},
    {"/v0/poker_masters/record", ShowRecord},
    {"/v0/poker_masters/ranking", ListPokerRanking},
    {"/v0/poker_masters/enter_casino", EnterTable},
    {"/v0/poker_masters/flip", PlayFlip},
    {"/v0/poker_masters/claim_free_tickets", ClaimFreeTickets},
    {"/v0/club/trophy/poker_masters_trophy_history", ListMyTrophies},
    {EarnPokerTickets},
    {TellPokerRoom},
    {TellPokerLobby},
    {TellPokerResult},
    {TellBestTrophy},
};

}

// Trophies belong to a club, so who changes clubs sees those he won with the new one. The result
// is a copy, and the moment given is itself left out.
MessageList<VuzerOzuzeviClubTrophy> GetPokerTrophies(Call& call, int64_t clubId, int64_t before) {
    const auto& all = call.player.Kept<VuzerOzuzeviTrophyHistoryResponse>(fmt::format("poker/trophies/{}", clubId))
                          .vuzerOzuzeviTrophyList;
    MessageList<VuzerOzuzeviClubTrophy> newestFirst;
    // The index is lowered after the test, so the unsigned number ends the loop at 0, and an empty
    // list is never read.
    for (size_t i = all.size(); i-- > 0;)
        if (before == 0 || all[i].receiveTimestamp < before) newestFirst.push_back(all[i]);
    return newestFirst;
}

}
