#pragma once

#include <array>

#include "engine/draw/Drawn.h"
#include "engine/draw/Material.h"

namespace Engine {

// Hands shapes of the world to a painter as their material wants them: tinted, and cut or faded by its clipping
// windows.
class Shading {
public:
    // The values go before those of the material, which may be missing.
    Shading(const View& view, const Material* material, const MaterialValues& values = {});
    ~Shading();
    Shading(const Shading&) = delete;
    Shading& operator=(const Shading&) = delete;

    struct Point {
        Vector3 world;
        Vector2 uv;
        Color color;
    };
    // A flat shape whose corners go around it.
    void Add(const Texture* texture, std::span<const Point> shape);

private:
    // Leads from the world to a square from -1 to 1, outside of which nothing shows.
    struct Window {
        Matrix toWindow;
        Vector2 sharpness;  // 1 fades from the middle to the edge, 10 over its last tenth
    };
    void AddWindow(const Window& window, const Texture* mask);
    void ReadWindows();
    void Cut(const Window& window);
    void Flush();

    const View& view;
    const Material* material;
    const MaterialValues& values;
    Color tint;
    Blend blend = Blend::Normal;
    std::array<Window, 4> windows;
    size_t windowCount = 0;
    int masks = 0;
    const Texture* texture = nullptr;
};

}
