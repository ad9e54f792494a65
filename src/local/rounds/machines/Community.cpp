/*
 * Runs a board of 24 spots that a player shares with others, kept with the table between spins.
 * Stacks in the player's window and draws for the others take spots, each with a credit. When the
 * last spot is taken, PlayBoard lays frames over columns and rows and pays the credits beneath
 * them, and the room starts on an empty board. A board that others fill while the player has a
 * spot on it waits under "due" until DealCommunity plays it. The functions at the end seat the
 * players, tell the board and let others take spots outside a spin.
 */
#include "local/rounds/Community.h"

#include <algorithm>
#include <map>

#include "local/Messages.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Community {

constexpr const char* TWIST = "community";

struct Spot {
    std::string userId;  // empty while it is free
    int64_t credit = 0;
};

// Spots are stored row by row, so a place is row * COLUMNS + column: row 1, column 2 is place 10.
class Board {
public:
    static constexpr int ROWS = 3, COLUMNS = 8;

    // Reads what Keep has written, a pair of user and credit for each spot. Without it all spots
    // are free.
    explicit Board(const Json& kept = {}) : spots(ROWS * COLUMNS) {
        for (size_t i = 0; i < kept.Items().size(); ++i)
            spots.at(i) = {kept.Items()[i].Items().at(0).Text(), Whole(kept.Items()[i].Items().at(1))};
    }

    // Free spots are written too, since a spot is known only by its position in the list.
    Json Keep() const {
        Json::List kept;
        for (const Spot& spot : spots) kept.emplace_back(Json::List{spot.userId, spot.credit});
        return kept;
    }

    int64_t CountTaken() const { return std::ssize(spots) - std::ranges::count(spots, "", &Spot::userId); }
    bool IsFull() const { return CountTaken() == std::ssize(spots); }
    bool Has(const std::string& userId) const { return std::ranges::count(spots, userId, &Spot::userId) > 0; }

    // Any that is free. Returns its place.
    int Take(std::mt19937_64& chance, Spot spot) {
        // Needs at least one free spot, or the divisor is 0. The number says how many free spots
        // to pass over.
        int64_t left = static_cast<int64_t>(chance() % (std::ssize(spots) - CountTaken()));
        // Taken spots don't lower left, as the test for a free one comes first. With left at 2 the
        // third free spot is found.
        const auto free =
            std::ranges::find_if(spots, [&](const Spot& each) { return each.userId.empty() && left-- == 0; });
        *free = std::move(spot);
        return static_cast<int>(free - spots.begin());
    }

    // Those that a frame over a column or a row covers win their credit so many times.
    void PayColumn(int column, int64_t multiplier, std::map<std::string, int64_t>& wins) const {
        for (int row = 0; row < ROWS; ++row) Pay(row * COLUMNS + column, multiplier, wins);
    }
    void PayRow(int row, int64_t multiplier, std::map<std::string, int64_t>& wins) const {
        for (int column = 0; column < COLUMNS; ++column) Pay(row * COLUMNS + column, multiplier, wins);
    }

    Json Tell() const {
        Json::List rows;
        for (int row = 0; row < ROWS; ++row) {
            Json::List told;
            for (int column = 0; column < COLUMNS; ++column) {
                const Spot& spot = spots[row * COLUMNS + column];
                told.emplace_back(Json::Object{
                    {"collected", !spot.userId.empty()}, {"user_id", spot.userId}, {"credit", spot.credit}});
            }
            rows.emplace_back(Json::Object{{"value", std::move(told)}});
        }
        return rows;
    }

private:
    // Free spots add their credit of 0 under the empty name, which changes nobody's win.
    void Pay(int place, int64_t multiplier, std::map<std::string, int64_t>& wins) const {
        wins[spots[place].userId] += spots[place].credit * multiplier;
    }

    std::vector<Spot> spots;
};

const Json& RulesOf(const Json& machine) { return machine["twists"][TWIST]; }

std::string PlayerOf(const Table& table) {
    return table.kept["player"].Is<std::string>() ? table.kept["player"].Text() : "player";
}

// The result refers into items, so these have to outlive it.
template <class T>
const Json& AnyOf(Table table, const T& items) {
    return items.at(table.chance() % items.size());
}

