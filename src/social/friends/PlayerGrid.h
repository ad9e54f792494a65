#pragma once

#include "social/friends/PlayerCell.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// Players in sections, as many to a row as the first of its templates has cells. The second is a section's heading.
// It follows the state for as long as it shows, and then stays where it is scrolled to.
class PlayerGrid : public RecyclingList {
    OBJECT(PlayerGrid)

    struct Section {
        std::string heading;  // empty for none
        std::vector<PlayerCellInfo> cells;
    };

    Ref<SceneObject> empty;    // shows while it has nobody
    bool beginsAtEnd = false;  // its first row is the last on the screen

    virtual void Refresh();
    // The cells that show, which stay for so long, whatever changes meanwhile.
    std::vector<Ref<SceneObject>> Hold(float seconds);

    void OnEnable() override;
    void OnDisable() override;

protected:
    // One without cells is left out, with its heading.
    virtual std::vector<Section> GetSections() const = 0;
    size_t GetColumnCount() const { return templates.at(0)->GetChildren().size(); }

private:
    void DrawRow(SceneObject& row, int index);
    int GetRowKind(int index) { return rows[index].cells.empty(); }
    void OnMetaEvent(const EventData& event);
    Routine RefreshAfter(float seconds);

    std::vector<Section> rows;  // a heading, or cells
    SoleRoutine holding;
};

}
