#pragma once

#include <array>
#include <deque>
#include <optional>

#include "engine/draw/paint/SteppedPainter.h"
#include "engine/draw/paint/Tiles.h"

namespace Engine {

// Paints into a texture with the processor alone, so that a frame looks the same on every machine. Only those tiles are
// painted that differ from the last time.
class TexturePainter final : public SteppedPainter {
public:
    // Draws go to the texture until Finish, which carries them out on all cores. The textures they use last until then.
    // They go over the ground, or else over what the texture shows.
    void Begin(Texture& target, std::optional<Pixel> ground = {});
    void Finish();
    // What the last Finish has changed. It can be read until the next Begin.
    std::span<const Tiles::Band> GetPainted() const { return painted; }

    void Blur(float radius) override;

private:
    // A triangle ready to be filled: its corners from top to bottom, and what changes along it as a value at (0, 0) and
    // its steps to the right and down.
    struct Triangle {
        struct Slope {
            float start, right, down;
            float At(float x, float y) const { return start + x * right + y * down; }
        };
        std::array<Vector2, 3> at;
        const Texture::Level* texture = nullptr;
        Slope u, v;  // in pixels of the texture
        std::array<Slope, 4> tint;
        bool plainTint;  // the same all over
        bool isWhite;
        std::array<uint16_t, 4> plain;  // up to 256
    };
    // What was drawn before a blur.
    struct Backdrop {
        Texture sharp, blurred;
        std::pair<uint64_t, float> from;  // the revision and the radius
    };

    // All that was drawn onto a texture, and the revision it has since.
    struct Drawing {
        std::vector<Step> steps;
        std::vector<Filter> filters;
        std::vector<Corner> corners;
        std::vector<int> triangles;
        std::optional<Pixel> ground;
        uint64_t revision = 0;
    };

    // A triangle as its tiles count it.
    struct Summed {
        PixelArea area;
        uint64_t sum;
    };

    void Paint(Texture& to);
    bool IsSameAsBefore(const Texture& to) const;
    void SumUp(uint64_t under);
    void Prepare();
    Triangle Prepare(const int* numbers, const Texture* texture) const;
    void Run(const Step& step, const Tiles::Band& band);
    void Fill(const Step& step, const Triangle& triangle, const Tiles::Band& band);
    void FillRow(const Step& step, const Triangle& triangle, int row, Tiles::Run whole, Tiles::Run part);

    Texture* target = nullptr;
    std::optional<Pixel> ground;
    Drawing before;
    Tiles tiles;
    std::span<const Tiles::Band> painted;
    std::vector<Summed> summed, summedBefore;
    std::vector<Triangle> prepared;  // those that need painting
    Pixel* pixels = nullptr;
    int width = 0;
    std::vector<std::vector<uint8_t>> masks;
    std::deque<Backdrop> backdrops;
    size_t blurs = 0;
};

}
