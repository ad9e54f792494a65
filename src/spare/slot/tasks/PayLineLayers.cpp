/*
 * Moves the pay lines that a machine's owner component lists to a sorting layer given by name, and
 * to an order within it. The layer and the owner are both looked up before any line is touched, so
 * a failed lookup leaves an error in the log and all lines as they were.
 */
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/symbols/lines/PayLines.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Draws the pay lines of a machine in another layer, such as over a popup.
class ChangePayLinesSortingLayer : public InstantOn<SceneObject> {
    OBJECT(ChangePayLinesSortingLayer)

    Parameter<std::string> sortingLayerName;
    Parameter<int> orderInLayer;

    std::string info() const override {
        return fmt::format("Change Pay Lines Sorting Order({0}, {1})", sortingLayerName.Text(), orderInLayer.Text());
    }

protected:
    void Perform() override {
        const auto layer = SortingLayer::Named(sortingLayerName.Get());
        const auto* const owner = agent->Get<PayLinesOwner>();
        // An id of 0 counts as an unknown name. It is tested before the owner, so when both are
        // wrong only the layer is reported.
        if (layer.id == 0) {
            Log::Error("[SlotMachine] '{0}' is an invalid sorting layer name.", sortingLayerName.Get());
        } else if (!owner) {
            Log::Error("[SlotMachine] Agent '{0}' does not have any payline related components.", agent->name);
        } else {
            for (const auto& payLines : owner->payLinesList)
                for (const auto& line : payLines->lines) {
                    line->sortingLayer = layer;
                    line->sortingOrder = orderInLayer;
                }
        }
    }
};
DESCRIBE(ChangePayLinesSortingLayer, InstantTask, FIELDS(sortingLayerName, orderInLayer))

}

}
