/*
 * Raises the catalogue's amounts to what they are worth for this player. One overload does the sum
 * for coins, the other walks through a JSON value and applies it wherever coins or bets stand.
 * Each call raises them again, so an amount may pass through only once.
 */
#include "local/features/Growth.h"

#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"

namespace Korvane::Local {

int64_t Grow(const Call& call, int64_t coins, Growth growth) {
    // Stakes go by their own rule, without the tier. The others apply the tier, if bought, before
    // the level.
    if (growth == Growth::STAKES) return AtStakes(call, coins);
    return WithLevel(call, growth == Growth::BOUGHT ? WithTier(call, coins) : coins, "coin");
}

Json Grow(const Call& call, Json rewards, Growth growth) {
    if (auto* const items = rewards.As<Json::List>())
        for (Json& item : *items) item = Grow(call, std::move(item), growth);
    // Bets grow only beside a gameId in the same object, as they have to be fitted to that game.
    // Their growth is by level, whichever Growth was asked for.
    const int gameId = static_cast<int>(Whole(rewards["gameId"]));
    if (auto* const members = rewards.As<Json::Object>())
        for (auto& [name, value] : *members) {
            if (name == "coins" || name == "credit") value = Grow(call, Whole(value), growth);
            else if (gameId > 0 && (name == "bet" || name == "betPerHand" || name == "betPerTicket"))
                value = FitBet(call, gameId, WithLevel(call, Whole(value), "spinDeal"));
            else value = Grow(call, std::move(value), growth);
        }
    return rewards;
}

}
