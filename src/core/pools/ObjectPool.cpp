/*
 * Lends out copies of a template and takes them back. Waiting copies are hidden below the pool and
 * listed in availiableObjects, which GetObject takes from and AddObject adds to at the end. The
 * isWaiting flag of each copy tells whether it is in that list.
 */
#include "core/pools/ObjectPool.h"

#include "core/graph/FieldAs.h"
#include "core/objects/RedoDororSceneObject.h"
#include "core/pools/PooledObject.h"

namespace RedoDoror {

void ObjectPool::CreatePool() {
    if (!original) return;
    while (static_cast<int>(availiableObjects.size()) < poolSize) AddObject(CreateObject());
}

void ObjectPool::ClearPool() {
    // The list is emptied before the loop, which goes through the old entries on its own, so
    // nothing that a destruction sets off can change them under it.
    for (const auto& object : std::exchange(availiableObjects, {}))
        if (object) RedoDororSceneObject::DestroyImmediate(*object->sceneObject);
}

void ObjectPool::Refit() {
    for (; std::ssize(availiableObjects) > poolSize; availiableObjects.pop_back())
        if (const auto& spare = availiableObjects.back()) Destroy(*spare->sceneObject);
    // Named with its class, so that an override of CreatePool in a derived pool isn't called.
    ObjectPool::CreatePool();
}

PooledObject& ObjectPool::CreateObject() {
    SceneObject& copy = Clone(*original, sceneObject);
    PooledObject* const pooled = copy.Get<PooledObject>();
    if (!pooled) {
        // Removes the useless copy before the throw, or it would stay below the pool.
        Destroy(copy);
        throw std::runtime_error("the template " + original->name + " has no PooledObject");
    }
    pooled->pool = this;
    return *pooled;
}

PooledObject* ObjectPool::GetObject(bool isActive) {
    Ref<PooledObject> object;
    // Entries whose object no longer exists are dropped on the way.
    while (!object && !availiableObjects.empty()) {
        object = availiableObjects.back();
        availiableObjects.pop_back();
    }
    if (!object) object = &CreateObject();
    // Cleared before the copy is shown: if it is given back while being enabled, AddObject must
    // not take it for a waiting one.
    object->isWaiting = false;
    if (isActive) object->sceneObject->SetActive(true);
    return object;
}

void ObjectPool::AddObject(PooledObject& object) {
    // Twice in the list, it would be given to two users.
    if (std::exchange(object.isWaiting, true)) return;
    object.sceneObject->SetActive(false);
    object.sceneObject->SetParent(sceneObject, false);
    availiableObjects.push_back(&object);
}

DESCRIBE(ObjectPool, Component, FIELD_AS(original, template, poolSize))

}
