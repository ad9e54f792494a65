/*
 * Pays what stands in a frame on the window and collects tickets for a game that the whole room
 * plays. DealFishing adds tickets to the player's own count and to the room's, and starts
 * FishTogether once the room is full and the player has a stake. There every fisher draws a frame
 * for each spin, and all share one window. The counts live in the table's kept "custom" entry,
 * with the machine's file as their start. EarnTicket fills the same room from outside.
 */
#include <algorithm>

#include "local/Messages.h"
#include "local/rounds/Community.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Fishing {

constexpr const char* TWIST = "fishing";
constexpr int JACKPOT = 0, TICKET = 9, MORE_SPINS = 16;

struct Frame {
    int column, row, width, height;  // from its lowest row upwards

    // Rows count downwards, so a frame at row 3 with height 2 covers rows 3 and 2.
    bool Covers(int atColumn, int atRow) const {
        return atColumn >= column && atColumn < column + width && atRow <= row && atRow > row - height;
    }
    Json Tell() const {
        return Json::Object{
            {"width", width}, {"height", height}, {"position", Json::Object{{"column", column}, {"row", row}}}};
    }
};

Frame DrawFrame(const Deal& deal) {
    const int width = deal.DrawNumber("widths"), height = deal.DrawNumber("heights");
    // Keeps the whole frame on the window: with 6 rows and a height of 2, its lowest row is from 1
    // to 5. A frame may not be larger than the window.
    return {deal.Below(deal.window.size() - width + 1), height - 1 + deal.Below(deal.window.at(0).size() - height + 1),
            width, height};
}

// That of the player's own spin, which a test may wish.
Frame DrawOwnFrame(const Deal& deal) {
    if (deal.rules["frame"].IsNull()) return DrawFrame(deal);
    // The rule lists column, lowest row, width and height, in that order.
    const auto part = [&](size_t i) { return static_cast<int>(Whole(deal.rules["frame"].Items().at(i))); };
    return {part(0), part(1), part(2), part(3)};
}

// What the room has reached. At first it is as the machine's file tells.
int64_t CountInRoom(Table table, std::string_view name) {
    // Decided for each name, so a count that was never written still comes from the file when
    // others are kept.
    const Json& kept = table.kept["custom"];
    return Whole(kept.Find(name) ? kept[name] : table.machine["enter"]["custom"][name]);
}
void KeepInRoom(Table table, std::string_view name, int64_t count) {
    // The whole entry is read and written back, or the other counts would be lost.
    Json custom = table.kept["custom"];
    custom.Set(name, count);
    table.kept.Set("custom", std::move(custom));
}
// Tickets beyond the maximum are lost: with a maximum of 1000, 998 and 5 make 1000.
int64_t Fill(Table table, int64_t tickets) {
    const int64_t count = std::min(CountInRoom(table, "room_community_ticket_max_count"),
                                   CountInRoom(table, "room_community_ticket_count") + tickets);
    KeepInRoom(table, "room_community_ticket_count", count);
    return count;
}

// A bet of 0 marks a computer player. The multiplier sums up all spins, while the lists get one
// entry for each spin.
struct Fisher {
    Json userId = "";  // of a computer player none
    int64_t bet = 0, multiplier = 0;
    Json::List frames = {}, frameMultipliers = {}, symbolMultipliers = {};

    Json Tell() const {
        return Json::Object{{"user_id", userId},
                            {"is_bot", bet == 0},
                            {"enter_bet", bet},
                            {"total_earn_credit", bet * multiplier},
                            {"frame_info_per_spin", frames},
                            {"frame_multiplier_per_spin", frameMultipliers},
                            {"symbol_multiplier_per_spin", symbolMultipliers}};
    }
};

// The player is the first. Computer players fish from the seats that are free, for nothing.
std::vector<Fisher> SeatAll(const Deal& deal, int64_t enterBet) {
    std::vector<Fisher> all{{.bet = enterBet}};
    const Json::List& bets = deal.table.machine["bets"].Items();
    // A neighbour's stake is made up from one of the machine's bets: 1000 * 3 / 50 = 60.
    for (const Json& userId : GetNeighbours(deal.table))
        all.push_back({.userId = userId, .bet = Whole(bets[deal.Below(bets.size())]) * (1 + deal.Below(12)) / 50});
    // Drops neighbours that are too many, or fills up with computer players. There must be at
    // least one place, as the player's is read later.
    all.resize(deal.Number("players"));
    return all;
}

int64_t MultiplierOf(const Deal& deal, int symbol) {
    const Json& info = deal.table.machine["enter"]["custom"]["symbol_multiplier_info"];
    const Json::List& symbols = info["symbol_list"].Items();
    const auto found = std::ranges::find(symbols, Json(symbol));
    // The two lists go together by place; a symbol that is not listed counts nothing.
    return found == symbols.end() ? 0 : Whole(info["multiplier_list"].Items().at(found - symbols.begin()));
}

