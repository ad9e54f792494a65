/*
 * Finds the popup scene for a scratcher in a table where several scratchers can share one scene,
 * and builds the full scene name from the row's short one.
 */
#include "state/metagames/ScratcherScenes.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/describe/Value.h"

namespace Korvane {

std::string PopupScratcherUtils::GetScratcherSceneName(ClientModels::ScratcherName scratcherName) {
    using enum ClientModels::ScratcherName;
    // Built on the first call and kept, so later calls only search it. The short names become part
    // of the scene name, so a changed letter or space asks for a different scene.
    static const std::pair<const char*, std::vector<ClientModels::ScratcherName>> SCENES[] = {
        {"Instant Cash",
         {VIZAD_SEVENS, GRAND_PRIZE_HOTEL, HOCKEY_MATCH, BASEBALL_CHAMPIONS, FRESH_SHRIMPS, SEAFOOD_STREET}},
        {"Extreme Numbers 1", {CASINO_NIGHT, FOOTBALL_FEVER, BIG_FRIED_CHICKEN}},
        {"Extreme Numbers 2", {EXTREME_10X, SUPER_DOGGY}},
        {"Winning Numbers", {MASSIVE_20X, MASSIVE_20X_BALL, MASSIVE_20X_BBQ}},
        {"Dice", {VIZAD_NIGHT, FINAL_TOUCHDOWN, TASTY_DISHES}},
        {"Match Three Row", {RICH_PALACE, LUCKY_PETS}},
        {"Match Three Prize", {MATCH_3_TRIPLER, CUTE_3_PAWS}},
        {"Winning Numbers Dynamic Rows", {CASH_DESERT}},
        {"Winning Numbers Dynamic Tower", {CATS_TOWER}},
        {"Winning Numbers Global Multiplier", {WORLD_TOUR, TOP_DOG}},
        {"Poker Default", {JOKERS_WILD_POKER, JOKERS_POKER_RED, JOKERS_POKER_GREEN}},
        {"Poker Multiplier", {JOKERS_WILD_POKER_ADVANCE, JOKERS_10X_PURPLE, JOKERS_10X_GOLD}},
        {"Bingo Double", {BINGO_RUSH}},
        {"Bingo Quadruple", {BINGO_CRUISE, BINGO_LAND}},
        {"Bingo Quadruple Multiplier", {BINGO_5X_STOCK_KING, BINGO_10X_GOLD_VAULT}},
        {"Keno Stepped", {SCRATCH_KENO}},
        {"Keno Stepped Multiplier", {WHEEL_OF_KENO}},
        {"Keno Cube Small", {KENO_CUBE}},
        {"Keno Cube Big", {KENO_4X}},
        {"Keno General", {KENO_10X}},
        {"Ladder 3 Line", {LADDER_HUSTLE}},
        {"Ladder 3 Line Bonus", {GOLDEN_CARNIVAL}},
        {"Ladder 4 Line Bonus", {QUADRUPLE_PLEASURE}},
        {"Ladder 5 Line Multiplier", {FORTUNE_FIESTA_10X}},
        {"Ladder 8 Line Multiplier", {GRAND_CAROUSEL_20X}},
    };
    // Rows are searched in order and the first match wins, so a scratcher belongs in one row only.
    // CATS_TOWER gives "Popup Scratcher Game Winning Numbers Dynamic Tower Scene".
    for (const auto& [scene, scratchers] : SCENES)
        if (std::ranges::count(scratchers, scratcherName) > 0)
            return fmt::format("Popup Scratcher Game {} Scene", scene);
    // A scratcher without a row, UNKNOWN included, leaves a warning and yields an empty name,
    // which callers have to expect.
    Log::Warning("ScratcherUtils.GetScratcherSceneName failure. {} is undefined scratcherName.",
                 Engine::Value(scratcherName).Text());
    return {};
}

}
