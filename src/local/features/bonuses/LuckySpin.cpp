/*
 * Draws a lucky spin from three reels and gives its free spins, or swaps them for coins
 * afterwards. SpinForLuck keeps its result with the player, and TakeCoinsInstead needs that result
 * to find the spins and the price. The spin shares its clock and its count of bonuses in a row
 * with the time bonus, so collecting one resets both.
 */
#include "local/features/Levels.h"
#include "local/features/Missions.h"
#include "local/features/Wallet.h"
#include "local/features/bonuses/TimeBonus.h"
#include "local/features/games/Slots.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"

// After some time bonuses in a row, the next one is a lucky spin: free spins at a game and a bet that the reels decide.
// The player may take coins in their place, until he has played one of them.
namespace Korvane::Local {

namespace {

const Json& LoginValue(const Call& call, std::string_view name) {
    return call.catalogue.GetAnswer("LoginResponse")[name];
}

// What the last one has won.
GameSpinResult& LastResult(Call& call) { return call.player.Kept<GameSpinResult>("luckySpin"); }

void SpinForLuck(Call& call, const SimpleRequest&, GameSpinCollectFreeResponse& answer) {
    const Json& values = LoginValue(call, "values");
    // Both refusals come before the first change, so a player who is too early keeps his row of
    // bonuses and his waiting time.
    NeedTimeBonus(call);
    int& consecutive = call.player.me.timebonusConsecutive;
    if (consecutive < Whole(values["gameSpin"]["consecutiveMax"])) throw Refusal{Error::COOLTIME_NOT_YET_ERROR};
    consecutive = 0;
    LastTimeBonus(call) = call.now;

    const Json& reels = LoginValue(call, "gameSpinReel");
    // Each stop is equally likely. The index goes into the result by reference and the value on
    // the strip is returned, so the two agree. A strip needs at least one entry, or the range from
    // 0 to -1 would be invalid.
    const auto draw = [&](std::string_view reel, int& index) {
        const Json::List& strip = reels[reel].Items();
        index = std::uniform_int_distribution<int>(0, static_cast<int>(strip.size()) - 1)(call.chance);
        return static_cast<int>(Whole(strip[index]));
    };
    GameSpinResult& result = Made(answer.gameSpinResult);
    result.gameId = draw("gameIdReel", result.gameIdReelIndex);
    result.addedSpinCount = draw("spinCountReel", result.spinCountReelIndex);
    result.betScale = draw("betScaleReel", result.betScaleReelIndex);
    // The reel multiplies the catalogue's bet: a scale of 3 and a bet of 1000 make 3000, before
    // the level and the game's own bets are applied.
    const int64_t bet = result.betScale * Whole(call.catalogue["lucky_spin"]["bet"]);
    result.bet = FitBet(call, result.gameId, WithLevel(call, bet, "luckySpin"));
    result.collectCoinCredit =
        Hundredths(result.bet * result.addedSpinCount, Whole(call.catalogue["lucky_spin"]["coins"]));
    result.congratulationEffect = result.addedSpinCount >= Whole(values["gameSpin"]["highlightSpinCountThreshold"]);
    // Kept with the result, because TakeCoinsInstead compares the spins still left with this
    // total.
    result.totalSpinCountOfBet =
        static_cast<int>(GiveFreeSpins(call, FreeSpin::Game, result.gameId, result.bet, result.addedSpinCount));
    LastResult(call) = result;

    answer.collectCreditEnabled = true;
    answer.lastCollectTimestamp = call.now;
    answer.timeBonusCooltime = Whole(values["timeBonus"]["COOLTIME"]);
    Tell(call, {Deed::LUCKY_SPIN});
}

void TakeCoinsInstead(Call& call, const SimpleRequest&, GameSpinCollectCoinResponse&) {
    // Takes the result out and leaves an empty one, so a second request finds no game and can't be
    // paid again.
    const GameSpinResult result = std::exchange(LastResult(call), {});
    int64_t* const left = result.gameId ? &FreeSpinsLeft(call, FreeSpin::Game, result.gameId, result.bet) : nullptr;
    // Fewer spins left than the total means that he has played. With a total of 12, of which 10
    // were added, 12 left lets him take the coins and keeps the 2 he had before; 11 left is
    // refused.
    if (!left || *left < result.totalSpinCountOfBet) throw Refusal{Error::INVALID_COLLECTING_COIN_ERROR};
    *left -= result.addedSpinCount;
    Earn(call, result.collectCoinCredit);
}

const Feature LUCKY_SPIN{
    {"/v0/main/game_spin/collect_free", SpinForLuck},
    {"/v0/main/game_spin/collect_coin", TakeCoinsInstead},
};

}

}
