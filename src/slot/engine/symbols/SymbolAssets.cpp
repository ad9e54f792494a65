/*
 * Looks up what a symbol is drawn with, by its group and then by a number within that group.
 * Lookups by group go through Of, which picks the asset, and those for one sprite, material or
 * prefab then through At, which checks the second number. A bad group or number therefore yields
 * none, while a pool's number must be valid.
 */
#include "slot/engine/symbols/SymbolAssets.h"

#include "core/graph/FieldAs.h"
#include "core/pools/PooledObject.h"
#include "engine/motion/animator/NameHash.h"
#include "slot/engine/symbols/SymbolBehaviour.h"

namespace RedoDoror {

namespace {

// Takes negative numbers too: in a list of three, 0 to 2 give an entry, -1 and 3 give none.
template <class T>
Ref<T> At(const List<Ref<T>>& list, int index) {
    return index >= 0 && index < static_cast<int>(list.size()) ? list[index] : nullptr;
}

}

const BaseSymbolAsset& SymbolAssets::Of(int groupId) const {
    // Stands in where the group is out of range or has no asset, so that callers read empty lists
    // and null references without a check of their own. Of returns a reference, so it has to
    // outlive the call.
    static const SymbolAsset nothing;
    const BaseSymbolAsset* const asset = At(assets, groupId);
    return asset ? *asset : nothing;
}

int SymbolAssets::GetSpriteCount(int groupId) const { return static_cast<int>(Of(groupId).sprites.size()); }
Ref<Picture> SymbolAssets::GetSprite(int groupId, int spriteId) const { return At(Of(groupId).sprites, spriteId); }
Ref<Material> SymbolAssets::GetMaterial(int groupId, int materialId) const {
    return At(Of(groupId).materials, materialId);
}
Ref<SceneObject> SymbolAssets::GetPrefab(int groupId, int prefabId) const { return At(Of(groupId).prefabs, prefabId); }
Ref<StateMachine> SymbolAssets::GetGraph(int groupId) const { return Of(groupId).graph; }
Ref<SymbolBehaviour> SymbolAssets::GetSymbolBehaviour(int groupId) const { return Of(groupId).behaviour; }

SceneObject* SymbolAssets::GetGameObject(int groupId, int prefabId) const {
    const SceneObject* const original = GetPrefab(groupId, prefabId);
    return original ? &Clone(*original) : nullptr;
}

SceneObject* SymbolAssets::GetPooledObject(int poolId) const { return pools.at(poolId)->GetObject(true)->sceneObject; }

std::string GlobalSymbolAssets::AnimatorHashToString(int stateNameHash) {
    // A hash can't be turned back, so the known names are hashed in turn and compared; any other
    // hash comes out as its decimal digits.
    for (const std::string_view name : {"Idle", "Win"})
        if (NameHash(name).value == stateNameHash) return std::string(name);
    return std::to_string(stateNameHash);
}

DESCRIBE(BaseSymbolAsset, Asset)
DESCRIBE(SymbolAsset, BaseSymbolAsset, FIELDS(sprites, prefabs, graph))
DESCRIBE(MeshSymbolAsset, BaseSymbolAsset, FIELD_AS(behaviour, symbolBehaviourPrefab, materials, prefabs, graph))
DESCRIBE(SymbolBehaviourAsset, BaseSymbolAsset, FIELDS(sprites, prefabs, behaviour))
DESCRIBE(SymbolAssets, Component, FIELDS(assets, pools, assetGroupId))
DESCRIBE(GlobalSymbolAssets, SymbolAssets)

}
