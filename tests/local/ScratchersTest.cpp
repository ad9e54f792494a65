/*
 * Prints ten thousand cards for each rule and checks that the credit on every card equals what a
 * separate reading of it comes to. Seen turns a card into texts and prizes with one position that
 * moves forward, and the Judge functions take cells from it in the order in which they are
 * printed. A judge that takes too few or too many cells therefore misreads all that follow. Judge
 * picks the function by the card's rule and applies a multiplier where the rule has one. The test
 * also keeps the share of winning cards and the average prize within bounds.
 */
#include <gtest/gtest.h>

#include <array>
#include <fstream>
#include <numeric>
#include <set>

#include "TestFolders.h"
#include "local/Server.h"
#include "local/features/scratchers/Scratchers.h"
#include "wire/messages/Game.h"

// What the server pays for a scratch card is what a player comes to who reads it. This reckoning is its own: of the
// cells it knows only the texts and amounts that show, and of the rest what is printed beside them.
namespace Korvane::Local {

namespace {

using enum RewardScratcherRule;
using Texts = std::vector<std::string>;

// The symbols as the client's content shows them.
const Texts& ShownSymbols() {
    // Read once, on the first call, and kept until the program ends, so the returned reference
    // stays valid.
    static const Texts SYMBOLS = [] {
        std::ifstream file(InProject("content/lobby0/scratchers/Scratcher Cards.json"));
        const Json cards = Json::Parse(std::string(std::istreambuf_iterator(file), {}));
        Texts texts;
        // An asset is either a plain string or an object with a text. The order must be kept,
        // since a symbol's id is its place in this list.
        for (const Json& symbol : cards["symbolAssets"].Items())
            texts.push_back(symbol.Is<std::string>() ? symbol.Text() : symbol["text"].Text());
        return texts;
    }();
    return SYMBOLS;
}

// The two lists run side by side, one entry for each cell. Take and TakePrize move the same
// position, so a cell is read either as a text or as a prize.
struct Seen {
    explicit Seen(const RewardResultScratcher& card) {
        for (const ScratcherSymbol& symbol : card.symbolList) {
            // A cell that shows only a prize gets an empty text, and one that shows only a symbol
            // gets the prize 0. So no judge can rely on a value that the player does not see.
            texts.push_back(symbol.symbolType == ScratcherSymbolType::PRIZE ? "" : ShownSymbols().at(symbol.symbolId));
            prizes.push_back(symbol.symbolType == ScratcherSymbolType::SYMBOL ? 0 : symbol.prize);
        }
    }
    // The caller must not ask for more cells than are left.
    Texts Take(int count) {
        const Texts taken(texts.begin() + next, texts.begin() + next + count);
        next += count;
        return taken;
    }
    int64_t TakePrize() { return prizes.at(next++); }
    bool IsAtEnd() const { return next == std::ssize(texts); }

