/*
 * Keeps one Known for each bundle name and loads through it with routines that wait from frame to
 * frame. A request returns an operation, which LoadBundle or LoadAsset finishes later; failures
 * end up as its error text. Initialize has to provide the manifest before LoadAssetBundle and
 * LoadDependencies are used, and AddDLC must come before the load that it should turn into a
 * download. A bundle with recorded dependencies is handed out only while all of them are open.
 * Assets are cached apart from the open bundle, so unloading a bundle leaves its cache entries in
 * place.
 */
#include "core/bundles/AssetBundleManager.h"

#include "core/performance/PerformanceAnalyzer.h"
#include "core/scenes/SceneInfoObject.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/content/BundleOpening.h"
#include "engine/files/Files.h"

namespace RedoDoror {

namespace {

template <class... A>
void LogBundle(fmt::format_string<A...> text, A&&... arguments) {
    if (ApplicationSettings::LogBundle()) Log::Info(text, std::forward<A>(arguments)...);
}

// A template stands for the scene that consists of nothing else.
Object* DescribeScene(Bundle& bundle, std::string_view assetName) {
    // The template is loaded only to learn its name and whether it is active; the description
    // refers to it by bundle and asset name.
    const SceneObject* const original = bundle.Load<SceneObject>(assetName);
    if (!original) return nullptr;
    const Json::Object root{{"bundleName", bundle.name},
                            {"assetName", assetName},
                            {"uniqueName", original->name},
                            {"activate", original->IsActive()}};
    Content content(bundle.name, &bundle.GetReferences());
    return bundle.GetReferences().Make(SceneInfoObject::StaticClass(),
                                       Json::Object{{"serializableSceneInfos", Json::List{root}}}, content);
}

}

std::string AssetBundleManager::UrlOf(std::string_view name) const {
    // The bases "a/b" and "a/b/" both give "a/b/c" for the name "c"; an empty base gives just "c".
    return baseUrl + (baseUrl.empty() || baseUrl.ends_with('/') ? "" : "/") + std::string(name);
}

std::string AssetBundleManager::FileOf(const std::string& name) const {
    const std::filesystem::path base = baseFilePath;
    // A folder counts as the home of a bundle when it has a subfolder of the bundle's name, but
    // the file lies beside that subfolder: for "ui" in "x" it is x/ui.assetbundle. The first match
    // in the order of folders wins, and without one the file is expected directly below the base.
    for (const std::string& folder : folders)
        if (Files::IsFolder(base / folder / name)) return base / folder / (name + ".assetbundle");
    return base / (name + ".assetbundle");
}

Task<std::unique_ptr<Bundle>> AssetBundleManager::WhenOpen(Running operation, std::unique_ptr<BundleOpening> opening,
                                                           bool isDownloaded) {
    const Clock& clock = World::Current().clock;
    double lastChange = clock.realTime;
    // Never within the call, however fast the device: all who ask in one frame share one operation.
    do {
        const float progress = opening->GetProgress();
        // The clock restarts whenever progress moves, so a slow download may take as long as it
        // likes. With a limit of 30 seconds, one that reached 0.4 at second 10 and is still there
        // fails in the first frame after second 40.
        if (std::exchange(operation->progress, progress) != progress) lastChange = clock.realTime;
        const auto& settings = ApplicationSettings::Instance();
        // Files on the device have no time limit, and neither have downloads while the settings
        // aren't there.
        if (isDownloaded && settings && settings->asyncLoadBundleTimeoutEnabled &&
            clock.realTime - lastChange > settings->asyncLoadBundleTimeout)
            throw std::runtime_error("Timeout");
        co_await NextFrame();
    } while (!opening->IsDone());
    if (!opening->bundle) throw std::runtime_error(opening->GetError());
    co_return std::move(opening->bundle);
}

AssetBundleManager::BundleOperation AssetBundleManager::Initialize() {
    auto operation = std::make_shared<AssetBundleLoadOperation>();
    AssetBundleManager& self = *Instance();
    if (self.baseUrl.empty()) {
        // With no base URL the empty manifest stands in, so that LoadAssetBundle accepts requests;
        // LoadAssetBundleInternal recognizes it by its address and then opens even bundles named
        // by AddDLC from the device.
        self.manifest = &self.noDownloads;
        operation->Finish();
    } else {
        self.LoadManifest(operation);
    }
    return operation;
}

Routine AssetBundleManager::LoadManifest(Running operation) {
    const std::string url = UrlOf(ApplicationSettings::GetPlatformName());
    try {
        const auto bundle = co_await WhenOpen(operation, StartDownload(url), true);
        BundleManifest* const loaded = bundle->Load<BundleManifest>("AssetBundleManifest");
        if (!loaded) throw std::runtime_error("it holds no manifest");
        manifest = loaded;
        // False leaves alone the objects taken from the bundle, among them the manifest that was
        // just stored.
        bundle->Close(false);
        operation->Finish();
        LogBundle("[AssetBundleManager] Loaded AssetBundleManifest");
    } catch (const std::runtime_error& failure) {
        // The manifest stays what it was, so after a failed first attempt LoadAssetBundle still
        // returns null.
        operation->Finish(failure.what());
        Log::Error("[AssetBundleManager] Failed downloading bundle AssetBundleManifest from {}: {}", url,
                   failure.what());
    }
}

bool AssetBundleManager::AddDLC(std::string_view bundleName) {
    // The old flag decides the result: true for the first call with a name, false for later ones.
    // The flag is read when a load starts, so a load that is under way or done isn't changed by
    // it.
    return !std::exchange(Instance()->KnownOf(bundleName).isDownloaded, true);
}

AssetBundleManager::BundleOperation AssetBundleManager::LoadAssetBundle(std::string_view bundleName) {
    LogBundle("[AssetBundleManager] Loading AssetBundle: {}", bundleName);
    if (Instance()->manifest) return LoadAssetBundleInternal(bundleName);
    Log::Error("[AssetBundleManager] Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
    return nullptr;
}

AssetBundleManager::BundleOperation AssetBundleManager::LoadAssetBundleInternal(std::string_view bundleName) {
    Known& known = Instance()->KnownOf(bundleName);
    // Everyone who asks during a load gets the same operation; once the bundle is open, each
    // request gets a new one that is already finished.
    if (known.loading) return known.loading;
    const auto operation = std::make_shared<AssetBundleLoadOperation>();
    if (known.bundle) {
        operation->Finish();
        return operation;
    }
    // LoadBundle clears this at its end, so it has to be set before the start. Otherwise a load
    // that fails before its first wait could leave a finished operation here, and every later
    // request would get that one.
    known.loading = operation;
    Instance()->LoadBundle(operation, std::string(bundleName),
                           known.isDownloaded && Instance()->manifest != &Instance()->noDownloads);
    return operation;
}

// The name is taken by value because the routine outlives the call, and with it the text that the
// caller's view points to.
Routine AssetBundleManager::LoadBundle(Running operation, std::string bundleName, bool isDownloaded) {
    const std::string place = isDownloaded ? UrlOf(bundleName) : FileOf(bundleName);
    try {
        TimeSample timeSample{"bundle", bundleName};
        timeSample.BeginSample();
        // A missing manifest gives an empty hash, so the download fails with the same error as a
        // bundle that the manifest doesn't list.
        const std::string hash = isDownloaded && manifest ? manifest->GetHash(bundleName) : "";
        if (isDownloaded && hash.empty()) throw std::runtime_error("the manifest doesn't have it");
        auto opening = isDownloaded ? StartDownload(place, hash) : StartOpening(place);
        // If another bundle of that name was put in during the wait, that one stays and the
        // operation still succeeds.
        SetLoadedAssetBundle(bundleName, co_await WhenOpen(operation, std::move(opening), isDownloaded));
        operation->Finish();
        timeSample.EndSample();
        LogBundle("[AssetBundleManager] Loaded AssetBundle({}): {}", isDownloaded ? "WebRequest" : "LoadFromFileAsync",
                  bundleName);
    } catch (const std::runtime_error& failure) {
        operation->Finish(failure.what());
        Log::Error("[AssetBundleManager] Failed {} bundle from {}: {}", isDownloaded ? "downloading" : "loading", place,
                   failure.what());
    }
    // Cleared after success and failure alike, so that a request after a failure tries again.
    KnownOf(bundleName).loading = nullptr;
}

std::vector<AssetBundleManager::BundleOperation> AssetBundleManager::LoadDependencies(std::string_view bundleName) {
    AssetBundleManager& self = *Instance();
    // The manifest is used without a check here, so Initialize must have set it, unlike for
    // LoadAssetBundleInternal.
    const std::vector<std::string> needs = self.manifest->GetAllNeeds(bundleName);
    // The list is recorded when the loads start, not when they end: from here on
    // GetLoadedAssetBundle returns null until the last of them is open.
    if (self.KnownOf(bundleName).dependencies.empty()) self.KnownOf(bundleName).dependencies = needs;
    const bool isDownloaded = self.KnownOf(bundleName).isDownloaded;
    std::vector<BundleOperation> operations;
    for (const std::string& needed : needs) {
        // What a downloaded bundle needs is downloaded too. The mark must be set before the next
        // line, which chooses between download and file.
        if (isDownloaded) AddDLC(needed);
        operations.push_back(LoadAssetBundleInternal(needed));
    }
    return operations;
}

bool AssetBundleManager::IsLoaded(std::string_view bundleName) const {
    // Find leaves the map as it is, where KnownOf would add an entry for each name that is asked
    // for.
    const Known* const known = bundles.Find(bundleName);
    return known && known->bundle;
}

Bundle* AssetBundleManager::GetLoadedAssetBundle(std::string_view bundleName) {
    const AssetBundleManager& self = *Instance();
    if (!self.IsLoaded(bundleName)) return nullptr;
    const Known& known = self.bundles.at(bundleName);
    // With no recorded dependencies this is true, and the bundle alone is enough. If it needs "a"
    // and "b" and only "a" is open, the result is null although the bundle itself is open. The
    // dependencies' own lists aren't looked at.
    const bool hasAll = std::all_of(known.dependencies.begin(), known.dependencies.end(),
                                    [&](const std::string& needed) { return self.IsLoaded(needed); });
    return hasAll ? known.bundle.get() : nullptr;
}

void AssetBundleManager::SetLoadedAssetBundle(std::string_view bundleName, std::unique_ptr<Bundle> bundle) {
    Known& known = Instance()->KnownOf(bundleName);
    // A refused bundle is still owned by the parameter and is destroyed with it.
    if (known.bundle) Log::Error("[AssetBundleManager] Already loaded AssetBundle: {}", bundleName);
    else known.bundle = std::move(bundle);
}

Object* AssetBundleManager::GetLoadedAsset(std::string_view bundleName, std::string_view assetName, const Class& kind) {
    const Known* const known = Instance()->bundles.Find(bundleName);
    const Ref<Object>* const asset = known ? known->assets.Find(assetName) : nullptr;
    // The cache holds one object for each name, whatever its class, so a name that is cached as
    // another kind gives null here.
    return asset && *asset && (*asset)->GetClass().IsA(kind) ? asset->Get() : nullptr;
}

void AssetBundleManager::SetLoadedAsset(std::string_view bundleName, std::string_view assetName, Object& asset) {
    Ref<Object>& kept = Instance()->KnownOf(bundleName).assets[assetName];
    if (kept) Log::Warning("[AssetBundleManager] Already loaded Asset: {} in {}", assetName, bundleName);
    else kept = &asset;
}

Object* AssetBundleManager::LoadAsset(std::string_view bundleName, std::string_view assetName, const Class& kind) {
    LogBundle("[AssetBundleManager] Load {} from {} bundle", assetName, bundleName);
    // The cache comes first, so a kept asset can be had even when its bundle is no longer open.
    if (Object* const cached = GetLoadedAsset(bundleName, assetName, kind)) return cached;
    Bundle* const bundle = GetLoadedAssetBundle(bundleName);
    Object* const asset = bundle ? bundle->Load(kind, assetName) : nullptr;
    // This replaces an asset of another kind that was cached under the name, where SetLoadedAsset
    // would keep the first. A missing asset isn't remembered, nor is a scene description, which is
    // made anew for each call.
    if (asset) Instance()->KnownOf(bundleName).assets[assetName] = asset;
    else if (bundle && &kind == &SceneInfoObject::StaticClass()) return DescribeScene(*bundle, assetName);
    return asset;
}

AssetBundleManager::AssetOperation AssetBundleManager::LoadAssetAsync(std::string_view bundleName,
                                                                      std::string_view assetName, const Class& kind) {
    AssetBundleManager& self = *Instance();
    // Requests are shared only when the kind matches too; the same name asked for as another class
    // gets an operation of its own.
    for (const auto& running : self.loadingAssets)
        if (running->bundleName == bundleName && running->assetName == assetName && running->kind == &kind)
            return running;
    const auto operation = std::make_shared<AssetBundleLoadAssetOperation>();
    operation->bundleName = bundleName;
    operation->assetName = assetName;
    operation->kind = &kind;
    operation->asset = GetLoadedAsset(bundleName, assetName, kind);
    if (operation->asset) {
        operation->Finish();
        return operation;
    }
    LogBundle("[AssetBundleManager] Loading {} from {} bundle", assetName, bundleName);
    // Entered before the routine starts, because LoadAsset removes it at its end, and with a
    // missing bundle it gets there without waiting.
    self.loadingAssets.push_back(operation);
    self.LoadAsset(operation);
    return operation;
}

Routine AssetBundleManager::LoadAsset(std::shared_ptr<AssetBundleLoadAssetOperation> operation) {
    if (Bundle* const bundle = GetLoadedAssetBundle(operation->bundleName)) {
        const std::unique_ptr<AssetLoading> loading = bundle->StartLoad(*operation->kind, operation->assetName);
        while (!loading->IsDone()) {
            operation->progress = loading->GetProgress();
            co_await NextFrame();
        }
        // The asset is fetched through the immediate LoadAsset, which also puts it into the cache.
        // If the bundle has no such asset, the operation finishes without an error and holds null.
        operation->asset = LoadAsset(operation->bundleName, operation->assetName, *operation->kind);
        operation->Finish();
    } else {
        const std::string error = "Missing AssetBundle: " + operation->bundleName;
        Log::Error("[AssetBundleManager] {}", error);
        operation->Finish(error);
    }
    std::erase(loadingAssets, operation);
}

void AssetBundleManager::UnloadAssetBundle(std::string_view bundleName, bool unloadAllLoadedObjects) {
    AssetBundleManager& self = *Instance();
    self.Unload(bundleName, unloadAllLoadedObjects);
    // The list is emptied as it is taken, so a later load counts alone until LoadDependencies is
    // called again. Users aren't counted: a dependency is closed even when another bundle has it
    // in its list, and that bundle is then no longer handed out.
    for (const std::string& needed : std::exchange(self.KnownOf(bundleName).dependencies, {}))
        self.Unload(needed, unloadAllLoadedObjects);
}

void AssetBundleManager::Unload(std::string_view bundleName, bool unloadAllLoadedObjects) {
    if (!IsLoaded(bundleName)) return;
    // Moved out of the map first, so the bundle already counts as unloaded while it closes; it is
    // destroyed at the end of this method.
    const std::unique_ptr<Bundle> bundle = std::move(KnownOf(bundleName).bundle);
    bundle->Close(unloadAllLoadedObjects);
    LogBundle("[AssetBundleManager] {} has been unloaded", bundleName);
}

void AssetBundleManager::UnloadAsset(std::string_view bundleName, std::string_view assetName) {
    Known* const known = Instance()->bundles.Find(bundleName);
    if (!known) return;
    known->assets.Remove(assetName);
    LogBundle("[AssetBundleManager] {} in {} has been unloaded", assetName, bundleName);
}

void AssetBundleManager::RemoveLoadedAssets(std::string_view bundleName) {
    AssetBundleManager& self = *Instance();
    self.KnownOf(bundleName).assets.clear();
    if (!self.manifest) return;
    // The needs come from the manifest, not from the recorded list, so this also works when
    // LoadDependencies was never called or the bundle has been unloaded.
    for (const std::string& needed : self.manifest->GetAllNeeds(bundleName)) self.KnownOf(needed).assets.clear();
}

void AssetBundleManager::UnloadLoadedAssets(std::string_view bundleName, bool unloadAllLoadedObjects) {
    // Nothing happens while one of the recorded dependencies isn't open, since the bundle isn't
    // handed out then.
    if (Bundle* const bundle = GetLoadedAssetBundle(bundleName)) bundle->Close(unloadAllLoadedObjects);
}

DESCRIBE(AssetBundleManager, Component, FIELDS(folders))

}
