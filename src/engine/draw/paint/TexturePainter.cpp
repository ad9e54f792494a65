#include "engine/draw/paint/TexturePainter.h"

#include "engine/draw/Quads.h"
#include "engine/draw/paint/Blur.h"
#include "engine/draw/paint/OuterEdges.h"
#include "engine/draw/paint/Rows.h"
#include "engine/draw/paint/Workers.h"

namespace Engine {

using namespace Rows;

namespace {

// Where the edge from a to b, with a above, crosses a row. Both triangles at an edge get the same place.
float Cross(Vector2 a, Vector2 b, float y) { return a.x + (y - a.y) * ((b.x - a.x) / (b.y - a.y)); }

constexpr int BAND = 32;  // rows that one core fills at a time

}

void TexturePainter::Begin(Texture& texture) {
    target = &texture;
    width = texture.GetWidth();
    height = texture.GetHeight();
    clips.assign(1, {0, 0, width, height});
    openMasks.clear();
    now = {};
    filter = -1;
}

void TexturePainter::Finish() {
    pixels = target->EditPixels().data();
    masks.resize(std::max<size_t>(masks.size(), 1));
    for (const Step& step : steps)
        if (static_cast<size_t>(step.masks.into) >= masks.size()) masks.resize(step.masks.into + 1);
    for (auto& mask : masks) mask.resize(masks.size() > 1 ? static_cast<size_t>(width) * height + 1 : 0);
    Workers::All().Run((height + BAND - 1) / BAND, [&](int band) {
        for (const Step& step : steps) Run(step, band * BAND, std::min(height, (band + 1) * BAND));
    });
    steps.clear();
    triangles.clear();
    filters.clear();
}

void TexturePainter::Blur(float radius) {
    Finish();
    filter = -1;
    MakeBlurred(*target, radius, blurred);
    const Vector2 size = GetSize();
    Quads(*this).Add(&blurred, {Vector2(), {size.x, 0}, size, {0, size.y}}, {0, 0, 1, 1}, Color());
}

void TexturePainter::PushClip(const Rect& rect) {
    const auto pixel = [](float edge, int most) {
        return static_cast<int>(std::lround(std::clamp(edge, 0.0f, static_cast<float>(most))));
    };
    const Area& outer = clips.back();
    clips.push_back({std::max(outer.left, pixel(rect.x, width)), std::max(outer.top, pixel(rect.y, height)),
                     std::min(outer.right, pixel(rect.Right(), width)),
                     std::min(outer.bottom, pixel(rect.Top(), height))});
}

void TexturePainter::PopClip() { clips.pop_back(); }

void TexturePainter::BeginMask() {
    openMasks.push_back(now);
    now = {.into = static_cast<int>(openMasks.size())};
    steps.push_back({.kind = Step::Kind::ClearMask, .clip = clips.back(), .masks = now});
}

void TexturePainter::UseMask(bool outside) {
    const int made = static_cast<int>(openMasks.size()), outer = openMasks.back().under;
    steps.push_back({.kind = Step::Kind::JoinMask,
                     .clip = clips.back(),
                     .masks = {.into = made, .under = outer},
                     .outside = outside});
    now = {.into = openMasks.back().into, .under = made};
}

void TexturePainter::SetFilter(const Filter& wanted) {
    filter = wanted == Filter() ? -1 : static_cast<int>(filters.size());
    if (filter >= 0) filters.push_back(wanted);
}

void TexturePainter::EndMask() {
    now = openMasks.back();
    openMasks.pop_back();
}

void TexturePainter::Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> indices,
                          Blend blend) {
    const Area& clip = clips.back();
    if (clip.left >= clip.right || clip.top >= clip.bottom || (texture && texture->GetWidth() == 0)) return;
    for (size_t i = 0; i + 2 < indices.size(); i += 3)
        Add(texture, {&corners[indices[i]], &corners[indices[i + 1]], &corners[indices[i + 2]]}, blend);
    for (const auto& [a, b, c, d] : FindOuterEdges(corners, indices)) {
        Add(texture, {&a, &b, &c}, blend);
        Add(texture, {&a, &c, &d}, blend);
    }
}

