#pragma once

#include "core/events/ChannelBehaviour.h"

namespace RedoDoror {

class BaseReel;

// Changes the number of rows of spinning reels now and then. Content calls Shuffle with each symbol that comes in.
class GrandwaysRowCountShuffler : public SlotChannelBehaviour {
    OBJECT(GrandwaysRowCountShuffler)

    static constexpr const char *ON_STOP_GRANDWAYS_SHUFFLE_EVENT = "StopGrandwaysShuffle",
                                *ON_RESUME_GRANDWAYS_SHUFFLE_EVENT = "ResumeGrandwaysShuffle";

    struct RowCountTable {
        RECORD(RowCountTable)

        std::vector<int> rowValues, weights;

        int GetRandomRowCount() const;
    };

    float probability = 0.05f;
    RowCountTable rowTable;
    bool stopped = false;

    GrandwaysRowCountShuffler();

    void Shuffle(Ref<BaseReel> baseReel);
    int GetRowTableValue(int index) const { return rowTable.rowValues.at(index); }
    int GetRowTableWeight(int index) const { return rowTable.weights.at(index); }
    // Nothing for an entry that isn't there. A weight of 0 takes the row count out.
    void SetRowTable(int index, int value, int weight);
};

}
