#include "blackboard/BlackboardUtils.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Puts its scene object into the variable at a path of the main or content blackboard.
class RegisterSceneObjectToBlackboard : public Component {
    OBJECT(RegisterSceneObjectToBlackboard)

    std::string path;

    void OnEnable() override { BlackboardUtils::GetOrCreateVariable<Ref<SceneObject>>(path).Set(sceneObject); }
};
DESCRIBE(RegisterSceneObjectToBlackboard, Component, FIELDS(path))

// Puts its scene object into the nearest blackboard above it, once.
class RegisterSceneObjectToParentBlackboard : public Component {
    OBJECT(RegisterSceneObjectToParentBlackboard)

    std::string key;

    void OnEnable() override { Register(); }
    void OnFirstFrame() override { Register(); }

private:
    void Register() {
        const SceneObject* const parent = sceneObject->GetParent();
        Blackboard* const above = parent ? Blackboard::Above(*parent) : nullptr;
        if (!above) return;
        BlackboardUtils::SetOrCreateValue(above, key, sceneObject);
        Destroy(*this);
    }
};
DESCRIBE(RegisterSceneObjectToParentBlackboard, Component, FIELDS(key))

}
