/*
 * Grows and shrinks the rows that a reel shows. A new row is derived from the present end row, so
 * at least one row must remain for the next push.
 */
#include "slot/engines2/reels/DynamicSymbolStrip.h"

namespace RedoDoror::Zerad {

void DynamicSymbolStrip::Push(ReelEnd end) {
    Row next = Next(end);
    rows.insert(end == ReelEnd::Front ? rows.begin() : rows.end(), std::move(next));
    // With 2 rows before the seam the distance starts at -2, so the third push takes the patch
    // index. Pop counts back, which lets the seam be crossed again.
    if (patch && patch->end == end) ++patch->distance;
}

DynamicSymbolStrip::Row DynamicSymbolStrip::Pop(ReelEnd end) {
    Row row = std::move(At(end));
    rows.erase(end == ReelEnd::Front ? rows.begin() : rows.end() - 1);
    if (patch && patch->end == end) --patch->distance;
    return row;
}

DynamicSymbolStrip::Row DynamicSymbolStrip::Next(ReelEnd end) {
    if (patch && patch->end == end && patch->distance == 0) return {source->GetSymbol(patch->index)};
    Row next = At(end);
    const int step = end == ReelEnd::Front ? -1 : 1;
    const int rowsLeft = end == ReelEnd::Front ? next.entry.rowOffset : next.entry.GetRowsBelow();
    if (rowsLeft <= 0) return {source->GetSymbol(next.entry.index + step)};
    // A tall symbol stays whole, whatever the strip has become meanwhile.
    next.entry.MarkOverriden();
    // The index advances too, so the strip goes on behind the symbol's last row.
    next.entry.index = source->GetCircleIndex(next.entry.index + step);
    next.entry.rowOffset += step;
    return next;
}

}
