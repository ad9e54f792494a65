/*
 * Builds vertically blurred copies of pictures at a quarter of their size and keeps them by
 * texture revision and position. Smear looks a copy up and, on a miss, has Make average each
 * column with a running sum.
 */
#include "engine/draw/Smear.h"

#include "engine/draw/Picture.h"

namespace Engine {

namespace {

std::unique_ptr<Texture> Make(const Picture& picture) {
    constexpr int HALVINGS = 2;
    const Texture::Level& from = picture.texture->GetLevel(HALVINGS);
    const Rect uv = picture.GetUV();
    const auto pixels = [](float share, int of) { return static_cast<int>(share * static_cast<float>(of)); };
    const int left = pixels(uv.x, from.width), top = pixels(uv.y, from.height);
    const int width = std::max(1, pixels(uv.width, from.width)), height = std::max(1, pixels(uv.height, from.height));
    // Even, so that the blur reaches equally far beyond both ends: a height of 10 gives 4, hence
    // 14 rows, each a mean of 5.
    const int way = height / 4 * 2;

    auto smeared = std::make_unique<Texture>(width, height + way);
    Pixel* const out = smeared->EditPixels().data();
    for (int x = 0; x < width; ++x) {
        std::array<int, 4> sums{};  // of the pixels that pass here
        const auto add = [&](int y, int times) {
            if (y < 0 || y >= height) return;
            const Pixel pixel = from.pixels[(top + y) * from.width + left + x];
            for (int i = 0; i < 4; ++i) sums[i] += times * static_cast<int>(pixel >> 8 * i & 255);
        };
        for (int y = 0; y < height + way; ++y) {
            // The sum holds source rows y - way to y. Rows outside the picture add nothing, so the
            // ends fade out.
            add(y, 1);
            add(y - way - 1, -1);
            for (int i = 0; i < 4; ++i) out[y * width + x] |= static_cast<Pixel>(sums[i] / (way + 1)) << 8 * i;
        }
    }
    return smeared;
}

}

const Texture& Smear(const Picture& picture) {
    constexpr size_t MOST = 64;
    using Known = std::map<std::tuple<uint64_t, float, float>, std::unique_ptr<Texture>>;
    static Known known, older;
    auto& smeared = known[{picture.texture->GetRevision(), picture.area.x, picture.area.y}];
    if (smeared) return *smeared;
    smeared = Make(picture);
    const Texture& made = *smeared;
    // A full map replaces the older one, whose textures are freed; a reference just handed out
    // stays valid meanwhile.
    if (known.size() >= MOST) older = std::exchange(known, {});
    return made;
}

}
