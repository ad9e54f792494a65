/*
 * Maps scene objects to their enabled groups: OnEnable enters a group, OnDisable removes it, and
 * Of climbs from an object through its parents to the first one entered.
 */
#include "engine/draw/SortingGroup.h"

#include <unordered_map>

#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

std::unordered_map<const SceneObject*, SortingGroup*> groups;

}

SortingGroup* SortingGroup::Of(const SceneObject& object) {
    // Spares the climb while no group is enabled.
    if (groups.empty()) return nullptr;
    for (const SceneObject* at = &object; at; at = at->GetParent())
        if (const auto found = groups.find(at); found != groups.end()) return found->second;
    return nullptr;
}

void SortingGroup::OnEnable() {
    groups[sceneObject] = this;
    number = Drawn::NextNumber();
}
void SortingGroup::OnDisable() { groups.erase(sceneObject); }

DESCRIBE(SortingGroup, Component, FIELDS(sortingLayer, sortingOrder), OPERATIONS(SetSortingLayer, SetSortingOrder))

}
