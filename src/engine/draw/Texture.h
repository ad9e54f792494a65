#pragma once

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
    // Counts the changes, so that a painter knows when its own copy is old.
    int GetRevision() const { return revision; }

    // The same picture in half the size again and again, for drawing it small.
    struct Level {
        int width = 0, height = 0;
        std::vector<Pixel> pixels;
    };
    // The last one, of a single pixel, for all halvings beyond.
    const Level& GetLevel(int halvings) const;

private:
    int width = 0;
    int height = 0;
    int revision = 0;
    mutable std::vector<Level> levels;
    mutable size_t levelsMade = 0;  // those that hold the pixels as they are now
};

}
