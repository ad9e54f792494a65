#pragma once

#include "core/Namespaces.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Picture.h"

namespace RedoDoror {

// A picture of a whole image file, with its lower left corner at its scene object.
class LoadedPicture : public Picture {
public:
    // Throws std::runtime_error when the bytes are no PNG or JPEG.
    explicit LoadedPicture(std::string_view bytes) {
        DecodeImage(bytes, image);
        texture = &image;
        pivot = {0, 0};
    }

private:
    Texture image;
};

}
