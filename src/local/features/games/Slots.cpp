/*
 * Takes the player from the lobby into a room and through spins and bonus claims. Coming to the
 * lobby or entering a room first leaves the old one, which pays what was open there. Entering sets
 * the seat that spins and claims then require, and both end in PayOutcome, which pays, counts and
 * scrambles. Unlocks, loans, free spins and wishes are kept by game in the player's data, and the
 * functions at the end let other features change them.
 */
#include "local/features/games/Slots.h"

#include <fmt/core.h>

#include "local/features/Doors.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/EarlyAccess.h"
#include "local/features/games/Seat.h"
#include "local/features/social/Residents.h"
#include "local/rounds/Jackpots.h"
#include "local/rounds/Rounds.h"
#include "wire/Scramble.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// An unlocked game is open for good, whatever the level. A lent one can be entered just while it
// has game spins left.
int64_t& IsUnlocked(Call& call, int gameId) { return call.player.Number(fmt::format("slots/{}/unlocked", gameId)); }
int64_t& IsLent(Call& call, int gameId) { return call.player.Number(fmt::format("slots/{}/lent", gameId)); }

Room RoomOf(const Call& call, int64_t gameId) {
    const UserInfoMe& me = call.player.me;
    Room room{.roomId = fmt::format("room-{}", gameId)};
    room.players.push_back(DescribePlayer<UserInfoRoom>(me));
    room.players[0].credit = me.credit;
    return room;
}

JackpotInfoForLobbyV5 DescribeJackpots(Call& call, int gameId) {
    const Rounds::Table table = TableOf(call, gameId);
    const Json* const sign = call.catalogue["jackpot_signs"].Find(table.machine["game"]["gameTitle"].Text());
    auto info = FromJson<JackpotInfoForLobbyV5>(
        Json::Object{{"gameId", gameId}, {"jackpotAssetType", sign ? *sign : Json("ROYAL_JACKPOT")}});
    // The jackpots are shown as they stand for the machine's first bet.
    const Json growing = Rounds::Jackpots::Growing(table, Whole(table.machine["bets"].Items().at(0)));
    for (const Json& jackpot : growing.Items())
        info.jackpots.push_back({.current = Whole(jackpot["current"]),
                                 .prev = Whole(jackpot["prev"]),
                                 .deltaMs = static_cast<int>(Whole(jackpot["delta_ms"]))});
    return info;
}

int CountGameSpins(Call& call, int gameId, const Json& machine) {
    int64_t count = 0;
    // Bonus and bought spins are left out, and so are game spins stored at a bet that the machine
    // doesn't list. MayEnter relies on this count for lent games.
    for (const Json& bet : machine["bets"].Items()) count += FreeSpinsLeft(call, FreeSpin::Game, gameId, Whole(bet));
    return static_cast<int>(count);
}

void ListGames(Call& call, const LobbyRequest&, LobbyResponseV8& lobby) {
    // This comes before the list is made, so that wins still open are paid and the seat is free by
    // the time the lobby is described.
    LeaveRoom(call);
    for (const Json* const machine : GetMachinesInOrder(call)) {
        const int gameId = static_cast<int>(Whole((*machine)["game"]["gameId"]));
        lobby.gameInfoList.push_back(DescribeGame(call, *machine));
        lobby.slotList.push_back(DescribeSlot(*machine));
        lobby.baseWagerDict[gameId] = Whole((*machine)["bets"].Items().at(0));
        if (const Json* const ratios = (*machine)["enter"].Find("extra_bet_ratio_list"))
            lobby.extraBetInfoDict[gameId] = FromJson<ExtraBetInfo>(Json::Object{{"extraBetRatioList", *ratios}});
        if (machine->Find("jackpots")) lobby.jackpotInfoForLobbyList.push_back(DescribeJackpots(call, gameId));
        if (const int spins = CountGameSpins(call, gameId, *machine))
            lobby.totalGameSpinCountList.push_back({.gameId = gameId, .totalSpinCountOfGame = spins});
    }
}

