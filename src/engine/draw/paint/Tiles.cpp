/*
 * Keeps a running sum for each tile, so that a painter can leave alone what looks the same as at
 * the last painting. A frame starts with Begin, mixes in with Add whatever is drawn, and gets the
 * rows to paint from Compare. Differs answers from what Compare has found. Remember comes after
 * the painting, because the next Compare looks the sums up by the revision that the texture has
 * then.
 */
#include "engine/draw/paint/Tiles.h"

#include <algorithm>

namespace Engine {

void Tiles::Begin(Vector2 size, uint64_t ground) {
    width = static_cast<int>(size.x);
    height = static_cast<int>(size.y);
    columns = (width + SIDE - 1) / SIDE;
    sums.assign(static_cast<size_t>(columns) * ((height + SIDE - 1) / SIDE), ground);
}

void Tiles::Add(const PixelArea& pixels, uint64_t what) {
    if (pixels.IsEmpty()) return;
    // Right and bottom lie just outside the area: pixels from 0 to 32 touch tile 0 alone, as (32 -
    // 1) / 32 is 0.
    const int left = pixels.left / SIDE, right = (pixels.right - 1) / SIDE;
    for (int row = pixels.top / SIDE; row <= (pixels.bottom - 1) / SIDE; ++row)
        for (uint64_t *sum = &sums[row * columns + left], *const end = sum + right - left; sum <= end; ++sum)
            *sum = Sum(*sum, what);
}

std::span<const Tiles::Band> Tiles::Compare(const Texture& texture) {
    // The one of this texture goes to the back, or else the one that wasn't used for longest.
    auto found = std::ranges::find(painted, texture.GetRevision(), &Painted::revision);
    if (found == painted.end()) found = painted.begin();
    std::rotate(found, found + 1, painted.end());
    const Painted& before = painted.back();
    // Without sums for this revision, or with another count of tiles, every tile counts as
    // different.
    const bool isKnown = before.revision == texture.GetRevision() && before.sums.size() == sums.size();
    differs.resize(sums.size());
    runs.clear();
    runs.reserve(sums.size());  // the bands point there
    bands.clear();
    for (int top = 0; top < height; top += SIDE) {
        const size_t first = runs.size();
        for (int left = 0; left < width; left += SIDE) {
            const size_t tile = static_cast<size_t>(top / SIDE) * columns + left / SIDE;
            differs[tile] = !isKnown || before.sums[tile] != sums[tile];
            if (!differs[tile]) continue;
            const int right = std::min(left + SIDE, width);
            // Tiles side by side become one run: at a width of 100, tiles 0, 1 and 3 give 0 to 64
            // and 96 to 100.
            if (runs.size() > first && runs.back().right == left) runs.back().right = right;
            else runs.push_back({left, right});
        }
        if (runs.size() > first) bands.push_back({top, std::min(top + SIDE, height), std::span(runs).subspan(first)});
    }
    return bands;
}

bool Tiles::Differs(const PixelArea& pixels) const {
    const int left = pixels.left / SIDE, right = (pixels.right - 1) / SIDE;
    for (int row = pixels.top / SIDE; row <= (pixels.bottom - 1) / SIDE; ++row) {
        const uint8_t* const line = &differs[static_cast<size_t>(row) * columns];
        if (std::any_of(line + left, line + right + 1, std::identity())) return true;
    }
    return false;
}

void Tiles::Remember(const Texture& texture) {
    painted.back().revision = texture.GetRevision();
    // The old sums come back in exchange, and Begin fills their memory anew.
    std::swap(painted.back().sums, sums);
}

}
