/*
 * Keeps a list of places for each id, which items join when they are enabled and leave when they
 * are disabled.
 */
#include "slot/engines2/meta/MetaGameAppearTransforms.h"

#include <algorithm>

namespace Korvane {

void MetaGameAppearTransformManager::Regist(const std::string& id, SceneObject* place) {
    auto& places = transformDict[id];
    // A place that registers twice keeps its first position in the order.
    if (std::find(places.begin(), places.end(), place) == places.end()) places.push_back(place);
}

void MetaGameAppearTransformManager::UnRegist(const std::string& id, SceneObject* place) {
    const auto found = transformDict.find(id);
    if (found == transformDict.end()) return;
    std::erase(found->second, place);
    // No empty list stays in the map, which is what lets GetTransform call back() on any list it
    // finds.
    if (found->second.empty()) transformDict.erase(found);
}

SceneObject* MetaGameAppearTransformManager::GetTransform(const std::string& id, int index) const {
    const auto found = transformDict.find(id);
    if (found == transformDict.end()) return nullptr;
    const auto& places = found->second;
    if (index < 0) return places.back();
    // An index past the end gives null, not the latest place.
    return index < static_cast<int>(places.size()) ? places[index].Get() : nullptr;
}

DESCRIBE(MetaGameAppearTransformManager, Component)

void MetaGameAppearTransformItem::OnEnable() {
    const auto& manager = MetaGameAppearTransformManager::Instance();
    if (!id.empty() && manager) manager->Regist(id, sceneObject);
}

void MetaGameAppearTransformItem::OnDisable() {
    // The manager may be absent, and then there is nothing to leave.
    const auto& manager = MetaGameAppearTransformManager::Instance();
    if (!id.empty() && manager) manager->UnRegist(id, sceneObject);
}

DESCRIBE(MetaGameAppearTransformItem, Component, FIELDS(id))

}
