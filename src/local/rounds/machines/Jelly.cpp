#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Jelly {

constexpr int FIRST_MATCH = 12, MATCH_KINDS = 4, CANDY = 16, POT = 17;
constexpr int MATCH_COUNT = 6, MOST_MATCHES = 4, BOARD_COLUMNS = 5, BOARD_CELLS = 15, RESPINS = 3;

// The client has the same ones, for the symbols that only pass by.
const Json& Tables(const Deal& deal) { return deal.table.machine["enter"]["custom"]; }

int DrawFrom(const Deal& deal, std::string_view table, const Json& weights) {
    const size_t index = DrawPlace(deal.table, weights.Items(), [](const Json& weight) { return Whole(weight); });
    return static_cast<int>(Whole(Tables(deal)[table].Items().at(index)));
}

int64_t CreditOfJackpot(const Deal& deal, int index) {
    return deal.CreditOf(Tables(deal)["jackpot_bets"].Items().at(index).Number());
}

// The reels as symbols fall into them from their strips. Rows count from the bottom here.
class Grid {
public:
    explicit Grid(const Deal& deal)
        : deal(deal), rows(deal.window.at(0).size()), columns(deal.window.size()), told(columns.size()) {
        Fill();
    }

    // Takes all matches away and fills their places. Returns what they pay.
    int64_t Burst() {
        int64_t credit = 0;
        for (size_t column = 0; column < columns.size(); ++column)
            for (size_t row = 0; row < rows; ++row) {
                std::vector<Piece*> group;
                if (IsMatch(columns[column][row].symbol)) Gather(column, row, columns[column][row].symbol, group);
                if (group.size() < MATCH_COUNT) continue;
                for (Piece* const piece : group) {
                    credit +=
                        piece->prize < 0 ? CreditOfJackpot(deal, -piece->prize - 1) : piece->prize * deal.LineBet();
                    piece->bursts = true;
                }
            }
        for (auto& column : columns) {
            std::erase_if(column, [](const Piece& piece) { return piece.bursts; });
            for (Piece& piece : column) piece.isGathered = false;
        }
        Fill();
        return credit;
    }

    void Tell() const {
        for (size_t column = 0; column < columns.size(); ++column)
            for (size_t row = 0; row < rows; ++row)
                deal.window[column][rows - 1 - row].symbol = columns[column][row].symbol;
        deal.Tell("prize_columns", ListOf(told));
    }

private:
    struct Piece {
        int symbol, prize;
        bool isGathered = false, bursts = false;
    };

    static bool IsMatch(int symbol) { return symbol >= FIRST_MATCH && symbol < FIRST_MATCH + MATCH_KINDS; }

    void Fill() {
        for (size_t column = 0; column < columns.size(); ++column)
            while (columns[column].size() < rows) {
                const std::string& strip = deal.strips[column].Text();
                const int symbol = SymbolOf(
                    strip[(Whole(deal.stops[column]) + strip.size() + rows - 1 - told[column].size()) % strip.size()]);
                const Json::List& weights = Tables(deal)["match_prize_weight"].Items();
                const int prize =
                    IsMatch(symbol) ? DrawFrom(deal, "match_prize_table", weights.at(symbol - FIRST_MATCH)) : 0;
                columns[column].push_back({symbol, prize});
                told[column].emplace_back(prize);
            }
    }

    // A step before the first column or row wraps round to beyond the last.
    void Gather(size_t column, size_t row, int symbol, std::vector<Piece*>& group) {
        if (column >= columns.size() || row >= rows) return;
        Piece& piece = columns[column][row];
        if (piece.symbol != symbol || std::exchange(piece.isGathered, true)) return;
        group.push_back(&piece);
        Gather(column + 1, row, symbol, group);
        Gather(column - 1, row, symbol, group);
        Gather(column, row + 1, symbol, group);
        Gather(column, row - 1, symbol, group);
    }

    const Deal& deal;
    const size_t rows;
    std::vector<std::vector<Piece>> columns;
    std::vector<Json::List> told;  // the prizes of all that have fallen
};

void DealMatches(Deal& deal) {
    Grid grid(deal);
    int64_t total = 0;
    for (int i = 0; i < MOST_MATCHES; ++i) {
        const int64_t credit = grid.Burst();
        if (credit == 0) break;
        total += credit;
    }
    grid.Tell();
    deal.Tell("match_win_credit", total);
    deal.win += total;
}

// The first respin always brings a candy: one of its cells takes the set's second strip, which has nothing else.
class Respins {
public:
    explicit Respins(Deal& deal) : deal(deal) {}

    void Play() {
        while (left-- > 0 && std::ranges::count(isHeld, false) > 0) PlayOne();
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                               {"win", win + candies},
                                               {"result", Json::Object{{"respin_list", told}}}});
    }

private:
    void PlayOne() {
        const int certain = told.empty() ? deal.Below(BOARD_CELLS) : -1;
        Json::List stops, takesFirst, otherStrips, landed;
        int pots = 0;
        for (int cell = 0; cell < BOARD_CELLS; ++cell) {
            takesFirst.emplace_back(cell != certain);
            if (cell == certain) otherStrips.emplace_back(1);
            const std::string& strip = strips.at(cell == certain).Text();
            const int stop = deal.Below(strip.size());
            const int symbol = SymbolOf(strip.at(stop));
            stops.emplace_back(stop);
            if (isHeld[cell] || (symbol != CANDY && symbol != POT)) continue;
            pots += symbol == POT;
            landed.emplace_back(Json::Object{
                {"position", Json::Object{{"column", cell % BOARD_COLUMNS}, {"row", cell / BOARD_COLUMNS}}},
                {"value", symbol == CANDY ? LandCandy(cell) : LandPot()}});
        }
        win += pots * candies;
        told.emplace_back(Json::Object{{"reel_output_list", std::move(stops)},
                                       {"spin_reel_list", std::move(takesFirst)},
                                       {"random_indices_list", std::move(otherStrips)},
                                       {"landed_list", std::move(landed)}});
    }

    // These return what the client is told of its worth.
    int LandCandy(int cell) {
        const int value = DrawFrom(deal, "respin_prize_table", Tables(deal)["respin_prize_weight"]);
        isHeld[cell] = true;
        candies += value * deal.LineBet();
        left = RESPINS;
        return value;
    }
    // It pays for all candies, once the respin is over, and perhaps a jackpot.
    int LandPot() {
        const int jackpot = DrawFrom(deal, "respin_jackpot_table", Tables(deal)["respin_jackpot_weight"]);
        if (jackpot >= 0) win += CreditOfJackpot(deal, jackpot);
        return jackpot;
    }

    Deal& deal;
    const Json::List& strips = deal.StripSet();
    std::vector<bool> isHeld = std::vector<bool>(BOARD_CELLS);
    Json::List told;
    int left = RESPINS;
    int64_t candies = 0, win = 0;
};

// They come by what shows once all has fallen.
void DealRespins(Deal& deal) {
    if (Count(deal.window, deal.Number("symbol")) >= deal.Number("needed")) Respins(deal).Play();
}

const Twist MATCHES{"jelly_matches", DealMatches}, CANDY_RESPINS{"jelly_respins", DealRespins};

}

}

}
