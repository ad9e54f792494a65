/*
 * Prints bingo and keno cards by drawing numbers first and then comparing the player's own with
 * them. The drawn numbers are put down as covered cells, the player's as readable ones, and each
 * hit that counts is paid at once. Templates serve variants that differ only in the type of their
 * scratcherInfo. Where a card has a multiplier, it is put last, after everything has been paid.
 */
#include "local/features/scratchers/CardPrinter.h"

// Bingo and keno: numbers are drawn, and what they complete on the player's boards wins.
namespace Korvane::Local {

namespace {

// Places on a board count row by row from 0 to 24, so the center is 12.
constexpr int BOARD = 5, CENTER = BOARD * BOARD / 2, KENO_DRAWN = 20;

using Pattern = std::vector<int>;
// Holds places, not numbers. The lines are the five rows and five columns, taken alternately, and
// a diagonal alone is not among them.
struct BingoPatterns {
    std::vector<Pattern> lines;
    Pattern corners{0, 4, 20, 24}, cross;

    BingoPatterns() {
        for (int line = 0; line < BOARD; ++line) {
            Pattern row, column;
            for (int i = 0; i < BOARD; ++i) {
                row.push_back(line * BOARD + i);
                column.push_back(i * BOARD + line);
            }
            lines.insert(lines.end(), {row, column});
        }
        for (int i = 0; i < BOARD; ++i) {
            cross.push_back(i * BOARD + i);
            // The diagonals meet in the center, which is skipped the second time, so the cross has
            // nine places.
            if (i != BOARD / 2) cross.push_back(i * BOARD + BOARD - 1 - i);
        }
    }
};

// Fifteen numbers belong to each column, and the middle is free.
std::vector<int> MakeBoard(const CardPrinter& printer) {
    std::vector<int> board(size_t{BOARD * BOARD});
    for (int column = 0; column < BOARD; ++column) {
        const std::vector<int> numbers = printer.DrawNumbers(BOARD, 15);
        // Column 2 gets numbers from 31 to 45. Drawing each column separately keeps numbers from
        // repeating on a board.
        for (int row = 0; row < BOARD; ++row) board[row * BOARD + column] = 15 * column + numbers[row];
    }
    // FREE_CELL is 100, above the highest number of 75, so it cannot be mistaken for a drawn one.
    board[CENTER] = FREE_CELL;
    return board;
}

Bingo2DArray Row(const std::vector<int>& numbers) { return {.row = List<int>(numbers)}; }

template <class Info>
void PutBingo(CardPrinter& printer) {
    const int boards = printer.Count("boards");
    const std::vector<int> draws = printer.Counts("draws");
    // The draws are slices of one shuffled list, so no number is called twice: draws of 10, 5 and
    // 5 call 20 numbers. Their sum must not exceed 75.
    const int called = std::accumulate(draws.begin(), draws.end(), 0);
    const std::vector<int> numbers = printer.DrawNumbers(called, 15 * BOARD);
    auto next = numbers.begin();
    for (const int count : draws) {
        printer.card.bingoCallersNumberList.push_back(Row({next, next + count}));
        next += count;
    }
    for (const int number : numbers) printer.Put(number);

    const BingoPatterns patterns;
    // Lines come first, then corners, then the cross.
    for (const Pattern& line : patterns.lines) printer.card.bingoWinPatternIndexList.push_back(Row(line));
    for (const Pattern* const each : {&patterns.corners, &patterns.cross})
        printer.card.bingoWinPatternIndexList.push_back(Row(*each));
    Info info{.numScratchArea = called + boards * BOARD * BOARD, .numBingoCard = boards};
    for (int i = 0; i < boards; ++i) {
        const std::vector<int> board = MakeBoard(printer);
        for (const int number : board) printer.PutReadable(number);
        // Each complete pattern pays by itself, so two lines on a board pay the line prize twice.
        // The center counts as hit without being drawn.
        const auto pays = [&](const Pattern& pattern, int64_t prize) {
            const bool isComplete = std::ranges::all_of(
                pattern, [&](int place) { return place == CENTER || std::ranges::count(numbers, board[place]) > 0; });
            if (isComplete) printer.Pay(prize);
        };
        // One prize is chosen for all lines of a board, so the lists of prizes get one entry per
        // board and are read by the same index.
        constexpr int LINES[] = {2, 5, 10};
        info.linePrizeList.push_back(printer.GetPrize(LINES[printer.Roll(3)]));
        info.fourCornersPrizeList.push_back(printer.GetPrize(50));
        info.xPrizeList.push_back(printer.GetPrize(1000));
        for (const Pattern& line : patterns.lines) pays(line, info.linePrizeList[i]);
        pays(patterns.corners, info.fourCornersPrizeList[i]);
        pays(patterns.cross, info.xPrizeList[i]);
    }
    printer.card.scratcherInfo = info;
}

// The drawn numbers are the first cells of every keno card.
struct KenoDraw {
    explicit KenoDraw(CardPrinter& printer) : numbers(printer.DrawNumbers(KENO_DRAWN, printer.Count("numbers"))) {
        for (const int number : numbers) printer.Put(number);
    }
    int CountHits(auto begin, auto end) const {
        return static_cast<int>(
            std::count_if(begin, end, [this](int number) { return std::ranges::count(numbers, number) > 0; }));
    }

