#include <fmt/format.h>

#include "blackboard/contents/ContentsVersionManager.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/content/RawFile.h"
#include "graph/tasks/ActionTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class LoadContentsGameVersion : public ActionTask {
    OBJECT(LoadContentsGameVersion)

    Parameter<std::string> gameTitle;

    std::string info() const override { return fmt::format("Load the game version of {0}", gameTitle.Text()); }

protected:
    void OnExecute() override {
        ContentsVersionManager::GetGameVersion(gameTitle.Get());
        EndAction();
    }
};
DESCRIBE(LoadContentsGameVersion, ActionTask, FIELDS(gameTitle))

// Until UnloadVolatilitySchema. Nothing without such an asset.
class LoadContentsSchema : public ActionTask {
    OBJECT(LoadContentsSchema)

    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;

    std::string info() const override { return fmt::format("Load {0} in {1}", assetName.Text(), bundleName.Text()); }

protected:
    void OnExecute() override {
        const auto* const schema = AssetBundleManager::LoadAsset<RawFile>(bundleName.Get(), assetName.Get());
        if (schema) BlackboardJson::LoadSchema(schema->data, true);
        EndAction();
    }
};
DESCRIBE(LoadContentsSchema, ActionTask, FIELDS(bundleName, assetName))

class UnloadVolatilitySchema : public ActionTask {
    OBJECT(UnloadVolatilitySchema)

protected:
    void OnExecute() override {
        BlackboardJson::UnloadVolatilitySchema();
        EndAction();
    }
};
DESCRIBE(UnloadVolatilitySchema, ActionTask)

}

}
