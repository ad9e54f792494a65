/*
 * Paints textured, tinted triangles into a texture on the processor. Between Begin and Finish,
 * Draw and the clip and mask methods just note down steps and triangles; Finish replays the whole
 * list in bands of rows shared out among the workers, so a pixel still sees the steps in their
 * order. Fill works out each row's span, picks a colour source and a tint as template arguments,
 * and the row loops take pixels two at a time. Blending expects colours that are already
 * multiplied by their alpha. Masks count from 1: into 0 is the frame itself, and under 0 means
 * unmasked.
 */
#include "engine/draw/TexturePainter.h"

#include <cstring>
#ifdef __SSE2__
#include <emmintrin.h>
#endif

#include "engine/draw/Workers.h"

namespace Engine {

namespace {

// Two pixels side by side, 16 bits a channel: one machine instruction works on all eight.
using Lanes = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(16)));
using Words = uint64_t __attribute__((vector_size(16)));

Lanes Widen(uint64_t pixels) {
    return reinterpret_cast<Lanes>(__builtin_shufflevector(reinterpret_cast<Bytes>(Words{pixels, 0}), Bytes{}, 0, 16, 1,
                                                           17, 2, 18, 3, 19, 4, 20, 5, 21, 6, 22, 7, 23));
}

// What is over 255 becomes 255.
uint64_t Narrow(Lanes lanes) {
#ifdef __SSE2__
    // The instruction takes its input as signed, so a lane above 32767 would become 0. The sums
    // made in Mix stay at 510 or below.
    const auto packed = _mm_packus_epi16(reinterpret_cast<__m128i>(lanes), reinterpret_cast<__m128i>(lanes));
    return reinterpret_cast<Words>(packed)[0];
#else
    uint64_t pixels = 0;
    for (int i = 0; i < 8; ++i) pixels |= uint64_t{std::min<uint16_t>(lanes[i], 255)} << (8 * i);
    return pixels;
#endif
}

Lanes All(int value) { return Lanes{} + static_cast<uint16_t>(value); }
Lanes Halves(Lanes first, Lanes second) { return __builtin_shufflevector(first, second, 0, 1, 2, 3, 8, 9, 10, 11); }

// Factors go from 0 to 256.
Lanes Times(Lanes pixels, Lanes factors) { return pixels * factors >> 8; }

uint64_t LoadPair(const Pixel* at) {
    uint64_t pair;
    // Copied rather than cast, because a pixel's address need not be aligned for eight bytes. Both
    // pixels must exist, even if the caller wants one.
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
        // Taken before the calls of Column, which move u on. Only the fraction counts: a u of
        // 0x14000 is 1.25 pixels and gives the right neighbour 64 of 256.
        const Lanes right = Halves(All(u >> 8 & 255), All((u + stepU) >> 8 & 255));
        const Lanes first = Column(), second = Column();
        return Times(Halves(first, second), 256 - right) +
               Times(__builtin_shufflevector(first, second, 4, 5, 6, 7, 12, 13, 14, 15), right);
    }

