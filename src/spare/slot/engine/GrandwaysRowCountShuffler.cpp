/*
 * Gives a spinning reel another row count by chance, drawn from a table of values and weights.
 * Stop and resume events of the slot channel set the flag that holds Shuffle back in between.
 */
#include "spare/slot/engine/GrandwaysRowCountShuffler.h"

#include "core/random/RandomUtils.h"
#include "slot/engine/reels/GrandwaysReel.h"
#include "slot/engine/reels/movement/ReelMovement.h"

namespace RedoDoror {

int GrandwaysRowCountShuffler::RowCountTable::GetRandomRowCount() const {
    // The drawn index is looked up in rowValues, so both lists must keep step: weights[i] belongs
    // to rowValues[i].
    return rowValues.at(RandomUtils::WeightRandom(*RandomUtils::GetAccumulatedWeightList(weights)));
}

GrandwaysRowCountShuffler::GrandwaysRowCountShuffler()
    : SlotChannelBehaviour("OnSlotEvent",
                           {{ON_STOP_GRANDWAYS_SHUFFLE_EVENT, [this](const EventData&) { stopped = true; }},
                            {ON_RESUME_GRANDWAYS_SHUFFLE_EVENT, [this](const EventData&) { stopped = false; }}}) {}

void GrandwaysRowCountShuffler::Shuffle(Ref<BaseReel> baseReel) {
    // At 0.05, about one call in twenty for a spinning reel gets past this.
    if (stopped || !baseReel->movement->IsSpinning() || Random::Value() >= probability) return;
    Ref(baseReel->Cast<GrandwaysReel>())->ChangeRowCount(rowTable.GetRandomRowCount());
}

void GrandwaysRowCountShuffler::SetRowTable(int index, int value, int weight) {
    if (index < 0 || index >= static_cast<int>(rowTable.rowValues.size())) return;
    rowTable.rowValues[index] = value;
    rowTable.weights.at(index) = weight;
}

DESCRIBE_RECORD(GrandwaysRowCountShuffler::RowCountTable, FIELDS(rowValues, weights))
DESCRIBE(GrandwaysRowCountShuffler, SlotChannelBehaviour, FIELDS(probability, rowTable, stopped),
         OPERATIONS(Shuffle, SetRowTable))

}
