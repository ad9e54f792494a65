#pragma once

#include "local/Feature.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// What is printed below the cover, as the client's content has it: the numbers from 1 on, what cards of several kinds
// share, and ten symbols for each theme.
enum ScratcherSign {
    FREE_CELL = 100,
    DIE = 100,
    MULTIPLIER = 107,
    CLIMBER = 114,
    PLAYING_CARD = 120,
    JOKER = 172,
    THEMES = 180
};

// What is printed on the cover, in the same way. A number can be read through its own.
enum ScratcherCover { OWN_COVER, READABLE, CARD_BACK, THEME_COVERS };

// A scratch card while it is printed. A rule puts down the cells in the order in which the client reads them, and pays
// for those that win, so that whoever reads the card comes to the same sum.
class CardPrinter {
public:
    // The top prize is the greatest of one place, with the greatest multiplier.
    CardPrinter(std::mt19937_64& chance, const Json& kind, int64_t top);

    int Count(std::string_view name) const { return static_cast<int>(Whole(kind[name])); }
    std::vector<int> Counts(std::string_view name) const;
    // A symbol of the card's theme, from 0 to 9.
    int Theme(int symbol) const { return THEMES + 10 * Count("theme") + symbol; }

    int Roll(int sides) const { return static_cast<int>(chance() % static_cast<uint64_t>(sides)); }
    // Different ones from 1 on.
    std::vector<int> DrawNumbers(int count, int most) const;
    void Shuffle(auto& items) const { std::shuffle(items.begin(), items.end(), chance); }
    // Which of the places win: mostly one, or none.
    std::vector<bool> ChooseWins(int places) const;

    // From a thousandth of the greatest prize up. One that is won is small as a rule; others may be any.
    int64_t GetPrize(int thousandths) const { return greatest * thousandths / 1000; }
    int64_t GetPrize(bool wins) const;
    std::vector<int64_t> ListPrizes() const;

    void Put(int symbol, bool isHit = false, ScratcherCover cover = OWN_COVER);
    void PutReadable(int number) { Put(number, false, READABLE); }
    void PutPrize(int64_t prize);
    void PutWithPrize(int symbol, int64_t prize);
    void Pay(int64_t coins) { card.credit += coins; }
    // The last cell, which multiplies all that was won. Returns by how much.
    int PutMultiplier();
    static int GetMultiplierSymbol(int multiplier);

    // With what is told of every card.
    RewardResultScratcher Finish();

    RewardResultScratcher card;

private:
    const Json& kind;
    std::mt19937_64& chance;
    const int64_t top;
    const int64_t greatest;  // before it is multiplied
};

// The rules by their files.
void PrintInstantCash(CardPrinter& printer);
void PrintInstantCashWinItAll(CardPrinter& printer);
void PrintWinningNumbers(CardPrinter& printer);
void PrintWinningNumbersWithMultipliers(CardPrinter& printer);
void PrintWinningNumbersInRows(CardPrinter& printer);
void PrintMultipliedWinningNumbers(CardPrinter& printer);
void PrintDice(CardPrinter& printer);
void PrintThreeInARow(CardPrinter& printer);
void PrintThreePrizes(CardPrinter& printer);
void PrintPoker(CardPrinter& printer);
void PrintMultipliedPoker(CardPrinter& printer);
void PrintBingo(CardPrinter& printer);
void PrintMultipliedBingo(CardPrinter& printer);
void PrintKenoSteps(CardPrinter& printer);
void PrintMultipliedKenoSteps(CardPrinter& printer);
void PrintSmallKenoCube(CardPrinter& printer);
void PrintBigKenoCube(CardPrinter& printer);
void PrintKenoColumns(CardPrinter& printer);
void PrintLadder(CardPrinter& printer);
void PrintLadderWithBonus(CardPrinter& printer);
void PrintMultipliedLadder(CardPrinter& printer);

}
