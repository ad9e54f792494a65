#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "engine/content/Asset.h"

namespace Engine {

// One byte each of red, green, blue and alpha, in this order in memory; the colours are multiplied with alpha already.
using Pixel = uint32_t;

Pixel ToPixel(Color color);
Color ToColor(Pixel pixel);

// From the left and the top up to, without, the right and the bottom.
struct PixelArea {
    int left = 0, top = 0, right = 0, bottom = 0;

    bool IsEmpty() const { return left >= right || top >= bottom; }
    PixelArea Within(const PixelArea& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    // The pixels of a picture of half the size that show any of these.
    PixelArea Halved() const { return {left / 2, top / 2, (right + 1) / 2, (bottom + 1) / 2}; }
    bool operator==(const PixelArea&) const = default;
};

class GlTexture;

// Pixels to draw with: read from a PNG or JPEG, or made by code.
class Texture : public Asset {
    OBJECT(Texture)

    Texture() = default;
    Texture(int width, int height) { Resize(width, height); }

    void Decode(std::string_view data) override;
    void Load(std::string_view, Content&) override {}

    int GetWidth() const { return width; }
    int GetHeight() const { return height; }
    Vector2 GetSize() const { return {static_cast<float>(width), static_cast<float>(height)}; }

    // Makes it transparent, in another size.
    void Resize(int width, int height);
    // Row by row from the top.
    std::span<const Pixel> GetPixels() const { return levels.empty() ? std::span<const Pixel>() : levels[0].pixels; }
    // The same to be changed, before the next frame draws it.
    std::span<Pixel> EditPixels();
    // Another number after each change, and no other texture ever has the same.
    uint64_t GetRevision() const { return revision; }
    // Whether nothing behind it can be seen.
    bool IsOpaque() const;

    // Fills a part that nothing has been drawn from so far: what was drawn stays as it is, and so does the revision.
    void Complete(const PixelArea& part, std::span<const Pixel> with);
    // The parts that were filled so since the revision began.
    std::span<const PixelArea> GetCompleted() const { return completed; }

    // The same picture in half the size again and again, for drawing it small.
    struct Level {
        int width = 0, height = 0;
        std::vector<Pixel> pixels;
    };
    // The last one, of a single pixel, for all halvings beyond.
    const Level& GetLevel(int halvings) const;

    // What the graphics card has of it.
    mutable std::shared_ptr<GlTexture> onCard;

private:
    void Change();

    int width = 0;
    int height = 0;
    uint64_t revision = 0;
    std::vector<PixelArea> completed;
    mutable std::vector<Level> levels;
    mutable size_t levelsMade = 0;             // those that hold the pixels as they are now
    mutable std::pair<uint64_t, bool> opaque;  // in which revision that was found out
};

}
