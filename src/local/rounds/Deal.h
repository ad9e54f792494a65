#pragma once

#include "local/rounds/Pays.h"
#include "local/rounds/Rounds.h"

namespace Korvane::Local::Rounds {

// So far no round gets. It only ends one that a test's wish would keep going for ever.
constexpr int ENDLESS = 1000;

// The place of one of the items, by chance: each is as likely as its weight.
size_t DrawPlace(const Table& table, const Json::List& items, const auto& weightOf) {
    int64_t total = 0;
    for (const Json& item : items) total += weightOf(item);
    if (total <= 0) throw std::out_of_range("nothing to draw from");
    size_t place = 0;
    for (auto left = static_cast<int64_t>(table.chance() % total); (left -= weightOf(items[place])) >= 0;) ++place;
    return place;
}

// What is kept for each bet. All of it is told with each answer.
const Json& BetState(Table table, int64_t bet);
void SetBetState(Table table, int64_t bet, std::string_view key, Json value);

// A spin whose reels have stopped, before its wins are counted.
struct Deal {
    Table table;
    int64_t bet;
    // What the free spins that it belongs to remember; none in the base game. Its "windows" replace those of the game.
    Json* series;
    const Json::List &strips, &stops;
    Window& window;
    Json& answer;
    std::vector<Window>& windows;  // all that spin together; the first is that one
    Json::List bonuses = {};       // that it wins by a twist, each a feature and its round in one
    int64_t win = 0;               // by a twist, outside of them
    int64_t lineWin = 0;           // by a twist that has counted lines or ways itself
    int64_t multiplier = 1;        // of the lines and ways; the answer tells it
    Json rules = {};               // of the twist that is at work

    int Number(std::string_view rule) const;
    int Below(size_t count) const { return static_cast<int>(table.chance() % count); }
    // The rule is a chance in a hundred.
    bool Happens(std::string_view rule) const { return Below(10'000) < 100 * rules[rule].Number(); }
    // The rule is a list of pairs: a value and its weight.
    double Draw(std::string_view rule) const;
    int DrawNumber(std::string_view rule) const { return static_cast<int>(Draw(rule)); }
    // The strips that the rule "strip_set" names, and a spin of them: any stops, and what the machine shows there.
    const Json::List& StripSet() const;
    std::pair<Json::List, Window> SpinStripSet() const;

    // Reels that have changed their height since they were dealt. They show their strips, and nothing else.
    Json::List Heights() const { return answer["row_count_per_reel"].Items(); }
    void SetHeights(const Json::List& heights) const;

    int64_t CreditOf(double bets) const;
    int64_t LineBet() const;
    int64_t WorthOfJackpot(int index) const;
    int64_t TakeJackpot(int index) const;  // once it is won for certain
    bool IsOpenJackpot(int index) const;
    // By the weights that the rule lists from the smallest on, among those that are open at this bet.
    int DrawJackpot(std::string_view rule) const;
    // A bonus that pays a jackpot when it is claimed, for the "bonuses" of another.
    Json JackpotBonus(int index, int64_t multiplier = 1) const;
    // What the machine itself keeps at this bet: its "CustomBet".
    const Json& Kept() const { return BetState(table, bet)["custom"]; }
    void Keep(std::string_view key, Json value) const;
    // A member of the answer's "custom".
    void Tell(std::string_view key, Json value) const;
};

// Rules in code, for what remembers earlier spins or what a few authored rounds would soon repeat. A machine's file
// names them with their numbers: "twists": {"tiger pick": {...}}. Each machine's file has a namespace of its own.
//
//     namespace Korvane::Local::Rounds {
//     namespace {
//     namespace Tiger {
//     const Twist PICK{"tiger pick", DealPick};
//     }
//     }
//     }
class Twist {
public:
    using Function = void (*)(Deal&);

    Twist(std::string_view name, Function function);
    // What a test wishes replaces members of their rules. Throws std::out_of_range for a name that none has.
    static void ApplyAll(const Json& twists, const Json& wished, Deal& deal);
};

inline Json ListOf(const auto& numbers) { return Json::List(numbers.begin(), numbers.end()); }

}
