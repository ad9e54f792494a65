#pragma once

#include <memory>

#include "core/Namespaces.h"
#include "engine/draw/Picture.h"
#include "engine/object/Callback.h"

// Pictures from the player's own device.
namespace Korvane::MetaImageUtils {

// Lets him pick one, which comes as the bytes of its file and no larger than that.
void GetImageFile(int maxWidth, int maxHeight, Callback<void(const std::string& bytes)> imageCallback,
                  Callback<void()> onCancelCallback = {});
// So many pixels from its lower left corner, or all of it; the picture owns its texture. Null for no bytes, and with an
// error for those of no PNG or JPEG.
std::unique_ptr<Picture> BytesToSprite(std::string_view bytes, int width = 0, int height = 0);

}
