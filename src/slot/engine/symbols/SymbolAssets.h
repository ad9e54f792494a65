#pragma once

#include "core/pools/ObjectPool.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "slot/engine/symbols/SymbolAsset.h"

namespace RedoDoror {

// What the symbols of a reel or of the whole machine are drawn with. The group of an asset is the index of its symbol.
// What an asset doesn't have is none.
class SymbolAssets : public Component {
    OBJECT(SymbolAssets)

    List<Ref<BaseSymbolAsset>> assets;
    std::vector<Ref<ObjectPool>> pools;  // of decorations
    int assetGroupId = 0;                // which of the alternative sets of sprites is in use

    int Count() const { return static_cast<int>(assets.size()); }
    int GetSpriteCount(int groupId) const;
    Ref<Picture> GetSprite(int groupId, int spriteId) const;
    Ref<Material> GetMaterial(int groupId, int materialId) const;
    Ref<SceneObject> GetPrefab(int groupId, int prefabId) const;
    // A new copy of the template.
    SceneObject* GetGameObject(int groupId, int prefabId) const;
    // An active one.
    SceneObject* GetPooledObject(int poolId) const;
    Ref<StateMachine> GetGraph(int groupId) const;
    Ref<SymbolBehaviour> GetSymbolBehaviour(int groupId) const;

private:
    const BaseSymbolAsset& Of(int groupId) const;
};

// Those that symbols use whose reel has none of its own.
class GlobalSymbolAssets : public WeakComponentSingleton<GlobalSymbolAssets, SymbolAssets> {
    OBJECT(GlobalSymbolAssets)

    // The name of an animator's state, or its number where the name isn't known.
    static std::string AnimatorHashToString(int stateNameHash);
};

}