private:
    void FindRows() {
        const int row = v >> 16;
        upper = pixels + static_cast<ptrdiff_t>(std::clamp(row, 0, height - 1)) * width;
        // Above the first row and from the last row on, both pointers name the same row. The edge
        // is repeated and no row outside the texture is read.
        lower = row >= 0 && row < height - 1 ? upper + width : upper;
        below = All(v >> 8 & 255);
    }

    // The left and the right neighbour, each mixed from top to bottom.
    [[gnu::always_inline]] Lanes Column() {
        const int left = u >> 16;
        Lanes top, bottom;
        // As unsigned, a negative left is a huge number, so one test finds both edges. Passing it
        // means that left and left + 1 are in the row; a texture one pixel wide takes the other
        // branch.
        if (static_cast<unsigned>(left) < static_cast<unsigned>(width - 1)) {
            top = Widen(LoadPair(upper + left));
            bottom = Widen(LoadPair(lower + left));
        } else {
            const int edge = left < 0 ? 0 : width - 1;
            // The factor puts the same 32-bit pixel into both halves, so the left and the right
            // neighbour are equal.
            top = Widen(upper[edge] * uint64_t{0x100000001});
            bottom = Widen(lower[edge] * uint64_t{0x100000001});
        }
        const Lanes mixed = Times(top, 256 - below) + Times(bottom, below);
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
        // Keeps the factors in the range of Times. The unused second pixel at an odd row's end can
        // lie outside the triangle and go past the corners' values.
        tint = tint < 0 ? Signed{} : tint > 256 ? Signed{} + 256 : tint;
        channels += steps;
        return Times(pixels, reinterpret_cast<Lanes>(tint));
    }
};
struct MaskedTint {
    ChangingTint tint;
    const uint8_t* mask;
    Lanes Apply(Lanes pixels) {
        // Stretches 0 to 255 into a factor from 0 to 256: 255 becomes 256, 100 stays 100. Two
        // bytes are read even for a single last pixel.
        const Lanes masked = Halves(All(mask[0] + (mask[0] >> 7)), All(mask[1] + (mask[1] >> 7)));
        mask += 2;
        return Times(tint.Apply(pixels), masked);
    }
};

// Weakens what is below by the new alpha, then adds the colour. Alpha 128 gives a factor of 256 -
// 129 = 127, so 200 below leaves 99. Where kept is 0 for alpha, the factor is 256 and all below
// remains. Multiplying adds below times the colour instead of the colour.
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
    // A single last pixel goes through as the low half of a pair, and the cast drops the other
    // half, so nothing past the row is written.
    if (count > 0) *out = static_cast<Pixel>(Mix<multiplies>(*out, tint.Apply(source.Next()), kept));
}

// A mask gets as strong as what is painted into it is solid.
template <class Source, class Tint>
void PaintMaskRow(Source source, Tint tint, int count, uint8_t* out) {
    for (; count > 0; count -= 2, out += 2) {
        const Lanes pixels = tint.Apply(source.Next());
        // The byte after an odd end is not part of this row's span and may belong to another band,
        // so it is left alone. Alpha 128 painted on a mask of 100 gives 128 + (100 * 127 >> 8) =
        // 177.
        for (int i = 0; i < std::min(count, 2); ++i) {
            const int alpha = pixels[4 * i + 3];
            out[i] = static_cast<uint8_t>(std::min(255, alpha + (out[i] * (256 - alpha - (alpha >> 7)) >> 8)));
        }
    }
}

// Where the edge from a to b, with a above, crosses a row. Both triangles at an edge get the same place.
float Cross(Vector2 a, Vector2 b, float y) { return a.x + (y - a.y) * ((b.x - a.x) / (b.y - a.y)); }

constexpr int BAND = 32;  // rows that one core fills at a time

}

TexturePainter::TexturePainter() : workers(std::make_unique<Workers>()) {}
TexturePainter::~TexturePainter() = default;

// Only the texture's address is kept, so it must live, at this size, until Finish. The first clip
// is the whole frame and has to stay on the stack, since the other methods read clips.back().
void TexturePainter::Begin(Texture& texture) {
    target = &texture;
    width = texture.GetWidth();
    height = texture.GetHeight();
    clips.assign(1, {0, 0, width, height});
    maskDepth = 0;
    paintsMask = false;
}

void TexturePainter::Finish() {
    pixels = target->EditPixels().data();
    masks.resize(std::max<size_t>(masks.size(), 1));
    for (const Step& step : steps)
        if (static_cast<size_t>(step.into) >= masks.size()) masks.resize(step.into + 1);
    // All storage gets its size before the workers start, as they only index into it. The one byte
    // more is for MaskedTint, which reads a pair even at the frame's very last pixel.
    for (auto& mask : masks) mask.resize(masks.size() > 1 ? static_cast<size_t>(width) * height + 1 : 0);
    // Each band runs all steps over its own rows, so no two bands write the same pixel. A height
    // of 100 makes (100 + 31) / 32 = 4 bands, the last with rows 96 to 99.
    workers->Run((height + BAND - 1) / BAND, [&](int band) {
        for (const Step& step : steps) Run(step, band * BAND, std::min(height, (band + 1) * BAND));
    });
    steps.clear();
    triangles.clear();
}

