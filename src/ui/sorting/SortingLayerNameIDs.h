#pragma once

#include "core/Namespaces.h"
#include "engine/content/Asset.h"
#include "engine/draw/SortingLayer.h"

namespace RedoDoror {

// Sorting layers by a number, for animations and settings that can't name one.
class SortingLayerNameIDs : public Asset {
    OBJECT(SortingLayerNameIDs)

    std::vector<SortingLayer> sortingLayerNames;

    // The nearest number that has a layer.
    int ValidateIndex(int index) const {
        return std::clamp(index, 0, std::max(static_cast<int>(sortingLayerNames.size()) - 1, 0));
    }
    SortingLayer GetID(int index) const { return sortingLayerNames.at(index); }
};

}
