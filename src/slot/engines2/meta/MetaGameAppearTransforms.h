#pragma once

#include <map>

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/SceneObject.h"

// Places on the screen, by the ids under which content marks them. Rewards fly from one to another without knowing the
// views that they belong to.
namespace Korvane {

class MetaGameAppearTransformManager : public WeakComponentSingleton<MetaGameAppearTransformManager> {
    OBJECT(MetaGameAppearTransformManager)

    void Regist(const std::string& id, SceneObject* place);
    void UnRegist(const std::string& id, SceneObject* place);
    // In the order in which they came; the latest one for a negative index. Null when there is none.
    SceneObject* GetTransform(const std::string& id, int index) const;

private:
    std::map<std::string, std::vector<Ref<SceneObject>>> transformDict;
};

// Marks its scene object while it is enabled.
class MetaGameAppearTransformItem : public Component {
    OBJECT(MetaGameAppearTransformItem)

    std::string id;

    void OnEnable() override;
    void OnDisable() override;
};

}
