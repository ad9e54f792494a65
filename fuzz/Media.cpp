/*
 * Feeds raw bytes to the image and the sound decoder. A std::runtime_error counts as a refusal,
 * while a decoded result outside its bounds traps.
 */
#include "Targets.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/Texture.h"
#include "engine/sound/SoundClip.h"
#include "engine/time/Background.h"

using namespace Engine;

void Fuzz::Pictures(std::string_view bytes) {
    Texture picture;
    try {
        DecodeImage(bytes, picture);
    } catch (const std::runtime_error&) {
        return;
    }
    if (picture.GetPixels().empty() || std::ssize(picture.GetPixels()) > MOST_IMAGE_PIXELS) __builtin_trap();
}

void Fuzz::Sounds(std::string_view bytes) {
    SoundClip clip;
    try {
        clip.Decode(bytes);
    } catch (const std::runtime_error&) {
        return;
    }
    FinishBackgroundJobs();
    // Negated, so that a NaN length would trap too.
    if (!(clip.GetLength() >= 0)) __builtin_trap();
}
