#include "core/pools/ObjectPool.h"
#include "core/scenes/SceneManager.h"

namespace RedoDoror {

// A pool whose template is a scene out of several templates.
class SceneBaseObjectPool : public ObjectPool {
    OBJECT(SceneBaseObjectPool)

    Ref<SceneInfoObject> sceneInfoObject;

    void CreatePool() override {
        SceneInfo info = sceneInfoObject->GetSceneInfo();
        info.activate = false;
        original = SceneManager::LoadScene(sceneObject, info);
        ObjectPool::CreatePool();
    }
};

DESCRIBE(SceneBaseObjectPool, ObjectPool, FIELDS(sceneInfoObject))

}
