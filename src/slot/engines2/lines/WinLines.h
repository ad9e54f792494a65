#pragma once

#include "engine/draw/SortingGroup.h"
#include "engine/object/SceneEvent.h"
#include "slot/engines2/wins/WinningSubsets.h"
#include "ui/sorting/SortingLayerNameIDs.h"

namespace RedoDoror::Zerad {

// The picture of one pay line. Content binds what it does when it is shown, when it alone wins, and when it is hidden.
class WinLine : public Component {
    OBJECT(WinLine)

    int lineIndex = 0;
    SceneEvent<> onActive, onInActive, onWin;

    void ActiveLine() const { onActive(); }
    void InActiveLine() const { onInActive(); }
    virtual void Win(SpinLineWin& win) = 0;

    virtual void SetLineIndex(int index) { lineIndex = index; }
    // Through those rows of a grid that has maxRow, a little above their middle or below it.
    virtual void SetLine(const List<int>& rows, int maxRow, float offset) = 0;
    virtual void SetColor(Color color) = 0;
    virtual void SetGradient(const Gradient& gradient) = 0;
};

// All pay lines of a machine.
class WinLines : public Component {
    OBJECT(WinLines)

    // How lines that begin in the same row avoid each other: not at all, each below the one before, or in turns above
    // and below the first.
    enum class RowGroupOrdering { DoNothing, Descending, Intersecting };

    Ref<SortingGroup> sortingGroup;
    Ref<SortingLayerNameIDs> sortingLayerIDs;  // the usual one, and that for TotalWinLine
    std::vector<Ref<WinLine>> lines;

    // What Build makes them of.
    Ref<Paylines> paylines;
    Ref<SceneObject> lineTemplate;
    Ref<VariableColorList> colors;  // over and over
    Ref<VariableGradientList> gradients;
    RowGroupOrdering rowGroupOrdering = RowGroupOrdering::Intersecting;
    int maxRow = 0;
    float groupInterval = 0;

    void Build();

    void ActiveAllLines() const;
    void InActiveAllLines() const;
    void SetSortingLayer(int index) const;
    // These pass over wins that aren't on lines.
    void ShowAllWinningLines(Ref<SpinOutputWinningSubset> subset) const;
    void TotalWin(Ref<SpinOutputWinningSubset> subset) const;
    void TotalWinLine(Ref<SpinOutputWinningSubset> subset) const;
    void SingleWin(Ref<SpinWin> win) const;

private:
    float OffsetOf(int placeInRow) const;
};
ENUM_NAMES(WinLines::RowGroupOrdering, DoNothing, Descending, Intersecting)

}
