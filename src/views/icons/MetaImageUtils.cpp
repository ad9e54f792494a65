/*
 * Asks the device for an image and turns the bytes of an image into a picture, logging what can't
 * be used.
 */
#include "views/icons/MetaImageUtils.h"

#include "core/images/LoadedPicture.h"
#include "device/NativeHelper.h"
#include "engine/base/Log.h"

namespace Korvane {

void MetaImageUtils::GetImageFile(int maxWidth, int maxHeight, Callback<void(const std::string&)> imageCallback,
                                  Callback<void()> onCancelCallback) {
    if (!imageCallback) return Log::Error("MetaImageUtils.GetImageFile Error:Invalid parameter");
    Log::Info("Load Device Image");
    // The callbacks are captured by copy, so they outlast this call if the answer comes later. No
    // bytes count as a cancel.
    NativeHelper::GetImage(maxWidth, maxHeight, [=](const std::string& bytes) {
        if (bytes.empty()) onCancelCallback();
        else imageCallback(bytes);
    });
}

std::unique_ptr<Picture> MetaImageUtils::BytesToSprite(std::string_view bytes, int width, int height) {
    if (bytes.empty()) return nullptr;
    try {
        auto picture = std::make_unique<LoadedPicture>(bytes);
        const Vector2 whole = picture->texture->GetSize();
        // A cut larger than the image shrinks to it, so the area never reaches outside the
        // texture.
        const float shownWidth = std::min(static_cast<float>(width), whole.x);
        const float shownHeight = std::min(static_cast<float>(height), whole.y);
        // The area is measured from the top, so the lower part needs an offset: 100 rows of an
        // image 300 high start at 200. Unless both sizes are above 0, the whole image stays.
        if (width > 0 && height > 0) picture->area = {0, whole.y - shownHeight, shownWidth, shownHeight};
        return picture;
    } catch (const std::runtime_error& failure) {
        Log::Error("The device's image can't be shown: {}", failure.what());
        return nullptr;
    }
}

}
