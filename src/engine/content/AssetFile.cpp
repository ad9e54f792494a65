/*
 * Tells which class of asset a file can become, by its ending or, for plain JSON, by the type it
 * names, and makes that asset. MayHold rules files out without reading them, and Find looks among
 * the assets already made. Prepare reads, creates and decodes without touching an AssetFile, so
 * that it can run on another thread; its result is put into the file by the caller.
 */
#include "engine/content/AssetFile.h"

#include <array>

#include "engine/content/RawFile.h"

namespace Engine {

namespace {

// What files hold. All others are taken as they are.
constexpr struct {
    std::string_view ending;
    // The first that fits wins: a ".png" asked for as a base of both classes becomes a Texture
    // before a Picture.
    std::array<std::string_view, 2> classes;
} KINDS[] = {
    {".object.json", {"Template"}},
    {".scene.json", {}},
    {".png", {"Texture", "Picture"}},
    {".jpg", {"Texture", "Picture"}},
    {".jpeg", {"Texture", "Picture"}},
    {".svg", {"Picture"}},
    {".ttf", {"Font"}},
    {".otf", {"Font"}},
    {".wav", {"SoundClip"}},
    {".ogg", {"SoundClip"}},
};
// Says itself what it holds.
constexpr std::string_view TYPED = ".json";

std::string_view EndingOf(std::string_view path) {
    // Known endings go first, since "Shop.object.json" must give ".object.json" where the last dot
    // alone would give ".json".
    for (const auto& kind : KINDS)
        if (path.ends_with(kind.ending)) return kind.ending;
    const size_t dot = path.rfind('.'), name = path.rfind('/') + 1;
    // A dot in a folder's name or at the start of the file's is no ending: "a.b/c" has its dot at
    // 1 and its name at 4, so it has none.
    return dot == path.npos || dot <= name ? "" : path.substr(dot);
}

// The first class of that kind that files of an ending hold.
const Class* ClassOf(std::string_view ending, const Class& kind) {
    for (const auto& known : KINDS) {
        if (known.ending != ending) continue;
        for (const std::string_view name : known.classes)
            if (const Class* const type = Class::Find(name); type && type->IsA(kind)) return type;
        // A known ending never falls back to a raw file here; that kind is dealt with by the
        // callers.
        return nullptr;
    }
    return RawFile::StaticClass().IsA(kind) ? &RawFile::StaticClass() : nullptr;
}

// The class that a JSON file names as its first member; one without is a text. Only classes have names with dots.
const Class& TypeOfJson(std::string_view data) {
    const auto skip = [&](std::string_view wanted) {
        // With nothing but blanks left the search gives npos, and removing more than there is
        // would be undefined.
        data.remove_prefix(std::min(data.find_first_not_of(" \t\r\n"), data.size()));
        if (!data.starts_with(wanted)) return false;
        data.remove_prefix(wanted.size());
        return true;
    };
    // Looks at the first few characters instead of parsing the whole text. After {"type": " the
    // rest begins with the name, which runs to the next quote.
    const bool typed = skip("{") && skip("\"type\"") && skip(":") && skip("\"");
    const std::string name(data.substr(0, data.find('"')));
    if (!typed || name.find('.') == name.npos) return RawFile::StaticClass();
    const Class* const found = Class::Find(name);
    if (!found || !found->create || !found->IsA(Asset::StaticClass()))
        throw std::runtime_error("there is no kind of asset \"" + name + '"');
    return *found;
}

}

AssetFile::AssetFile(size_t number, std::string_view whole)
    : number(number), path(whole.substr(0, whole.size() - EndingOf(whole).size())), ending(EndingOf(whole)) {}

bool AssetFile::MayHold(const Class& kind) const {
    if (&kind == &RawFile::StaticClass()) return true;
    // Unread JSON may be anything, so it is worth a try; once read, its type settles the question.
    if (ending == TYPED) return !typed || typed->IsA(kind);
    return ClassOf(ending, kind) != nullptr;
}

Asset* AssetFile::Find(const Class& kind) const {
    for (const auto& asset : assets)
        if (asset->GetClass().IsA(kind)) return asset.get();
    return nullptr;
}

AssetFile::Prepared AssetFile::Prepare(Archive& archive, size_t number, std::string_view ending, const Class& kind) {
    Prepared prepared;
    try {
        prepared.data = archive.Read(number);
        const Class* type = &RawFile::StaticClass();
        if (&kind != type && ending == TYPED) {
            prepared.typed = type;  // what it stays when its own type turns out to be none
            prepared.typed = type = &TypeOfJson(prepared.data);
        } else if (&kind != type) {
            type = ClassOf(ending, kind);
        }
        // Being of another kind is no fault: the type goes back without an asset, so that the file
        // needn't be read in vain again.
        if (!type || !type->IsA(kind)) return prepared;
        prepared.asset.reset(static_cast<Asset*>(type->create().release()));
        prepared.asset->Decode(prepared.data);
    } catch (const std::exception& exception) {
        // An asset that failed halfway is dropped. The fault travels as text, to be reported where
        // the result is taken.
        prepared.asset = nullptr;
        prepared.fault = exception.what();
    }
    return prepared;
}

}
