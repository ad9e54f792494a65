/*
 * Makes one line object from a template for each pay line, then forwards showing, hiding and
 * winning to them. Wins carry a line index, which is used directly as the place in the list of
 * lines, so the list has to be in the order of the pay lines, as Build leaves it. The sorting
 * layer belongs to the group as a whole and not to a line, so the calls that show a total win set
 * it before they activate lines.
 */
#include "slot/engines2/lines/WinLines.h"

#include "engine/draw/sprite/LineRenderer.h"
#include "slot/engines2/reels/Placement.h"

namespace RedoDoror::Zerad {

DESCRIBE(WinLine, Component, FIELDS(lineIndex, onActive, onInActive, onWin), OPERATIONS(ActiveLine, InActiveLine))

class SolidWinLine : public WinLine {
    OBJECT(SolidWinLine)

    Ref<LineRenderer> lineRenderer;
    Ref<SymbolPositionStrategy> positionStrategy;
    bool makeSideEdge = false;  // it goes on to the edges of its outer cells, but for that length
    float sideEdgeLength = 0;

    void Win(SpinLineWin&) override { onWin(); }

    // The index is also the drawing order, so lines that cross have distinct orders and don't tie.
    void SetLineIndex(int index) override { lineRenderer->sortingOrder = lineIndex = index; }
    void SetLine(const List<int>& rows, int maxRow, float offset) override {
        std::vector<Vector3>& points = lineRenderer->points;
        points.clear();
        const int columns = static_cast<int>(rows.size());
        for (int x = 0; x < columns; ++x)
            points.push_back(positionStrategy->GetPosition(columns, maxRow, x, rows[x]) + Vector2{0, offset});
        // The first and last points are read below, which an empty line doesn't have.
        if (!makeSideEdge || points.empty()) return;
        // With extents of 50 and a sideEdgeLength of 10, the line runs 40 further at each end,
        // level with its outer cells.
        const Vector3 toEdge{positionStrategy->GetExtents().x - sideEdgeLength, 0};
        points.insert(points.begin(), points.front() - toEdge);
        points.push_back(points.back() + toEdge);
    }
    void SetColor(Color color) override { lineRenderer->SetColor(color); }
    void SetGradient(const Gradient& gradient) override { lineRenderer->gradient = gradient; }
};
DESCRIBE(SolidWinLine, WinLine, FIELDS(lineRenderer, positionStrategy, makeSideEdge, sideEdgeLength))

void WinLines::Build() {
    // The list is emptied before its objects are destroyed, so building again replaces the lines
    // instead of adding to them.
    for (const auto& old : std::exchange(lines, {})) Destroy(old->sceneObject);
    // Counts the lines so far by their row in the first column; a row not seen before starts at 0.
    std::map<int, int> linesFromRow;
    for (const List<int>& rows : paylines->value) {
        const size_t index = lines.size();
        WinLine& line = *lines.emplace_back(Clone(*lineTemplate, sceneObject).Get<WinLine>());
        line.SetLineIndex(static_cast<int>(index));
        // The first line from a row gets place 0, and thus no offset. Each pay line needs at least
        // one column, since its first row is read here.
        line.SetLine(rows, maxRow, OffsetOf(linesFromRow[rows.front()]++));
        // Gradients win over colors when both are filled. With 3 gradients, the line with index 4
        // takes gradient 1.
        if (gradients && !gradients->value.empty()) line.SetGradient(gradients->value[index % gradients->value.size()]);
        else if (colors && !colors->value.empty()) line.SetColor(colors->value[index % colors->value.size()]);
    }
}

float WinLines::OffsetOf(int placeInRow) const {
    if (rowGroupOrdering == RowGroupOrdering::DoNothing) return 0;
    if (rowGroupOrdering == RowGroupOrdering::Descending) return static_cast<float>(-placeInRow) * groupInterval;
    // Places 0, 1, 2, 3, 4 give 0, 1, -1, 2, -2 intervals, so the group spreads evenly around the
    // first line.
    return static_cast<float>(placeInRow % 2 == 1 ? (placeInRow + 1) / 2 : -placeInRow / 2) * groupInterval;
}

void WinLines::ActiveAllLines() const {
    for (const auto& line : lines) line->ActiveLine();
}

void WinLines::InActiveAllLines() const {
    for (const auto& line : lines) line->InActiveLine();
    // Undoes the layer that TotalWinLine may have set.
    SetSortingLayer(0);
}

void WinLines::SetSortingLayer(int index) const {
    if (sortingLayerIDs) sortingGroup->sortingLayer = sortingLayerIDs->GetID(index);
}

void WinLines::ShowAllWinningLines(Ref<SpinOutputWinningSubset> subset) const {
    // A subset of another type casts to null and shows nothing. A line index outside the list
    // throws from at.
    if (const auto* const lineWins = subset->Cast<SpinOutputLineWin>())
        for (const auto& win : lineWins->totalWin) lines.at(win->lineIndex)->ActiveLine();
}

void WinLines::TotalWin(Ref<SpinOutputWinningSubset> subset) const {
    SetSortingLayer(0);
    ShowAllWinningLines(subset);
}

void WinLines::TotalWinLine(Ref<SpinOutputWinningSubset> subset) const {
    SetSortingLayer(1);
    ShowAllWinningLines(subset);
}

void WinLines::SingleWin(Ref<SpinWin> win) const {
    // Reaches the line through Win and not ActiveLine, so a SolidWinLine raises onWin here and
    // leaves onActive alone.
    if (auto* const lineWin = win->Cast<SpinLineWin>()) lines.at(lineWin->lineIndex)->Win(*lineWin);
}

DESCRIBE(WinLines, Component,
         FIELDS(sortingGroup, sortingLayerIDs, lines, paylines, lineTemplate, colors, gradients, rowGroupOrdering,
                maxRow, groupInterval),
         OPERATIONS(Build, ActiveAllLines, InActiveAllLines, SetSortingLayer, ShowAllWinningLines, TotalWin,
                    TotalWinLine, SingleWin))

}
