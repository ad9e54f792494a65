#pragma once

#include "spare/views/MetaObjectPooler.h"

namespace Korvane {

// Makes the pools that content lists, and hands out their objects by key. All managers share the pools and their keys.
class MetaObjectPoolerManager : public Component {
    OBJECT(MetaObjectPoolerManager)

    struct TemplateInfo {
        RECORD(TemplateInfo)

        Ref<SceneObject> original;
        std::string key;
        int prePoolingCount = 0;  // made ahead
    };
    std::vector<TemplateInfo> templateInfoList;

    void OnFirstFrame() override { InitializePoolerManager(); }

    void InitializePoolerManager();
    // False, with a warning, without a template or a key, and for a key that is taken.
    bool AssignTemplate(Ref<SceneObject> original, std::string key, int count = 0);
    // None, with a warning, for a key without a pool.
    Ref<SceneObject> GetInstanceRequest(std::string key);
    List<Ref<SceneObject>> GetInstancesRequest(std::string key, int count);
};

}
