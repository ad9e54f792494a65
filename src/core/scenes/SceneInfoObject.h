#pragma once

#include "core/bundles/BundleResource.h"
#include "engine/content/Asset.h"

namespace RedoDoror {

// A template that stands in a scene, with those below it.
struct SceneInfo : BundleResource {
    std::string uniqueName;  // that the copy gets
    std::string parentName;  // see SceneManager
    bool activate = false;
    std::vector<SceneInfo> children;
};

// Its form in content, where the entries of its children follow it.
struct SerializableSceneInfo {
    RECORD(SerializableSceneInfo)

    std::string bundleName, assetName, uniqueName, parentName;
    bool activate = false;
    int childCount = 0;
    int indexOfFirstChild = 0;
};

// Describes a screen: a tree of templates out of several bundles.
class SceneInfoObject : public Asset {
    OBJECT(SceneInfoObject)

    std::vector<SerializableSceneInfo> serializableSceneInfos;

    // Throws std::out_of_range when the entries are not all there.
    SceneInfo GetSceneInfo() const;
    void SetSceneInfo(const SceneInfo& sceneInfo);

private:
    SceneInfo Deserialize(size_t& index) const;
    void Serialize(const SceneInfo& info);
};

}
