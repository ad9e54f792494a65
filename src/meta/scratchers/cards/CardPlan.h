#pragma once

#include <map>

#include "meta/scratchers/cards/LadderPlan.h"
#include "meta/scratchers/cards/ScratchCard.h"

namespace Korvane {

// Indices of a card's cells.
using Cells = std::vector<int>;

// Cells that open together, or one after the other.
struct CardStep {
    enum Show {
        EACH,        // one by one, and what they light up
        EACH_PLAIN,  // one by one
        ALL,
        ALL_PLAIN,
        LIGHT,  // they are open already
        FLASH,  // the same, where some are lit up already
        WALK,   // the players of a ladder go down
    };
    Cells cells;
    Show show = EACH;
    float pause = -1;  // until the next step; below 0 as the player has it
};

// A text beside the cells, or over them once one of them has opened.
struct CardCaption {
    std::string text;
    Rect place;
    int after = -1;
    Color ribbon{0, 0, 0, 0};
};

// Where the cells of a card are, and in what order they open. The server has decided what the card pays; the plan finds
// the cells that tell why.
//
// Each rule is a function that takes the cells in their order, and gives them places and steps. A card that doesn't fit
// its rule is opened as it is.
class CardPlan {
public:
    static constexpr Rect ROOM{-430, -230, 860, 460};

    explicit CardPlan(const ScratchCard& card);

    const ScratchCard& card;
    std::vector<Rect> places;  // of the cells, from the middle of the card
    std::vector<CardCaption> captions;
    std::map<int, std::string> prints;  // what stands on the foil of a cell, until that is scratched off
    std::vector<CardStep> steps;
    std::map<int, Cells> lights;  // what lights up with a cell
    std::optional<LadderPlan> ladder;

    // For the rules. Throws where the card has no more cells.
    Cells Take(int count);
    int TakeOne() { return Take(1)[0]; }
    int GetSymbol(int cell) const { return card.cells[cell].symbol; }

    // A grid as large as there is room. Without a number of columns, with the one that leaves the cells the most.
    void Lay(const Cells& cells, Rect room, int columns = 0, Vector2 most = {190, 130}, float gap = 8);
    void Write(std::string text, Rect place) { captions.push_back({std::move(text), place}); }
    // Cuts a line with that text off the top.
    void Head(std::string_view key, Rect& room);

    // None without cells.
    void Play(const Cells& cells, CardStep::Show show = CardStep::EACH, float pause = -1);
    void Light(int cell, const Cells& with);
    void LightEach(const Cells& cells);
    // The last cell, which multiplies all that was won.
    void PlayMultiplier(Rect room, bool hasWon = true);

private:
    void OpenPlainly();

    int taken = 0;
};

// The prizes that are won open before the others.
struct CardOutcome {
    void Judge(CardPlan& plan, int cell, bool wins);
    void Play(CardPlan& plan) const;

    Cells hit, miss;
};

// These shorten the room by what they return.
Rect CutTop(Rect& room, float height);
Rect CutRight(Rect& room, float width);
// By rows, from the top.
std::vector<Rect> Split(Rect room, int columns, int rows, float gap = 12);

void PlanInstantCash(CardPlan& plan);
void PlanWinningNumbers(CardPlan& plan);
void PlanWinningNumbersInRows(CardPlan& plan);
void PlanDice(CardPlan& plan);
void PlanThreeInARow(CardPlan& plan);
void PlanThreePrizes(CardPlan& plan);
void PlanPoker(CardPlan& plan);
void PlanBingo(CardPlan& plan);
void PlanKenoSteps(CardPlan& plan);
void PlanKenoCube(CardPlan& plan);
void PlanKenoColumns(CardPlan& plan);
void PlanLadder(CardPlan& plan);

}