void TexturePainter::Add(const Texture* texture, std::array<const Corner*, 3> c, Blend blend) {
    const Area& clip = clips.back();
    std::sort(c.begin(), c.end(), [](const Corner* a, const Corner* b) {
        return std::pair(a->at.y, a->at.x) < std::pair(b->at.y, b->at.x);
    });
    const Vector2 a = c[0]->at, ab = c[1]->at - a, ac = c[2]->at - a;
    const float doubled = ab.x * ac.y - ab.y * ac.x;
    const float left = std::min({a.x, c[1]->at.x, c[2]->at.x}), right = std::max({a.x, c[1]->at.x, c[2]->at.x});
    if (!(std::abs(doubled) > 1e-6f) || right <= clip.left || left >= clip.right || c[2]->at.y <= clip.top ||
        a.y >= clip.bottom)
        return;
    const auto slope = [&](float va, float vb, float vc) {
        const float right = ((vb - va) * ac.y - (vc - va) * ab.y) / doubled;
        const float down = ((vc - va) * ab.x - (vb - va) * ac.x) / doubled;
        return Triangle::Slope{va - a.x * right - a.y * down, right, down};
    };
    Triangle triangle{{a, c[1]->at, c[2]->at}, {}, {}, {}, c[0]->color == c[1]->color && c[1]->color == c[2]->color};
    const auto tint = [&](auto channel) {
        return slope(channel(c[0]->color), channel(c[1]->color), channel(c[2]->color));
    };
    triangle.tint[0] = tint([](Color color) { return color.r * color.a; });
    triangle.tint[1] = tint([](Color color) { return color.g * color.a; });
    triangle.tint[2] = tint([](Color color) { return color.b * color.a; });
    triangle.tint[3] = tint([](Color color) { return color.a; });
    for (int i = 0; i < 4; ++i) triangle.plain[i] = static_cast<uint16_t>(Clamp01(triangle.tint[i].start) * 256 + 0.5f);
    triangle.isWhite = std::all_of(triangle.plain, triangle.plain + 4, [](int channel) { return channel == 256; });
    const Texture::Level* level = nullptr;
    if (texture) {
        const Vector2 size = texture->GetSize();
        const auto u = slope(c[0]->uv.x * size.x, c[1]->uv.x * size.x, c[2]->uv.x * size.x);
        const auto v = slope(c[0]->uv.y * size.y, c[1]->uv.y * size.y, c[2]->uv.y * size.y);
        // How many of the texture's pixels come on one of the frame's.
        const float density =
            std::sqrt(std::max(u.right * u.right + v.right * v.right, u.down * u.down + v.down * v.down));
        level = &texture->GetLevel(density > 1 ? static_cast<int>(std::log2(density) + 0.4f) : 0);
        const float x = static_cast<float>(level->width) / size.x, y = static_cast<float>(level->height) / size.y;
        triangle.u = {u.start * x - 0.5f, u.right * x, u.down * x};
        triangle.v = {v.start * y - 0.5f, v.right * y, v.down * y};
    }
    const Step* const last = steps.empty() ? nullptr : &steps.back();
    if (!last || last->kind != Step::Kind::Fill || last->texture != level || last->blend != blend ||
        last->clip != clip || last->masks != now || last->filter != filter)
        steps.push_back({.kind = Step::Kind::Fill,
                         .texture = level,
                         .blend = blend,
                         .clip = clip,
                         .masks = now,
                         .filter = filter,
                         .first = triangles.size()});
    triangles.push_back(triangle);
    ++steps.back().count;
}

void TexturePainter::Run(const Step& step, int top, int bottom) {
    top = std::max(top, step.clip.top);
    bottom = std::min(bottom, step.clip.bottom);
    const auto eachMaskPixel = [&](auto&& change) {
        for (int y = top; y < bottom; ++y)
            for (int x = step.clip.left; x < step.clip.right; ++x) {
                const size_t i = static_cast<size_t>(y) * width + x;
                change(masks[step.masks.into][i], i);
            }
    };
    switch (step.kind) {
    case Step::Kind::Fill:
        for (size_t i = step.first; i < step.first + step.count; ++i) Fill(step, triangles[i], top, bottom);
        break;
    case Step::Kind::ClearMask: eachMaskPixel([](uint8_t& mask, size_t) { mask = 0; }); break;
    case Step::Kind::JoinMask:
        eachMaskPixel([&](uint8_t& mask, size_t i) {
            if (step.outside) mask = 255 - mask;
            if (step.masks.under) mask = static_cast<uint8_t>(mask * masks[step.masks.under][i] / 255);
        });
        break;
    }
}

void TexturePainter::Fill(const Step& step, const Triangle& triangle, int top, int bottom) {
    const auto& [a, b, c] = triangle.at;
    // A pixel belongs to the triangle that its centre lies in.
    top = std::max(top, static_cast<int>(std::ceil(a.y - 0.5f)));
    bottom = std::min(bottom, static_cast<int>(std::ceil(c.y - 0.5f)));
    for (int row = top; row < bottom; ++row) {
        const float y = static_cast<float>(row) + 0.5f;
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
            if (step.masks.into) PaintMaskRow(source, tint, count, &masks[step.masks.into][place]);
            else if (step.blend == Blend::Multiply) PaintRow<true>(source, tint, count, pixels + place, kept);
            else PaintRow<false>(source, tint, count, pixels + place, kept);
        };
        const auto fillTinted = [&](auto source) {
            if (triangle.plainTint && !step.masks.under && step.filter < 0) {
                const uint16_t* const tint = triangle.plain;
                if (triangle.isWhite) fill(source, NoTint());
                else fill(source, OneTint{{tint[0], tint[1], tint[2], tint[3], tint[0], tint[1], tint[2], tint[3]}});
                return;
            }
            ChangingTint tint;
            for (int i = 0; i < 8; ++i) {
                const Triangle::Slope& slope = triangle.tint[i % 4];
                tint.channels[i] = fixed(slope.At(i < 4 ? x : x + 1, y)) + 128;
                tint.steps[i] = 2 * fixed(slope.right);
            }
            if (step.masks.under || step.filter >= 0)
                fill(source, FullTint{tint, step.filter >= 0 ? &filters[step.filter] : nullptr,
                                      step.masks.under ? &masks[step.masks.under][place] : nullptr});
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
        const bool copies = std::abs(stepU - 65536) < 8 && std::abs(stepV) < 8 && std::abs(u - column * 65536) < 1024 &&
                            std::abs(v - line * 65536) < 1024 && column >= 0 && line >= 0 && line < texture.height &&
                            column + count < texture.width;
        if (copies) fillTinted(Copied{&texture.pixels[static_cast<size_t>(line) * texture.width + column]});
        else fillTinted(Mixed(texture, u, v, stepU, stepV));
    }
}

}
