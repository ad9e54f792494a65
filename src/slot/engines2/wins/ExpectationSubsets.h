#pragma once

#include "slot/engine/records/Cell.h"
#include "slot/engines2/output/SpinOutput.h"

namespace RedoDoror::Zerad {

using SpotsByReel = List<List<Cell3>>;

// What of a spin is worth suspense, reel by reel. The command that stops the reels tells it when that begins and ends.
class SpinOutputExpectationSubset : public SpinOutputSubset {
    OBJECT(SpinOutputExpectationSubset)

    // With the index of the reel.
    Callbacks<int> onBeginExpectation, onBeginFirstExpectation, onEndExpectation, onEndLastExpectation;
    Callbacks<SpotsByReel> onExpectationSpots;

    virtual List<bool> GetExpectedReels() const = 0;
    virtual SpotsByReel GetExpectedSpots() const = 0;
    // How many there are up to each reel.
    virtual List<int> GetExpectedValues() const = 0;

    void BeginExpectation(int index) const;
    void EndExpectation(int index) const;
    void ExpectationSpots() const { onExpectationSpots(GetExpectedSpots()); }
};

// The reels that may still complete a number of scatters. Its steps are run in the order in which they stand here;
// inverse is for reels that stop from the right.
class SpinOutputScatterExpectation : public SpinOutputExpectationSubset {
    OBJECT(SpinOutputScatterExpectation)

    Ref<SymbolEntity> scatter;
    int winningCount = 0;
    int minimumCount = 0;     // that must have landed before a reel is expected
    bool continuous = false;  // a reel without one ends the count
    List<bool> possibleReels;
    bool debug = false;  // whether these stand for the reels that were found
    List<bool> debugExpectedReels;

    List<bool> GetExpectedReels() const override { return debug ? debugExpectedReels : expectedReels; }
    SpotsByReel GetExpectedSpots() const override { return expectedSpots; }
    List<int> GetExpectedValues() const override { return expectedValues; }

    void FindScatter(int layer);
    // Those that a symbol of that layer covers no longer count.
    void ExcludeScatter(int referenceLayer);
    void CalcPossibleMaximumScatterCountsFromReel(bool canAppearMultipleSymbolsInOneReel, bool allowOnlyFullyIn,
                                                  bool inverse);
    void CalcExpectedReels(bool inverse);
    void CalcExpectedSymbols(bool inverse);

private:
    template <class F>
    void WalkReels(bool inverse, F&& visit) const;

    std::vector<std::vector<Cell3>> foundSpots;
    std::vector<int> possibleMaximumScatterCountsFromReel;  // in the order in which the reels stop
    List<bool> expectedReels;
    SpotsByReel expectedSpots;
    List<int> expectedValues;
};

}
