#pragma once

#include <span>

#include "local/rounds/Deal.h"

namespace Korvane::Local::Rounds {

// Respins on a board whose symbols act once they have landed: on themselves, on others, or on the board. The rules are
// those of the twist at work:
//
// "board": its columns and rows, and perhaps how many of these are open at first, from the lowest; "respins": 3
// "like_reels": its columns are as high as the reels have stopped
// "lies_first": what is there before is told as an entry of its own, not with what lands in the first respin, and acts
//     before that; with it lie so many coins as it "lays"
// "first": how many land at once, "lands": the chance of each free cell in a hundred, from then on
// "starters": the symbol that each pot has on the board from the start, where it is open
// "symbols": with their weights; "coin": the plain one of them, "blank": none
// "coins", "values" and "gifts": bets with their weights, below 0 the jackpots from -1 on, and at last all of them
// "acts": by symbol. One may need a "pot" that is open, has an "order" among those that act together, and the "effect"
//     that the machine shows. What it does is in its other members: "values" gives itself one of those, "times"
//     multiplies all others, or as many as "targets" draws, "collects" adds up those that don't, and "collects_all"
//     with it these too, but what "leaves_jackpots" none of those, "shares" adds its own worth to all others, "gives"
//     adds gifts to as many others as "targets" draws, but to no jackpot, and where it "upgrades" too may make the
//     "next" symbol of these instead, "unlocks" has one act that waits, "commands" some to act again, "opens" a row,
//     "spins" grants so many more respins or draws their number, and may "add_up". One that "repeats" does so after
//     each respin, one that waits "after" so many, one that "leaves" once. What it does "then" is another such rule.
// "full": the jackpot of a board that is full, or the best that is open at the bet
// "table": one that is full wins a "jackpot" too, as "full" does; "needed" are the acts that each "lights" a place of
// it "full_row": the "effect" of a row that is full, which opens another; "full_board": the same for all that are open
// "multiplies": what all are worth are multipliers, whose sum pays so many bets. Only one of them repeats
// "most": from that worth of all on, none that acts lands any more, and none acts
// "keeps_count": that of the respins isn't reset by what lands, only raised by what grants more
// "column_wheel": the prizes for a column that is full, by its rows: a factor for all in it, or below 0 the bets that
//     they share
class ActingBoard {
public:
    ActingBoard(Deal& deal, Json::List openPots);

    // What is there before, perhaps in a row that isn't open yet. Cells are counted row by row.
    void Put(int cell, int symbol, int64_t credit);
    void PutAnywhere(int symbol);
    void PutCoin(int cell, double bets);
    void PutCoinAnywhere();
    // All that another has held.
    void Take(const ActingBoard& other) { cells = other.cells; }
    int CountHeld() const { return static_cast<int>(std::ssize(cells)) - CountEmpty(); }
    // The bonus.
    Json Play();
    // What is on the wheel of each column: factors, and below 0 what each cell gets.
    Json::List TellWheels() const;

private:
    struct Cell {
        int symbol = -1, jackpot = -1;
        int64_t credit = 0, times = 1;  // by which a jackpot has been multiplied
        int waits = 0;
    };

    const Json& RuleOf(int symbol) const { return deal.rules["acts"][std::to_string(symbol)]; }
    bool IsOpen(int cell) const { return cell / columns >= rows - std::min(openRows, heights[cell % columns]); }
    std::vector<int> FindOpen(const auto& fits) const;
    std::vector<int> FindCovered() const;
    // As many of them as the rule draws.
    std::vector<int> Some(std::vector<int> from, const Json& targets) const;
    int CountFree() const;
    int CountEmpty() const;
    bool HasMost() const;

    std::vector<int> Land(bool isFirst);
    void ActOn(const std::vector<int>& landed);
    bool IsIdle(const Json& rule, std::span<const int> before) const;
    void Place(int cell, bool isPlain, std::span<const int> before);
    void TakeJackpot(Cell& cell, int jackpot) const;
    void Give(Cell& cell, double bets) const;
    Json Tell(int cell) const;
    Json::List TellAll(const std::vector<int>& told) const;

    std::vector<int> FindActors(const std::vector<int>& landed);
    void Act(int actor) { Act(actor, RuleOf(cells[actor].symbol)); }
    void Act(int actor, Json rule);
    void Command(int actor, const Json& rule);
    void OpenAnother(int row, const Json& effect);
    void OpenFullRows();
    void TurnWheels();
    void TurnWheel(const std::vector<int>& full);
    Json::List TellWheel(int64_t cellCount) const;
    std::vector<int> FindOthers(int actor, const auto& fits) const;
    std::vector<int> FindOtherCredits(int actor) const;
    // These return whom they have changed.
    std::vector<int> MultiplyOthers(int actor, const Json& rule);
    std::vector<int> ShareWithOthers(int actor, const Json& rule);
    std::vector<int> GiveOthers(int actor, const Json& rule);
    std::vector<int> UnlockAnother(int actor, const Json& rule);
    std::vector<int> CollectOthers(int actor, const Json& rule);
    Json::List ChangeOthers(int actor, const Json& rule);
    bool ChangeItself(int actor, const Json& rule, const Json::List& changed);

    Deal& deal;
    const Json::List openPots;
    int columns, rows, openRows;
    int most, left = 0, respin = 0;  // respins without a coin, those to come, and the one that is played
    std::vector<Cell> cells;
    std::vector<int> heights;      // of the columns
    int lit = 0;                   // places of the table
    std::vector<int> fullRows;     // that have opened another
    std::vector<int> fullColumns;  // whose wheels have turned
    Json::List acts;
};

}
