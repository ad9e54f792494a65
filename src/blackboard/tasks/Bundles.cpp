/*
 * Starts asset bundle operations for graphs and keeps the task running until they end, next to
 * instant tasks that register DLC names or unload bundles. The waiting tasks share two bases: a
 * subclass of the first supplies the one operation to wait for, a subclass of the second says
 * where the progress of many goes. In both, OnExecute starts the loads and keeps the operations,
 * and OnUpdate polls them until the action ends. Where a DLC name is registered, that comes before
 * the load of the same bundle.
 */
#include "core/bundles/AssetBundleManager.h"
#include "core/performance/WeightProgress.h"
#include "core/settings/ApplicationSettings.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/InstantTask.h"

namespace RedoDoror::Tasks::Actions {

namespace {

using Operation = AssetBundleManager::BundleOperation;

// Waits for one bundle, whether it can be had or not.
class BundleWait : public ActionTask {
protected:
    // None when no load can begin.
    virtual Operation Load() const = 0;
    void OnExecute() override {
        operation = Load();
        // OnUpdate uses the operation without a test for null, so the action has to end here when
        // there is none.
        if (!operation) EndAction(false);
    }
    void OnUpdate() override {
        // Being done is all that counts here. Unlike BundlesWait, this doesn't ask the operation
        // for an error.
        if (operation->IsDone()) EndAction();
    }

private:
    Operation operation;
};

class InitAssetBundle : public BundleWait {
    OBJECT(InitAssetBundle)

    Parameter<std::string> downloadUrl;

protected:
    Operation Load() const override {
        // The address is set first, so that it is already in place when Initialize runs.
        AssetBundleManager::Instance()->baseUrl = downloadUrl;
        return AssetBundleManager::Initialize();
    }
};
DESCRIBE(InitAssetBundle, ActionTask, FIELDS(downloadUrl))

class LoadAssetBundle : public BundleWait {
    OBJECT(LoadAssetBundle)

    Parameter<std::string> bundleName;
    bool forceDLC = false;

protected:
    Operation Load() const override {
        // Registered before the load begins, so that the manager already knows the name as DLC
        // when it is asked for the bundle.
        if (forceDLC) AssetBundleManager::AddDLC(bundleName.Get());
        return AssetBundleManager::LoadAssetBundle(bundleName.Get());
    }
};
DESCRIBE(LoadAssetBundle, ActionTask, FIELDS(bundleName, forceDLC))

// Straight from the device, without the bundles that it needs.
class LoadStreamingAssetBundle : public BundleWait {
    OBJECT(LoadStreamingAssetBundle)

    Parameter<std::string> bundleName;
    Parameter<bool> combineApplicationType;

protected:
    Operation Load() const override {
        // UnLoadAssetBundle makes its name in the same way, so what is loaded here has to be
        // unloaded with the same name and the same flag.
        return AssetBundleManager::LoadAssetBundleInternal(
            ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType));
    }
};
DESCRIBE(LoadStreamingAssetBundle, ActionTask, FIELDS(bundleName, combineApplicationType))

// Waits for several bundles and all that they need. Fails with the first one that can't be had.
class BundlesWait : public ActionTask {
public:
    Parameter<List<std::string>> bundleList;
    bool forceDLC = false;

protected:
    virtual void ShowProgress(float progress) = 0;

    void OnExecute() override {
        // The task can run more than once, and operations left from an earlier run would count in
        // the progress and in the end.
        operations.clear();
        for (const std::string& name : bundleList.Get()) {
            if (forceDLC) AssetBundleManager::AddDLC(name);
            // What a bundle needs is queued before the bundle itself, and each is an operation of
            // its own. A bundle with two dependencies adds three entries, all with the same weight
            // in the progress.
            const auto dependencies = AssetBundleManager::LoadDependencies(name);
            operations.insert(operations.end(), dependencies.begin(), dependencies.end());
            operations.push_back(AssetBundleManager::LoadAssetBundle(name));
        }
        // Looked at after the loop, so one bundle that can't begin doesn't keep the others from
        // being started. OnUpdate relies on every entry being there.
        if (std::count(operations.begin(), operations.end(), nullptr) > 0) EndAction(false);
    }
    void OnUpdate() override {
        float progress = 0;
        bool done = true;
        for (const Operation& operation : operations) {
            // The first error ends the action at once, without a last progress report. Nothing
            // here stops the other loads.
            if (!operation->GetError().empty()) return EndAction(false);
            done &= operation->IsDone();
            progress += operation->Progress();
        }
        // The mean of all operations: 1, 0.5 and 0 give 0.5. When all are done, 1 is given
        // outright, which also covers an empty list, where the division would be by zero.
        ShowProgress(done ? 1 : progress / static_cast<float>(operations.size()));
        if (done) EndAction();
    }

private:
    std::vector<Operation> operations;
};

class LoadAssetBundles : public BundlesWait {
    OBJECT(LoadAssetBundles)

