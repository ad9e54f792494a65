#pragma once

#include "core/variables/VariableAsset.h"
#include "engine/motion/animator/Animator.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engines2/tweens/TweenStrategy.h"

namespace RedoDoror {

// Where the cells of a grid are, around its middle.
class SymbolGridBasedPositionStrategy : public Asset {
    OBJECT(SymbolGridBasedPositionStrategy)

    Vector2 space;  // from one to the next

    Vector2 GetPosition(int columnCount, int rowCount, int x, int y) const {
        return {static_cast<float>(2 * x - columnCount + 1) / 2 * space.x,
                static_cast<float>(rowCount - 1 - 2 * y) / 2 * space.y};
    }
};

// Frames one cell of a line, and glides to that of the next.
class WinLineBorder : public Component {
    OBJECT(WinLineBorder)

    Ref<Rectangle> rectTransform;
    Ref<Animator> animator;  // "Active" while the cell has won
    Ref<SymbolGridBasedPositionStrategy> positionStrategy;
    Ref<TweenStrategy> tween;
    float duration = 0;

    void ShowLineBorder(int columnCount, int rowCount, int x, int y, bool activeBorder, bool reset);

private:
    Routine Glide(Vector2 from, Vector2 to);

    Routine gliding;
};

// Shows a line that has won by a border in each column.
class WinLineBorders : public Component {
    OBJECT(WinLineBorders)

    Ref<JsonVariableIntList2> paylines;  // for each line, its row in each column
    List<Ref<WinLineBorder>> borders;
    int maxRow = 0;

    // The first line after it is placed at once.
    void TotalWin() { firstSingleWin = true; }
    void SingleWin(int lineIndex, int hitCount);
    void SkipWin();

private:
    bool firstSingleWin = true;
};

}
