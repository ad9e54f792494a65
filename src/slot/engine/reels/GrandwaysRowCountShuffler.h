#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "graph/EventData.h"

namespace RedoDoror {

class BaseReel;

// Changes the number of rows of spinning reels now and then. Content calls Shuffle with each symbol that comes in.
class GrandwaysRowCountShuffler : public Component {
    OBJECT(GrandwaysRowCountShuffler)

    static constexpr std::string_view ON_STOP_GRANDWAYS_SHUFFLE_EVENT = "StopGrandwaysShuffle",
                                      ON_RESUME_GRANDWAYS_SHUFFLE_EVENT = "ResumeGrandwaysShuffle";

    struct RowCountTable {
        RECORD(RowCountTable)

        std::vector<int> rowValues, weights;

        int GetRandomRowCount() const;
    };

    int slotIndex = 0;
    float probability = 0.05f;
    RowCountTable rowTable;
    bool stopped = false;

    void OnEnable() override;
    void OnDisable() override;

    void Shuffle(Ref<BaseReel> baseReel);
    int GetRowTableValue(int index) const { return rowTable.rowValues.at(index); }
    int GetRowTableWeight(int index) const { return rowTable.weights.at(index); }
    // Nothing for an entry that isn't there. A weight of 0 takes the row count out.
    void SetRowTable(int index, int value, int weight);

private:
    void OnSlotEvent(const EventData& eventData);
};

}
