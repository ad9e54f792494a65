#pragma once

#include <memory>
#include <vector>

namespace Engine {

class GlTexture;
class Texture;

// The copies of textures on the graphics card. Each goes with its texture, or when nothing was drawn from it for long.
class GlTextures {
public:
    GlTextures();
    ~GlTextures();

    // Binds the copy, which has all changes up to now.
    void Bind(const Texture& texture);
    void EndFrame();

private:
    friend GlTexture;
    struct Abandoned;

    std::shared_ptr<Abandoned> abandoned;
    std::vector<std::weak_ptr<GlTexture>> copies;
    int largest = 0;
    int frame = 0;
};

}
