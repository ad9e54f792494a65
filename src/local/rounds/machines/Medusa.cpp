/*
 * Deals the respins, free spins and scatter levels of a machine whose first reel can fill up.
 * DealRespins shows that reel, then plays a Board of its own, where Spin draws the blank cells,
 * PlayPowerUps turns power-ups into further matching symbols, and Pay counts the lines.
 * DealFreeSpins and DealMoreSpins both place scatters through PlaceScatters, the first to start a
 * game and the second to prolong it. TellLevels only reads the window.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Medusa {

constexpr int MEDUSA = 1, FILLER = 9, SCATTER = 10, BLANK = 11, POWER_UP = 12;
constexpr int COLUMNS = 5, BASE_ROWS = 6, MOST_ROWS = 10, LINES_PER_ROW = 10, MOST_LEVEL = 2;
constexpr int MOST_TRIES = 100;  // to find respins that pay
enum PowerUp { LEVEL_UP, EXPANDING, RANDOM_POSITION, WHEEL };

// The window is held by reel but told by row, so each reel must have at least BASE_ROWS cells.
void TellWindow(const Deal& deal) {
    Json::List rows;
    for (int row = 0; row < BASE_ROWS; ++row) {
        Json::List symbols;
        for (const auto& reel : deal.window) symbols.emplace_back(reel[row].symbol);
        rows.emplace_back(std::move(symbols));
    }
    deal.Tell("base_final_output_list", std::move(rows));
}

class Board {
public:
    // All cells start as MEDUSA, and only the first six rows of the last four columns are blanked.
    // Rows 6 to 9 are so already filled when EXPANDING brings them into play.
    explicit Board(Deal& deal) : deal(deal), cells(COLUMNS, std::vector<Shown>(MOST_ROWS, {MEDUSA})) {
        for (int column = 1; column < COLUMNS; ++column) std::fill_n(cells[column].begin(), BASE_ROWS, Shown{BLANK});
    }

    // What the cells show, column by column.
    Json Spin() {
        Json::List outputs;
        for (auto& column : cells)
            for (Shown& cell : column) {
                // A cell keeps what it has drawn for the rest of the respins, unless that is BLANK
                // again or a power-up, which PlayPowerUps replaces.
                if (cell.symbol == BLANK) cell.symbol = deal.DrawNumber("symbols");
                // All 50 cells are told, also those in rows that are not in play yet.
                outputs.emplace_back(cell.symbol);
            }
        return outputs;
    }

    Json PlayPowerUps() {
        Json::List kinds, positions;
        for (auto& column : cells)
            for (Shown& cell : column) {
                if (cell.symbol != POWER_UP) continue;
                // The power-up gives way to a MEDUSA whatever its kind, so it acts once and then
                // counts in the lines.
                cell.symbol = MEDUSA;
                const int kind = DrawPowerUp();
                kinds.emplace_back(kind);
                // The comparisons add 1 or 0. DrawPowerUp has ruled out kinds that are used up, so
                // level stays within MOST_LEVEL and rows within MOST_ROWS.
                level += kind == LEVEL_UP;
                rows += kind == EXPANDING;
                if (kind == RANDOM_POSITION) positions.push_back(Scatter());
                hasWheel |= kind == WHEEL;
            }
        return Json::Object{{"power_up_type_list", kinds}, {"respin_random_position_list", positions}};
    }

    int64_t Pay() const {
        const Json::List& lines = deal.table.machine["line_sets"].Items().at(0).Items();
        int64_t total = 0;
        // Each row in play brings ten lines: six rows pay the first 60 of the set and ten rows the
        // first 100, which the set must have.
        for (int i = 0; i < LINES_PER_ROW * rows; ++i) total += PayLine(deal.table.machine, cells, lines.at(i).Text());
        // Level 0 pays the lines once, and level 2 pays them threefold.
        return total * (level + 1) * deal.LineBet();
    }

    // What the wheels bring, if a power-up has opened them.
    Json::List PlayWheels() const { return hasWheel ? Json::List(1, SpinWheels()) : Json::List(); }

private:
    int DrawPowerUp() const {
        const int kind = deal.DrawNumber("power_ups");
        // A kind at its limit is replaced rather than drawn again, so one draw is enough and every
        // power-up does something or at least is told.
        const bool isUsedUp = (kind == LEVEL_UP && level == MOST_LEVEL) || (kind == EXPANDING && rows == MOST_ROWS) ||
                              (kind == WHEEL && hasWheel);
        return isUsedUp ? RANDOM_POSITION : kind;
    }

    Json Scatter() {
        Json::List positions;
        // The tries are bounded because few blank cells, or none, may be left. Fewer positions
        // than "scattered" can come out, even an empty list.
        for (int tries = 0; tries < 20 && std::ssize(positions) < deal.Number("scattered"); ++tries) {
            const int column = deal.Below(COLUMNS), row = deal.Below(BASE_ROWS);
            if (cells[column][row].symbol != BLANK) continue;
            cells[column][row].symbol = MEDUSA;
            positions.emplace_back(Json::Object{{"col", column}, {"row", row}});
        }
        return positions;
    }

    // A prize below 0 is a jackpot.
    Json SpinWheels() const {
        const Json& segments = deal.table.machine["enter"]["custom"];
        const int left = deal.DrawNumber("left_wheel"), right = deal.DrawNumber("right_wheel");
        // A prize of -2 takes jackpot 2 - 1 = 1, and a prize of 5 is worth CreditOf(5). The right
        // wheel multiplies either.
        const int prize = static_cast<int>(Whole(segments["left_wheel"].Items().at(left)));
        const int64_t credit = prize < 0 ? deal.TakeJackpot(-prize - 1) : deal.CreditOf(prize);
        return Json::Object{{"bonus_id", deal.rules["wheel_id"]},
                            {"claim", true},
                            {"win", credit * Whole(segments["right_wheel"].Items().at(right))},
                            {"result", Json::Object{{"left_wheel_index", left},
                                                    {"right_wheel_index", right},
                                                    {"is_jackpot", prize < 0},
                                                    {"jackpot_index", -prize - 1}}}};
    }

    Deal& deal;
    Window cells;
    int rows = BASE_ROWS, level = 0;
    bool hasWheel = false;
};

// The first reel stops up to two rows short of being full, and pays as a full one.
void DealRespins(Deal& deal) {
    // With 2 missing, the run is four rows long and lies in rows 0 to 3 or, if first is 2, in rows
    // 2 to 5. With none missing, both cases fill the reel.
    const int missing = deal.Below(3), first = deal.Below(2) == 0 ? 0 : missing;
    std::ranges::fill(deal.window[0], Shown{FILLER});
    std::fill_n(deal.window[0].begin() + first, BASE_ROWS - missing, Shown{MEDUSA});
    // This must come before the reel is filled, or the answer would not show where it stopped.
    TellWindow(deal);
    std::ranges::fill(deal.window[0], Shown{MEDUSA});

    std::optional<Board> board;
    Json::List outputs, powerUps;
    // Each try starts on a fresh board, and both lists are cleared so that they describe the one
    // that is paid. If no try pays, the last board stands with a win of 0.
    for (int tries = 0; tries < MOST_TRIES && (!board || board->Pay() == 0); ++tries) {
        board.emplace(deal);
        outputs.clear();
        powerUps.clear();
        for (int i = 0; i < deal.Number("respins"); ++i) {
            outputs.push_back(board->Spin());
            powerUps.push_back(board->PlayPowerUps());
        }
    }
    // The wheels turn only here, for the board that was kept, so the tries before it take no
    // jackpot.
    deal.bonuses.emplace_back(
        Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                     {"win", board->Pay()},
                     {"result", Json::Object{{"respin_reel_output_table", outputs}, {"power_up_table", powerUps}}},
                     {"bonuses", board->PlayWheels()}});
}

// The spins that scatters bring, and those that the medusa adds to some.
struct ScatterSpins {
    Json::List before, added;
    int count = 0;
};

// Three of the last four reels get a scatter, whose middle is in view.
ScatterSpins PlaceScatters(Deal& deal) {
    // A reel from 1 to 4 goes without a scatter; the first reel is left as it is.
    const int without = 1 + deal.Below(COLUMNS - 1);
    ScatterSpins spins;
    for (int column = 1; column < COLUMNS; ++column) {
        // Scatters that the spin itself brought are removed first, so that only those placed here
        // are seen and counted.
        for (Shown& cell : deal.window[column])
            if (cell.symbol == SCATTER) cell.symbol = FILLER;
        if (column == without) continue;
        const int middle = deal.Below(BASE_ROWS);
        // The scatter is three rows high but cut off at the edges: a middle of 0 covers rows 0 and
        // 1, and one of 5 covers rows 4 and 5.
        for (int row = std::max(0, middle - 1); row < std::min(BASE_ROWS, middle + 2); ++row)
            deal.window[column][row].symbol = SCATTER;
        const auto give = [&](Json::List& list, int count) {
            // A draw of 0 leaves no entry in the list.
            if (count > 0) list.emplace_back(Json::Object{{"col", column}, {"row", middle}, {"spin", count}});
            spins.count += count;
        };
        give(spins.before, deal.DrawNumber("spins"));
        give(spins.added, deal.DrawNumber("added_spins"));
    }
    TellWindow(deal);
    return spins;
}

void DealFreeSpins(Deal& deal) {
    const ScatterSpins spins = PlaceScatters(deal);
    Json game = deal.rules["free_spins"];
    game.Set("count", spins.count);
    deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                           {"free_spins", game},
                                           {"result", Json::Object{{"scatter_before_medusa_power", spins.before},
                                                                   {"scatter_who_gets_medusa_power", spins.added}}}});
}

// The same among free spins, which go on by these.
void DealMoreSpins(Deal& deal) {
    if (!deal.Happens("chance")) return;
    const ScatterSpins spins = PlaceScatters(deal);
    deal.Tell("scatter_before_medusa_power", spins.before);
    deal.Tell("scatter_who_gets_medusa_power", spins.added);
    deal.answer.Set("added_spin_count", spins.count);
}

// That of a reel is how many have shown a scatter so far.
void TellLevels(Deal& deal) {
    Json::List levels;
    int level = 0;
    // The level grows by one at most per reel, however many cells show the symbol: scatters on
    // reels 1, 2 and 4 give 0, 1, 2, 2, 3.
    for (const auto& reel : deal.window)
        levels.emplace_back(level += std::ranges::count(reel, SCATTER, &Shown::symbol) > 0);
    deal.Tell("scatter_level_list", std::move(levels));
}

const Twist RESPINS{"medusa_respins", DealRespins}, FREE_SPINS{"medusa_free_spins", DealFreeSpins},
    MORE_SPINS{"medusa_more_spins", DealMoreSpins}, LEVELS{"medusa_levels", TellLevels};

}

}

}
