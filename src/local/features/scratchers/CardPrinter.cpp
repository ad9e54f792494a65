/*
 * Prints the cells of a scratch card and keeps the sum it pays, drawing from one shared random
 * generator. A rule lays cells with the Put methods and adds to card.credit with Pay;
 * PutMultiplier then scales what was paid so far. Finish comes last, because it judges the win by
 * the final credit and fills in the covers.
 */
#include "local/features/scratchers/CardPrinter.h"

#include <algorithm>
#include <numeric>

namespace Korvane::Local {

namespace {

// The index of a factor is its symbol's offset from MULTIPLIER. These seven take 107 to 113, and
// an eighth would run into CLIMBER at 114.
constexpr int MULTIPLIERS[] = {1, 2, 3, 4, 5, 10, 20};

constexpr struct {
    int thousandths, weight;
} PRIZES[] = {{1000, 1}, {500, 3},  {200, 10}, {100, 40}, {50, 100},
              {20, 300}, {10, 800}, {5, 1500}, {2, 2000}, {1, 2000}};

// Starts from 1, so an empty list leaves the top prize undivided.
int GetGreatestMultiplier(const Json& kind) {
    int64_t greatest = 1;
    for (const Json& each : kind["multipliers"].Items()) greatest = std::max(greatest, Whole(each));
    return static_cast<int>(greatest);
}

// By how much of the top prize was won.
ScratcherBigWinType GetWinSize(int64_t credit, int64_t top) {
    using enum ScratcherBigWinType;
    // Must stay in falling order, as the first match is returned. With a top of 1000000, a credit
    // of 60000 fails at 100 (600 < 1000) and passes at 50 (1200), so it is SUPER_BIG.
    constexpr std::pair<int, ScratcherBigWinType> SIZES[] = {
        {500, EPIC}, {200, SUPER_MEGA}, {100, MEGA}, {50, SUPER_BIG}, {20, BIG}};
    for (const auto& [thousandths, size] : SIZES)
        if (credit > 0 && credit / thousandths >= top / 1000) return size;
    return DEFAULT;
}

}

// With a top of 1000000 and factors up to 20, greatest becomes 50000. The kind and the generator
// are held by reference and must outlive the printer.
CardPrinter::CardPrinter(std::mt19937_64& chance, const Json& kind, int64_t top)
    : kind(kind), chance(chance), top(top), greatest(top / GetGreatestMultiplier(kind)) {}

std::vector<int> CardPrinter::Counts(std::string_view name) const {
    std::vector<int> counts;
    for (const Json& each : kind[name].Items()) counts.push_back(static_cast<int>(Whole(each)));
    return counts;
}

// The count must not exceed the range, or the resize would pad the list with zeros.
std::vector<int> CardPrinter::DrawNumbers(int count, int most) const {
    std::vector<int> numbers(most);
    std::iota(numbers.begin(), numbers.end(), 1);
    Shuffle(numbers);
    numbers.resize(count);
    return numbers;
}

std::vector<bool> CardPrinter::ChooseWins(int places) const {
    // Weights for zero to four wins, adding up to 100: a quarter of the draws win nowhere.
    std::discrete_distribution<int> count{25, 45, 20, 8, 2};
    std::vector<bool> wins(places);
    std::fill_n(wins.begin(), std::min(count(chance), places), true);
    Shuffle(wins);
    return wins;
}

int64_t CardPrinter::GetPrize(bool wins) const {
    std::vector<int> weights;
    // The weights add up to 6754, so a won place gets the greatest prize once in 6754 draws, while
    // a lost one shows each of the ten equally often.
    for (const auto& prize : PRIZES) weights.push_back(wins ? prize.weight : 1);
    return GetPrize(PRIZES[std::discrete_distribution<int>(weights.begin(), weights.end())(chance)].thousandths);
}

std::vector<int64_t> CardPrinter::ListPrizes() const {
    std::vector<int64_t> prizes;
    for (const auto& prize : PRIZES) prizes.push_back(GetPrize(prize.thousandths));
    return prizes;
}

void CardPrinter::Put(int symbol, bool isHit, ScratcherCover cover) {
    card.symbolList.push_back(
        {.symbolType = ScratcherSymbolType::SYMBOL, .symbolId = symbol, .isHit = isHit, .coverId = cover});
}

void CardPrinter::PutPrize(int64_t prize) {
    card.symbolList.push_back(
        {.symbolType = ScratcherSymbolType::PRIZE, .prize = prize, .isHighWin = prize >= GetPrize(200)});
}

void CardPrinter::PutWithPrize(int symbol, int64_t prize) {
    card.symbolList.push_back({.symbolType = ScratcherSymbolType::BOTH,
                               .symbolId = symbol,
                               .prize = prize,
                               .isHighWin = prize >= GetPrize(200)});
}

// Must follow the last Pay, since later coins would not be multiplied. Factors 1, 2 and 5 weigh 1,
// 0.5 and 0.2, so high ones are rare.
int CardPrinter::PutMultiplier() {
    const std::vector<int> multipliers = Counts("multipliers");
    std::vector<double> weights;
    for (const int each : multipliers) weights.push_back(1.0 / each);
    const int chosen = multipliers.at(std::discrete_distribution<int>(weights.begin(), weights.end())(chance));
    Put(GetMultiplierSymbol(chosen));
    card.credit *= chosen;
    return chosen;
}

int CardPrinter::GetMultiplierSymbol(int multiplier) {
    const auto* const found = std::ranges::find(MULTIPLIERS, multiplier);
    if (found == std::end(MULTIPLIERS)) throw std::logic_error("no symbol multiplies by that");
    return MULTIPLIER + static_cast<int>(found - MULTIPLIERS);
}

RewardResultScratcher CardPrinter::Finish() {
    card.bigWinType = GetWinSize(card.credit, top);
    card.version = 1;
    // OWN_COVER holds the place until the theme is applied: theme 2 gives cover 5.
    for (ScratcherSymbol& symbol : card.symbolList)
        if (symbol.coverId == OWN_COVER) symbol.coverId = THEME_COVERS + Count("theme");
    return card;
}

}
