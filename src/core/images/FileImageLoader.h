#pragma once

#include <filesystem>

#include "core/singleton/ComponentSingleton.h"
#include "engine/draw/Picture.h"

namespace RedoDoror {

// Makes pictures of image files. Each stays as long as anyone refers to it.
class FileImageLoader : public ComponentSingleton<FileImageLoader> {
    OBJECT(FileImageLoader)

    // Null when there is no such file, or no image in it.
    Picture* LoadTextureToSprite(const std::filesystem::path& path);
    Picture* MakeSprite(std::string_view bytes);

private:
    std::vector<std::unique_ptr<Picture>> pictures;
};

}
