/*
 * Builds a screen from a tree of templates, each copied below a parent that is found by name.
 * LoadScene does it in one go by recursion. LoadSceneAsync hands the tree to a SceneBuilding,
 * which requests all templates at the start and then clones them one after another over several
 * frames. Builder and caller share a SceneLoad, which tells the caller the made scene and when the
 * work has ended.
 */
#include "core/scenes/SceneManager.h"

#include <unordered_map>

#include "core/bundles/AssetBundleManager.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"

namespace RedoDoror {

namespace {

SceneObject& Make(const SceneObject& original, SceneObject* parent, const SceneInfo& info, bool activate) {
    return Clone(original, parent, [&](SceneObject& copy) {
        copy.name = info.uniqueName;
        copy.SetActive(activate);
    });
}

}

// The work of one asynchronous load.
class SceneBuilding {
public:
    SceneBuilding(std::shared_ptr<SceneLoad> load, SceneInfo sceneInfo)
        : load(std::move(load)), sceneInfo(std::move(sceneInfo)) {}
    // The routine owns this object, so isDone is set when the routine's frame goes, also when a
    // parent or template wasn't found and nothing was made.
    ~SceneBuilding() { load->isDone = true; }

    static Routine Run(std::unique_ptr<SceneBuilding> self, Ref<SceneObject> root, bool activates) {
        TimeSample timeSample{"scene", self->sceneInfo.assetName};
        timeSample.BeginSample();
        self->LoadTemplates(self->sceneInfo);
        if (SceneObject* const parent = SceneManager::FindParent(root, self->sceneInfo.parentName))
            co_await self->Build(parent, &self->sceneInfo);
        if (self->load->scene && activates) self->load->scene->SetActive(true);
        timeSample.EndSample();
    }

private:
    void LoadTemplates(const SceneInfo& info) {
        // The key is the node's address. It stays valid because sceneInfo is const and lives as
        // long as the map; a copied node wouldn't be found.
        templates[&info] = AssetBundleManager::LoadAssetAsync<SceneObject>(info.bundleName, info.assetName);
        for (const SceneInfo& child : info.children) LoadTemplates(child);
    }

    Routine Build(Ref<SceneObject> parent, const SceneInfo* info) {
        const auto& loading = templates[info];
        // Waits at least one frame even for a template that is there already, which spreads the
        // cloning: four templates take four frames or more.
        do co_await NextFrame();
        while (!loading->IsDone());
        const SceneObject* const original = loading->GetAsset<SceneObject>();
        if (!original) Log::Error("[SceneManager] {} has no template {}", info->bundleName, info->assetName);
        // The parent is checked only after the wait, as it may have been destroyed meanwhile.
        // Without a copy here, the children are left out as well.
        if (!original || !parent) co_return;

        const bool isRoot = info == &sceneInfo;
        // The root stays hidden while its children are added, whatever its own flag says; Run
        // shows it at the end.
        const Ref<SceneObject> made = &Make(*original, parent, *info, !isRoot && info->activate);
        if (isRoot) load->scene = made;
        // Looks at made again for each child, since building the one before took frames. Children
        // are built in order, so a parentName may lead into an earlier sibling.
        for (const SceneInfo& child : info->children)
            if (SceneObject* const childParent = made ? SceneManager::FindParent(made, child.parentName) : nullptr)
                co_await Build(childParent, &child);
    }

    const std::shared_ptr<SceneLoad> load;
    const SceneInfo sceneInfo;
    std::unordered_map<const SceneInfo*, AssetBundleManager::AssetOperation> templates;
};

SceneObject* SceneManager::FindParent(SceneObject* root, const std::string& parentName) {
    // Without a name and a root this is null, and Run then builds nothing.
    if (parentName.empty()) return root;
    return root ? root->Find(parentName) : World::Current().Find(parentName);
}

SceneObject* SceneManager::LoadScene(SceneObject* root, const SceneInfo& info) {
    if (ApplicationSettings::LogScene()) Log::Info("[SceneManager] Load {} scene", info.uniqueName);
    const auto* const original = AssetBundleManager::LoadAsset<SceneObject>(info.bundleName, info.assetName);
    if (!original) return nullptr;
    SceneObject& made = Make(*original, FindParent(root, info.parentName), info, info.activate);
    // The result isn't looked at: a child without a template is left out with all below it, and
    // the others are still made.
    for (const SceneInfo& child : info.children) LoadScene(&made, child);
    return &made;
}

std::shared_ptr<const SceneLoad> SceneManager::LoadSceneAsync(SceneObject* root, SceneInfo info,
                                                              bool constraintSceneActivation) {
    if (ApplicationSettings::LogScene()) Log::Info("[SceneManager] Loading {} scene", info.uniqueName);
    const auto load = std::make_shared<SceneLoad>();
    // The tree moves into the builder, and the builder into the routine, so neither depends on the
    // caller after this returns. With constraintSceneActivation the scene stays hidden until the
    // caller shows it.
    SceneBuilding::Run(std::make_unique<SceneBuilding>(load, std::move(info)), root, !constraintSceneActivation)
        .Start();
    return load;
}

}
