/*
 * Keeps the layer names in one list, where a name's place is its number.
 */
#include "engine/object/ObjectLayer.h"

#include <algorithm>

namespace Engine {

namespace {

std::vector<std::string> layerNames{"Default"};

}

std::optional<int> ObjectLayer::Named(std::string_view name) {
    const auto found = std::find(layerNames.begin(), layerNames.end(), name);
    // An empty name is unknown even where the list has one; of duplicates the first counts.
    if (name.empty() || found == layerNames.end()) return std::nullopt;
    return static_cast<int>(found - layerNames.begin());
}

void ObjectLayer::SetAll(const Json& list) {
    layerNames.clear();
    for (const Json& name : list.Items()) layerNames.push_back(name.Text());
}

}
