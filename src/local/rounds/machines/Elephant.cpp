/*
 * Lets the three middle reels grow from bet to bet and plays the feature above a reel that was
 * already full. DealBaseGame grows the reels, sorts what they have won into free games and rushes,
 * and keeps heights and tiles for the next bet. PlayRushes serves both the base game and the free
 * games: it turns symbols into elephants, multiplies wilds and applies the elephants' level. In
 * free games that level is kept in the series, so it carries over from spin to spin.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Elephant {

// The order matters: Rush replaces what lies between ELEPHANT and STAR, which is 2 to 11, and so
// spares wilds and the special symbols.
enum Symbol { WILD, ELEPHANT, STAR = 12, JACKPOT, SCATTER };
// Numbers of the tiles above the reels. The first two are also places in the rules "free_games"
// and "free_game_ids".
enum Feature { FREE_GAME, SUPER_FREE_GAME, RUSH, POWER_RUSH };
constexpr int FIRST_REEL = 1, LAST_REEL = 3;  // that grow
constexpr int LEAST_ROWS = 4, MOST_ROWS = 7, MOST_LEVEL = 3;

Json FirstOr(const Json& wanted, const Json& otherwise) { return wanted.IsNull() ? otherwise : wanted; }

// Symbols on the middle reels that make these higher. One on a full reel wins the feature above it instead.
Json::List Expand(Deal& deal, Json::List& heights) {
    Json::List reels, types, won;
    for (int reel = FIRST_REEL; reel <= LAST_REEL; ++reel) {
        if (!deal.Happens("expands")) continue;
        const bool isGold = deal.Happens("gold");
        // The height before it grows decides: a reel that goes from 6 to 7 wins nothing yet, and
        // the next symbol on it does.
        const int64_t rows = Whole(heights[reel]);
        reels.emplace_back(reel);
        types.emplace_back(int{isGold});
        if (rows == MOST_ROWS) won.emplace_back(reel - FIRST_REEL);
        // Gold fills the reel at once, others add one row.
        heights[reel] = isGold ? MOST_ROWS : std::min<int64_t>(rows + 1, MOST_ROWS);
    }
    if (!reels.empty()) deal.Tell("expand", Json::Object{{"reels", reels}, {"expand_types", types}});
    return won;
}

// Makes elephants of other symbols, and perhaps greater ones of all.
Json Rush(const Deal& deal, int tile, bool isPower, int64_t& level) {
    std::vector<std::pair<int, int>> free;
    for (int reel = 0; reel < std::ssize(deal.window); ++reel)
        for (int row = 0; row < std::ssize(deal.window[reel]); ++row) {
            const int symbol = deal.window[reel][row].symbol;
            if (symbol > ELEPHANT && symbol < STAR) free.emplace_back(reel, row);
        }
    Json::List added;
    // A chosen cell leaves the list, so none is drawn twice, and the rush ends early when no cell
    // is left.
    for (int left = deal.DrawNumber(isPower ? "power_rush" : "rush"); left > 0 && !free.empty(); --left) {
        const auto chosen = free.begin() + deal.Below(free.size());
        // Copied before the erase, after which the iterator can't be used.
        const auto [reel, row] = *chosen;
        free.erase(chosen);
        deal.window[reel][row].symbol = ELEPHANT;
        // Rows are told from the top of what the reel shows.
        added.emplace_back(Json::Object{{"reel", reel}, {"row", row - MOST_ROWS + Whole(deal.Heights().at(reel))}});
    }
    // The level goes back to the caller, so a second rush of the same spin starts from it.
    if (deal.Happens(isPower ? "power_upgrade" : "upgrade")) level = std::min<int64_t>(level + 1, MOST_LEVEL);
    return Json::Object{
        {"rush_type", int{isPower}}, {"added_h1_positions", added}, {"new_h1_level", level}, {"top_reel_idx", tile}};
}

// They may multiply each win that they are part of.
void MultiplyWilds(const Deal& deal) {
    Json::List data;
    for (size_t column = 0; column < deal.window.size(); ++column)
        for (size_t row = 0; row < deal.window[column].size(); ++row) {
            Shown& shown = deal.window[column][row];
            if (shown.symbol != WILD) continue;
            shown.multiplier = deal.DrawNumber("wilds");
            data.emplace_back(Json::Object{{"column", column}, {"row", row}, {"multiplier", shown.multiplier}});
        }
    deal.answer.Set("symbol_data", std::move(data));
}

// What elephants pay is multiplied by their level, once: that of the first one has it.
void ApplyLevel(const Deal& deal, int64_t level) {
    // Only the first reel is searched. Without an elephant there, no multiplier is set.
    const auto first = std::ranges::find(deal.window[0], int{ELEPHANT}, &Shown::symbol);
    if (first != deal.window[0].end()) first->multiplier = level;
}

void PlayRushes(const Deal& deal, const std::vector<std::pair<int, bool>>& rushes, int64_t level) {
    Json::List told;
    // Told before the rushes, as the level that the spin starts with.
    deal.Tell("h1_level", level);
    for (const auto& [tile, isPower] : rushes) told.push_back(Rush(deal, tile, isPower, level));
    if (!told.empty()) deal.Tell("rushes", std::move(told));
    MultiplyWilds(deal);
    // Has to follow the rushes, which may put an elephant on the first reel or raise the level.
    ApplyLevel(deal, level);
    if (deal.series) deal.series->Set("h1_level", level);
}

void PlayJackpot(Deal& deal) {
    const auto shows = [&](size_t reel, int symbol) {
        return std::ranges::count(deal.window[reel], symbol, &Shown::symbol) > 0;
    };
    if (shows(0, STAR) && shows(4, JACKPOT)) deal.bonuses.push_back(deal.JackpotBonus(deal.DrawJackpot("jackpots")));
}

// On the reels as they stand, unless it has its own heights.
void PlayFreeGame(Deal& deal, int kind) {
    Json game = deal.rules["free_games"].Items().at(kind);
    // In the base game these are the heights after growing, for the later reset goes only into
    // what is kept for the next bet.
    if (!game.Find("heights")) game.Set("heights", deal.Heights());
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["free_game_ids"].Items().at(kind)}, {"free_spins", game}});
}

void DealBaseGame(Deal& deal) {
    const Json tiles = FirstOr(deal.Kept()["top_reel"], deal.rules["top_reel"]);
    // Tiles that are not won stay as they are for the next bet.
    Json::List heights = deal.Heights(), next = tiles.Items();
    const Json::List won = Expand(deal, heights);
    // Set before any feature is played, as free games and rushes read the heights from the deal.
    deal.SetHeights(heights);

    std::vector<std::pair<int, bool>> rushes;
    for (const Json& tile : won) {
        const int64_t place = Whole(tile), feature = Whole(tiles.Items().at(place));
        // Rushes wait until all reels are looked at, since they change this spin's window; free
        // games are bonuses of their own.
        if (feature == RUSH || feature == POWER_RUSH) rushes.emplace_back(place, feature == POWER_RUSH);
        else PlayFreeGame(deal, static_cast<int>(feature));
        // The next bet finds this reel at 4 rows again and a new tile above it, while this spin
        // keeps its full height.
        heights[place + FIRST_REEL] = LEAST_ROWS;
        next[place] = deal.DrawNumber("tiles");
    }
    if (Count(deal.window, SCATTER) >= deal.Number("scatters")) PlayFreeGame(deal, FREE_GAME);
    if (deal.rules.Find("is_bought")) PlayFreeGame(deal, SUPER_FREE_GAME);
    // Each spin of the base game starts at level 1.
    PlayRushes(deal, rushes, 1);
    PlayJackpot(deal);
    if (!won.empty()) deal.Tell("features_triggered_idxes", won);
    // Kept by bet, so growth at one bet does not show at another.
    SetBetState(deal.table, deal.bet, "row_count_per_reel", heights);
    deal.Keep("top_reel", std::move(next));
}

// There elephants stay as great as they have become.
void DealFreeGame(Deal& deal) {
    std::vector<std::pair<int, bool>> rushes;
    // No reel has won this rush, hence -1 for its tile.
    if (deal.Happens("rushes")) rushes.emplace_back(-1, false);
    // A series that has no level yet starts at 1. PlayRushes writes the new one back for the next
    // spin.
    PlayRushes(deal, rushes, std::max<int64_t>(1, Whole((*deal.series)["h1_level"])));
    PlayJackpot(deal);
}

const Twist BASE_GAME{"elephants", DealBaseGame}, FREE_GAMES{"elephant_free_game", DealFreeGame};

}

}

}
