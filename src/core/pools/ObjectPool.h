#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

class PooledObject;

// Keeps copies of a template ready below itself, for what appears and disappears often. The template has a
// PooledObject at its top.
class ObjectPool : public Component {
    OBJECT(ObjectPool)

    Ref<SceneObject> original;  // the template
    int poolSize = 0;           // copies that are made in advance

    void OnCreate() override { CreatePool(); }

    // Makes the copies that are missing.
    virtual void CreatePool();
    virtual void ClearPool();
    // Back to as many waiting copies as it has begun with, whatever a busy moment has needed.
    void Refit();
    // The copy that came back last, or a new one. It stays below the pool until somebody moves it.
    virtual PooledObject* GetObject(bool isActive);
    // Takes one back, wherever it is.
    virtual void AddObject(PooledObject& object);

protected:
    PooledObject& CreateObject();

    std::vector<Ref<PooledObject>> availiableObjects;
};

}