// For who has come for his free spins alone: below the machine's own level no bet is open to him.
MessageList<GamePlayRestriction> ClosedBelow(int level, const MessageList<GamePlayRestriction>& doors) {
    // The door at bet 0 closes every bet below the given level, and later doors are raised to it.
    // For level 40, doors of 1000 at level 25 and 5000 at level 60 become 0 at 40, 1000 at 40 and
    // 5000 at 60.
    MessageList<GamePlayRestriction> closed;
    closed.push_back({.minBet = 0, .minLevel = level});
    for (const GamePlayRestriction& door : doors)
        closed.push_back({.minBet = door.minBet, .minLevel = std::max(door.minLevel, level)});
    return closed;
}

template <class Request>
void EnterRoom(Call& call, const Request& request, RoomEnterResponseV4& answer) {
    const Json asked = ReadContents(request.contents);
    const int gameId = static_cast<int>(Whole(asked["game_id"]));
    // The old room is left before the seat changes, because LeaveRoom settles the game that Seat
    // names.
    LeaveRoom(call);
    const Rounds::Table table = TableOf(call, gameId);
    // Early access has to be asked for by the client, and holds for a member at one of his next
    // machines. It lets him bet coins as well.
    const bool isEarly = request.isEarlyAccess && IsEarlyMember(call) && IsInEarlyAccess(call, table.machine);
    if (!MayEnter(call, table.machine) && !isEarly) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
    Seat(call) = call.turn.gameId = gameId;

    answer.contents = Scrambled(call, Rounds::Enter(table), asked);
    answer.room = RoomOf(call, gameId);
    answer.slotEnterContextId = request.slotEnterContextId;
    NoteCoinsAtDoor(call);
    answer.restrictionList = GetBetDoors(call, table.machine);
    // This marks who got in through a loan alone. PayStake reads it later to refuse his coins,
    // while the restrictions below tell the client the same.
    PlaysFreeSpinsOnly(call) = !isEarly && !IsOpenForGood(call, table.machine);
    if (PlaysFreeSpinsOnly(call))
        answer.restrictionList = ClosedBelow(GetDoor(call, table.machine), answer.restrictionList);
    // Those that no level opens show only where they are open, or where free spins are left.
    const auto beyond = std::ranges::find_if(answer.restrictionList, [&](const GamePlayRestriction& door) {
        return door.minLevel > Whole(call.catalogue["levels"]["last"]);
    });
    const Json::List& bets = table.machine["bets"].Items();
    // This is the count of bets to list from the start, not a choice of single ones. With bets of
    // 100, 200, 500 and 1000 and the door beyond all levels at 500, two are listed; but if free
    // spins are left at 1000, all four are, so 500 shows too.
    size_t shown = 0;
    for (size_t i = 0; i < bets.size(); ++i) {
        const int64_t bet = Whole(bets[i]);
        const int64_t gameSpins = answer.gameSpinCountPerBet[bet] = FreeSpinsLeft(call, FreeSpin::Game, gameId, bet);
        const int64_t bonusSpins = answer.bonusSpinCountPerBet[bet] = FreeSpinsLeft(call, FreeSpin::Bonus, gameId, bet);
        if (beyond == answer.restrictionList.end() || bet < beyond->minBet || gameSpins + bonusSpins > 0) shown = i + 1;
    }
    for (const Json& bet : bets | std::views::take(shown)) answer.betList.push_back(Whole(bet));
    if (const Json* const types = table.machine.Find("jackpot_types"))
        answer.jackpotTypeList =
            FromJson<RoomEnterResponseV4>(Json::Object{{"jackpotTypeList", *types}}).jackpotTypeList;
}

void TellRoom(Call& call, const RoomMetaInfoRequest&, RoomMetaInfoResponse& answer) {
    if (Seat(call) == 0) throw Refusal{Error::NOT_IN_ROOM_ERROR};
    answer.room = RoomOf(call, Seat(call));
}

// For who counts them apart.
void TellBonuses(Call::Turn& turn, const Json::List& bonuses) {
    // A bonus with "spins" counts as a series of free spins even if it earned nothing. One with
    // spins that earned 300 and one without that earned 50 give a series of 1, a free spin win of
    // 300 and a bonus win of 50. No coins are paid here.
    for (const Json& bonus : bonuses) {
        const bool hasSpins = bonus.Find("spins") != nullptr;
        turn.freeSpinSeries += hasSpins;
        (hasSpins ? turn.freeSpinWin : turn.bonusWin) += Whole(bonus["earn_credit"]);
    }
}

