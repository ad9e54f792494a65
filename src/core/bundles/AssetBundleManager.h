#pragma once

#include "core/bundles/AssetBundleLoadOperation.h"
#include "core/singleton/ComponentSingleton.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleManifest.h"

namespace Engine {
class BundleOpening;
}

namespace RedoDoror {

// Opens the content bundles of the app and keeps them, and the assets that were taken out of them, until they are
// unloaded. Bundles are files on the device; those that are named by AddDLC are downloaded.
//
// A kind of asset is a class, as Bundle::Load takes it: templates are had as SceneObject, or as the
// SceneInfoObject of a scene that has nothing else.
class AssetBundleManager : public ComponentSingleton<AssetBundleManager> {
    OBJECT(AssetBundleManager)

    Ref<BundleManifest> manifest;
    std::string baseFilePath;
    std::vector<std::string> folders;  // below it, that hold bundles too
    std::string baseUrl;

    using BundleOperation = std::shared_ptr<const AssetBundleLoadOperation>;
    using AssetOperation = std::shared_ptr<const AssetBundleLoadAssetOperation>;

    // Downloads the manifest. Without it, bundles can't be loaded. Without a base URL all are on the device.
    static BundleOperation Initialize();
    // Returns whether it is new.
    static bool AddDLC(std::string_view bundleName);

    // The bundle alone. Null while there is no manifest.
    static BundleOperation LoadAssetBundle(std::string_view bundleName);
    // The same without asking for the manifest, which only downloads need.
    static BundleOperation LoadAssetBundleInternal(std::string_view bundleName);
    // All bundles that it needs. From now on it counts as loaded only together with them.
    static std::vector<BundleOperation> LoadDependencies(std::string_view bundleName);

    // Null when it isn't loaded.
    static Bundle* GetLoadedAssetBundle(std::string_view bundleName);
    // Keeps a bundle that was opened elsewhere. Refused when there is one of that name.
    static void SetLoadedAssetBundle(std::string_view bundleName, std::unique_ptr<Bundle> bundle);

    // At once. Null when the bundle isn't loaded or has no such asset.
    template <class T>
    static T* LoadAsset(std::string_view bundleName, std::string_view assetName) {
        Object* const found = LoadAsset(bundleName, assetName, T::StaticClass());
        return found ? found->Cast<T>() : nullptr;
    }
    static Object* LoadAsset(std::string_view bundleName, std::string_view assetName, const Class& kind);
    // Beside the frames. The bundle must be loaded already.
    template <class T>
    static AssetOperation LoadAssetAsync(std::string_view bundleName, std::string_view assetName) {
        return LoadAssetAsync(bundleName, assetName, T::StaticClass());
    }
    static AssetOperation LoadAssetAsync(std::string_view bundleName, std::string_view assetName, const Class& kind);
    // What was loaded before, if it still is.
    static Object* GetLoadedAsset(std::string_view bundleName, std::string_view assetName, const Class& kind);
    // Keeps an asset that was loaded elsewhere. The first one of a name stays.
    static void SetLoadedAsset(std::string_view bundleName, std::string_view assetName, Object& asset);

    // Closes a bundle and those that it needs, with the objects taken from them or without.
    static void UnloadAssetBundle(std::string_view bundleName, bool unloadAllLoadedObjects);
    // Forgets assets, so that the memory of those that nobody uses can be freed: one, or all of a bundle and of those
    // that it needs.
    static void UnloadAsset(std::string_view bundleName, std::string_view assetName);
    static void RemoveLoadedAssets(std::string_view bundleName);
    // Nothing more comes out of the bundle, but it counts as loaded.
    static void UnloadLoadedAssets(std::string_view bundleName, bool unloadAllLoadedObjects);

private:
    // What is known of a bundle, loaded or not.
    struct Known {
        std::unique_ptr<Bundle> bundle;
        bool isDownloaded = false;
        std::vector<std::string> dependencies;
        OrderedMap<std::string, Ref<Object>> assets;
        std::shared_ptr<AssetBundleLoadOperation> loading;  // while it is under way
    };

    Known& KnownOf(std::string_view bundleName) { return bundles[bundleName]; }
    bool IsLoaded(std::string_view bundleName) const;
    void Unload(std::string_view bundleName, bool unloadAllLoadedObjects);
    std::string UrlOf(std::string_view name) const;
    std::string FileOf(const std::string& name) const;

    using Running = std::shared_ptr<AssetBundleLoadOperation>;
    // The bundle once it is open. Throws std::runtime_error with the reason when it can't be had; a download also when
    // it stands still for longer than the settings allow.
    static Task<std::unique_ptr<Bundle>> WhenOpen(Running operation, std::unique_ptr<BundleOpening> opening,
                                                  bool isDownloaded);
    Routine LoadManifest(Running operation);
    Routine LoadBundle(Running operation, std::string bundleName, bool isDownloaded);
    Routine LoadAsset(std::shared_ptr<AssetBundleLoadAssetOperation> operation);

    BundleManifest noDownloads;
    OrderedMap<std::string, Known> bundles;
    std::vector<std::shared_ptr<AssetBundleLoadAssetOperation>> loadingAssets;
};

}
