#pragma once

#include <unordered_map>

#include "engine/content/AssetFile.h"
#include "engine/time/Routine.h"

namespace Engine {

// Assets on their way. Dropping it leaves those that are not there yet.
class AssetLoading {
public:
    ~AssetLoading() { routine.Stop(); }

    bool IsDone() const { return !routine.IsRunning(); }
    float GetProgress() const { return IsDone() ? 1 : progress; }
    // What has been loaded; a single one is none when there is no such asset.
    const std::vector<Ref<Object>>& GetAll() const { return loaded; }
    Object* GetOne() const { return loaded.empty() ? nullptr : loaded.front().Get(); }

private:
    friend class Bundle;
    float progress = 0;
    std::vector<Ref<Object>> loaded;
    SoleRoutine routine;
};

// An open bundle: scenes, templates, pictures, sounds, texts and settings, loaded when they are asked for, once. It
// owns them; who keeps one keeps a Ref.
//
// An asset is named by its file without the ending, and without the folders where that is enough: "Popups/Shop" or
// "Shop". What a file holds is told by its ending, or by the "type" that a JSON file begins with. Kinds are those of
// the assets, or scene objects and components for templates.
//
// A file "needs.txt" names the bundles, one a line, in which this one's references look too: the open one of that name,
// or else the folder of the content. "common:Flow" is the asset of one of them, whatever the others have.
class Bundle : public Object {
    OBJECT(Bundle)

    Bundle(std::string name, std::shared_ptr<Archive> archive);
    ~Bundle() override;
    std::string Path() const override { return name; }
    const std::string name;

    // Null when there is no such asset; what is broken is logged.
    Object* Load(const Class& kind, std::string_view asset);
    template <class T>
    T* Load(std::string_view asset) {
        Object* const found = Load(T::StaticClass(), asset);
        return found ? found->Cast<T>() : nullptr;
    }
    // The same beside the frames: only the last steps take some of their time.
    std::unique_ptr<AssetLoading> StartLoad(const Class& kind, std::string_view asset);
    std::unique_ptr<AssetLoading> StartLoadAll(const Class& kind);

    // Builds a scene in the world's current one. False when there is no such file.
    bool BuildScene(std::string_view scene);

    // Nothing more comes out of it. Its assets go with it, or stay until nobody refers to them.
    void Close(bool withAssets);

    // What the references of this bundle see: itself, the open bundles that it needs, then the built-in assets.
    AssetSource& GetReferences() { return references; }

private:
    friend void ReleaseUnusedAssets();

    struct References : AssetSource {
        explicit References(Bundle& bundle) : bundle(bundle) {}
        Asset* Load(const Class& kind, std::string_view name) override;
        std::optional<Json> Read(std::string_view name) override;
        Asset* Make(const Class& kind, const Json& json, Content& content) override;
        Bundle& bundle;
    };

    // Itself and all that it needs, the nearest first. Takes the name of a bundle off the asset's, and keeps to that.
    std::vector<Bundle*> GetSearched(std::string_view& asset);
    Bundle* FindNeeded(const std::string& needed);
    std::vector<AssetFile*> Find(std::string_view asset);
    Asset* LoadAsset(const Class& kind, std::string_view asset);
    Asset* LoadFile(AssetFile& file, const Class& kind);
    Asset* Take(AssetFile& file, AssetFile::Prepared prepared);
    Routine LoadFiles(AssetLoading* loading, const Class* kind, std::vector<AssetFile*> wanted, bool all);

    std::shared_ptr<Archive> archive;
    std::vector<AssetFile> files;
    std::unordered_multimap<std::string_view, AssetFile*> byName;
    std::vector<std::string> needs;
    std::vector<std::unique_ptr<Bundle>> ownNeeded;  // those that nobody else had opened
    bool isOwned = false;
    std::unordered_map<std::string, std::unique_ptr<Asset>> writtenInPlace;  // by their text
    References references{*this};
};

// Frees all assets that nobody refers to. They are loaded again when they are asked for.
void ReleaseUnusedAssets();

}
