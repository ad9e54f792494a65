#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneObject.h"

namespace Korvane {

class MetaObjectPooler;

// Stands on each object of a pool, and on its template. A subclass hears when it is handed out and given back.
class MetaObjectController : public Component {
    OBJECT(MetaObjectController)

    bool IsActived() const { return actived; }
    // Gives it back to its pool.
    void ReleaseInstance();

    void OnDestroy() override;

protected:
    virtual void Init() {}
    virtual void OnDeactived() {}

private:
    friend class MetaObjectPooler;
    void SetActived(bool value);

    Ref<MetaObjectPooler> pooler;
    bool actived = false;
};

// Copies of one template, which are used again instead of being destroyed.
class MetaObjectPooler : public Object {
    OBJECT(MetaObjectPooler)

    // Deactivates the template.
    explicit MetaObjectPooler(SceneObject* original);

    int InstanceCount() const { return ActivedCount() + InactivedCount(); }
    int ActivedCount() const { return static_cast<int>(active.size()); }
    int InactivedCount() const { return static_cast<int>(inactive.size()); }

    // Active ones: first those that had to be made, then those that were there. None without a template.
    List<Ref<SceneObject>> GetInstance(int count);
    SceneObject* GetInstance();
    List<Ref<SceneObject>> AddInstance(int count, bool doActive);
    // Nothing for one that is back already, or of another pool.
    void ReleaseInstance(SceneObject* instance);
    void OnDestroyInstance(SceneObject* instance);

private:
    void InitMetaObject(SceneObject& target, bool doActive);

    Ref<SceneObject> original;
    std::vector<Ref<SceneObject>> active, inactive;
};

}
