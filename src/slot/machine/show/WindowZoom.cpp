/*
 * Moves and scales the slot machine so that a band of rows or its first columns sits in the frame.
 * Fit does this for rows and FitColumns for columns, and both set the same frame, object scale and
 * machine position, so the later call wins. The stored band or column count is where the next
 * glide starts.
 */
#include "slot/machine/show/WindowZoom.h"

#include "slot/machine/Awaiting.h"
#include "slot/machine/symbols/SymbolFit.h"

namespace ZaruDovido::Slot {

// endRow is exclusive: with 2 and 5, a reel that ends at row 2 is hidden.
void WindowZoom::Show(int firstRow, int endRow) {
    first = firstRow;
    end = endRow;
    for (const auto& reel : window().machine().reels)
        reel->sceneObject->SetActive(reel->endRow > first && reel->beginRow < end);
    Fit(first, end);
}

// first and end keep the old band until the final Show, because every step of the glide reads them
// as its start.
Routine WindowZoom::GrowTo(int firstRow, int endRow) {
    co_await Glide(this, 0.6f,
                   [=, this](float part) { Fit(std::lerp(first, firstRow, part), std::lerp(end, endRow, part)); });
    Show(firstRow, endRow);
}

void WindowZoom::Fit(float top, float bottom) {
    Rectangle& whole = *window().machine().rectTransform;
    const float rows = window().data().row, rowHeight = whole.GetSize().y / rows;
    frame->SetAnchors({0, 1 - bottom / rows}, {1, 1 - top / rows});
    // With a room of 392, four rows of 140 give 392 / 560 = 0.7, while two rows stay at 1. This
    // must be set before the loop, as FitSymbol reads it through GetFlatness.
    flatness = std::min(1.0f, room / (rowHeight * (bottom - top)));
    sceneObject->transform.scale = {1, flatness, 1};
    for (const Symbol* const symbol : sceneObject->GetAllBelow<Symbol>(true))
        if (symbol->reel) FitSymbol(*symbol);
    // Of five rows, the band from 3 to 5 has its centre 1.5 rows below the window's, so the
    // machine moves up by 1.5 flattened rows.
    whole.SetAnchoredPosition(middle + Vector2{0, flatness * rowHeight * (top + bottom - rows) / 2});
}

void WindowZoom::ShowColumns(int count) {
    columns = count;
    for (const auto& reel : window().machine().reels) reel->sceneObject->SetActive(reel->beginColumn < count);
    FitColumns(static_cast<float>(count));
}

Routine WindowZoom::GrowToColumns(int count) {
    // A copy, since ShowColumns overwrites the member before the glide starts.
    const int before = columns;
    if (count < before) ShowColumns(count);  // no reel ever stands outside of the frame
    co_await Glide(this, 0.6f, [=, this](float part) { FitColumns(std::lerp(before, count, part)); });
    ShowColumns(count);
}

void WindowZoom::FitColumns(float count) const {
    Rectangle& whole = *window().machine().rectTransform;
    const float all = window().data().column, columnWidth = whole.GetSize().x / all;
    frame->SetAnchors({0, 0}, {count / all, 1});
    const float scale = std::min(1.0f, width / (columnWidth * count));
    sceneObject->transform.scale = {scale, scale, 1};
    whole.SetAnchoredPosition(middle + Vector2{scale * columnWidth * (all - count) / 2, 0});
}

DESCRIBE(WindowZoom, Component, FIELDS(frame, middle, room, width))

}
