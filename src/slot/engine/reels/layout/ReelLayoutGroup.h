#pragma once

#include "slot/engines2/layout/LayoutGroup.h"

namespace RedoDoror {

class BaseReel;

// Places the reels of a machine on its grid, as children of its scene object, and tells them the size of their cells.
//
// The spacing is, in this order, the gap between columns, the gap between rows, and how much nearer the symbols stand
// from row to row and from column to column.
class ReelLayoutGroup : public Layout::LayoutGroup {
    OBJECT(ReelLayoutGroup)

    Vector2 cellSize;
    bool gridBase = true;        // reels stand at their row; else shorter ones follow the alignment
    bool autoUpdate = true;      // after each change
    std::vector<int> rowCounts;  // of each column, in all of its reels

    void OnLateUpdate() override;
    virtual void SetLayout();
    // Also places all symbols anew.
    void ForceSetLayout();

    // The length of as many things with gaps between them.
    static float CalcScalarWithSpacing(float scalar, float spacing, int count);

protected:
    // How far a child is moved from its place on the grid.
    virtual Vector2 GetOffset(int /*childIndex*/) { return {}; }

private:
    template <class F>
    void EachReel(F&& visit) const;
    void CountRows();
};

// Moves groups of reels away from the grid, for machines that show several blocks of them.
class MultiReelLayoutGroup : public ReelLayoutGroup {
    OBJECT(MultiReelLayoutGroup)

    struct ReelGroupOffset {
        RECORD(ReelGroupOffset)

        std::string description;
        Vector3 offset;
        int reelGroupStartIndex = 0;  // the first child of the group
    };

    List<ReelGroupOffset> reelGroupOffsetList;  // by their first child

protected:
    Vector2 GetOffset(int childIndex) override;
};

}
