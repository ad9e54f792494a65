#pragma once

#include <array>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"

namespace Engine {

// Paints into a texture with the processor alone, so that a frame looks the same on every machine.
class TexturePainter final : public Painter {
public:
    // Draws go to the texture until Finish, which carries them out on all cores. The textures they use last until then.
    void Begin(Texture& target);
    void Finish();

    Vector2 GetSize() const override { return target->GetSize(); }
    void Draw(const Texture* texture, std::span<const Corner> corners, std::span<const int> triangles,
              Blend blend = Blend::Normal) override;
    void PushClip(const Rect& pixels) override;
    void PopClip() override;
    void BeginMask() override;
    void UseMask(bool outside = false) override;
    void EndMask() override;
    void SetFilter(const Filter& filter) override;
    void Blur(float radius) override;

private:
    struct Area {
        int left, top, right, bottom;
        bool operator==(const Area&) const = default;
    };
    // A triangle ready to be filled: its corners from top to bottom, and what changes along it as a value at (0, 0) and
    // its steps to the right and down.
    struct Triangle {
        struct Slope {
            float start, right, down;
            float At(float x, float y) const { return start + x * right + y * down; }
        };
        Vector2 at[3];
        Slope u, v;  // in pixels of the texture
        Slope tint[4];
        bool plainTint;  // the same all over
        bool isWhite = false;
        uint16_t plain[4] = {};  // up to 256
    };
    // Masks are numbered from 1, by how many are open.
    struct Masks {
        int into = 0;   // the one that is painted, 0 for the frame itself
        int under = 0;  // the one that cuts what is painted
        bool operator==(const Masks&) const = default;
    };
    struct Step {
        enum class Kind { Fill, ClearMask, JoinMask } kind;
        const Texture::Level* texture = nullptr;
        Blend blend = Blend::Normal;
        Area clip{};
        Masks masks;
        bool outside = false;
        int filter = -1;              // the number of one that changes something
        size_t first = 0, count = 0;  // of the triangles
    };

    void Add(const Texture* texture, std::array<const Corner*, 3> corners, Blend blend);
    void Run(const Step& step, int top, int bottom);
    void Fill(const Step& step, const Triangle& triangle, int top, int bottom);

    Texture* target = nullptr;
    Pixel* pixels = nullptr;
    int width = 0, height = 0;
    std::vector<Step> steps;
    std::vector<Triangle> triangles;
    std::vector<Area> clips;
    std::vector<Filter> filters;
    int filter = -1;
    std::vector<std::vector<uint8_t>> masks;
    Texture blurred;
    Masks now;
    std::vector<Masks> openMasks;  // what held before each of them
};

}
