#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

// Keeps the objects with data that the screens of a meta-game share, one of each of the lobby's templates.
class MetaGameShardDataAssetManager : public WeakComponentSingleton<MetaGameShardDataAssetManager> {
    OBJECT(MetaGameShardDataAssetManager)

    // Made when it isn't there yet. Null when it can't be.
    SceneObject* AddShardDataAsset(const std::string& assetName);
    SceneObject* GetShardDataAsset(const std::string& assetName) const { return sceneObject->FindChild(assetName); }
    void RemoveShardDataAsset(const std::string& assetName) { Destroy(GetShardDataAsset(assetName)); }
};

}
