#pragma once

#include <array>

#include "engine/draw/Drawn.h"
#include "engine/draw/Material.h"

namespace Engine {

class Picture;

// Hands shapes of the world to a painter as their material wants them: tinted, filtered, and cut or faded by its
// clipping windows. The texture repeats as "_MainTex_ST" says, and "_BlendTex" shows over it as "_BlendWeight" says.
// Greys take the colours of a row of "_RampTex", from its left end to its right: of "_RampV1", or of "_RampV2" as far
// as "_BlendFactor" says. The keyword "_ENABLE_DISTORTION" lets waves climb through the innermost window.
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
    // A rectangle of a space.
    void Add(const Texture* texture, const Matrix& toWorld, const Rect& place, const Rect& uv, Color color);
    // A picture with its pivot at the origin of a space in which its pixels are units.
    void Add(const Picture& picture, const Matrix& toWorld, Color color);

private:
    // Leads from the world to a square from -1 to 1, outside of which nothing shows.
    struct Window {
        Matrix toWindow;
        Vector2 sharpness;  // 1 fades from the middle to the edge, 10 over its last tenth
    };
    // Cuts by how solid a texture is.
    struct Stencil {
        const Texture* texture;
        float cutoff, sharpness;  // 0 and 1 take it as it is
    };
    void ReadWindows();
    void ReadTextures();
    void ReadRamp();
    void ReadWaves(const MaterialValues& values);
    void AddWindow(const Window& window, const Stencil& stencil);
    void AddLayer(const Texture* texture, std::span<const Point> shape, const Vector4& tiling);
    // Repeats the texture: x and y say how often it shows, z and w where it begins, from its lower left.
    void Tile(const Vector4& tiling);
    void Cut(const Window& window);
    void Sway();
    void SetFilter(const Filter& wanted);
    void Dissolve();
    void Flush();

    const View& view;
    const Material* material;
    Color tint;
    Blend blend = Blend::Normal;
    Filter filter;
    float dissolved = 0;
    static constexpr Vector4 WHOLE{1, 1, 0, 0};  // shows a texture once
    Vector4 tiling = WHOLE;
    const Texture* over = nullptr;
    Vector4 overTiling;
    Color overColor;
    std::array<Window, 4> windows;
    size_t windowCount = 0;
    // Along the innermost window, whose half is 1: how many there are, where they begin, how far they reach to the
    // side, and how much further at its upper edge.
    Vector4 waves;
    Vector2 swelling{1, 1};
    int masks = 0;
    const Texture* texture = nullptr;
};

}
