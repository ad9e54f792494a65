#pragma once

#include "engine/motion/animator/Animator.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engines2/reels/Placement.h"
#include "slot/engines2/tweens/TweenStrategy.h"
#include "slot/engines2/wins/SpinWin.h"

namespace RedoDoror::Zerad {

// Frames one cell of a line, and glides to that of the next.
class WinLineBorder : public Component {
    OBJECT(WinLineBorder)

    Ref<Rectangle> rectTransform;
    Ref<Animator> animator;  // "Active" while the cell has won
    Ref<SymbolPositionStrategy> positionStrategy;
    Ref<TweenStrategy> tween;
    float duration = 0;

    void ShowLineBorder(int columnCount, int rowCount, int x, int y, bool activeBorder, bool reset);

private:
    Routine Glide(Vector2 from, Vector2 to);

    SoleRoutine gliding;
};

// Shows a line that has won by a border in each column.
class WinLineBorders : public Component {
    OBJECT(WinLineBorders)

    Ref<JsonVariableIntList2> paylines;  // for each line, its row in each column
    List<Ref<WinLineBorder>> borders;
    int maxRow = 0;

    // The first line after it is placed at once.
    void TotalWin() { firstSingleWin = true; }
    // Nothing for a win that isn't on a line.
    void SingleWin(Ref<SpinWin> win);
    void ShowLine(int lineIndex, int hitCount);
    void SkipWin();

private:
    bool firstSingleWin = true;
};

}
