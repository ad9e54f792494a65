/*
 * Hands out shared data objects by template name, looking among its object's children before it
 * makes one from the lobby bundle.
 */
#include "views/metagames/MetaGameShardDataAssetManager.h"

#include "app/objects/MetaObjectUtils.h"

namespace Korvane {

SceneObject* MetaGameShardDataAssetManager::AddShardDataAsset(const std::string& assetName) {
    if (SceneObject* const kept = GetShardDataAsset(assetName)) return kept;
    return MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(), assetName, sceneObject);
}

DESCRIBE(MetaGameShardDataAssetManager, Component)

}
