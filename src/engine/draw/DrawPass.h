#pragma once

#include <vector>

#include "engine/draw/Drawn.h"
#include "engine/draw/paint/TexturePainter.h"

namespace Engine {

// Draws the world as it is now.
class DrawPass {
public:
    // All that is seen: what cameras show, and what lies over them. Cameras with a texture of their own draw there.
    void DrawFrame(Painter& painter);
    void DrawFrame(Texture& to);
    // What the cameras show alone, all of them into one texture.
    void DrawCameras(Texture& to);

private:
    // Where something stands in the order. What is in sorting groups has a place for each of them first.
    struct Place {
        int layer = 0, order = 0;
        float distance = 0;
        uint64_t number = 0;
        auto operator<=>(const Place&) const = default;
    };
    struct Entry {
        Drawn* drawn = nullptr;
        size_t depth = 0;
        std::array<Place, 4> places;
    };

    void Draw(const Camera& camera, Painter& painter);
    // What is seen in a pass, in order. Returns whether it hides all passes before.
    static bool Sort(const View& view, std::vector<Entry>& entries);
    static void Draw(const View& view, std::span<const Entry> entries);

    TexturePainter toTexture, toCameraTexture;
    std::vector<Entry> ofCamera, overAll;
};

}
