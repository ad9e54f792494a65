#include <algorithm>
#include <deque>

#include "local/Messages.h"
#include "local/rounds/Community.h"

namespace Korvane::Local::Rounds {

namespace {

namespace Floe {

constexpr int COLUMNS = 9, ROWS = 5, START = 2 * COLUMNS + 4;
constexpr int WATER = 0, ICE = 1, PENGUIN = 2, TREASURE = 5, DARK = -1;  // as the client knows them

// Tiles row by row. Ice spreads over the water from the one in the middle, and penguins walk home over it.
class Sea {
public:
    explicit Sea(const Deal& deal) : deal(deal), tiles(COLUMNS * ROWS, DARK) {
        Open(2, 7);
        tiles[START] = ICE;
    }

    // Columns that are still dark become water, with what swims in it.
    void Open(int first, int end) {
        std::vector<int> opened;
        for (int place = 0; place < COLUMNS * ROWS; ++place)
            if (tiles[place] == DARK && place % COLUMNS >= first && place % COLUMNS < end && place != START)
                opened.push_back(place), tiles[place] = WATER;
        std::ranges::shuffle(opened, deal.table.chance);
        const auto penguins = static_cast<size_t>(deal.Number("penguins")), treasures = penguins + 2;
        for (size_t i = 0; i < std::min(treasures, opened.size()); ++i)
            tiles[opened[i]] = i < penguins ? PENGUIN : TREASURE;
    }

    // Any water beside ice. Returns its place and what was there, or below 0 where there is none.
    std::pair<int, int> Freeze() {
        std::vector<int> shore;
        for (int place = 0; place < COLUMNS * ROWS; ++place)
            if ((tiles[place] == WATER || tiles[place] == TREASURE) && FindNeighbour(place, ICE) >= 0)
                shore.push_back(place);
        if (shore.empty()) return {-1, WATER};
        const int place = shore[deal.Below(shore.size())];
        return {place, std::exchange(tiles[place], ICE)};
    }

    // The ways home of all who have ice beside them now. Their tiles freeze behind them.
    std::vector<std::vector<int>> TakePenguinsHome() {
        std::vector<std::vector<int>> ways;
        for (bool hasMoved = true; hasMoved;) {
            hasMoved = false;
            for (int place = 0; place < COLUMNS * ROWS; ++place) {
                if (tiles[place] != PENGUIN || FindNeighbour(place, ICE) < 0) continue;
                tiles[place] = ICE;
                ways.push_back(FindWay(place));
                hasMoved = true;
            }
        }
        return ways;
    }

    bool IsFrozen() const { return std::ranges::count(tiles, ICE) == std::ssize(tiles); }

    Json Tell() const {
        Json::List columns;
        for (int column = 0; column < COLUMNS; ++column) {
            Json::List codes;
            for (int row = 0; row < ROWS; ++row) codes.emplace_back(tiles[row * COLUMNS + column]);
            columns.emplace_back(Json::Object{{"value", std::move(codes)}});
        }
        return columns;
    }

private:
    static std::vector<int> NeighboursOf(int place) {
        std::vector<int> found;
        if (place % COLUMNS > 0) found.push_back(place - 1);
        if (place % COLUMNS + 1 < COLUMNS) found.push_back(place + 1);
        if (place >= COLUMNS) found.push_back(place - COLUMNS);
        if (place + COLUMNS < COLUMNS * ROWS) found.push_back(place + COLUMNS);
        return found;
    }
    int FindNeighbour(int place, int tile) const {
        for (const int next : NeighboursOf(place))
            if (tiles[next] == tile) return next;
        return -1;
    }
    // The shortest one, from there to the middle.
    std::vector<int> FindWay(int from) const {
        std::vector<int> before(tiles.size(), -1);
        std::deque<int> open{START};
        before[START] = START;
        for (; before[from] < 0; open.pop_front())
            for (const int next : NeighboursOf(open.front()))
                if (before[next] < 0 && tiles[next] == ICE) before[next] = open.front(), open.push_back(next);
        std::vector<int> way{from};
        while (way.back() != START) way.push_back(before[way.back()]);
        return way;
    }

