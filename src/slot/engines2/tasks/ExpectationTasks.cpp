/*
 * Makes the methods of the expectation subsets available as tasks, one call each, and counts the
 * spots that a subset lists. The tasks hand nothing to each other directly: what a step finds
 * stays in its target, so the steps of one search have to name the same asset. The scatter steps
 * need a scatter expectation, the last two take any subset.
 */
#include "slot/engines2/tasks/StackTask.h"
#include "slot/engines2/wins/ExpectationSubsets.h"

// The steps by which the suspense of a spin is found, in their order.
namespace RedoDoror::Zerad {

ACTION(FindScatter, "", Ref<SpinOutputScatterExpectation> target, int layer) { target->FindScatter(layer); };

ACTION(ExcludeScatter, "", Ref<SpinOutputScatterExpectation> target, int referenceLayer) {
    target->ExcludeScatter(referenceLayer);
};

ACTION(CalcPossibleMaximumScatterCountsFromReel, "", Ref<SpinOutputScatterExpectation> target,
       bool canAppearMultipleSymbolsInOneReel, bool allowOnlyFullyIn, bool inverse) {
    target->CalcPossibleMaximumScatterCountsFromReel(canAppearMultipleSymbolsInOneReel, allowOnlyFullyIn, inverse);
};

ACTION(CalcExpectedReels, "", Ref<SpinOutputScatterExpectation> target, bool inverse) {
    target->CalcExpectedReels(inverse);
};

ACTION(CalcExpectedSymbols, "", Ref<SpinOutputScatterExpectation> target, bool inverse) {
    target->CalcExpectedSymbols(inverse);
};

ACTION(ExpectationSpots, "{0}.ExpectationSpots()", Ref<SpinOutputExpectationSubset> target) {
    target->ExpectationSpots();
};

// Adds up the lists of all reels: 2, 0 and 1 spots give 3, and no lists give 0.
ACTION(GetExpectationSpotsCount, "{0} = {1}.SpotsCount", Out<int> saveAs, Ref<SpinOutputExpectationSubset> target) {
    size_t count = 0;
    for (const List<Cell3>& spots : target->GetExpectedSpots()) count += spots.size();
    saveAs = static_cast<int>(count);
};

}
