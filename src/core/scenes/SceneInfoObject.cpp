/*
 * Turns a tree of scene infos into a flat list and back. Serialize writes each entry before its
 * children, and Deserialize reads in the same order, guided by childCount. Both must keep to this
 * order, or children end up below the wrong parent.
 */
#include "core/scenes/SceneInfoObject.h"

namespace RedoDoror {

SceneInfo SceneInfoObject::GetSceneInfo() const {
    size_t index = 0;
    return serializableSceneInfos.empty() ? SceneInfo() : Deserialize(index);
}

SceneInfo SceneInfoObject::Deserialize(size_t& index) const {
    const SerializableSceneInfo& entry = serializableSceneInfos.at(index++);
    SceneInfo info;
    info.bundleName = entry.bundleName;
    info.assetName = entry.assetName;
    info.uniqueName = entry.uniqueName;
    info.parentName = entry.parentName;
    info.activate = entry.activate;
    // The index is shared by the whole recursion: after a child has read all its descendants, it
    // stands at the next sibling.
    for (int i = 0; i < entry.childCount; ++i) info.children.push_back(Deserialize(index));
    return info;
}

void SceneInfoObject::SetSceneInfo(const SceneInfo& sceneInfo) {
    serializableSceneInfos.clear();
    Serialize(sceneInfo);
}

void SceneInfoObject::Serialize(const SceneInfo& info) {
    // The place right after this entry. A root with children A and B, where A has one child, gives
    // 1 for the root, 2 for A, 3 for its child and 4 for B; entries without children get one too.
    const int next = static_cast<int>(serializableSceneInfos.size()) + 1;
    serializableSceneInfos.push_back({info.bundleName, info.assetName, info.uniqueName, info.parentName, info.activate,
                                      static_cast<int>(info.children.size()), next});
    for (const SceneInfo& child : info.children) Serialize(child);
}

DESCRIBE_RECORD(SerializableSceneInfo,
                FIELDS(bundleName, assetName, uniqueName, parentName, activate, childCount, indexOfFirstChild))
DESCRIBE(SceneInfoObject, Asset, FIELDS(serializableSceneInfos))

}
