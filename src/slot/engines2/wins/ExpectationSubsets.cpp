/*
 * Works out at which reels a spin is worth suspense. The scatters in view are collected per reel
 * and the covered ones dropped, then it is counted how many the remaining reels could still add.
 * From both, one walk in the order of the stops marks the expected reels, and another the spots
 * and running counts. Each step reads what the earlier ones left, so their order matters. A
 * component passes the resulting events on to the scene.
 */
#include "slot/engines2/wins/ExpectationSubsets.h"

#include "slot/engines2/mediators/EventRelay.h"

namespace RedoDoror::Zerad {

void SpinOutputExpectationSubset::BeginExpectation(int index) const {
    onBeginExpectation(index);
    if (GetExpectedReels().IndexOf(true) == index) onBeginFirstExpectation(index);
}

void SpinOutputExpectationSubset::EndExpectation(int index) const {
    onEndExpectation(index);
    const List<bool> reels = GetExpectedReels();
    // For expected reels 2, 3 and 4, only the end of 4 finds a single one from its index on. The
    // list is kept in a local because both iterators must belong to the same copy.
    if (reels.at(index) && std::count(reels.begin() + index, reels.end(), true) == 1) onEndLastExpectation(index);
}

void SpinOutputScatterExpectation::FindScatter(int layer) {
    foundSpots.clear();
    for (const GridArea& area : source->visibleAreas) {
        // Each area gets its list even if nothing is found, so that the index in foundSpots is
        // that of the reel. Only the first column of an area is searched.
        std::vector<Cell3>& spots = foundSpots.emplace_back();
        for (int y = area.yMin; y < area.yMax; ++y)
            if (GetSymbol(area.xMin, y, layer).HasAnyAttribute(scatter->attribute))
                spots.push_back({area.xMin, y, layer});
    }
}

// Keeps the spots where the other layer has a null symbol. Lists may become empty but are not
// removed, so the reels keep their indices.
void SpinOutputScatterExpectation::ExcludeScatter(int referenceLayer) {
    for (std::vector<Cell3>& spots : foundSpots)
        std::erase_if(spots, [&](Cell3 spot) { return !GetSymbol(spot.x, spot.y, referenceLayer).isNull; });
}

void SpinOutputScatterExpectation::CalcPossibleMaximumScatterCountsFromReel(bool canAppearMultipleSymbolsInOneReel,
                                                                            bool allowOnlyFullyIn, bool inverse) {
    const auto mostIn = [&, height = scatter->rowCount](const GridArea& area) {
        if (!canAppearMultipleSymbolsInOneReel) return 1;
        // A symbol 3 rows high fits once into 3 rows. If it may be cut off, (3 + 2 * 3 - 2) / 3 =
        // 2 can show, one at each edge. A height of 0 would divide by zero.
        return height == 0 ? 0 : (area.rowCount() + (allowOnlyFullyIn ? 0 : 2 * height - 2)) / height;
    };
    const int count = static_cast<int>(source->visibleAreas.size());
    possibleMaximumScatterCountsFromReel.resize(count);
    // Summed from the last stop backwards, so each entry covers its own reel and those that stop
    // after it. Five possible reels with one scatter each give 5, 4, 3, 2, 1.
    for (int step = count - 1, sum = 0; step >= 0; --step) {
        const int reel = inverse ? count - 1 - step : step;
        if (possibleReels.at(reel)) sum += mostIn(source->visibleAreas[reel]);
        possibleMaximumScatterCountsFromReel[step] = sum;
    }
}

// Tells of each reel in the order of their stops: how many scatters have landed before it, and whether the win can
// still come about then.
template <class F>
void SpinOutputScatterExpectation::WalkReels(bool inverse, F&& visit) const {
    const int count = static_cast<int>(foundSpots.size());
    for (int step = 0, landed = 0; step < count; ++step) {
        const int reel = inverse ? count - 1 - step : step;
        // The reel's own scatters aren't in landed yet, as it is still to stop. With 3 to win and
        // 1 landed, two reels left can still do it, but one can't.
        visit(reel, landed, landed + possibleMaximumScatterCountsFromReel.at(step) >= winningCount);
        // The reel that breaks the row has been visited, but those after it aren't and keep what
        // the caller filled in.
        if (continuous && foundSpots[reel].empty()) return;
        landed += static_cast<int>(foundSpots[reel].size());
    }
}

void SpinOutputScatterExpectation::CalcExpectedReels(bool inverse) {
    expectedReels = List(std::vector<bool>(foundSpots.size()));
    WalkReels(inverse, [&](int reel, int landed, bool canWin) {
        // With scatters on reels 0 and 1, a minimum of 2 and 3 to win, reels 2 to 4 are expected
        // if each can bring one and the row needn't be continuous. Reel 0 is never expected.
        expectedReels[reel] = reel != 0 && possibleReels.at(reel) && canWin && landed >= minimumCount;
    });
}

void SpinOutputScatterExpectation::CalcExpectedSymbols(bool inverse) {
    expectedSpots = List(std::vector<List<Cell3>>(foundSpots.size()));
    expectedValues = List(std::vector<int>(foundSpots.size()));
    WalkReels(inverse, [&](int reel, int landed, bool canWin) {
        const std::vector<Cell3>& found = foundSpots[reel];
        if (canWin) expectedSpots[reel] = List(found);
        // Unlike landed, the value includes the reel's own. Scatters on reels 0 and 2 give 1, 1, 2
        // for the first three, or 1, 0, 0 if they must be continuous.
        if (!continuous || !found.empty()) expectedValues[reel] = landed + static_cast<int>(found.size());
    });
}

DESCRIBE(SpinOutputExpectationSubset, SpinOutputSubset)
DESCRIBE(SpinOutputScatterExpectation, SpinOutputExpectationSubset,
         FIELDS(scatter, winningCount, minimumCount, continuous, possibleReels, debug, debugExpectedReels))

class SpinOutputExpectationBehaviour : public EventRelay {
    OBJECT(SpinOutputExpectationBehaviour)

    Ref<SpinOutputExpectationSubset> output;
    SceneEvent<int> onBeginExpectation, onBeginFirstExpectation, onEndExpectation, onEndLastExpectation;
    SceneEvent<SpotsByReel> onExpectationSpots;

    // The output is dereferenced at once, so it must be set before this is enabled.
    void OnEnable() override {
        Relay(*output, output->onBeginExpectation, onBeginExpectation);
        Relay(*output, output->onBeginFirstExpectation, onBeginFirstExpectation);
        Relay(*output, output->onEndExpectation, onEndExpectation);
        Relay(*output, output->onEndLastExpectation, onEndLastExpectation);
        Relay(*output, output->onExpectationSpots, onExpectationSpots);
    }
};
DESCRIBE(SpinOutputExpectationBehaviour, EventRelay,
         FIELDS(output, onBeginExpectation, onBeginFirstExpectation, onEndExpectation, onEndLastExpectation,
                onExpectationSpots))

}
