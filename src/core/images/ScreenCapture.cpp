/*
 * Draws the cameras into a texture of its own at the scaled size, writes that to a file a frame
 * later if a path is given, and last hands it to the callback, which therefore runs after the
 * writing.
 */
#include "core/images/ScreenCapture.h"

#include "core/settings/ApplicationSettings.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/ImageFile.h"
#include "engine/files/Files.h"

namespace RedoDoror {

Routine ScreenCapture::CaptureCo(CaptureParams captureParams, Done successCallback) {
    co_await EndOfFrame();
    const Vector2 size =
        ScreenUtils::GetScaleSize(Screen::Current().GetSize(), captureParams.scaleType, captureParams.scaleFactor);
    const auto texture = std::make_shared<Texture>(static_cast<int>(size.x), static_cast<int>(size.y));
    DrawPass().DrawCameras(*texture);
    co_await NextFrame();
    if (!captureParams.path.empty()) {
        // Only the upper end is clamped: 150 becomes 100, while 0 and negative values choose PNG.
        const int quality = std::min(captureParams.quality, 100);
        Files::Write(captureParams.path, quality > 0 ? EncodeJpeg(*texture, quality) : EncodePng(*texture));
        if (ApplicationSettings::LogSystem()) Log::Info("[ScreenCapture] {}", captureParams.path.string());
    }
    successCallback(texture);
}

DESCRIBE(ScreenCapture, Component)

}