// One spin for all. Each symbol in any frame counts for everyone, and so many times for whose frame it is in. Returns
// how many spins it adds.
int FishOnce(const Deal& deal, std::vector<Fisher>& all, Json::List& spins) {
    // A window of its own, apart from the one of the player's spin.
    const auto [stops, window] = deal.SpinStripSet();
    std::vector<Frame> frames;
    std::vector<int64_t> multipliers, sums(all.size());
    for (size_t i = 0; i < all.size(); ++i) {
        frames.push_back(DrawFrame(deal));
        multipliers.push_back(deal.DrawNumber("multipliers"));
    }
    int added = 0;
    for (int column = 0; column < std::ssize(window); ++column)
        for (int row = 0; row < std::ssize(window[column]); ++row) {
            const auto covers = [&](const Frame& frame) { return frame.Covers(column, row); };
            // A cell under several frames is still counted once, both for its worth and for added
            // spins.
            if (std::ranges::none_of(frames, covers)) continue;
            const int symbol = window[column][row].symbol;
            added += symbol == MORE_SPINS;
            const int64_t worth = MultiplierOf(deal, symbol);
            // A symbol worth 5 gives 15 to a fisher whose frame covers it with a multiplier of 3,
            // and 5 to each of the others.
            for (size_t i = 0; i < all.size(); ++i) sums[i] += worth * (covers(frames[i]) ? multipliers[i] : 1);
        }
    for (size_t i = 0; i < all.size(); ++i) {
        all[i].multiplier += sums[i];
        all[i].frames.push_back(frames[i].Tell());
        all[i].frameMultipliers.emplace_back(multipliers[i]);
        all[i].symbolMultipliers.emplace_back(sums[i]);
    }
    // The spin itself tells no earnings, as they are in the results of the users. Its frame is
    // that of the player.
    spins.emplace_back(Json::Object{{"result", Json::Object{{"reel_output_list", stops}, {"earn_credit", 0}}},
                                    {"symbol_data", Json::List()},
                                    {"bonus_result", Json::List()},
                                    {"custom", Json::Object{{"frame", frames[0].Tell()}}}});
    return added;
}

Json FishTogether(const Deal& deal, int64_t enterBet) {
    std::vector<Fisher> all = SeatAll(deal, enterBet);
    Json::List spins, users;
    // The goal moves while they fish: 8 spins become 10 if two symbols add one each. ENDLESS
    // bounds it.
    for (int total = deal.Number("spins"); std::ssize(spins) < total;)
        total = std::min(ENDLESS, total + FishOnce(deal, all, spins));
    for (const Fisher& fisher : all) users.push_back(fisher.Tell());
    return Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                        {"claim", true},
                        {"win", enterBet * all[0].multiplier},
                        {"result", Json::Object{{"base_spin_count", deal.rules["spins"]},
                                                {"user_game_result_list", std::move(users)},
                                                {"spin_list", std::move(spins)}}}};
}

// Only what stands in the frame pays. Its tickets are worth a part of their bet, which is the player's stake once the
// room has enough of them. A room that is full waits for who has none.
void DealFishing(Deal& deal) {
    const Table table = deal.table;
    const Frame frame = DrawOwnFrame(deal);
    int64_t tickets = 0;
    for (int column = frame.column; column < frame.column + frame.width; ++column)
        for (int row = frame.row - frame.height + 1; row <= frame.row; ++row) {
            const int symbol = deal.window.at(column).at(row).symbol;
            // Pays are listed by symbol, and the first one counts here for every single symbol in
            // the frame.
            const Json::List& pays = table.machine["pays"].Items().at(symbol).Items();
            if (!pays.empty()) deal.lineWin += Whole(pays[0]) * deal.LineBet();
            if (symbol == JACKPOT) deal.bonuses.push_back(deal.JackpotBonus(deal.DrawJackpot("jackpots")));
            if (symbol == TICKET) ++tickets;
        }
    // The player's own count grows by the bet for each ticket, the room's just by one.
    int64_t mine = CountInRoom(table, "my_community_ticket_count") + tickets * deal.bet;
    // Stands for the other players: 250 in 100 spins are 2 tickets for sure and a third one half
    // of the time.
    int64_t others = deal.Number("tickets_in_100_spins") / 100;
    others += deal.Below(100) < deal.Number("tickets_in_100_spins") % 100;
    int64_t inRoom = Fill(table, tickets + others);
    // Whole division, so a count below the divider gives no stake, and a full room stays full for
    // a later spin.
    const int64_t enterBet = mine / CountInRoom(table, "my_community_ticket_divider");
    if (enterBet > 0 && inRoom == CountInRoom(table, "room_community_ticket_max_count")) {
        deal.bonuses.push_back(FishTogether(deal, enterBet));
        // The assignment also makes the count that is told below zero.
        KeepInRoom(table, "room_community_ticket_count", inRoom = 0);
        // What the division left over is used up as well.
        mine = 0;
    }
    KeepInRoom(table, "my_community_ticket_count", mine);
    deal.Tell("frame", frame.Tell());
    deal.Tell("my_community_ticket_count", mine);
    deal.Tell("room_community_ticket_count", inRoom);
}

const Twist FISHING{TWIST, DealFishing};

}

}

// Adds to the room only, not to the player's own count. Returns whether the machine has this game
// at all.
bool EarnTicket(Table table) {
    if (!table.machine["twists"].Find(Fishing::TWIST)) return false;
    Fishing::Fill(table, 1);
    return true;
}

}
