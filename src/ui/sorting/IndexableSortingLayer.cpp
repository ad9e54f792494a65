/*
 * Writes a layer and an order into a sorting group, or into a renderer when no group is set. A
 * setter stores its number first and then writes to the target, and does the second step only if
 * the number differs from the stored one. OnEnable and OnFieldsWritten go through SetAllDirty,
 * which writes both.
 */
#include "ui/sorting/IndexableSortingLayer.h"

namespace RedoDoror {

DESCRIBE(SortingLayerNameIDs, Asset, FIELDS(sortingLayerNames))

template <class F>
void IndexableSortingLayer::ChangeSorted(F&& change) {
    if (sortingGroup) change(*sortingGroup);
    else if (renderer) change(*renderer);
}

void IndexableSortingLayer::SetSortingLayerIndexDirty() {
    if (!sortingLayerIDs || sortingLayerIDs->sortingLayerNames.empty()) return;
    // The clamped index is stored back: with three layers, 5 becomes 2, and GetSortingLayerIndex
    // then returns 2.
    sortingLayerIndex = sortingLayerIDs->ValidateIndex(sortingLayerIndex);
    ChangeSorted([&](auto& sorted) { sorted.sortingLayer = sortingLayerIDs->GetID(sortingLayerIndex); });
}

void IndexableSortingLayer::SetSortingOrderDirty() {
    ChangeSorted([&](auto& sorted) { sorted.sortingOrder = sortingOrder + sortingOffset; });
}

void IndexableSortingLayer::SetAllDirty() {
    SetSortingLayerIndexDirty();
    SetSortingOrderDirty();
}

void IndexableSortingLayer::SetSortingLayerIndex(int index) {
    if (std::exchange(sortingLayerIndex, index) != index) SetSortingLayerIndexDirty();
}

void IndexableSortingLayer::SetSortingOrder(int order) {
    if (std::exchange(sortingOrder, order) != order) SetSortingOrderDirty();
}

void IndexableSortingLayer::SetSortingOffset(int offset) {
    if (std::exchange(sortingOffset, offset) != offset) SetSortingOrderDirty();
}

void IndexableSortingLayer::OnEnable() {
    // With another enableAction the target keeps its own layer and order until a setter receives a
    // new number.
    if (enableAction == EnableAction::EnableBehaviour) SetAllDirty();
}

DESCRIBE(IndexableSortingLayer, Component,
         FIELDS(sortingGroup, renderer, sortingLayerIDs, sortingLayerIndex, sortingOrder, sortingOffset, enableAction),
         OPERATIONS(SetSortingLayerIndex, SetSortingOrder, SetSortingOffset))

}
