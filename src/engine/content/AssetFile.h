#pragma once

#include "engine/content/Archive.h"
#include "engine/content/Asset.h"

namespace Engine {

// One file of a bundle, and the assets that have been made of it: one for each kind that was asked for.
struct AssetFile {
    // The path may go with the archive that it is from, as the file does.
    AssetFile(size_t number, std::string_view path);

    // Whether it is worth reading for an asset of that kind.
    bool MayHold(const Class& kind) const;
    Asset* Find(const Class& kind) const;

    // An asset on its way out of the file: all that can be done beside the frames.
    struct Prepared {
        std::string data;
        const Class* typed = nullptr;
        std::unique_ptr<Asset> asset;  // none when the file holds no such kind
        std::string fault;
    };
    static Prepared Prepare(Archive& archive, size_t number, std::string_view ending, const Class& kind);

    size_t number;                 // in the archive
    std::string_view path;         // without the ending
    std::string_view ending;       // ".png"
    const Class* typed = nullptr;  // the kind that a JSON file names, once it has been read
    std::vector<std::unique_ptr<Asset>> assets;
    std::optional<Json> written;  // kept once something has derived from it
};

}
