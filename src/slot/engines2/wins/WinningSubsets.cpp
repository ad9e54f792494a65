/*
 * Gathers the wins of an evaluation and passes their announcements on to the scene. Begin clears
 * the last result, the strategies then report wins through Count, and the behaviours relay the
 * output's callbacks to their own events.
 */
#include "slot/engines2/wins/WinningSubsets.h"

#include "slot/engines2/mediators/EventRelay.h"

namespace RedoDoror::Zerad {

void SpinOutputWinningSubset::Begin(int64_t bet, int64_t totalMultiplier) {
    betCredit = bet;
    // Total multiplies it into the wins as they are found, so a later change wouldn't reach them.
    multiplier = totalMultiplier;
    earnCredit = 0;
    spots.clear();
}

void SpinOutputWinningSubset::Count(const SpinWin& win) {
    earnCredit += win.earnCredit;
    // Credits add up but shared cells don't: two wins of three cells that cross in one leave five
    // spots.
    for (const Cell3& spot : win.spots)
        if (std::ranges::find(spots, spot) == spots.end()) spots.push_back(spot);
}

void SpinOutputLineWin::Begin(int64_t bet, int64_t totalMultiplier) {
    SpinOutputWinningSubset::Begin(bet, totalMultiplier);
    // The wins are owned here, so references from GetSingleWin end with this.
    totalWin.clear();
}

void SpinOutputLineWin::CalcLineWins(CombinationRule directions, CombinationMask mask, bool paysFullLinesFromRight) {
    using enum CombinationRule;
    for (int line = paylines->Begin(); line < paylines->End(); ++line) {
        // With both directions set, one line can add two wins, the one from the left first.
        if (HasFlags(directions, LeftToRight)) winningStrategy->CalcLineWin(*this, line, LeftToRight, mask, true);
        if (HasFlags(directions, RightToLeft))
            winningStrategy->CalcLineWin(*this, line, RightToLeft, mask, paysFullLinesFromRight);
    }
}

DESCRIBE(SpinOutputWinningSubset, SpinOutputSubset, FIELDS(symbolMultiplierOperationMethod))
DESCRIBE(SpinOutputLineWin, SpinOutputWinningSubset, FIELDS(paytable, paylines, winningStrategy))
DESCRIBE(SpinOutputScatterWin, SpinOutputWinningSubset, FIELDS(paytable, winningStrategy))

class SpinOutputWinningBehaviour : public EventRelay {
    OBJECT(SpinOutputWinningBehaviour)

    Ref<SpinOutputWinningSubset> output;
    SceneEvent<Ref<SpinOutputWinningSubset>> onTotalWin, onSkipWin;
    SceneEvent<Ref<SpinWin>> onSingleWin;

    // The output is dereferenced here, so it has to be set before this is enabled.
    void OnEnable() override {
        Relay(*output, output->onTotalWin, onTotalWin);
        Relay(*output, output->onSingleWin, onSingleWin);
        Relay(*output, output->onSkipWin, onSkipWin);
    }
};
DESCRIBE(SpinOutputWinningBehaviour, EventRelay, FIELDS(output, onTotalWin, onSingleWin, onSkipWin))

class SpinOutputLineWinBehaviour : public EventRelay {
    OBJECT(SpinOutputLineWinBehaviour)

    Ref<SpinOutputLineWin> output;
    SceneEvent<Ref<SpinOutputLineWin>> onTotalLineWin;

    void OnEnable() override { Relay(*output, output->onTotalLineWin, onTotalLineWin); }
};
DESCRIBE(SpinOutputLineWinBehaviour, EventRelay, FIELDS(output, onTotalLineWin))

}
