#pragma once

#include <filesystem>

#include "core/images/ScreenUtils.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/Callback.h"

namespace Engine {
class Texture;
}

namespace RedoDoror {

// Takes pictures of what the cameras show.
class ScreenCapture : public WeakComponentSingleton<ScreenCapture> {
    OBJECT(ScreenCapture)

    struct CaptureParams {
        std::filesystem::path path;  // of the file to write; none when empty
        int quality = 0;             // of a JPEG, up to 100; 0 writes a PNG
        ScaleType scaleType = ScaleType::RelativeScale;
        float scaleFactor = 1;
    };
    // The texture lasts as long as the callback keeps it.
    using Done = Callback<void(std::shared_ptr<Texture> texture)>;

    void Capture(CaptureParams captureParams, Done successCallback) {
        CaptureCo(std::move(captureParams), std::move(successCallback));
    }
    Routine CaptureCo(CaptureParams captureParams, Done successCallback);
};

}