// Rounds to whole pixels and intersects with the clip around it, so a clip can only shrink. Where
// the two do not meet, left is not below right, or top not below bottom, and Draw then paints
// nothing.
void TexturePainter::PushClip(const Rect& rect) {
    const auto pixel = [](float edge, int most) { return std::clamp(static_cast<int>(std::lround(edge)), 0, most); };
    const Area& outer = clips.back();
    clips.push_back({std::max(outer.left, pixel(rect.x, width)), std::max(outer.top, pixel(rect.y, height)),
                     std::min(outer.right, pixel(rect.Right(), width)),
                     std::min(outer.bottom, pixel(rect.Top(), height))});
}

void TexturePainter::PopClip() { clips.pop_back(); }

// Until UseMask, draws go into a mask one level deeper. Only the current clip is cleared, and the
// storage is used again from frame to frame, so what is later drawn through the mask has to stay
// within this clip.
void TexturePainter::BeginMask() {
    ++maskDepth;
    paintsMask = true;
    steps.push_back({.kind = Step::Kind::ClearMask, .clip = clips.back(), .into = maskDepth});
}

// Folds the mask around this one into it, so that a draw has to look up just one mask however deep
// the nesting is. At depth 1, under is 0 and there is nothing to fold in.
void TexturePainter::UseMask(bool outside) {
    paintsMask = false;
    steps.push_back({.kind = Step::Kind::JoinMask,
                     .clip = clips.back(),
                     .into = maskDepth,
                     .under = maskDepth - 1,
                     .outside = outside});
}

void TexturePainter::EndMask() {
    --maskDepth;
    paintsMask = false;
}

