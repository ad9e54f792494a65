/*
 * Loads what the content of a game brings along: its version, and blackboard schemas that lie as
 * raw files in asset bundles. Schemas loaded here are temporary, and one UnloadVolatilitySchema
 * drops them, so the two tasks belong at the beginning and the end of the content's use.
 */
#include <fmt/format.h>

#include "blackboard/contents/ContentsVersionManager.h"
#include "blackboard/json/BlackboardJson.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/content/RawFile.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

class LoadContentsGameVersion : public InstantTask {
    OBJECT(LoadContentsGameVersion)

    Parameter<std::string> gameTitle;

    std::string info() const override { return fmt::format("Load the game version of {0}", gameTitle.Text()); }

protected:
    void Perform() override { ContentsVersionManager::GetGameVersion(gameTitle.Get()); }
};
DESCRIBE(LoadContentsGameVersion, InstantTask, FIELDS(gameTitle))

// Until UnloadVolatilitySchema. Nothing without such an asset.
class LoadContentsSchema : public InstantTask {
    OBJECT(LoadContentsSchema)

    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;

    std::string info() const override { return fmt::format("Load {0} in {1}", assetName.Text(), bundleName.Text()); }

protected:
    void Perform() override {
        const auto* const schema = AssetBundleManager::LoadAsset<RawFile>(bundleName.Get(), assetName.Get());
        // The true makes the schema one of those that UnloadVolatilitySchema drops. With false
        // here, that task would no longer undo this one.
        if (schema) BlackboardJson::LoadSchema(schema->data, true);
    }
};
DESCRIBE(LoadContentsSchema, InstantTask, FIELDS(bundleName, assetName))

class UnloadVolatilitySchema : public InstantTask {
    OBJECT(UnloadVolatilitySchema)

protected:
    void Perform() override { BlackboardJson::UnloadVolatilitySchema(); }
};
DESCRIBE(UnloadVolatilitySchema, InstantTask)

}

}
