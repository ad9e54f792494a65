/*
 * Prints cards whose single places decide what is won. The functions draw the wins with
 * ChooseWins, put symbols to match, pay the winning prizes and describe the layout in
 * scratcherInfo. PutCash serves both instant cash cards, while DrawnNumbers and PutOwnNumbers
 * serve the cards with winning numbers. What is shown and what is paid are set separately, so a
 * change to one must be matched in the other.
 */
#include "local/features/scratchers/CardPrinter.h"

// The cards on which single cells, numbers, dice or rows win.
namespace Korvane::Local {

namespace {

// The first symbol of the theme wins, and the second one wins all.
struct CashCard {
    // The other cells take symbols 2 to 9 of the theme, so none of them looks like these two by
    // its index.
    int hit, all, cells;
};

CashCard PutCash(CardPrinter& printer, bool mayWinAll) {
    const CashCard cash{printer.Theme(0), printer.Theme(1), printer.Count("cells")};
    const std::vector<bool> wins = printer.ChooseWins(cash.cells);
    // The cell with the symbol that wins all, or -1. Where it is allowed, one card in 40 has it.
    const int winsAll = mayWinAll && printer.Roll(40) == 0 ? printer.Roll(cash.cells) : -1;
    for (int i = 0; i < cash.cells; ++i) {
        // This cell has no prize of its own, and its entry in wins is passed over.
        if (i == winsAll) {
            printer.Put(cash.all);
            continue;
        }
        // If the card wins all, the other cells get winning prizes and pay them, whatever their
        // symbols. With 12 cells that makes 11 prizes.
        const int64_t prize = printer.GetPrize(wins[i] || winsAll >= 0);
        printer.PutWithPrize(wins[i] ? cash.hit : printer.Theme(2 + printer.Roll(8)), prize);
        if (wins[i] || winsAll >= 0) printer.Pay(prize);
    }
    return cash;
}

// The winning numbers, then as many others as the card has places.
struct DrawnNumbers {
    // Building this puts the winning numbers on the card, so it has to happen before the player's
    // own numbers are put. The range of numbers must be large enough for the winning ones and the
    // places together.
    DrawnNumbers(CardPrinter& printer, int places) : count(printer.Count("winning")) {
        drawn = printer.DrawNumbers(count + places, printer.Count("numbers"));
        for (int i = 0; i < count; ++i) printer.Put(drawn[i]);
    }
    // Begins again when there are more wins than winning numbers: with five of them, the sixth win
    // shows the first one again.
    int TakeWinning() { return drawn.at(used++ % count); }
    // Starts behind the winning numbers, so it can't return one of them. It doesn't wrap: taking
    // more than the card has places would throw.
    int TakeOther() { return drawn.at(count + others++); }