void TexturePainter::Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> indices,
                          Blend blend) {
    const Area clip = clips.back();
    if (clip.left >= clip.right || clip.top >= clip.bottom || (texture && texture->GetWidth() == 0)) return;
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const Corner* c[3] = {&corners[indices[i]], &corners[indices[i + 1]], &corners[indices[i + 2]]};
        // Fill relies on the first corner being the top and the last the bottom. Two triangles
        // that share an edge also hand its ends to Cross in the same order this way.
        std::sort(std::begin(c), std::end(c), [](const Corner* a, const Corner* b) {
            return std::pair(a->at.y, a->at.x) < std::pair(b->at.y, b->at.x);
        });
        const Vector2 a = c[0]->at, ab = c[1]->at - a, ac = c[2]->at - a;
        const float doubled = ab.x * ac.y - ab.y * ac.x;
        const float left = std::min({a.x, c[1]->at.x, c[2]->at.x}), right = std::max({a.x, c[1]->at.x, c[2]->at.x});
        // The negated test also drops NaN. A flat triangle would make slope divide by nearly zero.
        if (!(std::abs(doubled) > 1e-6f) || right <= clip.left || left >= clip.right || c[2]->at.y <= clip.top ||
            a.y >= clip.bottom)
            continue;
        // Finds the plane through the values at the corners: start + right * x + down * y. Corners
        // (0, 0), (4, 0) and (0, 4) with values 0, 1 and 0 have a doubled area of 16, which gives
        // right = 4 / 16 = 0.25 and down = 0.
        const auto slope = [&](float va, float vb, float vc) {
            const float right = ((vb - va) * ac.y - (vc - va) * ab.y) / doubled;
            const float down = ((vc - va) * ab.x - (vb - va) * ac.x) / doubled;
            return Triangle::Slope{va - a.x * right - a.y * down, right, down};
        };
        Triangle triangle{
            {a, c[1]->at, c[2]->at}, {}, {}, {}, c[0]->color == c[1]->color && c[1]->color == c[2]->color};
        const auto tint = [&](auto channel) {
            return slope(channel(c[0]->color), channel(c[1]->color), channel(c[2]->color));
        };
        triangle.tint[0] = tint([](Color color) { return color.r * color.a; });
        triangle.tint[1] = tint([](Color color) { return color.g * color.a; });
        triangle.tint[2] = tint([](Color color) { return color.b * color.a; });
        triangle.tint[3] = tint([](Color color) { return color.a; });
        // With equal corners the slopes are zero and start is the colour itself; 0.5 becomes the
        // factor 128. Fill looks at plain and isWhite only if plainTint is set.
        for (int i = 0; i < 4; ++i)
            triangle.plain[i] = static_cast<uint16_t>(Clamp01(triangle.tint[i].start) * 256 + 0.5f);
        triangle.isWhite = std::all_of(triangle.plain, triangle.plain + 4, [](int channel) { return channel == 256; });
        const Texture::Level* level = nullptr;
        if (texture) {
            const Vector2 size = texture->GetSize();
            const auto u = slope(c[0]->uv.x * size.x, c[1]->uv.x * size.x, c[2]->uv.x * size.x);
            const auto v = slope(c[0]->uv.y * size.y, c[1]->uv.y * size.y, c[2]->uv.y * size.y);
            // How many of the texture's pixels come on one of the frame's.
            const float density =
                std::sqrt(std::max(u.right * u.right + v.right * v.right, u.down * u.down + v.down * v.down));
            // A density of 1.5 gives 0.98 and stays at level 0, while 1.6 gives 1.08 and asks for
            // level 1. The step keeps the level's address, so the texture must stay as it is until
            // Finish.
            level = &texture->GetLevel(density > 1 ? static_cast<int>(std::log2(density) + 0.4f) : 0);
            const float x = static_cast<float>(level->width) / size.x, y = static_cast<float>(level->height) / size.y;
            // The half puts whole numbers on the centres of the texture's pixels. Drawn one to one
            // from its corner, the first frame pixel, at 0.5, lands on 0 and can be copied.
            triangle.u = {u.start * x - 0.5f, u.right * x, u.down * x};
            triangle.v = {v.start * y - 0.5f, v.right * y, v.down * y};
        }
        const int into = paintsMask ? maskDepth : 0, under = paintsMask ? 0 : maskDepth;
        const Step* const last = steps.empty() ? nullptr : &steps.back();
        // Only the last step may take the triangle, as joining an earlier one would change the
        // painting order. A step's triangles thus lie in one run.
        if (!last || last->kind != Step::Kind::Fill || last->texture != level || last->blend != blend ||
            std::memcmp(&last->clip, &clip, sizeof clip) != 0 || last->into != into || last->under != under)
            steps.push_back({.kind = Step::Kind::Fill,
                             .texture = level,
                             .blend = blend,
                             .clip = clip,
                             .into = into,
                             .under = under,
                             .first = triangles.size()});
        triangles.push_back(triangle);
        ++steps.back().count;
    }
}

void TexturePainter::Run(const Step& step, int top, int bottom) {
    top = std::max(top, step.clip.top);
    bottom = std::min(bottom, step.clip.bottom);
    const auto eachMaskPixel = [&](auto&& change) {
        for (int y = top; y < bottom; ++y)
            for (int x = step.clip.left; x < step.clip.right; ++x) {
                const size_t i = static_cast<size_t>(y) * width + x;
                change(masks[step.into][i], i);
            }
    };
    switch (step.kind) {
    case Step::Kind::Fill:
        for (size_t i = step.first; i < step.first + step.count; ++i) Fill(step, triangles[i], top, bottom);
        break;
    case Step::Kind::ClearMask: eachMaskPixel([](uint8_t& mask, size_t) { mask = 0; }); break;
    case Step::Kind::JoinMask:
        eachMaskPixel([&](uint8_t& mask, size_t i) {
            // Turned over before the joining; the other way round, all that the mask below hides
            // would become visible.
            if (step.outside) mask = 255 - mask;
            if (step.under) mask = static_cast<uint8_t>(mask * masks[step.under][i] / 255);
        });
        break;
    }
}