Spot SpotOfOther(Table table, const std::string& userId) {
    constexpr int RARE = 8;  // so many have won their bet for each that has won more
    const Json::List& multipliers = RulesOf(table.machine)["multipliers"].Items();
    // One in 8 draws from the whole list, which includes the first multiplier again; the others
    // get the first outright.
    const Json& multiplier = table.chance() % RARE == 0 ? AnyOf(table, multipliers) : multipliers.at(0);
    return {userId, Whole(AnyOf(table, table.machine["bets"].Items())) * Whole(multiplier)};
}

// A room that nobody has told of yet has been played in before.
Board BoardOf(Table table) {
    // The first call fills the board by chance and keeps it, so that later ones find the same
    // room.
    if (table.kept.Find("board")) return Board(table.kept["board"]);
    Board board;
    const Json& rules = RulesOf(table.machine);
    for (int64_t i = 0; i < Whole(rules["taken_at_first"]); ++i)
        board.Take(table.chance, SpotOfOther(table, AnyOf(table, rules["others"].Items()).Text()));
    table.kept.Set("board", board.Keep());
    return board;
}

// The room goes on with an empty board. One with a spot of the player's own is played in his next spin.
SpotTaking TakeOnBoard(Table table, Board& board, const std::string& userId) {
    board.Take(table.chance, SpotOfOther(table, userId));
    const bool isFull = board.IsFull();
    // Has to come before the board is emptied, as the full one is what will be played.
    if (isFull && board.Has(PlayerOf(table))) table.kept.Set("due", board.Keep());
    if (isFull) board = Board();
    table.kept.Set("board", board.Keep());
    return isFull ? SpotTaking::BOARD_CLEARED : SpotTaking::TAKEN;
}

// Seven sets of frames, each with its multiplier; the last two are the final round. No column and no row comes twice.
Json PlayBoard(const Deal& deal, const Board& board) {
    // The indexes are shuffled and then taken from the back, so none can repeat. All rounds
    // together may ask for no more than 8 columns and 3 rows.
    std::vector<int> columns(Board::COLUMNS), rows(Board::ROWS);
    std::ranges::generate(columns, [i = 0]() mutable { return i++; });
    std::ranges::generate(rows, [i = 0]() mutable { return i++; });
    std::ranges::shuffle(columns, deal.table.chance);
    std::ranges::shuffle(rows, deal.table.chance);
    const std::string player = PlayerOf(deal.table);
    std::map<std::string, int64_t> totals;
    Json::List frames, credits;
    for (const Json& round : deal.rules["rounds"].Items()) {
        std::map<std::string, int64_t> wins;
        Json::List vertical, horizontal;
        for (int64_t i = Whole(round["columns"]); i > 0; --i) {
            // A spot under both a column and a row of one round is paid for each: a credit of 200
            // at multiplier 2 brings 400 + 400 = 800.
            board.PayColumn(columns.back(), Whole(round["multiplier"]), wins);
            vertical.emplace_back(columns.back());
            columns.pop_back();
        }
        for (int64_t i = Whole(round["rows"]); i > 0; --i) {
            board.PayRow(rows.back(), Whole(round["multiplier"]), wins);
            horizontal.emplace_back(rows.back());
            rows.pop_back();
        }
        // Looking the player up also enters him with 0, so he is in totals even if no frame
        // touched his spots.
        credits.emplace_back(wins[player]);
        frames.emplace_back(Json::Object{{"multiplier", round["multiplier"]},
                                         {"vertical_frame_index", vertical},
                                         {"horizontal_frame_index", horizontal}});
        for (const auto& [userId, win] : wins) totals[userId] += win;
    }
    // With equal totals the first in the order of user ids is named. It may be someone other than
    // the player, whose own total is the win.
    const auto top = std::ranges::max_element(totals, {}, [](const auto& each) { return each.second; });
    return Json::Object{
        {"bonus_id", deal.rules["bonus_id"]},
        {"claim", true},
        {"win", totals[player]},
        {"result",
         Json::Object{{"bonus_game_data", Json::Object{{"collect_data", board.Tell()}}},
                      {"frame_movement_data", frames},
                      {"earn_credit_per_round", credits},
                      {"top_winner_data", Json::Object{{"user_id", top->first}, {"earn_credit", top->second}}}}}};
}

Json::List FindStacks(const Deal& deal) {
    Json::List stacks;
    for (size_t column = 0; column < deal.window.size(); ++column)
        if (std::ranges::all_of(deal.window[column], [&](Shown cell) { return cell.symbol == deal.Number("symbol"); }))
            stacks.emplace_back(column);
    return stacks;
}

