#include "engine/draw/paint/Blur.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Texture.h"

namespace Engine {

namespace {

// Mixes each pixel of a line with its two neighbours, by 1, 2 and 1. Two channels at a time, 16 bits apart.
void SoftenLine(Pixel* line, int count, int step) {
    constexpr Pixel EVEN = 0x00ff00ff, HALF = 0x00020002;
    Pixel before = line[0];
    for (int i = 0; i < count; ++i) {
        const Pixel here = line[i * step], after = line[std::min(i + 1, count - 1) * step];
        const auto mix = [&](int shift) {
            return (((before >> shift & EVEN) + 2 * (here >> shift & EVEN) + (after >> shift & EVEN) + HALF) >> 2 &
                    EVEN)
                   << shift;
        };
        line[i * step] = mix(0) | mix(8);
        before = here;
    }
}

}

void MakeBlurred(const Texture& original, float radius, Texture& to) {
    // Most of it comes from halving; softening hides the coarse pixels that this leaves.
    const Texture::Level& small = original.GetLevel(static_cast<int>(std::log2(std::max(radius / 1.5f, 1.0f))));
    if (to.GetWidth() != small.width || to.GetHeight() != small.height) to.Resize(small.width, small.height);
    Pixel* const pixels = to.EditPixels().data();
    std::ranges::copy(small.pixels, pixels);
    for (int pass = 0; pass < 2; ++pass) {
        for (int y = 0; y < small.height; ++y) SoftenLine(pixels + y * small.width, small.width, 1);
        for (int x = 0; x < small.width; ++x) SoftenLine(pixels + x, small.height, small.width);
    }
}

}
