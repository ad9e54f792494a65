#pragma once

#include "slot/engines2/output/SpinOutput.h"
#include "slot/engines2/wins/SpinWin.h"

namespace RedoDoror::Zerad {

// The wins of one kind that a spin output has, until it is evaluated again. It announces them to whoever shows them.
class SpinOutputWinningSubset : public SpinOutputSubset {
    OBJECT(SpinOutputWinningSubset)

    OperationMethod symbolMultiplierOperationMethod = OperationMethod::Multiply;
    Callbacks<Ref<SpinOutputWinningSubset>> onTotalWin, onSkipWin;
    Callbacks<Ref<SpinWin>> onSingleWin;

    int64_t betCredit = 0;
    int64_t multiplier = 1;  // of all its wins
    int64_t earnCredit = 0;
    std::vector<Cell3> spots;  // of all its wins, each once

    virtual int winCount() const = 0;
    virtual SpinWin& GetSingleWin(int winningIndex) = 0;

    void TotalWin() { onTotalWin(this); }
    void SingleWin(int winningIndex) { onSingleWin(&GetSingleWin(winningIndex)); }
    void SkipWin() { onSkipWin(this); }

    // Forgets the last evaluation, for one of that bet.
    virtual void Begin(int64_t bet, int64_t totalMultiplier);
    // Takes the credit and the spots of a win.
    void Count(const SpinWin& win);
};

class SpinOutputLineWin;
class SpinOutputScatterWin;

class SpinOutputLineWinStrategy : public Asset {
    OBJECT(SpinOutputLineWinStrategy)

    // Adds the win of one line in one direction, if it pays. Allocates nothing else.
    virtual void CalcLineWin(SpinOutputLineWin& output, int lineIndex, CombinationRule combinationRule,
                             CombinationMask combinationMask, bool includeFullLineWin) const = 0;
};

class SpinOutputScatterWinStrategy : public Asset {
    OBJECT(SpinOutputScatterWinStrategy)

    virtual void CalcScatterWin(SpinOutputScatterWin& output) const;
};

class SpinOutputLineWin : public SpinOutputWinningSubset {
    OBJECT(SpinOutputLineWin)

    Ref<Paytable> paytable;
    Ref<Paylines> paylines;
    Ref<SpinOutputLineWinStrategy> winningStrategy;
    Callbacks<Ref<SpinOutputLineWin>> onTotalLineWin;

    int64_t betPerLine = 0;
    std::vector<std::unique_ptr<SpinLineWin>> totalWin;

    int winCount() const override { return static_cast<int>(totalWin.size()); }
    SpinLineWin& GetSingleWin(int winningIndex) override { return *totalWin.at(winningIndex); }
    void TotalLineWin() { onTotalLineWin(this); }

    void Begin(int64_t bet, int64_t totalMultiplier) override;
    // All lines in play, each in the directions of the rule. One that is full pays from the right only if that is
    // asked.
    void CalcLineWins(CombinationRule directions, CombinationMask mask, bool paysFullLinesFromRight);
};

// It always has one win, which may be worth nothing.
class SpinOutputScatterWin : public SpinOutputWinningSubset {
    OBJECT(SpinOutputScatterWin)

    Ref<WinningCombination> paytable;
    Ref<SpinOutputScatterWinStrategy> winningStrategy;

    SpinWin win;

    int winCount() const override { return 1; }
    SpinWin& GetSingleWin(int) override { return win; }
    void CalcScatterWin() { winningStrategy->CalcScatterWin(*this); }
};

}