// Whole reels of a symbol win the player a spot, and the worth that stands on it. While he spins, so do the others.
void DealCommunity(Deal& deal) {
    const Table table = deal.table;
    Board board = BoardOf(table);
    // Seated neighbours go before the names in the rules.
    const Json::List others = GetNeighbours(table).empty() ? deal.rules["others"].Items() : GetNeighbours(table);
    // At 250 two spots are taken for certain and a third in half of the spins.
    for (double left = deal.rules["spots_in_100_spins"].Number(); left > 0; left -= 100)
        if (deal.Below(100) < left) TakeOnBoard(table, board, AnyOf(table, others).Text());
    // This comes after the others' turns, so a board they have just filled with the player on it
    // is played in this same spin.
    if (table.kept["due"].Is<Json::List>()) {
        deal.bonuses.push_back(PlayBoard(deal, Board(table.kept["due"])));
        // Without this the same board would be paid again in the next spin.
        table.kept.Set("due", Json());
    }

    const Json::List stacks = FindStacks(deal);
    const auto needed = static_cast<int64_t>(deal.Number("needed"));
    if (std::ssize(stacks) >= needed) {
        // With 2 needed, two stacks get the first multiplier and three the second.
        const int64_t multiplier = Whole(deal.rules["multipliers"].Items().at(stacks.size() - needed));
        // The spot holds the same amount that the bonus below pays at once, so it can win again
        // when the board is played.
        const int place = board.Take(table.chance, {PlayerOf(table), deal.bet * multiplier});
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["prize_id"]},
                                               {"win", deal.bet * multiplier},
                                               {"result", Json::Object{{"scatter_stack_columns", stacks},
                                                                       {"collect_multiplier", multiplier},
                                                                       {"collect_amount", deal.bet * multiplier},
                                                                       {"user_id", PlayerOf(table)},
                                                                       {"board_column", place % Board::COLUMNS},
                                                                       {"board_row", place / Board::COLUMNS}}}});
        // The player's own spot has filled the board, so it is played right away and doesn't wait
        // under "due".
        if (board.IsFull()) {
            deal.bonuses.push_back(PlayBoard(deal, board));
            board = Board();
        }
    }
    // The player's spot and the clearing above have changed only this local board, so it has to be
    // kept again.
    table.kept.Set("board", board.Keep());
    deal.Tell("community_collect_data", board.Tell());
}

// One that names a jackpot wins it, once enough other symbols show.
void DealLastJackpot(Deal& deal) {
    if (Count(deal.window, deal.Number("symbol")) < deal.Number("needed")) return;
    for (const Json& entry : deal.answer["symbol_data"].Items())
        if (deal.window.at(Whole(entry["column"])).at(Whole(entry["row"])).symbol == deal.Number("last")) {
            // Only the first such symbol counts; its index is the number of the jackpot.
            deal.bonuses.push_back(deal.JackpotBonus(static_cast<int>(Whole(entry["index"]))));
            return;
        }
}

const Twist COMMUNITY{TWIST, DealCommunity}, LAST_JACKPOT{"last_jackpot", DealLastJackpot};

}

}

// On machines without neighbours nothing is stored, and unless a name is already kept PlayerOf
// falls back to a fixed one.
void SeatPlayers(Table table, const std::string& player, const std::vector<std::string>& neighbours) {
    if (!table.machine.Find("hasNeighbours")) return;
    table.kept.Set("player", player);
    table.kept.Set("neighbours", ListOf(neighbours));
}
const Json::List& GetNeighbours(Table table) { return table.kept["neighbours"].Items(); }

// Telling the board may also create it: the first call for a room fills and keeps it through
// BoardOf.
Json TellCommunity(Table table) {
    if (!table.machine["twists"].Find(Community::TWIST)) return Json::Object();
    const Community::Board board = Community::BoardOf(table);
    return Json::Object{{"community_game_data",
                         Json::Object{{"collect_data", board.Tell()}, {"total_collect_count", board.CountTaken()}}}};
}

// Taking the last spot empties the board at once. If the player had a spot there, the full board
// is kept for his next spin.
SpotTaking TakeSpot(Table table, const std::string& userId) {
    if (!table.machine["twists"].Find(Community::TWIST)) return SpotTaking::NONE;
    Community::Board board = Community::BoardOf(table);
    return Community::TakeOnBoard(table, board, userId);
}

}
