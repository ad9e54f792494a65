#pragma once

#include "slot/engine/reels/Reel.h"

namespace RedoDoror {

// Keeps its height while the number of its rows changes from spin to spin: the more there are, the lower each is. Its
// bottom stays where it is; as many cells as its end row says are as high as all of it.
class GrandwaysReel : public Reel {
    OBJECT(GrandwaysReel)

    SceneEvent<Ref<BaseReel>> onBeforePushed;

    int nextRowCount = -1;  // of the result; -1 when there is none

    // From column to column and from row to row, and as large are the symbols that come in.
    Vector2 unitSize() const { return {layoutOffset.z, layoutOffset.w}; }

    void SetNextRowCount(int rowCount) { nextRowCount = rowCount; }
    void SwapRowCountIndex();
    void ChangeRowCount(int targetRowCount);

    void SwapIndex() override;
    void ExpandTop(int count) override;
    void RemoveOutBoundSymbols() override;
    void CalcLayoutOffset() override;
    void UpdateSymbolTransform(BaseSymbol& symbol) override;
    void UpdateFrontSymbolTransform(BaseSymbol& symbol) override;

protected:
    void OnBeforePushed() override { onBeforePushed(this); }
};

}
