/*
 * Computes the size and position of each reel among the children of its scene object from the
 * reel's grid bounds, the cell size and the spacing. A change sets the layout anew in the late
 * update, unless autoUpdate is off; then it stays pending until SetLayout is called. SetLayout
 * moves the reels only, while ForceSetLayout also puts their symbols back in place.
 * MultiReelLayoutGroup adds an offset by child index.
 */
#include "slot/engine/reels/layout/ReelLayoutGroup.h"

#include <optional>

#include "slot/engine/reels/BaseReel.h"

namespace RedoDoror {

void ReelLayoutGroup::OnLateUpdate() {
    if (dirty && autoUpdate) SetLayout();
    SetCalled(Moment::LateUpdate, dirty);  // a change waits until it may update again
}

float ReelLayoutGroup::CalcScalarWithSpacing(float scalar, float spacing, int count) {
    // Three cells of 100 with gaps of 10 take 320. None take 0 rather than a negative gap.
    return count < 1 ? 0 : static_cast<float>(count) * scalar + static_cast<float>(count - 1) * spacing;
}

template <class F>
void ReelLayoutGroup::EachReel(F&& visit) const {
    // The index counts all children, also those without a reel, and GetOffset gets it as such.
    for (int i = 0; i < static_cast<int>(sceneObject->GetChildren().size()); ++i)
        if (BaseReel* const reel = sceneObject->GetChildren()[i]->Get<BaseReel>()) visit(*reel, i);
}

void ReelLayoutGroup::CountRows() {
    rowCounts.clear();
    EachReel([&](const BaseReel& reel, int) {
        for (int column = reel.beginColumn; column < reel.endColumn; ++column) {
            if (column < 0) continue;
            if (column >= static_cast<int>(rowCounts.size())) rowCounts.resize(column + 1);
            // Reels that share a column add up: three reels of one row each make 3. Columns below
            // 0 are left out.
            rowCounts[column] += reel.RowCount();
        }
    });
}

void ReelLayoutGroup::SetLayout() {
    CountRows();
    std::optional<int> minRow;
    EachReel([&](const BaseReel& reel, int) {
        // The topmost row in use becomes the upper edge, so a reel that begins at row -1 still
        // starts at the top. Reels without columns have no say in it.
        if (reel.ColumnCount() > 0) minRow = std::min(minRow.value_or(reel.beginRow), reel.beginRow);
    });

    const float across = Along(childAlignment, Axis::Horizontal), down = Along(childAlignment, Axis::Vertical);
    const Vector2 group = rectTransform().GetSize();
    const Vector2 pitch = cellSize + Vector2{spacing.x, spacing.y};
    EachReel([&](BaseReel& reel, int child) {
        const Vector2 size{CalcScalarWithSpacing(cellSize.x, spacing.x, reel.ColumnCount()),
                           CalcScalarWithSpacing(cellSize.y, spacing.y, reel.RowCount())};
        const Vector2 offset = GetOffset(child);
        const auto column = static_cast<float>(reel.beginColumn),
                   row = static_cast<float>(reel.beginRow - minRow.value_or(0));
        Rectangle& rectangle = *reel.rectTransform;
        rectangle.SetAnchors({across, 1 - down}, {across, 1 - down});
        rectangle.SetSize(size);
        // The terms with the group size take off what the anchor adds, so the alignment alone
        // doesn't move a reel. Without gridBase it scales the row shift: at row 1 with a pitch of
        // 110, a reel moves down by 0, 55 or 110 for a down of 0, 0.5 or 1.
        rectangle.SetAnchoredPosition3D(
            {size.x * 0.5f + pitch.x * column - group.x * across + offset.x,
             group.y * down - pitch.y * row * (gridBase ? 1 : down) - size.y * 0.5f + offset.y, -spacing.w * column});
        reel.OnChangedRect();
    });
    // Ends the late updates, as OnLateUpdate asks for another call only while this is set.
    dirty = false;
}

void ReelLayoutGroup::ForceSetLayout() {
    SetLayout();
    EachReel([](BaseReel& reel, int) {
        // The offset has to come first, since the symbols are placed by it.
        reel.CalcLayoutOffset();
        reel.UpdateSymbolsTransform();
    });
}

Vector2 MultiReelLayoutGroup::GetOffset(int childIndex) {
    Vector2 offset;
    // The list must be sorted by start index, as the search stops at the first group that begins
    // later. With starts of 0, 5 and 10, child 7 gets the offset of the second group.
    for (const ReelGroupOffset& group : reelGroupOffsetList)
        if (childIndex >= group.reelGroupStartIndex) offset = group.offset;
        else break;
    return offset;
}

DESCRIBE(ReelLayoutGroup, Layout::LayoutGroup, FIELDS(cellSize, gridBase, autoUpdate),
         OPERATIONS(SetLayout, ForceSetLayout))
DESCRIBE(MultiReelLayoutGroup, ReelLayoutGroup, FIELDS(reelGroupOffsetList))
DESCRIBE_RECORD(MultiReelLayoutGroup::ReelGroupOffset, FIELDS(description, offset, reelGroupStartIndex))
REGISTER_TYPE(MultiReelLayoutGroup::ReelGroupOffset)

}
