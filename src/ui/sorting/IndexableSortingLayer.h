#pragma once

#include "core/objects/EnableAction.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/SortingGroup.h"
#include "ui/sorting/SortingLayerNameIDs.h"

namespace RedoDoror {

// Puts a sorting group, or else a renderer, on a sorting layer that has a number, so that animations can move it.
class IndexableSortingLayer : public Component {
    OBJECT(IndexableSortingLayer)

    Ref<SortingGroup> sortingGroup;
    Ref<Renderer> renderer;
    Ref<SortingLayerNameIDs> sortingLayerIDs;
    EnableAction enableAction = EnableAction::EnableBehaviour;  // whether its values count before they are changed

    int GetSortingLayerIndex() const { return sortingLayerIndex; }
    void SetSortingLayerIndex(int index);
    // What is sorted has the sum of both.
    int GetSortingOrder() const { return sortingOrder; }
    void SetSortingOrder(int order);
    int GetSortingOffset() const { return sortingOffset; }
    void SetSortingOffset(int offset);

    void OnEnable() override;
    void OnFieldsWritten() override { SetAllDirty(); }

private:
    void SetSortingLayerIndexDirty();
    void SetSortingOrderDirty();
    void SetAllDirty();
    template <class F>
    void ChangeSorted(F&& change);

    int sortingLayerIndex = 0;
    int sortingOrder = 0;
    int sortingOffset = 0;
};

}
