/*
 * Breaks sections of players into the rows of a recycling list and redraws them when the state
 * changes. GetSections, from the derived grid, says who is in it, Refresh builds the rows, and
 * DrawRow fills a row as the list needs it. While Hold's routine runs, changes are passed over.
 */
#include "social/friends/PlayerGrid.h"

#include "core/events/MessageDispatcher.h"
#include "state/Changes.h"

namespace Korvane {

void PlayerGrid::OnEnable() {
    SetItems(0, Bind(this, &PlayerGrid::DrawRow), Bind(this, &PlayerGrid::GetRowKind));
    Refresh();
    ScrollTo(beginsAtEnd ? GetItemCount() - 1 : 0, beginsAtEnd, beginsAtEnd);
    MessageDispatcher::Register("OnMetaUIEvent", Bind(this, &PlayerGrid::OnMetaEvent));
}

void PlayerGrid::OnDisable() {
    MessageDispatcher::UnRegister("OnMetaUIEvent", Bind(this, &PlayerGrid::OnMetaEvent));
    ResetItems(0);
    RecyclingList::OnDisable();
}

void PlayerGrid::OnMetaEvent(const EventData& event) {
    // Nothing is lost by skipping, as the routine refreshes at its end.
    if (event.name == Changes::EVENT && !holding.IsRunning()) Refresh();
}

std::vector<Ref<SceneObject>> PlayerGrid::Hold(float seconds) {
    std::vector<Ref<SceneObject>> cells;
    for (const PlayerCell* const cell : sceneObject->GetAllBelow<PlayerCell>()) cells.push_back(cell->sceneObject);
    holding = RefreshAfter(seconds);
    return cells;
}

Routine PlayerGrid::RefreshAfter(float seconds) {
    co_await Seconds(seconds);
    Refresh();
}

void PlayerGrid::Refresh() {
    rows.clear();
    for (const auto& [heading, cells] : GetSections())
        for (size_t i = 0; i < cells.size(); ++i) {
            // With 3 columns, a headed section of 5 becomes a heading, a row of 3 and a row of 2.
            if (i == 0 && !heading.empty()) rows.push_back({heading});
            if (i % GetColumnCount() == 0) rows.emplace_back();
            rows.back().cells.push_back(cells[i]);
        }
    if (beginsAtEnd) std::ranges::reverse(rows);
    ResetItems(rows.size());
    if (empty) empty->SetActive(rows.empty());
}

void PlayerGrid::DrawRow(SceneObject& row, int index) {
    const auto& [heading, cells] = rows[index];
    if (cells.empty()) return Element::Of(&row).Find("Text").SetText(heading);
    // Cells beyond the last player are hidden: i stops at the size and stays there.
    for (size_t i = 0; const auto& cell : row.GetChildren()) {
        cell->SetActive(i < cells.size());
        if (i < cells.size()) cell->Get<PlayerCell>()->Show(cells[i++]);
    }
}

DESCRIBE(PlayerGrid, RecyclingList, FIELDS(empty, beginsAtEnd), OPERATIONS(Refresh))

}
