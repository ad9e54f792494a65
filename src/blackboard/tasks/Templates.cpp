/*
 * Graph actions that take templates and scenes out of asset bundles, put them into the world,
 * preload them and let them go again. BundleTask holds the shared parameters and two hooks,
 * GetBundle for where to load from and GetBase for where to put the result; BelowParent swaps that
 * base from the agent to parent. Template tasks end in Make, at once or after TemplateWait has
 * polled the load, while SceneWait runs a routine that OnStop stops. Preload registers a bundle's
 * assets by name with AssetBundleManager. A template or scene that doesn't load still ends its
 * action normally, with saveAs left as it was.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/performance/PerformanceAnalyzer.h"
#include "core/performance/WeightProgress.h"
#include "core/scenes/SceneManager.h"
#include "core/scenes/SceneUtils.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/content/Bundle.h"
#include "engine/content/Template.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

// A task that takes something out of a bundle and puts it below the agent or, of those with a parent, below that.
class BundleTask : public ActionOn<SceneObject> {
public:
    // Shared by the tasks derived from this one. Each lists in FIELDS those it takes from content,
    // so LoadTemplate has no parent there.
    Parameter<std::string> bundleName;
    Parameter<std::string> assetName;
    Parameter<bool> combineApplicationType;
    Parameter<Ref<SceneObject>> parent;
    Parameter<std::string> parentName;
    Parameter<std::string> uniqueName;
    Parameter<Ref<SceneObject>> saveAs;

protected:
    // Without one, it goes where its parent's name says, or to the top.
    bool FindAgent(SceneObject* object) override {
        agent = object;
        return true;
    }
    virtual std::string GetBundle() const {
        // The name is made from both parameters, so tasks that preload, load and remove the same
        // bundle need the same combineApplicationType as well.
        return ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType);
    }
    virtual SceneObject* GetBase() const { return agent; }
};

template <class Task>
class BelowParent : public Task {
protected:
    // Put over TemplateTask, TemplateWait or BundleTask; the agent then plays no part in the
    // placing.
    SceneObject* GetBase() const override { return this->parent.Get(); }
};

class TemplateTask : public BundleTask {
protected:
    void OnExecute() override {
        Make(AssetBundleManager::LoadAsset<SceneObject>(GetBundle(), assetName.Get()));
        EndAction();
    }
    void Make(const SceneObject* original) {
        if (!original) return;
        // The place is looked up only now, so in TemplateWait a parent that appears during the
        // load can still be found. The copy gets its name in the callback given to Clone; nothing
        // here checks that no other object has it.
        saveAs = &Clone(*original, SceneManager::FindParent(GetBase(), parentName),
                        [&](SceneObject& copy) { copy.name = uniqueName; });
    }
};

class LoadTemplate : public TemplateTask {
    OBJECT(LoadTemplate)
};
DESCRIBE(LoadTemplate, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parentName, uniqueName, saveAs))

class LoadTemplate1 : public BelowParent<TemplateTask> {
    OBJECT(LoadTemplate1)
};
DESCRIBE(LoadTemplate1, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parent, parentName, uniqueName, saveAs))

// Out of the bundle of the current game.
class LoadContentTemplate : public BelowParent<TemplateTask> {
    OBJECT(LoadContentTemplate)

protected:
    // The title on the blackboard is the bundle's name as it stands, so FIELDS has neither
    // bundleName nor combineApplicationType.
    std::string GetBundle() const override { return BlackboardUtils::FindValue<std::string>("./game/gameTitle"); }
};
DESCRIBE(LoadContentTemplate, ActionTask, FIELDS(assetName, parent, parentName, uniqueName, saveAs))

class TemplateWait : public TemplateTask {
protected:
    virtual std::string GetAsset() const { return assetName; }
    void OnExecute() override { operation = AssetBundleManager::LoadAssetAsync<SceneObject>(GetBundle(), GetAsset()); }
    void OnUpdate() override {
        if (!operation->IsDone()) return;
        Make(operation->GetAsset<SceneObject>());
        EndAction();
    }

private:
    // Polled by OnUpdate until done. Leaving the task early doesn't reset it; the next run puts a
    // new one in its place.
    AssetBundleManager::AssetOperation operation;
};

class LoadTemplateAsync : public TemplateWait {
    OBJECT(LoadTemplateAsync)
};
DESCRIBE(LoadTemplateAsync, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parentName, uniqueName, saveAs))

class LoadTemplateAsync1 : public BelowParent<TemplateWait> {
    OBJECT(LoadTemplateAsync1)
};
DESCRIBE(LoadTemplateAsync1, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parent, parentName, uniqueName, saveAs))

// The asset is named by an item of a list. Fails where that is missing or empty.
class LoadTemplateFromStringList : public TemplateWait {
    OBJECT(LoadTemplateFromStringList)

    Parameter<List<std::string>> targetList;
    Parameter<int> index;

protected:
    std::string GetAsset() const override {
        const auto names = targetList.Get();
        // The cast folds both bounds into one test: -1 becomes the largest size_t and fails the
        // comparison just as 2 does for a list of two. Either gives an empty name, on which
        // OnExecute fails before it loads anything.
        const auto place = static_cast<size_t>(index.Get());
        return place < names.size() ? names[place] : "";
    }
    void OnExecute() override {
        if (GetAsset().empty()) EndAction(false);
        else TemplateWait::OnExecute();
    }
};
DESCRIBE(LoadTemplateFromStringList, ActionTask,
         FIELDS(bundleName, targetList, index, combineApplicationType, parentName, uniqueName, saveAs))

// Builds the scene that an asset describes.
class LoadScene1 : public BelowParent<BundleTask> {
    OBJECT(LoadScene1)

protected:
    void OnExecute() override {
        const auto* const asset = AssetBundleManager::LoadAsset<SceneInfoObject>(GetBundle(), assetName.Get());
        if (asset)
            saveAs = SceneManager::LoadScene(SceneManager::FindParent(GetBase(), parentName), asset->GetSceneInfo());
        EndAction();
    }
};
DESCRIBE(LoadScene1, ActionTask, FIELDS(bundleName, assetName, combineApplicationType, parent, parentName, saveAs))

class SceneWait : public BundleTask {
public:
    Parameter<bool> constraintSceneActivation;

protected:
    virtual SceneObject* GetRoot() const = 0;
    void OnExecute() override { loading = Load(this).Start(); }
    void OnStop(bool) override { loading.Stop(); }

private:
    // The root may come while the description is loading.
    static Routine Load(Ref<SceneWait> self) {
        // Copied before the first wait, because the task may be gone afterwards. That is also why
        // this is static, holds the task by a Ref and tests it before using it again after a wait.
        const std::string bundle = self->GetBundle(), asset = self->assetName;
        const auto description = AssetBundleManager::LoadAssetAsync<SceneInfoObject>(bundle, asset);
        while (!description->IsDone()) co_await NextFrame();
        if (!self) co_return;
        const auto scene =
            co_await SceneUtils::LoadSceneAsync(bundle, asset, self->GetRoot(), self->constraintSceneActivation);
        if (!self) co_return;
        if (scene) self->saveAs = scene;
        self->EndAction();
    }

    SoleRoutine loading;
};

// Below the object of that name anywhere, or else below the agent.
class LoadSceneAsync : public SceneWait {
    OBJECT(LoadSceneAsync)

protected:
    SceneObject* GetRoot() const override {
        // A name that is set but not found falls back to the agent too, and with no agent the root
        // is null.
        SceneObject* const named = parentName.Get().empty() ? nullptr : World::Current().Find(parentName.Get());
        return named ? named : agent.Get();
    }
};
DESCRIBE(LoadSceneAsync, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parentName, constraintSceneActivation, saveAs))

class LoadSceneAsync1 : public SceneWait {
    OBJECT(LoadSceneAsync1)

protected:
    SceneObject* GetRoot() const override { return SceneManager::FindParent(parent.Get(), parentName); }
};
DESCRIBE(LoadSceneAsync1, ActionTask,
         FIELDS(bundleName, assetName, combineApplicationType, parent, parentName, constraintSceneActivation, saveAs))

// Loads all of a bundle's assets of one kind, so that they are there at once later. Fails when the bundle isn't loaded.
template <class Kind>
class Preload : public BundleTask {
public:
    Parameter<std::string> progressKey;
    Parameter<std::shared_ptr<WeightProgress>> progress;  // need not be there

protected:
    explicit Preload(std::string key) { sample = {"preload", std::move(key)}; }

    void OnExecute() override {
        sample.BeginSample();
        Bundle* const bundle = AssetBundleManager::GetLoadedAssetBundle(GetBundle());
        if (!bundle) return EndAction(false);
        loading = bundle->StartLoadAll(Kind::StaticClass());
    }
    void OnUpdate() override {
        // Reported before the test for the end, so that the last update passes on the final
        // progress as well.
        if (const auto all = progress.Get()) all->UpdateProgress(progressKey.Get(), loading->GetProgress());
        if (!loading->IsDone()) return;
        // Entries that are null or of another kind are skipped. The rest are stored under the
        // bundle and the asset's own name, for later loads to find.
        for (const auto& loaded : loading->GetAll())
            if (Kind* const asset = loaded ? loaded->template Cast<Kind>() : nullptr)
                AssetBundleManager::SetLoadedAsset(GetBundle(), asset->name, GetObject(*asset));
        sample.EndSample();
        // Comes last, because OnStop drops loading, which the lines above still use.
        EndAction();
    }
    void OnStop(bool) override { loading = nullptr; }

private:
    // A template's scene object may go by another name than its file.
    static Object& GetObject(Template& asset) { return *asset.GetRoot(); }
    // For SceneInfoObject, which is stored as itself. A Template goes to the overload above, which
    // gives its root object, the kind that the template tasks load.
    static Object& GetObject(Asset& asset) { return asset; }

    TimeSample sample;
    std::unique_ptr<AssetLoading> loading;
};

class PreloadSceneObjectAssets : public Preload<Template> {
    OBJECT(PreloadSceneObjectAssets)
    PreloadSceneObjectAssets() : Preload("gameobject") {}
};
DESCRIBE(PreloadSceneObjectAssets, ActionTask, FIELDS(bundleName, combineApplicationType, progressKey, progress))

class PreloadSceneInfoObjectAssets : public Preload<SceneInfoObject> {
    // Stores the descriptions that LoadScene1 and SceneWait load, with a label of its own for the
    // time sample.
    OBJECT(PreloadSceneInfoObjectAssets)
    PreloadSceneInfoObjectAssets() : Preload("scene") {}
};
DESCRIBE(PreloadSceneInfoObjectAssets, ActionTask, FIELDS(bundleName, combineApplicationType, progressKey, progress))

class RemoveLoadedAssetsByBundleName : public BundleTask {
    OBJECT(RemoveLoadedAssetsByBundleName)

protected:
    void OnExecute() override {
        AssetBundleManager::RemoveLoadedAssets(GetBundle());
        EndAction();
    }
};
DESCRIBE(RemoveLoadedAssetsByBundleName, ActionTask, FIELDS(bundleName, combineApplicationType))

class UnloadLoadedAssets : public BundleTask {
    OBJECT(UnloadLoadedAssets)

    Parameter<bool> unloadAllLoadedObjects;

protected:
    void OnExecute() override {
        AssetBundleManager::UnloadLoadedAssets(GetBundle(), unloadAllLoadedObjects);
        EndAction();
    }
};
DESCRIBE(UnloadLoadedAssets, ActionTask, FIELDS(bundleName, combineApplicationType, unloadAllLoadedObjects))

class UnloadUnusedAssets : public InstantTask {
    OBJECT(UnloadUnusedAssets)

protected:
    // Works on no particular bundle. InstantTask has Perform overridden and not OnExecute, and
    // there is no EndAction to call here.
    void Perform() override { ReleaseUnusedAssets(); }
};
DESCRIBE(UnloadUnusedAssets, InstantTask)

}

}