void TexturePainter::Fill(const Step& step, const Triangle& triangle, int top, int bottom) {
    const auto& [a, b, c] = triangle.at;
    // A pixel belongs to the triangle that its centre lies in.
    top = std::max(top, static_cast<int>(std::ceil(a.y - 0.5f)));
    // An edge at 2.5 runs through the centre of pixel 2 and gives 2 both as a start and as an end.
    // That pixel goes to the triangle that begins there, so neighbours neither overlap nor leave a
    // gap.
    bottom = std::min(bottom, static_cast<int>(std::ceil(c.y - 0.5f)));
    for (int row = top; row < bottom; ++row) {
        const float y = static_cast<float>(row) + 0.5f;
        // The rows chosen lie between a and c, and b decides which short edge counts, so Cross is
        // not given an edge without height.
        const float one = Cross(a, c, y), other = y < b.y ? Cross(a, b, y) : Cross(b, c, y);
        const int left = std::max(step.clip.left, static_cast<int>(std::ceil(std::min(one, other) - 0.5f)));
        const int right = std::min(step.clip.right, static_cast<int>(std::ceil(std::max(one, other) - 0.5f)));
        if (left >= right) continue;

        const float x = static_cast<float>(left) + 0.5f;
        const size_t place = static_cast<size_t>(row) * width + left;
        const auto fixed = [](float value) { return static_cast<int>(std::floor(value * 65536 + 0.5f)); };
        const int count = right - left;
        const auto fill = [&](auto source, auto tint) {
            // What is added on top leaves all that is below.
            const uint16_t alphaKept = step.blend == Blend::Additive ? 0 : 0xFFFF;
            const Lanes kept{0, 0, 0, alphaKept, 0, 0, 0, alphaKept};
            if (step.into) PaintMaskRow(source, tint, count, &masks[step.into][place]);
            else if (step.blend == Blend::Multiply) PaintRow<true>(source, tint, count, pixels + place, kept);
            else PaintRow<false>(source, tint, count, pixels + place, kept);
        };
        const auto fillTinted = [&](auto source) {
            if (triangle.plainTint && !step.under) {
                const uint16_t* const tint = triangle.plain;
                if (triangle.isWhite) fill(source, NoTint());
                else fill(source, OneTint{{tint[0], tint[1], tint[2], tint[3], tint[0], tint[1], tint[2], tint[3]}});
                return;
            }
            ChangingTint tint;
            for (int i = 0; i < 8; ++i) {
                const Triangle::Slope& slope = triangle.tint[i % 4];
                tint.channels[i] = fixed(slope.At(i < 4 ? x : x + 1, y));
                // Lanes 0 to 3 are the pixel at x and 4 to 7 the one beside it. Both move on
                // together, so a step is two pixels wide.
                tint.steps[i] = 2 * fixed(slope.right);
            }
            if (step.under) fill(source, MaskedTint{tint, &masks[step.under][place]});
            else fill(source, tint);
        };
        if (!step.texture) {
            fillTinted(PlainColor());
            continue;
        }
        const Texture::Level& texture = *step.texture;
        const int u = fixed(triangle.u.At(x, y)), v = fixed(triangle.v.At(x, y));
        const int stepU = fixed(triangle.u.right), stepV = fixed(triangle.v.right);
        const int column = (u + 0x8000) >> 16, line = (v + 0x8000) >> 16;
        // Copies where mixing would give nearly the same: steps of about one pixel, and a start
        // within 1024 / 65536, or 1/64, of a pixel's centre. The end must stay below the width,
        // not reach it, because Copied reads a pair even for an odd last pixel.
        const bool copies = std::abs(stepU - 65536) < 8 && std::abs(stepV) < 8 && std::abs(u - column * 65536) < 1024 &&
                            std::abs(v - line * 65536) < 1024 && column >= 0 && line >= 0 && line < texture.height &&
                            column + count < texture.width;
        if (copies) fillTinted(Copied{&texture.pixels[static_cast<size_t>(line) * texture.width + column]});
        else fillTinted(Mixed(texture, u, v, stepU, stepV));
    }
}

}
