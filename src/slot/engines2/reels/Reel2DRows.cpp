/*
 * Keeps a scrolling reel filled with just the rows in sight. Rows are numbered from the top one at
 * Initialize: frontRow is the number of the first row held in dynamicStrips, and it falls as rows
 * are pushed in front. Render takes a position, UpdateBounds turns it into a range of rows and
 * pushes and pops until the strips hold it, and PlaceSymbols moves the instances. A patch goes to
 * the strips together with a matching desiredPosition, counted from the rows held at that moment.
 * A large symbol has one instance, shared by its cells.
 */
#include "slot/engines2/reels/Reel2D.h"

namespace RedoDoror::Zerad {

namespace {

// Of a row. Less of it in sight counts as none, so that rounding can't leave one too many on a reel at rest.
constexpr float SLIVER = 0.01f;

}

void Reel2D::Initialize() {
    Clear();
    // Built aside and moved in last, so that a missing strip, for which at() throws, leaves the
    // reel empty and not half built.
    std::vector<DynamicSymbolStrip> columns;
    for (int column = 0; column < columnCount(); ++column)
        columns.emplace_back(*strips.at(column), strips[column]->GetCircleIndex(index->value) + yMin);
    dynamicStrips = std::move(columns);
    ShowRow(ReelEnd::Front);
    while (ShownRows() < rowCount()) Push(ReelEnd::Back);
    // Render sorts only when the rows change. With content no taller than the window they don't
    // change here, and the new symbols would stay unsorted.
    UpdateSortingOrder();
    Render(0);
}

void Reel2D::Shuffle() {
    if (strips.empty()) return;
    index->SetValue(strips.front()->GetRandomIndex());
    Initialize();
}

void Reel2D::Clear() {
    // Goes by the children of content and not by the cells, so an instance that several cells
    // share goes back once.
    ReturnAllSymbols();
    dynamicStrips.clear();
    position = desiredPosition = {};
    oldPosition = renderPosition = 0;
    frontRow = 0;
    isPatched = false;
}

Vector3 Reel2D::GetSymbolPosition(int x, int y) const {
    const Vector2 cell = positionStrategy->GetPosition(columnCount(), rowCount(), x - xMin, y - yMin);
    return content->sceneObject->WorldMatrix().Point(content->GetRect().Center() + cell);
}

SymbolInstance* Reel2D::GetPatchingSymbol(int x, int y) const {
    return isPatched ? SymbolAt(x, y, desiredPosition.y) : nullptr;
}

SymbolInstance* Reel2D::SymbolAt(int x, int y, float reelPosition) const {
    if (!HasSymbol(x, y) || dynamicStrips.empty()) return nullptr;
    const int row = y - yMin + RowsAbove(reelPosition);
    return row >= 0 && row < ShownRows() ? dynamicStrips[x - xMin][row].instance.Get() : nullptr;
}

// How far the front row is above the window when the reel is there.
int Reel2D::RowsAbove(float reelPosition) const {
    return static_cast<int>(std::lround(reelPosition / Step())) - frontRow;
}

void Reel2D::SetFrontPatch(int target) {
    if (dynamicStrips.empty()) return;
    const int last = strips.front()->GetCircleIndex(target) + yMax - 1;
    const auto [src, dst] =
        patchStrategy->CalcFrontPatch(strips, dynamicStrips.front().At(ReelEnd::Front).entry.index, last);
    // With 3 rows, src 1, dst 1 and frontRow 0, the target has row -5 on top. The window then
    // takes rows -5 to -3, and rows -2 and -1 lie between it and the old front.
    Patch(ReelEnd::Front, src, last + dst, -(rowCount() + src + dst));
}

void Reel2D::SetBackPatch(int target) {
    if (dynamicStrips.empty()) return;
    const int first = strips.front()->GetCircleIndex(target) + yMin;
    const auto [src, dst] =
        patchStrategy->CalcBackPatch(strips, dynamicStrips.front().At(ReelEnd::Back).entry.index, first);
    // With 3 rows shown, src 1, dst 1 and frontRow 0, the target has row 5 on top, and rows 3 and
    // 4 lie between.
    Patch(ReelEnd::Back, src, first - dst, ShownRows() + src + dst);
}

// The reel is at its target when the row that is the front one now is that far above the window.
void Reel2D::Patch(ReelEnd end, int rowsBefore, int stripIndex, int rowsAbove) {
    for (DynamicSymbolStrip& column : dynamicStrips) column.SetPatch(end, rowsBefore, stripIndex);
    desiredPosition = position;
    desiredPosition.y = static_cast<float>(frontRow + rowsAbove) * Step();
    isPatched = true;
}

void Reel2D::Render(float newPosition) {
    renderPosition = newPosition;
    if (dynamicStrips.empty() || Step() <= 0) return;
    if (UpdateBounds()) UpdateSortingOrder();
    PlaceSymbols();
}

// Adds the rows that have come into sight, and drops those that have left it. Whether there were any.
bool Reel2D::UpdateBounds() {
    const float middle = static_cast<float>(rowCount()) / 2 + renderPosition / Step();
    const float half = std::max(content->GetSize().y / Step(), static_cast<float>(rowCount())) / 2;
    // With 3 rows, content no taller and the reel at 1.004 steps, the range is 1.004 to 4.004.
    // SLIVER makes that rows 1 to 3; without it, row 4 would be added.
    const int first = static_cast<int>(std::floor(middle - half + SLIVER));
    const int end = static_cast<int>(std::ceil(middle + half - SLIVER));
    // Pushes come before pops: after a jump longer than the reel, popping first would empty the
    // columns, and Pop looks at the row that is left.
    if (frontRow == first && frontRow + ShownRows() == end) return false;
    while (frontRow > first) Push(ReelEnd::Front);
    while (frontRow + ShownRows() < end) Push(ReelEnd::Back);
    while (frontRow < first) Pop(ReelEnd::Front);
    while (frontRow + ShownRows() > end) Pop(ReelEnd::Back);
    return true;
}

void Reel2D::Push(ReelEnd end) {
    for (DynamicSymbolStrip& column : dynamicStrips) column.Push(end);
    if (end == ReelEnd::Front) --frontRow;
    ShowRow(end);
}

// Gives instances to the cells of the row at that end.
void Reel2D::ShowRow(ReelEnd end) {
    const DynamicSymbolStrip::Row* left = nullptr;
    for (DynamicSymbolStrip& column : dynamicStrips) {
        DynamicSymbolStrip::Row& cell = column.At(end);
        // In a symbol 2 columns wide, the cell with offset 0 shares its instance to the right (0 +
        // 1 < 2), and the one with offset 1 doesn't.
        if (left && left->entry.columnOffset + 1 < left->entry.GetColumnCount()) cell.instance = left->instance;
        left = &cell;
        if (cell.instance) continue;
        cell.instance = &SymbolInstancePool::GetSymbolInstance(*symbolTemplates->value.at(cell.entry.GetValue()));
        cell.instance->sceneObject->SetParent(content->sceneObject, false);
        cell.instance->symbol = cell.entry;
        cell.instance->Initialize();
        cell.instance->sceneObject->SetActive(true);
    }
}

void Reel2D::Pop(ReelEnd end) {
    const SymbolInstance* left = nullptr;
    for (DynamicSymbolStrip& column : dynamicStrips) {
        SymbolInstance* const instance = column.Pop(end).instance;
        // Neighbouring columns may give the same instance, which must be handled once.
        if (!instance || std::exchange(left, instance) == instance) continue;
        // A tall symbol is still partly on the reel, so its instance stays and takes the entry of
        // the next cell.
        if (column.At(end).instance == instance) instance->symbol = column.At(end).entry;
        else instance->ReturnToPool();
    }
    if (end == ReelEnd::Front) ++frontRow;
}

void Reel2D::PlaceSymbols() const {
    const Vector2 scrolled{0, renderPosition - static_cast<float>(frontRow) * Step()};
    for (int column = columnCount() - 1; column >= 0; --column)
        for (int row = 0; row < ShownRows(); ++row)
            if (const auto& [entry, instance] = dynamicStrips[column][row]; instance)
                instance->rectTransform().SetAnchoredPosition(
                    positionStrategy->GetSymbolPosition(columnCount(), rowCount(), column, row, entry) + scrolled);
}

// Backwards, so that a large symbol is sorted by its upper left cell.
void Reel2D::UpdateSortingOrder() const {
    for (int row = ShownRows() - 1; row >= 0; --row)
        for (int column = columnCount() - 1; column >= 0; --column)
            if (const auto& [entry, instance] = dynamicStrips[column][row]; instance)
                Sort(*instance, entry, column + xMin, row + yMin);
}

}
