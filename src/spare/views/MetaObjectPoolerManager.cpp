/*
 * Keeps the pools by key in one map for all managers. The templates that content lists go through
 * AssignTemplate when InitializePoolerManager runs, and the requests use a pool once
 * IsValidToIndexing has let the key pass.
 */
#include "spare/views/MetaObjectPoolerManager.h"

#include "core/graph/FieldAs.h"
#include "engine/base/Log.h"

namespace Korvane {

namespace {

// Controllers keep a reference to their pooler, which std::map leaves in place while other keys
// are added.
std::map<std::string, MetaObjectPooler> poolerDict;

// Returns false in every case, so that a check can log and fail in one expression.
bool Refuse(std::string_view why) {
    Log::Warning("MetaObjectPoolerManager warning. {}", why);
    return false;
}

bool IsValidToIndexing(const std::string& key) {
    if (key.empty()) return Refuse("key is null or empty.");
    return poolerDict.contains(key) || Refuse("key is not contained in poolerDict.");
}

}

void MetaObjectPoolerManager::InitializePoolerManager() {
    for (const TemplateInfo& info : templateInfoList) AssignTemplate(info.original, info.key, info.prePoolingCount);
}

bool MetaObjectPoolerManager::AssignTemplate(Ref<SceneObject> original, std::string key, int count) {
    if (!original) return Refuse("prefab is null.");
    if (key.empty()) return Refuse("key is null or empty.");
    // The pooler is built only for a new key, so with a used one neither the present pool nor the
    // new template changes.
    const auto [place, isNew] = poolerDict.try_emplace(key, original);
    if (!isNew) return Refuse("key is already used.");
    place->second.AddInstance(count, false);
    return true;
}

Ref<SceneObject> MetaObjectPoolerManager::GetInstanceRequest(std::string key) {
    return IsValidToIndexing(key) ? poolerDict.at(key).GetInstance() : nullptr;
}

List<Ref<SceneObject>> MetaObjectPoolerManager::GetInstancesRequest(std::string key, int count) {
    return IsValidToIndexing(key) ? poolerDict.at(key).GetInstance(count) : List<Ref<SceneObject>>();
}

DESCRIBE_RECORD(MetaObjectPoolerManager::TemplateInfo, FIELD_AS(original, template, key, prePoolingCount))
DESCRIBE(MetaObjectPoolerManager, Component, FIELDS(templateInfoList),
         OPERATIONS(InitializePoolerManager, AssignTemplate, GetInstanceRequest) +
             OPERATION_AS(GetInstancesRequest, GetInstanceRequest))

}
