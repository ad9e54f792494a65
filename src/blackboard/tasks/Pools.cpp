/*
 * Takes scene objects out of pools and gives them back. Take and Return hold the steps that the
 * tasks share: taking needs the pool and a parent, while an object goes back through its own
 * PooledObject, so the returning tasks need no pool.
 */
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

SceneObject* Take(ObjectPool& pool, SceneObject* parent, bool active) {
    SceneObject* const object = pool.GetObject(active)->sceneObject;
    object->SetParent(parent, false);
    return object;
}

// Does nothing for what belongs to no pool.
void Return(const SceneObject& object) {
    if (PooledObject* const pooled = object.Get<PooledObject>()) pooled->ReturnToPool();
}

class GetPooledObject : public InstantTask {
    OBJECT(GetPooledObject)

    Parameter<Ref<ObjectPool>> pool;
    Parameter<Ref<SceneObject>> parent;
    Parameter<bool> activeSelf;
    Parameter<Ref<SceneObject>> saveAs;

protected:
    void Perform() override { saveAs = Take(*pool.Get(), parent.Get(), activeSelf); }
};
DESCRIBE(GetPooledObject, InstantTask, FIELDS(pool, parent, activeSelf, saveAs))

class SpawnPooledObject : public InstantTask {
    OBJECT(SpawnPooledObject)

    Parameter<Ref<ObjectPool>> pool;
    Parameter<Ref<SceneObject>> parent;
    Parameter<int> spawnCount;
    Parameter<List<Ref<SceneObject>>> saveAs;

protected:
    void Perform() override {
        // The list is shared and not copied when saved, so the objects added below appear in
        // saveAs too. A new list for each run leaves those of earlier runs alone. A count of 0 or
        // less saves an empty list.
        auto taken = List<Ref<SceneObject>>::Empty();
        saveAs = taken;
        for (int i = spawnCount; i > 0; --i) taken.push_back(Take(*pool.Get(), parent.Get(), true));
    }
};
DESCRIBE(SpawnPooledObject, InstantTask, FIELDS(pool, parent, spawnCount, saveAs))

// Leaves the list empty.
class ReturnPooledObject : public InstantTask {
    OBJECT(ReturnPooledObject)

    Parameter<List<Ref<SceneObject>>> pooledObjects;

protected:
    void Perform() override {
        auto objects = pooledObjects.Get();
        // Goes through a copy, so the loop holds even if the list changes while objects return.
        for (const SceneObject* const object : objects.Copy())
            if (object) Return(*object);
        // This is the graph's own list, so no later task finds the returned objects in it.
        objects.clear();
    }
};
DESCRIBE(ReturnPooledObject, InstantTask, FIELDS(pooledObjects))

class ReturnToPool : public ActionOn<SceneObject> {
    OBJECT(ReturnToPool)

protected:
    // Returns the agent in the first update and ends there, so it is returned once.
    void OnUpdate() override {
        Return(*agent);
        EndAction();
    }
};
DESCRIBE(ReturnToPool, ActionTask)

}

}
