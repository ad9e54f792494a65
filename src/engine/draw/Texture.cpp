/*
 * Converts colours to premultiplied pixels and keeps a texture's pixels with their halved levels.
 * Resize and EditPixels go through Change, which gives a new revision and leaves only level 0
 * valid; GetLevel then makes smaller levels when asked. Complete instead keeps the revision and
 * patches the levels already made, noting the part in the completed list.
 */
#include "engine/draw/Texture.h"

#include <atomic>

#include "engine/draw/ImageFile.h"

namespace Engine {

Pixel ToPixel(Color color) {
    const auto channel = [](float value) { return static_cast<Pixel>(Clamp01(value) * 255 + 0.5f); };
    const float a = Clamp01(color.a);
    // Half-transparent {1, 0.5, 0, 0.5} becomes the bytes 128, 64, 0, 128; ToColor divides by
    // alpha to get 1, 0.5 and 0 back.
    return channel(color.r * a) | channel(color.g * a) << 8 | channel(color.b * a) << 16 | channel(a) << 24;
}

Color ToColor(Pixel pixel) {
    const float alpha = static_cast<float>(pixel >> 24);
    if (alpha == 0) return {0, 0, 0, 0};
    const auto channel = [&](int shift) { return static_cast<float>(pixel >> shift & 255) / alpha; };
    return {channel(0), channel(8), channel(16), alpha / 255};
}

void Texture::Decode(std::string_view data) { DecodeImage(data, *this); }

void Texture::Change() {
    static std::atomic<uint64_t> revisions = 0;  // pictures are decoded beside the frames
    revision = ++revisions;
    levelsMade = 1;
    completed.clear();
}

void Texture::Resize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
    // An int can be halved at most 30 times before it is 1, so 32 places suffice.
    levels.reserve(32);  // none moves when another is made
    levels.assign(1, {width, height, std::vector<Pixel>(static_cast<size_t>(width) * height)});
    Change();
}

std::span<Pixel> Texture::EditPixels() {
    if (levels.empty()) return {};
    // The revision changes here, not at the writing, so ask for the span again for each later
    // change.
    Change();
    return levels[0].pixels;
}

bool Texture::IsOpaque() const {
    // The pixels are scanned once per revision; without any, both revisions are 0 and the answer
    // is false.
    if (opaque.first != revision)
        opaque = {revision, std::ranges::all_of(GetPixels(), [](Pixel pixel) { return pixel >> 24 == 255; })};
    return opaque.second;
}

namespace {

// The mean of each two by two pixels; an odd last row or column counts once.
void Halve(const Texture::Level& from, Texture::Level& to, const PixelArea& part) {
    // In a single column or row the neighbour is the pixel itself, so nothing past the end is
    // read.
    const int right = from.width > 1 ? 1 : 0;
    const int below = from.height > 1 ? from.width : 0;
    for (int y = part.top; y < part.bottom; ++y)
        for (int x = part.left; x < part.right; ++x) {
            const Pixel* const at = &from.pixels[static_cast<size_t>(2 * y) * from.width + 2 * x];
            // Two channels are summed at once, 16 bits apart. The 2 rounds the division by 4, and
            // the largest sum, 4 * 255 + 2 = 1022, cannot spill into the neighbour.
            Pixel even = 0x00020002, odd = 0x00020002;
            for (const Pixel pixel : {at[0], at[right], at[below], at[below + right]}) {
                even += pixel & 0x00FF00FF;
                odd += pixel >> 8 & 0x00FF00FF;
            }
            to.pixels[static_cast<size_t>(y) * to.width + x] = (even >> 2 & 0x00FF00FF) | (odd << 6 & 0xFF00FF00);
        }
}

}

void Texture::Complete(const PixelArea& part, std::span<const Pixel> with) {
    const auto count = static_cast<size_t>(part.right - part.left);
    for (int y = part.top; y < part.bottom; ++y, with = with.subspan(count))
        std::copy_n(with.begin(), count, &levels[0].pixels[static_cast<size_t>(y) * width + part.left]);
    PixelArea smaller = part;
    for (size_t level = 1; level < levelsMade; ++level) {
        // Halved rounds up, so a part ending at 5 in a width of 5 would end at 3, while the next
        // level is only 2 wide.
        smaller = smaller.Halved().Within({0, 0, levels[level].width, levels[level].height});
        Halve(levels[level - 1], levels[level], smaller);
    }
    completed.push_back(part);
}

const Texture::Level& Texture::GetLevel(int halvings) const {
    int last = 0;
    while (last < halvings && (levels[last].width > 1 || levels[last].height > 1)) {
        ++last;
        // Levels are made in order, each from the one before, so those below levelsMade can be
        // skipped.
        if (static_cast<size_t>(last) < levelsMade) continue;
        // Made again in place: what was drawn from it in this frame still points there.
        if (static_cast<size_t>(last) == levels.size()) levels.emplace_back();
        const Level& from = levels[last - 1];
        Level& to = levels[last];
        to.width = std::max(1, from.width / 2);
        to.height = std::max(1, from.height / 2);
        to.pixels.resize(static_cast<size_t>(to.width) * to.height);
        Halve(from, to, {0, 0, to.width, to.height});
        levelsMade = last + 1;
    }
    return levels[last];
}

DESCRIBE(Texture, Asset)

}