void PayOutcome(Call& call, const Rounds::Outcome& outcome, const Json& asked, std::string& contents) {
    Win(call, call.turn.win = outcome.win);
    TellBonuses(call.turn, outcome.contents["bonus_result"].Items());
    CountPlay(call);
    contents = Scrambled(call, outcome.contents, asked);
}

// A wish that can't be played is dropped, with a word in the log.
Rounds::Outcome PlayWish(Call& call, const Rounds::Table& table, const Json& asked, const Json& wish) {
    if (wish.IsNull()) return Rounds::Spin(table, asked, wish);
    // A spin may have changed the kept state before it failed, so a copy is put back before the
    // spin by chance. A failure of that second spin is not caught here.
    const Json kept = table.kept;
    try {
        Rounds::ExpectKnownRules(table.machine, wish);
        return Rounds::Spin(table, asked, wish);
    } catch (const std::exception& failure) {
        call.reportError(fmt::format("[Local server] the wish {} can't be played: {}", wish.Write(), failure.what()));
        table.kept = kept;
        return Rounds::Spin(table, asked, {});
    }
}

void SpinSlot(Call& call, const SlotSpinRequestV2& request, SlotSpinResponseV3& answer) {
    const Rounds::Table table = SitAt(call, request.gameId);
    // This is refused before the stake is paid, since such games have no strips to spin.
    if (table.machine["strips"].IsNull()) throw Refusal{Error::NOT_IN_ROOM_ERROR};  // keno, or video poker
    const Json asked = ReadContents(request.contents);
    const int64_t bet = Whole(asked["bet"]), extraBet = Whole(asked["extra_bet"]);
    // The request has no flag for a bought spin. It is known by an extra bet equal to the least
    // one for this bet, together with a bought spin left at it. PayStake then takes that spin and
    // doesn't charge the extra.
    const bool isBought = extraBet == Rounds::GetLeastExtraBet(table.machine, bet) &&
                          FreeSpinsLeft(call, FreeSpin::Bought, request.gameId, bet) > 0;
    std::tie(answer.gameSpinCount, answer.bonusSpinCount) = PayStake(call, {.bet = bet,
                                                                            .extra = extraBet,
                                                                            .isGameSpin = request.isGameSpin,
                                                                            .isBonusSpin = request.isBonusSpin,
                                                                            .isBought = isBought});
    // A bought spin plays the wish of its ticket and leaves a tester's wishes in their list. Those
    // are taken after the stake, so a refused stake uses none up.
    const Rounds::Outcome outcome = isBought ? Rounds::Spin(table, asked, Rounds::WishOfTicket(table.machine))
                                             : PlayWish(call, table, asked, TakeWish(call));
    PayOutcome(call, outcome, asked, answer.contents);
}

template <class Request, class Response>
void ClaimBonus(Call& call, const Request& request, Response& answer) try {
    const Json asked = ReadContents(request.contents);
    // A claim begins a turn of its own but pays no stake, as the bonus comes from what the table
    // has kept. An invalid_argument thrown on the way is told to the client as a wrong bonus.
    PayOutcome(call, Rounds::Claim(SitAt(call, request.gameId), asked), asked, answer.contents);
} catch (const std::invalid_argument&) {
    throw Refusal{Error::INVALID_BONUS_GAME_INFO_ERROR};
}

const Feature SLOTS{
    {"/v8/main/lobby", ListGames},
    {"/v4/room/enter/random", EnterRoom<RoomEnterRandomRequestV4>},
    {"/v4/room/enter/target", EnterRoom<RoomEnterTargetRequestV4>},
    {"/v0/room/meta_info", TellRoom},
    {"/v3/slot/spin", SpinSlot},
    {"/v3/slot/claim/bonus", ClaimBonus<SlotClaimBonusRequestV3, SlotClaimBonusResponseV3>},
    {"/v0/keno/claim/bonus", ClaimBonus<KenoClaimBonusRequest, KenoClaimBonusResponse>},
    {"/v2/video_poker/claim/bonus", ClaimBonus<VideoPokerClaimBonusRequestV2, VideoPokerClaimBonusResponseV2>},
    {"/v0/room/boast/bigwin", Accept<RoomBoastBigwinRequest>},
};

}