    std::vector<int> numbers;
};

List<int64_t> ListPrizes(const CardPrinter& printer, std::initializer_list<int> thousandths) {
    auto prizes = List<int64_t>::Empty();
    for (const int each : thousandths) prizes.push_back(printer.GetPrize(each));
    return prizes;
}

// A row that is one number longer than the one before wins more.
template <class Info>
void PutKenoSteps(CardPrinter& printer) {
    const KenoDraw draw(printer);
    const Info info{.rowCount = 6, .prizeList = ListPrizes(printer, {1, 5, 20, 100, 300, 1000})};
    // Rows of 1 to 6 numbers need 6 * 7 / 2 = 21 of them, all different across the card.
    const std::vector<int> own = printer.DrawNumbers(info.rowCount * (info.rowCount + 1) / 2, printer.Count("numbers"));
    auto next = own.begin();
    for (int row = 0; row < info.rowCount; ++row) {
        const auto end = next + row + 1;
        // A row pays only if all its numbers were drawn; partial hits give nothing. This must run
        // before the loop below, which moves next to the end of the row.
        if (draw.CountHits(next, end) == row + 1) printer.Pay(info.prizeList[row]);
        while (next != end) printer.PutReadable(*next++);
        printer.PutPrize(info.prizeList[row]);
    }
    printer.card.scratcherInfo = info;
}

// Two rows of five numbers. A cube lies between two columns, and wins with the four numbers around it.
template <class Info>
void PutKenoCube(CardPrinter& printer, std::initializer_list<int> cubes, std::initializer_list<int> thousandths) {
    constexpr int COLUMNS = 5, OWN = 2 * COLUMNS;
    const KenoDraw draw(printer);
    Info info{.numberCount = OWN, .prizeList = ListPrizes(printer, thousandths)};
    const std::vector<int> own = printer.DrawNumbers(OWN, printer.Count("numbers"));
    for (const int number : own) printer.PutReadable(number);
    // The fewest hits that pay, chosen so that ten hits reach the last prize. Seven prizes give 11
    // - 7 = 4, so 4 hits pay the first and 10 the seventh; six prizes start at 5 hits.
    const int unpaid = OWN + 1 - static_cast<int>(info.prizeList.size()), hits = draw.CountHits(own.begin(), own.end());
    if (hits >= unpaid) printer.Pay(info.prizeList[hits - unpaid]);
    for (const int left : cubes) {
        // The two rows lie one after the other in own, so a left of 3 takes indexes 3, 4, 8 and 9.
        // A left of 4 would have no column to its right.
        const std::vector<int> around{own[left], own[left + 1], own[left + COLUMNS], own[left + COLUMNS + 1]};
        const bool won = draw.CountHits(around.begin(), around.end()) == std::ssize(around);
        // The bool picks the overload that draws at random. A lost cube shows a prize too, but is
        // not paid.
        const int64_t prize = printer.GetPrize(won);
        printer.PutPrize(prize);
        if (won) printer.Pay(prize);
        info.winningNumbersAroundCube.push_back({.numbers = List<int>(around)});
    }
    printer.card.scratcherInfo = info;
}

}

void PrintBingo(CardPrinter& printer) { PutBingo<ScratcherInfoBingoDefault>(printer); }

void PrintMultipliedBingo(CardPrinter& printer) {
    PutBingo<ScratcherInfoBingoMultiplier>(printer);
    // After PutBingo, so that the credit of all boards is multiplied.
    printer.PutMultiplier();
}

void PrintKenoSteps(CardPrinter& printer) { PutKenoSteps<ScratcherInfoKenoStepped>(printer); }

void PrintMultipliedKenoSteps(CardPrinter& printer) {
    PutKenoSteps<ScratcherInfoKenoSteppedMultiplier>(printer);
    printer.PutMultiplier();
}

void PrintSmallKenoCube(CardPrinter& printer) {
    // Cubes lie only between the two outermost pairs of columns, and prizes begin at four hits.
    PutKenoCube<ScratcherInfoKenoCubeSmall>(printer, {0, 3}, {1, 2, 5, 20, 100, 500, 1000});
}

void PrintBigKenoCube(CardPrinter& printer) {
    // Every pair of neighboring columns has a cube, and prizes begin at five hits.
    PutKenoCube<ScratcherInfoKenoCubeBig>(printer, {0, 1, 2, 3}, {2, 5, 20, 100, 500, 1000});
}

// Each column pays by its hits, from three on.
void PrintKenoColumns(CardPrinter& printer) {
    // The prizes must number LENGTH - LEAST + 1: 3 hits read index 0 and 8 hits read index 5, the
    // last.
    constexpr int LEAST = 3, LENGTH = 8;
    const KenoDraw draw(printer);
    const ScratcherInfoKenoGeneral info{.columnCount = printer.Count("columns"),
                                        .columnLength = LENGTH,
                                        .prizeList = ListPrizes(printer, {2, 10, 50, 200, 500, 1000})};
    // Columns times eight must not exceed the range of numbers, as DrawNumbers would fill the rest
    // with zeros.
    const std::vector<int> own = printer.DrawNumbers(info.columnCount * LENGTH, printer.Count("numbers"));
    for (int column = 0; column < info.columnCount; ++column) {
        const auto begin = own.begin() + column * LENGTH;
        if (const int hits = draw.CountHits(begin, begin + LENGTH); hits >= LEAST)
            printer.Pay(info.prizeList[hits - LEAST]);
    }
    for (const int number : own) printer.PutReadable(number);
    // Stands after the columns were paid and after the player's numbers, so it scales the whole
    // sum and is the last cell.
    printer.PutMultiplier();
    printer.card.scratcherInfo = info;
}

}
