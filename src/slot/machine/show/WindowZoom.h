#pragma once

#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

// Frames some rows of the window beside it, and makes them as low as they need to fit, or draws back from its columns.
// A board shows only those.
class WindowZoom : public Component {
    OBJECT(WindowZoom)

    Ref<Rectangle> frame;
    Vector2 middle{0, -20};
    float room = 392;   // the height that the rows may take
    float width = 740;  // that the columns may take

    void Show(int firstRow, int endRow);
    // The same in a glide from the rows before.
    Routine GrowTo(int firstRow, int endRow);
    // The same for the first columns, with all of their rows.
    void ShowColumns(int count);
    Routine GrowToColumns(int count);
    // How much lower its cells are than usual, from 1 down.
    float GetFlatness() const { return flatness; }

private:
    ReelWindow& window() const { return *Ref(Get<ReelWindow>()); }
    void Fit(float top, float bottom);
    void FitColumns(float count) const;

    int first = 0, end = 0, columns = 0;
    float flatness = 1;
};

}
