/*
 * Decodes image bytes into pictures that the loader owns and lends out as plain pointers.
 */
#include "core/images/FileImageLoader.h"

#include "core/files/FileUtils.h"
#include "core/images/LoadedPicture.h"
#include "engine/base/Log.h"

namespace RedoDoror {

Picture* FileImageLoader::LoadTextureToSprite(const std::filesystem::path& path) {
    return MakeSprite(FileUtils::Read(path));
}

Picture* FileImageLoader::MakeSprite(std::string_view bytes) {
    if (bytes.empty()) return nullptr;
    // The sweep comes before the new picture is added, as nobody refers to that one yet. A caller
    // must refer to it before the next load.
    std::erase_if(pictures, [](const auto& picture) { return !picture->IsUsed(); });
    try {
        return pictures.emplace_back(std::make_unique<LoadedPicture>(bytes)).get();
    } catch (const std::runtime_error& failure) {
        Log::Error("{}: {}", Path(), failure.what());
        return nullptr;
    }
}

DESCRIBE(FileImageLoader, Component)

}