    // Stays before drawn and the counters, as the offsets into drawn are measured from it.
    const int count;
    std::vector<int> drawn;
    int used = 0, others = 0;
};

// One win in six is a symbol that multiplies its prize.
void PutOwnNumbers(CardPrinter& printer, DrawnNumbers& numbers, const std::vector<int>& multipliers) {
    for (const bool wins : printer.ChooseWins(printer.Count("own"))) {
        const int64_t prize = printer.GetPrize(wins);
        int symbol = wins ? numbers.TakeWinning() : numbers.TakeOther(), times = 1;
        // The test for an empty list comes before the roll, since there would be nothing to choose
        // from.
        if (wins && !multipliers.empty() && printer.Roll(6) == 0) {
            times = multipliers[printer.Roll(static_cast<int>(multipliers.size()))];
            symbol = CardPrinter::GetMultiplierSymbol(times);
        }
        // The prize is printed without the multiplier, and the symbol tells of it. A printed 500
        // with a symbol for 5 pays 2,500.
        printer.PutWithPrize(symbol, prize);
        if (wins) printer.Pay(prize * times);
    }
}

constexpr int SUM = 7, DOUBLE_SUM = 11;

// Two dice with one of these sums, or with none of them.
std::array<int, 2> ThrowDice(const CardPrinter& printer, int sum) {
    // Throws again until the sum fits, so that both dice stay random. A sum of 0 asks for a losing
    // throw, which is neither 7 nor 11. Other sums must be from 2 to 12, or this wouldn't end.
    while (true) {
        const std::array<int, 2> dice{1 + printer.Roll(6), 1 + printer.Roll(6)};
        const int shown = dice[0] + dice[1];
        if (sum ? shown == sum : shown != SUM && shown != DOUBLE_SUM) return dice;
    }
}

}

void PrintInstantCash(CardPrinter& printer) {
    const CashCard cash = PutCash(printer, false);
    printer.card.scratcherInfo = ScratcherInfoInstantCashDefault{.hitSymbol = cash.hit, .numScratchArea = cash.cells};
}

void PrintInstantCashWinItAll(CardPrinter& printer) {
    const CashCard cash = PutCash(printer, true);
    printer.card.scratcherInfo = ScratcherInfoInstantCashWinItAll{
        .hitSymbol = cash.hit, .winItAllSymbol = cash.all, .numScratchArea = cash.cells};
}

void PrintWinningNumbers(CardPrinter& printer) {
    // As many others are drawn as there are own places, which is enough even if no place wins.
    DrawnNumbers numbers(printer, printer.Count("own"));
    PutOwnNumbers(printer, numbers, {});
    printer.card.scratcherInfo =
        ScratcherInfoWinningNumbersDefault{.winningNumbers = numbers.count, .myNumbers = printer.Count("own")};
}

void PrintWinningNumbersWithMultipliers(CardPrinter& printer) {
    DrawnNumbers numbers(printer, printer.Count("own"));
    const std::vector<int> multipliers = printer.Counts("multipliers");
    PutOwnNumbers(printer, numbers, multipliers);
    ScratcherInfoWinningNumbersMultiplier info{.winningNumbers = numbers.count, .myNumbers = printer.Count("own")};
    for (const int each : multipliers) {
        // Both lists grow together, so a symbol and its multiplier share an index.
        info.winningNumbersMultiplierSymbolList.push_back(CardPrinter::GetMultiplierSymbol(each));
        info.winningNumbersMultiplierList.push_back(each);
    }
    printer.card.scratcherInfo = info;
}

void PrintMultipliedWinningNumbers(CardPrinter& printer) {
    DrawnNumbers numbers(printer, printer.Count("own"));
    PutOwnNumbers(printer, numbers, {});
    printer.PutMultiplier();
    printer.card.scratcherInfo =
        ScratcherInfoWinningNumbersGlobalMultiplier{.winningNumbers = numbers.count, .myNumbers = printer.Count("own")};
}

// A row with a winning number wins the prize at its end.
void PrintWinningNumbersInRows(CardPrinter& printer) {
    const std::vector<int> rows = printer.Counts("rows");
    ScratcherInfoWinningNumbersDynamicRows info;
    // The rows are added up first, because the numbers for all their places are drawn at once.
    for (const int length : rows) {
        info.rowNumList.push_back(length);
        info.myNumbers += length;
    }
    DrawnNumbers numbers(printer, info.myNumbers);
    info.winningNumbers = numbers.count;
    const std::vector<bool> wins = printer.ChooseWins(static_cast<int>(rows.size()));
    for (size_t row = 0; row < rows.size(); ++row) {
        // A winning row has one winning number, at a random place. In a losing row -1 matches no
        // place.
        const int winning = wins[row] ? printer.Roll(rows[row]) : -1;
        for (int i = 0; i < rows[row]; ++i) printer.Put(i == winning ? numbers.TakeWinning() : numbers.TakeOther());
    }
    // The prizes follow after the numbers of all rows, in the order of the rows.
    for (const bool won : wins) {
        const int64_t prize = printer.GetPrize(won);
        printer.PutPrize(prize);
        if (won) printer.Pay(prize);
    }
    printer.card.scratcherInfo = info;
}

// Each throw wins its prize with one sum, and twice that with another. Beside them, a symbol may win at once.
void PrintDice(CardPrinter& printer) {
    const ScratcherInfoDice info{.instantWinCredit = printer.GetPrize(20),
                                 .instantWinSymbol = printer.Theme(0),
                                 .numInstantWin = printer.Count("instant"),
                                 .numDiceTry = printer.Count("throws"),
                                 .diceHitSum = SUM,
                                 .diceTwiceSum = DOUBLE_SUM};
    // The chance to win at once is one in 12 for the whole card, however many symbols it has. With
    // two symbols the roll is from 0 to 23, and 0 and 1 win at that place.
    const int lucky = printer.Roll(12 * info.numInstantWin);
    for (int i = 0; i < info.numInstantWin; ++i)
        printer.Put(i == lucky ? printer.Theme(0) : printer.Theme(2 + printer.Roll(8)));
    if (lucky < info.numInstantWin) printer.Pay(info.instantWinCredit);

    std::vector<std::array<int, 2>> dice;
    std::vector<int64_t> prizes;
    for (const bool wins : printer.ChooseWins(info.numDiceTry)) {
        // One winning throw in five has the sum that pays twice.
        const int sum = !wins ? 0 : printer.Roll(5) == 0 ? DOUBLE_SUM : SUM;
        dice.push_back(ThrowDice(printer, sum));
        prizes.push_back(printer.GetPrize(wins));
        // The printed prize is the single one. The doubling shows in the sum of the dice.
        if (wins) printer.Pay(sum == DOUBLE_SUM ? 2 * prizes.back() : prizes.back());
    }
    // The first dice of all throws come before all second dice, so the two of one throw don't
    // stand side by side.
    for (const size_t die : {0, 1})
        for (const auto& each : dice) printer.Put(DIE + each[die]);
    for (const int64_t prize : prizes) printer.PutPrize(prize);
    printer.card.scratcherInfo = info;
}

void PrintThreeInARow(CardPrinter& printer) {
    const int rows = printer.Count("rows");
    const std::vector<bool> wins = printer.ChooseWins(rows);
    for (const bool won : wins) {
        const int symbol = printer.Roll(10);
        // A losing row has a pair and a third symbol that is 1 to 9 steps further on, so it can't
        // be the same. With symbol 7 and a roll of 4 it is 12 % 10 = 2.
        std::array<int, 3> row{symbol, symbol, won ? symbol : (symbol + 1 + printer.Roll(9)) % 10};
        printer.Shuffle(row);
        for (const int each : row) printer.Put(printer.Theme(each));
    }
    for (const bool won : wins) {
        const int64_t prize = printer.GetPrize(won);
        printer.PutPrize(prize);
        if (won) printer.Pay(prize);
    }
    printer.card.scratcherInfo = ScratcherInfoMatchThreeRow{.numRow = rows};
}

// No prize stands there more than twice but the one that is won.
void PrintThreePrizes(CardPrinter& printer) {
    const int cells = printer.Count("cells");
    // 0 stands for a card that doesn't win.
    const int64_t won = printer.ChooseWins(1)[0] ? printer.GetPrize(true) : 0;
    // The prize that is won is there three times from the start, and not at all on a losing card.
    std::vector<int64_t> others, prizes(won ? 3 : 0, won);
    for (const int64_t prize : printer.ListPrizes())
        if (prize != won) others.insert(others.end(), 2, prize);
    printer.Shuffle(others);
    // Needs enough other prizes to fill the card. With nine cells a winning card takes six of
    // these, from at least three amounts, and a losing one takes nine, from at least five.
    prizes.insert(prizes.end(), others.begin(), others.begin() + cells - std::ssize(prizes));
    printer.Shuffle(prizes);
    for (const int64_t prize : prizes) printer.PutPrize(prize);
    printer.Pay(won);
    printer.PutMultiplier();
    printer.card.scratcherInfo = ScratcherInfoMatchThreePrize{.numScratchArea = cells};
}

}