int64_t& FreeSpinsLeft(Call& call, FreeSpin kind, int gameId, int64_t bet) {
    // The order of the names has to follow that of FreeSpin, whose value is the index. Spins are
    // kept apart by bet: 10 bonus spins of game 12 at 500 are under "slots/12/bonusSpins/500" and
    // can't be played at 200.
    static constexpr const char* KINDS[] = {"game", "bonus", "bought"};
    return call.player.Number(fmt::format("slots/{}/{}Spins/{}", gameId, KINDS[static_cast<int>(kind)], bet));
}

int64_t FitBet(const Call& call, int gameId, int64_t wished) {
    const Json::List& bets = (*call.catalogue.GetMachines().at(gameId))["bets"].Items();
    // This finds the highest bet not above the wish, or the lowest if all are above. With 100, 200
    // and 500, a wish of 300 gives 200, one of 500 gives 500 and one of 50 gives 100. The bets
    // must be in rising order for the search to work.
    const auto above = std::ranges::upper_bound(bets, wished, {}, Whole);
    return Whole(above == bets.begin() ? bets.at(0) : *(above - 1));
}

bool IsOpenForGood(Call& call, const Json& machine) {
    return IsOpen(call, machine) || IsUnlocked(call, static_cast<int>(Whole(machine["game"]["gameId"])));
}

bool MayEnter(Call& call, const Json& machine) {
    const int gameId = static_cast<int>(Whole(machine["game"]["gameId"]));
    return IsOpenForGood(call, machine) || (IsLent(call, gameId) && CountGameSpins(call, gameId, machine) > 0);
}

GameInfo DescribeGame(Call& call, const Json& machine) {
    const Json::List& bets = machine["bets"].Items();
    auto game = FromJson<GameInfo>(machine["game"]);
    game.minBet = Whole(bets.at(0));
    game.maxBet = Whole(bets.back());
    game.minLevel = GetDoor(call, machine);
    // A lent game shows as unlocked too, but turns locked again once its last game spin is played.
    game.unlockStatus = MayEnter(call, machine) ? GameUnlockStatus::UNLOCKED : GameUnlockStatus::LOCKED;
    return game;
}

Slot DescribeSlot(const Json& machine) {
    Json flags = Json::Object{{"tag", "NONE"}, {"status", "NONE"}};
    // The defaults are there for a machine without a "slot" entry, and for what such an entry
    // leaves out.
    if (machine.Find("slot")) Merge(flags, machine["slot"]);
    return {.flags = FromJson<SlotFlags>(flags), .gameId = static_cast<int>(Whole(machine["game"]["gameId"]))};
}

int64_t GiveFreeSpins(Call& call, FreeSpin kind, int gameId, int64_t bet, int64_t count) {
    // A game that is already lent stays so when game or bonus spins are added, so whoever wants a
    // mere loan has to call LendGame first. Bought spins open the game for good in either case.
    if (kind == FreeSpin::Bought || !IsLent(call, gameId)) UnlockGame(call, gameId);
    return FreeSpinsLeft(call, kind, gameId, bet) += count;
}

void UnlockGame(Call& call, int gameId) { IsUnlocked(call, gameId) = true; }
void LendGame(Call& call, int gameId) { IsLent(call, gameId) = true; }

Json& WishesFor(Call& call, int gameId) { return call.player.Document(fmt::format("slots/{}/wishes", gameId)); }
// The wish is wrapped in a list because TakeWish reads the document as one and takes from its
// front.
void WishRound(Call& call, Json wish, int gameId) { Merge(WishesFor(call, gameId), Json::List{std::move(wish)}); }

std::string Scrambled(const Call& call, const Json& contents, const Json& request) {
    // The key follows the version that the client names in its request. The last version of the
    // first key still gets the first, and the second begins with the one after it.
    const bool isNewer = Whole(request["contents_version"]) > LAST_VERSION_OF_FIRST_KEY;
    return Scramble(contents.Write(), isNewer ? call.keys.secondContentKey : call.keys.firstContentKey);
}

}
