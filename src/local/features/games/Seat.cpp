/*
 * Carries a game's turn from the seat to the stake, and settles what is open when the player
 * leaves. SitAt has to come before PayStake, which takes the game from call.turn and leaves the
 * bet there. The seat, free spins, open round and wishes are all kept in the player's data, so
 * they last from one request to the next.
 */
#include "local/features/games/Seat.h"

#include <fmt/core.h>

#include <numeric>

#include "engine/base/Saturating.h"
#include "engine/text/Format.h"
#include "local/features/Doors.h"
#include "local/features/Levels.h"
#include "local/features/News.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"

namespace Korvane::Local {

int64_t& Seat(Call& call) { return call.player.Number("slots/seat"); }

Rounds::Table TableOf(Call& call, int gameId) {
    const auto found = call.catalogue.GetMachines().find(gameId);
    if (found == call.catalogue.GetMachines().end()) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    // The table refers to the player's own "kept" document, so what a round changes there stays
    // for the next request.
    return {*found->second, call.player.Document(fmt::format("slots/{}/kept", gameId)), call.chance, call.now};
}

Rounds::Table SitAt(Call& call, int gameId) {
    if (Seat(call) != gameId) throw Refusal{Error::NOT_IN_ROOM_ERROR};
    call.turn = {.gameId = gameId, .levelBefore = GetToldLevel(call)};
    return TableOf(call, gameId);
}

int64_t& PlaysFreeSpinsOnly(Call& call) { return call.player.Number("seat/freeSpinsOnly"); }

void LeaveRoom(Call& call) {
    const auto gameId = static_cast<int>(Seat(call));
    const bool wasThere = call.catalogue.GetMachines().contains(gameId);
    // The game is settled while its id is still known, and the open round is closed after it. The
    // notice names the sum of both: 200 unclaimed and 300 owed are told as 500, and nothing is
    // announced when both are 0.
    const int64_t unclaimed = wasThere ? Rounds::Settle(TableOf(call, gameId)) : 0;
    Win(call, unclaimed);
    CountLateWin(call, {.win = unclaimed, .bonusWin = unclaimed});
    const int64_t owed = CloseOpenRound(call) + unclaimed;
    EndTurn(call);
    Seat(call) = 0;
    if (owed == 0) return;
    const std::string& text = call.catalogue["kudos"]["cutOffBonus"].Text();
    Announce(call, PollType::NOTICE,
             PollDataNotice{.message = fmt::format(fmt::runtime(text), Engine::FormatValue(owed, "N0"))});
}

Json ReadContents(const std::string& contents) try { return Json::Parse(contents); } catch (const Json::ParseError&) {
    throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

std::pair<int, int> PayStake(Call& call, const Stake& stake) {
    const int gameId = call.turn.gameId;
    const Json& machine = TableOf(call, gameId).machine;
    const Json::List& bets = machine["bets"].Items();
    // A booster may have raised a bought spin to a bet that the game doesn't have.
    if ((!stake.isBought && std::ranges::count(bets, stake.bet, Whole) == 0) || stake.extra < 0)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    call.turn.chosenBet = stake.bet;
    call.turn.bet = stake.bet * stake.hands;

    int64_t& gameSpins = FreeSpinsLeft(call, FreeSpin::Game, gameId, stake.bet);
    int64_t& bonusSpins = FreeSpinsLeft(call, FreeSpin::Bonus, gameId, stake.bet);
    if (stake.isBought) {
        // There is no check here that a bought spin is left, so the caller must have made it. The
        // flags are tried in this order, and a free spin of whatever kind adds no extra, takes no
        // coins and gives no experience.
        --FreeSpinsLeft(call, FreeSpin::Bought, gameId, stake.bet);
    } else if (stake.isGameSpin) {
        if (gameSpins-- < 1) throw Refusal{Error::NOT_ENOUGH_GAME_SPIN_ERROR};
    } else if (stake.isBonusSpin) {
        if (bonusSpins-- < 1) throw Refusal{Error::NOT_ENOUGH_BONUS_SPIN_ERROR};
    } else {
        // Openness is asked again at each paid bet, so a machine that has opened for good since
        // the player came in takes his coins at once.
        const bool isLent = PlaysFreeSpinsOnly(call) && !IsOpenForGood(call, machine);
        if (isLent || !MayBet(call, machine, stake.bet)) throw Refusal{Error::FEATURE_NOT_UNLOCKED_ERROR};
        // With a bet of 100, 5 hands and an extra of 50, the turn's bet goes from 500 to 550, and
        // that is both paid and counted as experience.
        call.turn.bet = Engine::Saturating::Sum(call.turn.bet, stake.extra);
        PayBet(call, call.turn.bet);
        AddExperience(call, call.turn.bet);
    }
    ++call.player.me.totalSpinCount;
    return {gameSpins, bonusSpins};
}

Json& OpenRound(Call& call) { return call.player.Document("slots/openRound"); }

int64_t CloseOpenRound(Call& call) {
    // The round is taken out before it is paid, so a second call finds none to pay again. With 500
    // owed and 300 counted, the player gets 500, but the late win is 200.
    const Json round = std::exchange(OpenRound(call), {});
    const int64_t owed = Whole(round["owed"]);
    Win(call, owed);
    CountLateWin(call, {.win = owed - Whole(round["counted"])});
    return owed;
}

Json TakeWish(Call& call) {
    // Wishes for the game at the seat go before those for any game. The wish is copied before it
    // is erased from the list, so it is played once.
    for (const int gameId : {static_cast<int>(Seat(call)), ANY_GAME})
        if (auto* const wishes = WishesFor(call, gameId).As<Json::List>(); wishes && !wishes->empty()) {
            const Json wish = wishes->front();
            wishes->erase(wishes->begin());
            return wish;
        }
    return {};
}

Json Damaged(Json contents, const Json& wish) {
    for (const auto& [name, value] : wish["damage"].Members()) contents.Set(name, value);
    return contents;
}

std::vector<int64_t> Shuffled(Call& call, int64_t first, int64_t last, const Json& wished) {
    std::vector<int64_t> numbers(last - first + 1);
    std::iota(numbers.begin(), numbers.end(), first);
    std::ranges::shuffle(numbers, call.chance);
    auto place = numbers.begin();
    // Each wished number is swapped into the next front place. If chance gave 4 2 5 1 3 and the
    // wish is 5, 1, the result is 5 1 4 2 3. The search starts at that place, so a repeated number
    // or one out of range is passed over.
    for (const Json& each : wished.Items())
        if (const auto found = std::find(place, numbers.end(), Whole(each)); found != numbers.end())
            std::iter_swap(place++, found);
    return numbers;
}

}
