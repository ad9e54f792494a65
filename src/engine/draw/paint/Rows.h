#pragma once

// Rows of pixels: where their colour comes from, what becomes of it, and how it goes onto what is there.

#include <cstring>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace Engine::Rows {

// Two pixels side by side, 16 bits a channel: one machine instruction works on all eight.
using Lanes = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(16)));
using Words = uint64_t __attribute__((vector_size(16)));

inline Lanes Widen(uint64_t pixels) {
    return reinterpret_cast<Lanes>(__builtin_shufflevector(reinterpret_cast<Bytes>(Words{pixels, 0}), Bytes{}, 0, 16, 1,
                                                           17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

// What is over 255 becomes 255.
inline uint64_t Narrow(Lanes lanes) {
#ifdef __SSE2__
    const auto packed = _mm_packus_epi16(reinterpret_cast<__m128i>(lanes), reinterpret_cast<__m128i>(lanes));
    return reinterpret_cast<Words>(packed)[0];
#else
    uint64_t pixels = 0;
    for (int i = 0; i < 8; ++i) pixels |= uint64_t{std::min<uint16_t>(lanes[i], 255)} << (8 * i);
    return pixels;
#endif
}

inline Lanes All(int value) { return Lanes{} + static_cast<uint16_t>(value); }
inline Lanes Halves(Lanes first, Lanes second) {
    return __builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11);
}

// Factors go from 0 to 256.
inline Lanes Times(Lanes pixels, Lanes factors) { return (pixels * factors + 128) >> 8; }

inline Lanes Mean(Lanes a, Lanes b, Lanes partOfB) { return (a * (256 - partOfB) + b * partOfB + 128) >> 8; }

inline uint64_t LoadPair(const Pixel* at) {
    uint64_t pair;
    std::memcpy(&pair, at, sizeof pair);
    return pair;
}

// Where the colour of the next two pixels comes from.
struct PlainColor {
    Lanes Next() { return All(255); }
};

// A texture that lies pixel on pixel.
struct Copied {
    const Pixel* at;
    Lanes Next() {
        at += 2;
        return Widen(LoadPair(at - 2));
    }
};

// Any other: each pixel mixes the four that are nearest to it. Places are in 1/65536 of the texture's pixels.
class Mixed {
public:
    Mixed(const Texture::Level& texture, int u, int v, int stepU, int stepV)
        : pixels(texture.pixels.data()),
          width(texture.width),
          height(texture.height),
          u(u),
          v(v),
          stepU(stepU),
          stepV(stepV) {
        FindRows();
    }

    [[gnu::always_inline]] Lanes Next() {
        const Lanes right = Halves(All(u >> 8 & 255), All((u + stepU) >> 8 & 255));
        const Lanes first = Column(), second = Column();
        return Mean(Halves(first, second), __builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15), right);
    }

private:
    void FindRows() {
        const int row = v >> 16;
        upper = pixels + static_cast<ptrdiff_t>(std::clamp(row, 0, height - 1)) * width;
        lower = row >= 0 && row < height - 1 ? upper + width : upper;
        below = All(v >> 8 & 255);
    }

    // The left and the right neighbour, each mixed from top to bottom.
    [[gnu::always_inline]] Lanes Column() {
        const int left = u >> 16;
        Lanes top, bottom;
        if (static_cast<unsigned>(left) < static_cast<unsigned>(width - 1)) {
            top = Widen(LoadPair(upper + left));
            bottom = Widen(LoadPair(lower + left));
        } else {
            const int edge = left < 0 ? 0 : width - 1;
            top = Widen(upper[edge] * uint64_t{0x100000001});
            bottom = Widen(lower[edge] * uint64_t{0x100000001});
        }
        const Lanes mixed = Mean(top, bottom, below);
        u += stepU;
        if (stepV != 0) {
            v += stepV;
            FindRows();
        }
        return mixed;
    }

    const Pixel* pixels;
    int width, height;
    int u, v, stepU, stepV;
    const Pixel *upper, *lower;
    Lanes below;
};

// What becomes of the colour then.
struct NoTint {
    Lanes Apply(Lanes pixels) { return pixels; }
};
struct OneTint {
    Lanes tint;
    Lanes Apply(Lanes pixels) { return Times(pixels, tint); }
};
// Channels in 1/65536 for two pixels side by side.
struct ChangingTint {
    using Wide = int32_t __attribute__((vector_size(32)));
    using Signed = int16_t __attribute__((vector_size(16)));
    Wide channels, steps;
    Lanes Apply(Lanes pixels) {
        Signed tint = __builtin_convertvector(channels >> 8, Signed);
        tint = tint < 0 ? Signed{} : tint > 256 ? Signed{} + 256 : tint;
        channels += steps;
        return Times(pixels, reinterpret_cast<Lanes>(tint));
    }
};
// With a filter and a mask, or one of them.
struct FullTint {
    ChangingTint tint;
    const Filter* filter;
    const uint8_t *mask, *last;  // an odd row ends between two pixels
    Lanes Apply(Lanes pixels) {
        if (filter) pixels = Filtered(pixels);
        pixels = tint.Apply(pixels);
        if (!mask) return pixels;
        const int left = *mask, right = *std::min(mask + 1, last);
        mask += 2;
        return Times(pixels, Halves(All(left + (left >> 7)), All(right + (right >> 7))));
    }
    Lanes Filtered(Lanes pixels) const {
        Lanes result{};
        for (int at = 0; at < 8; at += 4) {
            const float alpha = pixels[at + 3];
            const float solid = std::clamp(alpha * filter->solidGain + filter->solidOffset * 255, 0.0f, 255.0f);
            const Vector4 from{static_cast<float>(pixels[at]), static_cast<float>(pixels[at + 1]),
                               static_cast<float>(pixels[at + 2]), alpha};
            const auto channel = [&](const Vector4& part) {
                const float value = from.x * part.x + from.y * part.y + from.z * part.z + from.w * part.w;
                return static_cast<uint16_t>(std::clamp(alpha > 0 ? value * solid / alpha : 0, 0.0f, solid));
            };
            result[at] = channel(filter->red);
            result[at + 1] = channel(filter->green);
            result[at + 2] = channel(filter->blue);
            result[at + 3] = static_cast<uint16_t>(solid);
        }
        return result;
    }
};

template <bool multiplies>
uint64_t Mix(uint64_t under, Lanes pixels, Lanes kept) {
    const Lanes below = Widen(under);
    const Lanes solid = pixels & kept;
    const Lanes alpha = __builtin_shufflevector(solid, solid, 3, 3, 3, 3, 7, 7, 7, 7);
    const Lanes rest = Times(below, 256 - (alpha + (alpha >> 7)));
    return Narrow(rest + (multiplies ? Times(below, pixels + (pixels >> 7)) : pixels));
}

template <bool multiplies, class Source, class Tint>
void PaintRow(Source source, Tint tint, int count, Pixel* out, Lanes kept) {
    for (; count > 1; count -= 2, out += 2) {
        const uint64_t mixed = Mix<multiplies>(LoadPair(out), tint.Apply(source.Next()), kept);
        std::memcpy(out, &mixed, sizeof mixed);
    }
    if (count > 0) *out = static_cast<Pixel>(Mix<multiplies>(*out, tint.Apply(source.Next()), kept));
}

// A mask gets as strong as what is painted into it is solid.
template <class Source, class Tint>
void PaintMaskRow(Source source, Tint tint, int count, uint8_t* out) {
    for (; count > 0; count -= 2, out += 2) {
        const Lanes pixels = tint.Apply(source.Next());
        for (int i = 0; i < std::min(count, 2); ++i) {
            const int alpha = pixels[4 * i + 3];
            out[i] = static_cast<uint8_t>(std::min(255, alpha + (out[i] * (256 - alpha - (alpha >> 7)) >> 8)));
        }
    }
}

}