    Texts texts;
    std::vector<int64_t> prizes;
    int next = 0;
};

bool Has(const Texts& all, const std::string& text) { return std::ranges::count(all, text) > 0; }
// The number is read up to the X, so 5X gives 5.
int64_t Times(const std::string& text) {
    EXPECT_TRUE(text.ends_with("X")) << text;
    return std::stoi(text);
}
// The place in the list plus one: the third face gives 3. A text that is no die would give 7.
int Pips(const std::string& die) {
    const Texts faces{"⚀", "⚁", "⚂", "⚃", "⚄", "⚅"};
    return static_cast<int>(std::ranges::find(faces, die) - faces.begin()) + 1;
}

// Here every cell has both a text and a prize. An empty text for all means that the card has no
// symbol that wins everything.
int64_t JudgeCash(Seen seen, const std::string& hit, const std::string& all) {
    const bool winsAll = !all.empty() && Has(seen.texts, all);
    int64_t sum = 0;
    for (size_t i = 0; i < seen.texts.size(); ++i)
        if (winsAll || seen.texts[i] == hit) sum += seen.prizes[i];
    return sum;
}

int64_t JudgeNumbers(Seen& seen, int winning, int own) {
    const Texts numbers = seen.Take(winning);
    int64_t sum = 0;
    for (int i = 0; i < own; ++i) {
        // The text is read without moving on, because the prize belongs to the same cell and
        // TakePrize makes the step.
        const std::string& text = seen.texts[seen.next];
        const int64_t prize = seen.TakePrize();
        // A multiplier wins without matching a number: 5X beside a prize of 1000 gives 5000.
        if (text.ends_with("X")) sum += prize * Times(text);
        else if (Has(numbers, text)) sum += prize;
    }
    return sum;
}

// The winning numbers come first, then the numbers of all rows, then one prize for each row. A row
// with several matches still wins only once.
int64_t JudgeRows(Seen seen, const ScratcherInfoWinningNumbersDynamicRows& info) {
    const Texts numbers = seen.Take(info.winningNumbers);
    std::vector<bool> wins;
    for (const int length : info.rowNumList) {
        const Texts row = seen.Take(length);
        wins.push_back(std::ranges::any_of(row, [&](const std::string& text) { return Has(numbers, text); }));
    }
    int64_t sum = 0;
    for (const bool won : wins) sum += seen.TakePrize() * won;
    return sum;
}

int64_t JudgeDice(Seen seen, const ScratcherInfoDice& info) {
    int64_t sum = 0;
    for (const std::string& text : seen.Take(info.numInstantWin))
        if (text == ShownSymbols()[info.instantWinSymbol]) sum += info.instantWinCredit;
    // All first dice are printed before all second dice, so a try is made of one from each list at
    // the same place.
    const Texts first = seen.Take(info.numDiceTry), second = seen.Take(info.numDiceTry);
    for (int i = 0; i < info.numDiceTry; ++i) {
        const int pips = Pips(first[i]) + Pips(second[i]);
        // The prize is taken even when the try loses, to stay in step with the cells. If 7 is the
        // sum to hit, a 3 and a 4 win the prize once, and the other sum wins it twice.
        sum += seen.TakePrize() * (pips == info.diceHitSum ? 1 : pips == info.diceTwiceSum ? 2 : 0);
    }
    return sum;
}

// From 0 for five of a kind down to 10 for nothing, with jokers as any card.
int RankHand(const Texts& hand) {
    // The place in this list is the card's index in counts, with the ace at 0.
    const Texts numbers{"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
    std::array<int, 13> counts{};
    std::set<std::string> suits;
    int jokers = 0;
    for (const std::string& card : hand) {
        if (card == "🃏") {
            ++jokers;
            continue;
        }
        const std::string number = card.substr(0, card.size() - 3);  // a suit has three bytes
        suits.insert(card.substr(card.size() - 3));
        ++counts.at(std::ranges::find(numbers, number) - numbers.begin());
    }
    // Five numbers in a row, each held exactly once or filled by a joker. The row from 9 wraps
    // around to the ace, so 10, Q, K, A and a joker make 4 + 1 = 5. A pair inside the row counts
    // as missing.
    const auto isRun = [&](int from) {
        int found = 0;
        for (int i = 0; i < 5; ++i) found += counts[(from + i) % 13] == 1;
        return found + jokers == 5;
    };
    const bool isFlush = suits.size() == 1, isRoyal = isRun(9);
    bool isStraight = isRoyal;
    // The starts run from the ace up to the 9. The row from the 10 was tested above, and rows that
    // pass over the ace are not tried.
    for (int from = 0; from < 9; ++from) isStraight = isStraight || isRun(from);
    // Sorting loses which number each count belongs to, so it must come after the tests for runs.
    std::ranges::sort(counts, std::greater());
    // Jokers join the largest group. Two pairs and a joker therefore make three and two, which is
    // a full house.
    const int most = counts[0] + jokers;
    if (most == 5) return 0;
    if (isFlush && isStraight) return isRoyal ? 1 : 2;
    if (most == 4) return 3;
    if (most == 3 && counts[1] == 2) return 4;
    if (isFlush) return 5;
    if (isStraight) return 6;
    if (most == 3) return 7;
    if (most == 2) return counts[1] == 2 ? 8 : 9;
    return 10;
}

// The first hand is the one to beat, and each of the other eight has a prize. Lower ranks are
// better and a tie wins nothing: against a pair, two pairs win but another pair does not.
int64_t JudgePoker(Seen& seen, const RewardResultScratcher& card) {
    std::vector<int> ranks;
    for (int i = 0; i < 9; ++i) {
        ranks.push_back(RankHand(seen.Take(5)));
        EXPECT_EQ(ranks[i], static_cast<int>(card.pokerWinTypeList[i])) << "what is written below the hand";
    }
    int64_t sum = 0;
    for (int i = 1; i < 9; ++i) sum += seen.TakePrize() * (ranks[i] < ranks[0]);
    return sum;
}

// All rows are printed before the prizes, so the results are stored until the prizes come.
int64_t JudgeThreeInARow(Seen seen, int rows) {
    std::vector<bool> wins;
    for (int i = 0; i < rows; ++i) {
        const Texts row = seen.Take(3);
        wins.push_back(row[0] == row[1] && row[1] == row[2]);
    }
    int64_t sum = 0;
    for (const bool won : wins) sum += seen.TakePrize() * won;
    return sum;
}

// An amount that stands three times is won once: three times 500 gives 500. A fourth would leave
// the reading unclear, so it fails the test.
int64_t JudgeThreePrizes(Seen& seen, int cells) {
    std::map<int64_t, int> counts;
    for (int i = 0; i < cells; ++i) ++counts[seen.TakePrize()];
    int64_t sum = 0;
    for (const auto& [prize, count] : counts) {
        EXPECT_LE(count, 3);
        if (count == 3) sum += prize;
    }
    return sum;
}

template <class Info>
int64_t JudgeBingo(Seen& seen, const RewardResultScratcher& card, const Info& info) {
    // The numbers are printed in one run, and how they are grouped into draws does not matter
    // here.
    int called = 0;
    for (const Bingo2DArray& draw : card.bingoCallersNumberList) called += static_cast<int>(draw.row.size());
    const Texts numbers = seen.Take(called);
    int64_t sum = 0;
    for (int board = 0; board < info.numBingoCard; ++board) {
        const Texts cells = seen.Take(25);
        const auto isMarked = [&](int row, int column) {
            const std::string& text = cells[5 * row + column];
            return text == "FREE" || Has(numbers, text);
        };
        bool isCross = true;
        for (int i = 0; i < 5; ++i) {
            bool isRow = true, isColumn = true;
            for (int j = 0; j < 5; ++j) {
                isRow = isRow && isMarked(i, j);
                isColumn = isColumn && isMarked(j, i);
            }
            // One turn of the loop tests row i and column i together, and each complete line pays
            // the prize of its board.
            sum += info.linePrizeList[board] * (isRow + isColumn);
            // The cross needs both diagonals, and one alone pays nothing. As the corners are part
            // of it, a complete cross also wins the prize for four corners.
            isCross = isCross && isMarked(i, i) && isMarked(i, 4 - i);
        }
        if (isMarked(0, 0) && isMarked(0, 4) && isMarked(4, 0) && isMarked(4, 4))
            sum += info.fourCornersPrizeList[board];
        if (isCross) sum += info.xPrizeList[board];
    }
    return sum;
}

int CountHits(const Texts& drawn, const Texts& own) {
    return static_cast<int>(std::ranges::count_if(own, [&](const std::string& text) { return Has(drawn, text); }));
}

int64_t JudgeKenoSteps(Seen& seen, int rows) {
    const Texts drawn = seen.Take(20);
    int64_t sum = 0;
    for (int row = 1; row <= rows; ++row) {
        // The hits are counted in a statement of their own, because the numbers stand before the
        // prize and the two sides of a product have no fixed order.
        const bool isComplete = CountHits(drawn, seen.Take(row)) == row;
        sum += seen.TakePrize() * isComplete;
    }
    return sum;
}

// The prizes are listed from the one for all hits down. A cube lies between two columns of the two rows.
int64_t JudgeKenoCube(Seen& seen, const List<int64_t>& prizes, const std::vector<int>& cubes) {
    const Texts drawn = seen.Take(20), own = seen.Take(10);
    const int missed = 10 - CountHits(drawn, own);
    // All ten hits take the last entry, and each miss steps one entry back. With four prizes,
    // seven hits take the first entry and six win nothing.
    int64_t sum = missed < std::ssize(prizes) ? prizes[prizes.size() - 1 - missed] : 0;
    // A cube's four cells are two neighbours in the upper row of five and the two below them: from
    // 3 these are 3, 4, 8 and 9.
    for (const int left : cubes)
        sum += seen.TakePrize() * (CountHits(drawn, {own[left], own[left + 1], own[left + 5], own[left + 6]}) == 4);
    return sum;
}

int64_t JudgeKenoColumns(Seen& seen, const ScratcherInfoKenoGeneral& info) {
    const Texts drawn = seen.Take(20);
    int64_t sum = 0;
    // All columns share one list of prizes, read from its end as for the cube. The eight numbers
    // are taken even when the column wins nothing.
    for (int i = 0; i < info.columnCount; ++i)
        if (const int missed = 8 - CountHits(drawn, seen.Take(8)); missed < std::ssize(info.prizeList))
            sum += info.prizeList[info.prizeList.size() - 1 - missed];
    return sum;
}

// Lets the players step down together.
template <class Info>
int64_t JudgeLadder(Seen& seen, const Info& info) {
    const int lanes = static_cast<int>(info.startPositionList.size());
    std::set<std::array<int, 3>> walked;  // a bar or not, its lane, its level
    std::vector<int> players;
    const Texts starts = seen.Take(lanes);
    // An empty text means that no player starts in this lane.
    for (int lane = 0; lane < lanes; ++lane)
        if (!starts[lane].empty()) players.push_back(lane);
    std::vector<int64_t> prizes(lanes);
    for (int64_t& prize : prizes) prize = seen.TakePrize();
    // One cell follows the prizes that has no part in the reckoning. After it come the boxes, or
    // the multiplier.
    seen.Take(1);
    for (int level = 0; level < std::ssize(info.ladder_2dArray); ++level) {
        const List<bool>& bars = info.ladder_2dArray[level].bars;
        for (int& lane : players) {
            walked.insert({0, lane, level});
            // Bar i joins lanes i and i + 1, so a player in lane 2 looks at bar 1 to the left and
            // bar 2 to the right. A bar is noted under its left lane.
            const bool left = lane > 0 && bars[lane - 1], right = lane < lanes - 1 && bars[lane];
            EXPECT_FALSE(left && right) << "a crossing that can be read in two ways";
            if (left || right) walked.insert({1, left ? lane - 1 : lane, level});
            lane += right - left;
        }
    }
    int64_t sum = 0;
    for (const int lane : players) sum += prizes[lane];
    // Only a rule whose info has these boxes gets this part, and for the others it is not
    // compiled.
    if constexpr (requires { info.bonusWinInfo; })
        for (const auto* const boxes : {&info.bonusWinInfo, &info.bonusLoseInfo})
            for (const BonusInfo& box : *boxes)
                sum += seen.TakePrize() * walked.contains({box.isRow, box.xPos, box.yPos + !box.isRow});
    // A box on a bar is looked up at its own level, one on a lane a level further down. With xPos
    // 2 and yPos 3 these are {1, 2, 3} and {0, 2, 4}. Boxes of both lists add their prize if a
    // player passed them.
    return sum;
}

int64_t Judge(const RewardResultScratcher& card) {
    Seen seen(card);
    // The argument is worked out before the body runs, so the judge has read all its cells when
    // the multiplier is taken. That is why judges used here take Seen by reference.
    const auto multiplied = [&](int64_t sum) {
        const int64_t times = Times(seen.Take(1)[0]);
        return sum * times;
    };
    // The rule must fit the kind of info the card holds, as the result of the cast is used without
    // a check.
    const auto info = [&]<class Info>() -> const Info& { return *card.scratcherInfo.As<Info>(); };
    const auto symbol = [](int id) { return ShownSymbols()[id]; };
#define INFO(name) info.template operator()<ScratcherInfo##name>()
    switch (card.scratcherRule) {
    case INSTANT_CASH_DEFAULT: return JudgeCash(seen, symbol(INFO(InstantCashDefault).hitSymbol), "");
    case INSTANT_CASH_WIN_IT_ALL:
        return JudgeCash(seen, symbol(INFO(InstantCashWinItAll).hitSymbol),
                         symbol(INFO(InstantCashWinItAll).winItAllSymbol));
    case WINNING_NUMBERS_DEFAULT:
        return JudgeNumbers(seen, INFO(WinningNumbersDefault).winningNumbers, INFO(WinningNumbersDefault).myNumbers);
    case WINNING_NUMBERS_MULTIPLIER:
        return JudgeNumbers(seen, INFO(WinningNumbersMultiplier).winningNumbers,
                            INFO(WinningNumbersMultiplier).myNumbers);
    case WINNING_NUMBERS_GLOBAL_MULTIPLIER:
        return multiplied(JudgeNumbers(seen, INFO(WinningNumbersGlobalMultiplier).winningNumbers,
                                       INFO(WinningNumbersGlobalMultiplier).myNumbers));
    case WINNING_NUMBERS_DYNAMIC_ROWS: return JudgeRows(seen, INFO(WinningNumbersDynamicRows));
    case RewardScratcherRule::DICE: return JudgeDice(seen, INFO(Dice));
    case POKER_DEFAULT: return JudgePoker(seen, card);
    case POKER_MULTIPLIER: return multiplied(JudgePoker(seen, card));
    case MATCH_THREE_ROW: return JudgeThreeInARow(seen, INFO(MatchThreeRow).numRow);
    case MATCH_THREE_PRIZE: return multiplied(JudgeThreePrizes(seen, INFO(MatchThreePrize).numScratchArea));
    case BINGO_DEFAULT: return JudgeBingo(seen, card, INFO(BingoDefault));
    case BINGO_MULTIPLIER: return multiplied(JudgeBingo(seen, card, INFO(BingoMultiplier)));
    case KENO_STEPPED: return JudgeKenoSteps(seen, INFO(KenoStepped).rowCount);
    case KENO_STEPPED_MULTIPLIER: return multiplied(JudgeKenoSteps(seen, INFO(KenoSteppedMultiplier).rowCount));
    case KENO_CUBE_SMALL: return JudgeKenoCube(seen, INFO(KenoCubeSmall).prizeList, {0, 3});
    case KENO_CUBE_BIG: return JudgeKenoCube(seen, INFO(KenoCubeBig).prizeList, {0, 1, 2, 3});
    case KENO_GENERAL: return multiplied(JudgeKenoColumns(seen, INFO(KenoGeneral)));
    case LADDER: return JudgeLadder(seen, INFO(Ladder));
    case LADDER_BONUS: return JudgeLadder(seen, INFO(LadderBonus));
    case LADDER_MULTIPLIER: return multiplied(JudgeLadder(seen, INFO(LadderMultiplier)));
    default: ADD_FAILURE() << "an unknown rule"; return -1;
    }
#undef INFO
}

struct ScratchersTest : testing::TestWithParam<int> {
    // Must stand before the server, whose save file lies in these folders, so that they are made
    // first and removed last.
    TestFolders folders;
    Server server{{.catalogue = InProject("content/server"), .saveFile = folders.root / "player.db", .clock = [] {
                       return 20'000 * DAY;
                   }}};
};

}

TEST_P(ScratchersTest, PayWhatAPlayerReadsOnThem) {
    constexpr int CARDS = 10'000;
    const auto rule = static_cast<RewardScratcherRule>(GetParam());
    server.Visit([&](Call& call) {
        std::vector<RewardInfoValueScratcher> kinds;
        // Looks through all names from 1 to 46 and keeps the kinds of card that follow the rule
        // under test.
        for (int name = 1; name <= 46; ++name) {
            const RewardInfo promise = PromiseScratcher(call, static_cast<ScratcherName>(name));
            const auto& kind = *promise.value.As<RewardInfoValueScratcher>();
            if (kind.scratcherRule == rule) kinds.push_back(kind);
        }
        ASSERT_FALSE(kinds.empty());
        std::mt19937_64 chance(GetParam());
        // The same call but with its own source of chance, seeded by the rule, so that a card that
        // fails can be printed again.
        Call seeded{call.player, call.catalogue, call.keys, call.now, call.ordinal, chance, call.reportError};
        int wins = 0;
        int64_t sum = 0;
        for (int i = 0; i < CARDS; ++i) {
            const RewardResultScratcher card = PrintScratcher(seeded, kinds[i % kinds.size()]);
            // Stops at the first card that differs, as the rest would add little.
            ASSERT_EQ(card.credit, Judge(card)) << "card " << i;
            wins += card.credit > 0;
            sum += card.credit;
        }
        // A rule under which hardly a card wins, or every card does, would be no game, even if
        // each were paid rightly.
        EXPECT_GT(wins, CARDS / 4);
        EXPECT_LT(wins, CARDS);
        const int64_t average = sum / CARDS;
        EXPECT_GT(average, 20'000);
        EXPECT_LT(average, 100'000);
        if (getenv("PAYBACK_SPINS")) fmt::print("{}% win, {} on average\n", 100 * wins / CARDS, average);
    });
}
// The end is left out, so the rules run from 1 to 21, one for each case that Judge knows.
INSTANTIATE_TEST_SUITE_P(Rules, ScratchersTest, testing::Range(1, 22));

}