    Parameter<std::string> progressKey;
    Parameter<std::shared_ptr<WeightProgress>> progress;  // need not be there

protected:
    void ShowProgress(float value) override {
        const auto all = progress.Get();
        // Without a shared progress or a key the loading goes on as usual and just isn't reported.
        if (all && !progressKey.Get().empty()) all->UpdateProgress(progressKey.Get(), value);
    }
};
DESCRIBE(LoadAssetBundles, ActionTask, FIELDS(bundleList, forceDLC, progressKey, progress))

class LoadAssetBundles1 : public BundlesWait {
    OBJECT(LoadAssetBundles1)

    Parameter<float> progress;

protected:
    void ShowProgress(float value) override { progress = value; }
};
DESCRIBE(LoadAssetBundles1, ActionTask, FIELDS(bundleList, forceDLC, progress))

class AddDLCBundleList : public InstantTask {
    OBJECT(AddDLCBundleList)

    Parameter<List<std::string>> dlcList;

protected:
    void Perform() override {
        for (const std::string& name : dlcList.Get()) AssetBundleManager::AddDLC(name);
    }
};
DESCRIBE(AddDLCBundleList, InstantTask, FIELDS(dlcList))

// Lists the bundles on the device, then those to download that are not among them.
class PatchDLCBundleList : public InstantTask {
    OBJECT(PatchDLCBundleList)

    Parameter<List<std::string>> dlcList;
    Parameter<List<std::string>> bundleList;

protected:
    void Perform() override {
        List<std::string> all(ApplicationSettings::GetStreaimingAssets());
        for (const std::string& name : dlcList.Get()) {
            AssetBundleManager::AddDLC(name);
            // Keeps a name from being added twice. With a and b on the device and b, c, c in
            // dlcList, the result is a, b, c, though b is registered as DLC as well.
            if (!all.Contains(name)) all.push_back(name);
        }
        bundleList = all;
    }
};
DESCRIBE(PatchDLCBundleList, InstantTask, FIELDS(dlcList, bundleList))

class UnLoadAssetBundle : public InstantTask {
    OBJECT(UnLoadAssetBundle)

    Parameter<std::string> bundleName;
    Parameter<bool> combineApplicationType;
    bool unloadAllLoadedObjects = false;

protected:
    void Perform() override {
        AssetBundleManager::UnloadAssetBundle(
            ApplicationSettings::MakeApplicationBundleName(bundleName.Get(), combineApplicationType),
            unloadAllLoadedObjects);
    }
};
DESCRIBE(UnLoadAssetBundle, InstantTask, FIELDS(bundleName, combineApplicationType, unloadAllLoadedObjects))

class UnLoadAssetBundleList : public InstantTask {
    OBJECT(UnLoadAssetBundleList)

    Parameter<List<std::string>> bundleNameList;
    Parameter<bool> combineApplicationType;
    bool unloadAllLoadedObjects = false;

protected:
    void Perform() override {
        for (const std::string& name : bundleNameList.Get())
            AssetBundleManager::UnloadAssetBundle(
                ApplicationSettings::MakeApplicationBundleName(name, combineApplicationType), unloadAllLoadedObjects);
    }
};
DESCRIBE(UnLoadAssetBundleList, InstantTask, FIELDS(bundleNameList, combineApplicationType, unloadAllLoadedObjects))

}

}
