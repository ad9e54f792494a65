#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/object/Ref.h"

namespace Engine {

class Asset;
class Content;
class SceneObject;

// Where content finds the assets that it names.
class AssetSource {
public:
    virtual ~AssetSource() = default;
    // The asset of that name if it is of that kind, else null.
    virtual Asset* Load(const Class& kind, std::string_view name) = 0;
    // The JSON of that name as it is written, for content that derives from it; none where there is no such file.
    virtual std::optional<Json> Read(std::string_view /*name*/) { return {}; }
    // Makes and keeps an asset that is written where it is used, once for each text. Null where nobody could keep it.
    virtual Asset* Make(const Class& /*kind*/, const Json& /*json*/, Content& /*content*/) { return nullptr; }

    // The assets that the program itself ships with: its settings. None until the program sets it.
    inline static AssetSource* builtIn = nullptr;
};

// One piece of content while it is read: it finds what the content names, and reports each fault with file, object and
// field. A fault costs only the field that it stands in.
class Content {
public:
    explicit Content(std::string file, AssetSource* assets = nullptr) : file(std::move(file)), assets(assets) {}

    void Fault(std::string_view what);
    int GetFaults() const { return faults; }
    // The file, and the object and field that are being read.
    std::string GetPlace() const { return file + ": " + PlacesText(); }

    Asset* LoadAsset(const Class& kind, std::string_view name);
    AssetSource* GetAssets() const { return assets; }

    // Finds a scene object when all of the content is built. Paths go from the scene object being read: "." itself,
    // "Child/Below", "../Sibling"; with a "/" in front, from the top of the file: "/Canvas/Panel". "asset:Coin" is a
    // template.
    void Refer(std::string path, std::function<void(SceneObject&)> found);
    void ResolveReferences(std::span<SceneObject* const> roots);

    // Called by Place.
    void Enter(std::string place) { places.push_back(std::move(place)); }
    void Leave() { places.pop_back(); }

    SceneObject* reading = nullptr;  // whose components are being read

private:
    struct Reference {
        std::string path;
        SceneObject* from;
        std::string places;
        std::function<void(SceneObject&)> found;
    };

    std::string PlacesText() const;
    void Fault(const std::string& places, std::string_view what);

    std::string file;
    AssetSource* assets;
    std::vector<std::string> places;
    std::vector<Reference> references;
    int faults = 0;
};

// The scene object itself or its first component of that kind; null where there is none.
Object* PartOf(SceneObject& object, const Class* wanted);

// Sets the described fields that the JSON object names. Members beginning with "//" are remarks, the others named here
// are read elsewhere.
void ReadFields(Object& object, const Json& json, Content& content,
                std::initializer_list<std::string_view> others = {"type"});
Json WriteFields(const Object& object);

}
