/*
 * Paints the kept steps into a texture with the processor, and only where the picture differs from
 * the last one. Unless the whole frame is unchanged, `SumUp` gives each triangle a sum of what
 * shapes it, `tiles` compares these by area, `Prepare` keeps the triangles that touch changed
 * tiles, and `Run` paints them band by band, through `Fill` and `FillRow`. Several threads may
 * share the bands, so triangles and masks must be ready before. `before` and `summedBefore` carry
 * one painting over to the next.
 */
#include "engine/draw/paint/TexturePainter.h"

#include <cstring>

#include "engine/draw/Quads.h"
#include "engine/draw/paint/Blur.h"
#include "engine/draw/paint/Rows.h"
#include "engine/draw/paint/Workers.h"

namespace Engine {

using namespace Rows;

namespace {

// Where the edge from a to b, with a above, crosses a row. Both triangles at an edge get the same place.
float Cross(Vector2 a, Vector2 b, float y) { return a.x + (y - a.y) * ((b.x - a.x) / (b.y - a.y)); }

float DoubledArea(Vector2 a, Vector2 b, Vector2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

// The pixels that a triangle can touch; none where it is too thin to touch any.
PixelArea AreaOf(Vector2 a, Vector2 b, Vector2 c, const PixelArea& clip) {
    // Written as a negation so that NaN, for which the comparison fails, counts as too thin as
    // well.
    if (!(std::abs(DoubledArea(a, b, c)) > 1e-6f)) return {};
    const auto pixel = [](float at, int low, int high) {
        return static_cast<int>(std::clamp(at, static_cast<float>(low), static_cast<float>(high)));
    };
    // Cutting off the fraction rounds down, so the far sides get 1 more: 3.2 to 7.5 becomes pixels
    // 3 up to, but not including, 8.
    return {pixel(std::min({a.x, b.x, c.x}), clip.left, clip.right),
            pixel(std::min({a.y, b.y, c.y}), clip.top, clip.bottom),
            pixel(std::max({a.x, b.x, c.x}) + 1, clip.left, clip.right),
            pixel(std::max({a.y, b.y, c.y}) + 1, clip.top, clip.bottom)};
}

}

// With `plain` each painting starts from that colour; without it, the steps go over what the
// texture already holds. The texture must live until `Finish`.
void TexturePainter::Begin(Texture& texture, std::optional<Pixel> plain) {
    BeginSteps(texture.GetSize());
    target = &texture;
    ground = plain;
    blurs = 0;
}

void TexturePainter::Finish() { Paint(*target); }

// Paints what has been drawn so far, blurs that, and draws the result as the first step of what
// follows. With a ground, the sharp picture goes to a texture kept for this blur's number in the
// frame; without one, straight to the target.
void TexturePainter::Blur(float radius) {
    if (blurs == backdrops.size()) backdrops.emplace_back();
    auto& [kept, blurred, from] = backdrops[blurs++];
    Texture& sharp = ground ? kept : *target;
    if (sharp.GetSize() != GetSize()) sharp.Resize(target->GetWidth(), target->GetHeight());
    Paint(sharp);
    // The exchange notes the new pair in any case; the blur is made again only when the sharp
    // picture or the radius changed.
    if (const std::pair wanted(sharp.GetRevision(), radius); std::exchange(from, wanted) != wanted)
        MakeBlurred(sharp, radius, blurred);
    const Vector2 size = GetSize();
    Quads(*this).Add(&blurred, {Vector2(), {size.x, 0}, size, {0, size.y}}, {0, 0, 1, 1}, Color());
}

// In most frames of a game at rest, which needn't look at the tiles then.
bool TexturePainter::IsSameAsBefore(const Texture& to) const {
    const auto same = [](const auto& one, const auto& other) {
        return one.size() == other.size() && std::memcmp(one.data(), other.data(), one.size() * sizeof(one[0])) == 0;
    };
    // The revision shows whether anything else changed the target since. Without a ground the
    // steps go onto whatever is there, so they must be painted each time.
    return ground && before.ground == ground && before.revision == to.GetRevision() && before.steps == steps &&
           before.filters == filters && same(before.triangles, triangles) && same(before.corners, corners);
}

void TexturePainter::Paint(Texture& to) {
    // Read only now, so that a texture changed after `Draw` counts as it is when painted.
    for (Step& step : steps) step.revision = step.texture ? step.texture->GetRevision() : 0;
    if (IsSameAsBefore(to)) {
        painted = {};
        return ForgetSteps();
    }
    SumUp(ground ? Tiles::Sum(0, *ground) : to.GetRevision());
    before.steps = steps;  // before `Prepare` changes them
    painted = tiles.Compare(to);
    if (!painted.empty()) {
        Prepare();
        width = to.GetWidth();
        pixels = to.EditPixels().data();
        // Goes through all steps in order, but writes only within the rows and runs of its own
        // band, to pixels and masks alike. So bands can be painted at the same time.
        const auto paint = [&](int number) {
            const Tiles::Band& band = painted[number];
            if (ground)
                for (int row = band.top; row < band.bottom; ++row)
                    for (const auto& [left, right] : band.runs)
                        std::fill_n(pixels + static_cast<size_t>(row) * width + left, right - left, *ground);
            for (const Step& step : steps) Run(step, band);
        };
        // A few are painted before the other threads have woken up.
        const int bands = static_cast<int>(painted.size());
        if (bands > 2) Workers::All().Run(bands, paint);
        else
            for (int band = 0; band < bands; ++band) paint(band);
        tiles.Remember(to);
    }
    // Taken after painting, so that the painter's own changes don't look like those of others next
    // time.
    before.revision = to.GetRevision();
    before.ground = ground;
    std::swap(before.filters, filters);
    std::swap(before.corners, corners);
    std::swap(before.triangles, triangles);
    ForgetSteps();
}

void TexturePainter::SumUp(uint64_t under) {
    tiles.Begin(GetSize(), under);
    // Three numbers in `triangles` have one entry in `summed`, so an unchanged triangle finds its
    // last sum at the same place, i / 3.
    std::swap(summed, summedBefore);
    summed.clear();
    // Most of what moves leaves all others in their places, and their sums.
    const bool hasSameFilters = before.filters == filters;
    const auto isSame = [&](size_t i) { return std::memcmp(&corners[i], &before.corners[i], sizeof(Corner)) == 0; };
    for (size_t number = 0; number < steps.size(); ++number) {
        const Step& step = steps[number];
        const bool isKnown = number < before.steps.size() && before.steps[number] == step && hasSameFilters;
        const std::array state{static_cast<int>(step.kind), static_cast<int>(step.blend), step.masks.into,
                               step.masks.under, int{step.outside}};
        uint64_t sum = Tiles::Sum(step.revision, state);
        sum = Tiles::Sum(sum, step.clip);
        if (step.filter >= 0) sum = Tiles::Sum(sum, filters[step.filter]);
        if (step.kind != Step::Kind::Fill) tiles.Add(step.clip, sum);
        for (size_t i = step.first; i < step.first + step.count; i += 3) {
            const int* const at = &triangles[i];
            // The numbers are compared first: if they are equal, their corners exist in the old
            // list too, and `isSame` may read them there.
            if (isKnown && std::equal(at, at + 3, &before.triangles[i]) && std::all_of(at, at + 3, isSame)) {
                summed.push_back(summedBefore[i / 3]);
            } else {
                const Corner &a = corners[at[0]], &b = corners[at[1]], &c = corners[at[2]];
                summed.push_back(
                    {AreaOf(a.at, b.at, c.at, step.clip), Tiles::Sum(Tiles::Sum(Tiles::Sum(sum, a), b), c)});
            }
            // Empty areas stay in `summed` to keep the places matching, but touch no tile.
            if (!summed.back().area.IsEmpty()) tiles.Add(summed.back().area, summed.back().sum);
        }
    }
}

// From here on, steps count the triangles that need painting.
void TexturePainter::Prepare() {
    prepared.clear();
    size_t maskCount = masks.size();
    for (Step& step : steps) {
        maskCount = std::max(maskCount, static_cast<size_t>(step.masks.into));
        const size_t first = prepared.size();
        for (size_t i = step.first; i < step.first + step.count; i += 3)
            if (const PixelArea& area = summed[i / 3].area; !area.IsEmpty() && tiles.Differs(area))
                prepared.push_back(Prepare(&triangles[i], step.texture));
        step.first = first;
        step.count = prepared.size() - first;
    }
    // Done before the bands start, as growing the lists while threads paint could move them. The
    // count begins with the masks already there, so it doesn't fall.
    masks.resize(maskCount);
    const Vector2 size = GetSize();
    for (std::vector<uint8_t>& mask : masks) mask.resize(static_cast<size_t>(size.x * size.y));
}

TexturePainter::Triangle TexturePainter::Prepare(const int* numbers, const Texture* texture) const {
    std::array<const Corner*, 3> sorted = {&corners[numbers[0]], &corners[numbers[1]], &corners[numbers[2]]};
    // From here on `a` is the top corner and `c` the bottom one, which `Fill` relies on.
    std::ranges::sort(sorted, {}, [](const Corner* corner) { return std::pair(corner->at.y, corner->at.x); });
    const Corner &a = *sorted[0], &b = *sorted[1], &c = *sorted[2];
    const Vector2 ab = b.at - a.at, ac = c.at - a.at;
    const float doubled = DoubledArea(a.at, b.at, c.at);
    // Lays a plane through the values at the corners. With 1 at (0, 0), 9 at (4, 0) and 5 at (0,
    // 4), `doubled` is 16, `right` 2, `down` 1 and `start` 1. The division is why triangles with
    // an empty area must be left out before.
    const auto slope = [&](float va, float vb, float vc) {
        const float right = ((vb - va) * ac.y - (vc - va) * ab.y) / doubled;
        const float down = ((vc - va) * ab.x - (vb - va) * ac.x) / doubled;
        return Triangle::Slope{va - a.at.x * right - a.at.y * down, right, down};
    };
    const auto tint = [&](auto channel) { return slope(channel(a.color), channel(b.color), channel(c.color)); };
    Triangle triangle{
        .at = {a.at, b.at, c.at},
        .tint = {tint([](Color color) { return color.r * color.a; }),
                 tint([](Color color) { return color.g * color.a; }),
                 tint([](Color color) { return color.b * color.a; }), tint([](Color color) { return color.a; })},
        .plainTint = a.color == b.color && b.color == c.color};
    // 256 is full strength, with which `Times` leaves a channel as it was. `start` holds for the
    // whole triangle only with `plainTint`, when both slopes are 0.
    for (int i = 0; i < 4; ++i) triangle.plain[i] = static_cast<uint16_t>(Clamp01(triangle.tint[i].start) * 256 + 0.5f);
    triangle.isWhite = std::ranges::all_of(triangle.plain, [](int channel) { return channel == 256; });
    if (!texture) return triangle;
    const Vector2 size = texture->GetSize();
    const auto u = slope(a.uv.x * size.x, b.uv.x * size.x, c.uv.x * size.x);
    const auto v = slope(a.uv.y * size.y, b.uv.y * size.y, c.uv.y * size.y);
    // How many of the texture's pixels come on one of the frame's.
    const float density = std::sqrt(std::max(u.right * u.right + v.right * v.right, u.down * u.down + v.down * v.down));
    // The 0.4 changes to a smaller level before it fits exactly: level 1 is taken from a density
    // of about 1.52 on, level 2 from about 3.03.
    triangle.texture = &texture->GetLevel(density > 1 ? static_cast<int>(std::log2(density) + 0.4f) : 0);
    const float x = static_cast<float>(triangle.texture->width) / size.x;
    const float y = static_cast<float>(triangle.texture->height) / size.y;
    // Half a pixel less, as `Mixed` counts from centres: that of the first pixel, 0.5, becomes 0.
    triangle.u = {u.start * x - 0.5f, u.right * x, u.down * x};
    triangle.v = {v.start * y - 0.5f, v.right * y, v.down * y};
    return triangle;
}

void TexturePainter::Run(const Step& step, const Tiles::Band& band) {
    const auto eachMaskPixel = [&](auto&& change) {
        for (int y = std::max(band.top, step.clip.top); y < std::min(band.bottom, step.clip.bottom); ++y)
            for (const auto& [left, right] : band.runs)
                for (int x = std::max(left, step.clip.left); x < std::min(right, step.clip.right); ++x) {
                    const size_t i = static_cast<size_t>(y) * width + x;
                    change(masks[step.masks.into - 1][i], i);
                }
    };
    switch (step.kind) {
    case Step::Kind::Fill:
        for (size_t i = step.first; i < step.first + step.count; ++i) Fill(step, prepared[i], band);
        break;
    case Step::Kind::ClearMask: eachMaskPixel([](uint8_t& mask, size_t) { mask = 0; }); break;
    case Step::Kind::JoinMask:
        eachMaskPixel([&](uint8_t& mask, size_t i) {
            // Turned round before it is cut, so the outside of a mask stays within the mask around
            // it: 55 becomes 200, and under a mask of 128 that leaves 100.
            if (step.outside) mask = 255 - mask;
            if (step.masks.under) mask = static_cast<uint8_t>(mask * masks[step.masks.under - 1][i] / 255);
        });
        break;
    }
}

void TexturePainter::Fill(const Step& step, const Triangle& triangle, const Tiles::Band& band) {
    const auto& [a, b, c] = triangle.at;
    // A pixel belongs to the triangle that its centre lies in.
    const int top = std::max({band.top, step.clip.top, static_cast<int>(std::ceil(a.y - 0.5f))});
    const int bottom = std::min({band.bottom, step.clip.bottom, static_cast<int>(std::ceil(c.y - 0.5f))});
    for (int row = top; row < bottom; ++row) {
        const float y = static_cast<float>(row) + 0.5f;
        // The edge from `a` to `c` spans all rows; the other side changes at `b`. This choice also
        // keeps level edges out, where `Cross` would divide by 0.
        const float one = Cross(a, c, y), other = y < b.y ? Cross(a, b, y) : Cross(b, c, y);
        const int left = std::max(step.clip.left, static_cast<int>(std::ceil(std::min(one, other) - 0.5f)));
        const int right = std::min(step.clip.right, static_cast<int>(std::ceil(std::max(one, other) - 0.5f)));
        // Each run goes on as if the whole row were painted, so that its pixels are the same to the bit.
        for (const Tiles::Run& run : band.runs)
            if (const int from = std::max(left, run.left), to = std::min(right, run.right); from < to)
                FillRow(step, triangle, row, {left, right}, {from, to});
    }
}

void TexturePainter::FillRow(const Step& step, const Triangle& triangle, int row, Tiles::Run whole, Tiles::Run part) {
    // Colours and places in the texture are worked out from the start of the whole row; `skipped`
    // leads from there to the part.
    const float x = static_cast<float>(whole.left) + 0.5f, y = static_cast<float>(row) + 0.5f;
    const size_t place = static_cast<size_t>(row) * width + part.left;
    const auto fixed = [](float value) { return static_cast<int>(std::floor(value * 65536 + 0.5f)); };
    const int skipped = part.left - whole.left, count = part.right - part.left;
    const auto fill = [&](auto source, auto tint) {
        // What is added on top leaves all that is below.
        const uint16_t alphaKept = step.blend == Blend::Additive ? 0 : 0xFFFF;
        const Lanes kept{0, 0, 0, alphaKept, 0, 0, 0, alphaKept};
        if (step.masks.into) PaintMaskRow(source, tint, count, &masks[step.masks.into - 1][place]);
        else if (step.blend == Blend::Multiply) PaintRow<true>(source, tint, count, pixels + place, kept);
        else PaintRow<false>(source, tint, count, pixels + place, kept);
    };
    const auto fillTinted = [&](auto source) {
        if (triangle.plainTint && !step.masks.under && step.filter < 0) {
            const auto& tint = triangle.plain;
            if (triangle.isWhite) fill(source, NoTint());
            else fill(source, OneTint{{tint[0], tint[1], tint[2], tint[3], tint[0], tint[1], tint[2], tint[3]}});
            return;
        }
        ChangingTint tint;
        for (int i = 0; i < 8; ++i) {
            const Triangle::Slope& slope = triangle.tint[i % 4];
            // Two pixels of four channels each, which advance by two pixels at a time. With 3
            // skipped they are pixels 3 and 4: the odd one starts at x + 1 and adds one step, the
            // even one at x and adds two, just as in an unbroken row. The 128 rounds, as `Apply`
            // drops the lowest 8 bits.
            const int pixel = skipped + i / 4;
            tint.steps[i] = 2 * fixed(slope.right);
            tint.channels[i] = fixed(slope.At(pixel % 2 ? x + 1 : x, y)) + 128 + pixel / 2 * tint.steps[i];
        }
        const uint8_t *mask = nullptr, *last = nullptr;
        if (step.masks.under) last = (mask = &masks[step.masks.under - 1][place]) + count - 1;
        if (mask || step.filter >= 0)
            fill(source, FullTint{tint, step.filter >= 0 ? &filters[step.filter] : nullptr, mask, last});
        else fill(source, tint);
    };
    if (!triangle.texture) {
        fillTinted(PlainColor());
        return;
    }
    const Texture::Level& texture = *triangle.texture;
    const int u = fixed(triangle.u.At(x, y)), v = fixed(triangle.v.At(x, y));
    const int stepU = fixed(triangle.u.right), stepV = fixed(triangle.v.right);
    const int column = (u + 0x8000) >> 16, line = (v + 0x8000) >> 16;
    // Copying needs steps of one pixel and a start within 1/64 of a pixel's centre. The whole row
    // is tested, so that all its runs go the same way. One more pixel must remain on the right,
    // since `Copied` reads two at a time: for 5 pixels it reads 6.
    const bool copies = std::abs(stepU - 65536) < 8 && std::abs(stepV) < 8 && std::abs(u - column * 65536) < 1024 &&
                        std::abs(v - line * 65536) < 1024 && column >= 0 && line >= 0 && line < texture.height &&
                        column + whole.right - whole.left < texture.width;
    if (copies) fillTinted(Copied{&texture.pixels[static_cast<size_t>(line) * texture.width + column + skipped]});
    else fillTinted(Mixed(texture, u + skipped * stepU, v + skipped * stepV, stepU, stepV));
}

}
