/*
 * Makes, hands out and takes back copies of a template. The pool keeps them in two lists, active
 * and inactive; InitMetaObject is where an object enters a list and its controller learns the pool
 * and the state. ReleaseInstance moves an object from active to inactive, and the controller's
 * OnDestroy takes it out of both.
 */
#include "spare/views/MetaObjectPooler.h"

#include "engine/base/Log.h"

namespace Korvane {

void MetaObjectController::ReleaseInstance() {
    if (pooler) pooler->ReleaseInstance(sceneObject);
}

void MetaObjectController::OnDestroy() {
    if (pooler) pooler->OnDestroyInstance(sceneObject);
}

void MetaObjectController::SetActived(bool value) {
    // Set before the hooks, so that IsActived gives the new state inside Init and OnDeactived.
    actived = value;
    if (value) Init();
    else OnDeactived();
}

MetaObjectPooler::MetaObjectPooler(SceneObject* original) : original(original) {
    if (original) original->SetActive(false);
    else Log::Warning("MetaObjectPooler.AssignPrefab failure. The prefab is null.");
}

List<Ref<SceneObject>> MetaObjectPooler::GetInstance(int count) {
    std::erase(inactive, nullptr);  // one that never was active doesn't tell of its end
    // For 5 with 2 inactive, AddInstance makes 3 and the loop adds the 2; for 1 with 2 inactive it
    // gets -1 and makes none. Destroyed ones must be off the list by now, or too few would be
    // made.
    List<Ref<SceneObject>> instances = AddInstance(count - InactivedCount(), true);
    while (static_cast<int>(instances.size()) < count && !inactive.empty()) {
        const Ref<SceneObject> reused = inactive.back();
        // Taken off first, because InitMetaObject adds it to the active list.
        inactive.pop_back();
        instances.push_back(reused);
        InitMetaObject(*reused, true);
    }
    return instances;
}

SceneObject* MetaObjectPooler::GetInstance() {
    const auto instances = GetInstance(1);
    return instances.empty() ? nullptr : instances[0].Get();
}

List<Ref<SceneObject>> MetaObjectPooler::AddInstance(int count, bool doActive) {
    List<Ref<SceneObject>> made;
    if (count > 0 && !original) Log::Warning("MetaObjectPooler.Instantiate failure. The prefab is null.");
    for (int i = 0; i < count && original; ++i) {
        SceneObject& copy = Clone(*original);
        made.push_back(&copy);
        InitMetaObject(copy, doActive);
    }
    return made;
}

void MetaObjectPooler::ReleaseInstance(SceneObject* instance) {
    if (instance && std::erase(active, instance) > 0) InitMetaObject(*instance, false);
}

void MetaObjectPooler::OnDestroyInstance(SceneObject* instance) {
    std::erase(active, instance);
    std::erase(inactive, instance);
}

void MetaObjectPooler::InitMetaObject(SceneObject& target, bool doActive) {
    (doActive ? active : inactive).emplace_back(&target);
    MetaObjectController& controller = *target.GetOrAdd<MetaObjectController>();
    controller.pooler = this;
    // The hooks run before SetActive, so a returned object hears OnDeactived before it is switched
    // off here.
    controller.SetActived(doActive);
    target.SetActive(doActive);
}

DESCRIBE(MetaObjectController, Component, OPERATIONS(ReleaseInstance))
DESCRIBE(MetaObjectPooler, Object)

}