    const Deal& deal;
    std::vector<int> tiles;
};

// Those who sit in the room, and more for the free seats.
Json::List FindOthers(const Deal& deal) {
    Json::List others = GetNeighbours(deal.table), more = deal.rules["others"].Items();
    std::ranges::shuffle(more, deal.table.chance);
    for (Json& userId : more)
        if (std::ranges::count(others, userId) == 0) others.push_back(std::move(userId));
    others.resize(deal.Number("players") - 1);
    return others;
}

Json CellOf(int place) { return Json::Object{{"x", place % COLUMNS}, {"y", place / COLUMNS}}; }

// Five players freeze the sea, each in his own spins. The first is the player: he wins a bit for each piece of his ice,
// more for a treasure below it, and all of it times what the rescued penguins have reached.
class Rescue {
public:
    explicit Rescue(Deal& deal) : deal(deal) {}

    void Play() {
        const Json first = sea.Tell();
        while (left > 0) PlayTurn();
        deal.bonuses.emplace_back(Json::Object{{"bonus_id", deal.rules["bonus_id"]},
                                               {"claim", true},
                                               {"win", total * Whole(multipliers.at(level))},
                                               {"result", Json::Object{{"initial_game_board", first},
                                                                       {"second_tile_board", second},
                                                                       {"user_game_result_list", TellPlayers()},
                                                                       {"goals", TellGoals()},
                                                                       {"initial_spin_count", deal.rules["spins"]},
                                                                       {"standings", std::move(standings)}}}});
    }

private:
    void PlayTurn() {
        --left;
        for (size_t player = 0; player < results.size(); ++player) results[player].push_back(Freeze(player == 0));
        Json::List links;
        for (const std::vector<int>& way : sea.TakePenguinsHome()) {
            Json::List cells;
            for (const int place : way) cells.push_back(CellOf(place));
            links.emplace_back(Json::Object{{"value", std::move(cells)}});
        }
        saved += std::ssize(links);
        results[0].back().Set("penguin_link_data", std::move(links));
        int added = ReachGoals();
        if (sea.IsFrozen()) left = added = 0;
        left += added;
        standings.emplace_back(Json::Object{{"saved", saved},
                                            {"level", level},
                                            {"multiplier", multipliers.at(level)},
                                            {"added_spins", added},
                                            {"spins_left", left},
                                            {"total", total}});
    }

    Json Freeze(bool isOwn) {
        Json result = Json::Object();
        const auto [place, found] = deal.Happens("ice") ? sea.Freeze() : std::pair(-1, WATER);
        if (place >= 0) result.Set("place_ice_data", Json::Object{{"cell", CellOf(place)}});
        const int treasure = found == TREASURE ? deal.DrawNumber("treasures") : 0;
        if (treasure > 0) result.Set("treasure_data", Json::Object{{"multiplier", treasure}});
        if (isOwn && place >= 0) total += piece * std::max(1, treasure);
        return result;
    }

    // Returns the spins that they bring. The second one opens the whole sea.
    int ReachGoals() {
        int added = 0;
        while (level < goals.size() && Whole(goals[level]) <= saved) {
            ++level;
            added += level < 3 ? 1 : 2;
            if (level != 2) continue;
            sea.Open(0, COLUMNS);
            second = sea.Tell();
        }
        return added;
    }

    Json::List TellPlayers() {
        Json::List players;
        for (size_t player = 0; player < results.size(); ++player)
            players.emplace_back(Json::Object{{"user_id", player == 0 ? Json("") : others[player - 1]},
                                              {"bet_multiplier", piece},
                                              {"spin_result_list", std::move(results[player])}});
        return players;
    }
    Json::List TellGoals() const {
        Json::List told;
        for (size_t i = 0; i < goals.size(); ++i)
            told.emplace_back(Json::Object{{"penguins", goals[i]}, {"multiplier", multipliers.at(i + 1)}});
        return told;
    }

    Deal& deal;
    const Json::List &goals = deal.rules["goals"].Items(), &multipliers = deal.rules["multipliers"].Items();
    const Json::List others = FindOthers(deal);
    const int64_t piece = deal.CreditOf(deal.rules["piece"].Number());
    Sea sea{deal};
    Json second;
    std::vector<Json::List> results = std::vector<Json::List>(others.size() + 1);  // of each player
    Json::List standings;
    int left = deal.Number("spins");
    int64_t total = piece, saved = 0;
    size_t level = 0;
};

void DealCommunityGame(Deal& deal) { Rescue(deal).Play(); }

const Twist COMMUNITY_GAME{"penguins", DealCommunityGame};

}

}

}
