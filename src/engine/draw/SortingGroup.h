#pragma once

#include "engine/draw/Drawn.h"
#include "engine/object/Component.h"

namespace Engine {

// All that is drawn at its scene object and below is drawn together, at the group's own place in the order.
class SortingGroup : public Component {
    OBJECT(SortingGroup)

    SortingLayer sortingLayer;
    int sortingOrder = 0;

    // The nearest active one, at an object or above it.
    static SortingGroup* Of(const SceneObject& object);

    uint64_t GetNumber() const { return number; }

    void OnEnable() override;
    void OnDisable() override;

    void SetSortingLayer(const std::string& name) { sortingLayer = SortingLayer::Named(name); }
    void SetSortingOrder(int order) { sortingOrder = order; }

private:
    uint64_t number = 0;  // as those of what is drawn
};

}
