#pragma once

#include "engine/draw/Renderer.h"

namespace Engine {

// Shows the textures "_MainTex" of its materials on a rectangle, one over the other.
class MeshRenderer : public Renderer {
    OBJECT(MeshRenderer)

    Vector2 size{1, 1};  // in units of the world, with its middle at the scene object
    Color color;

    std::vector<Ref<Material>> GetMaterials() const;
    void SetMaterials(const std::vector<Ref<Material>>& all);

    void Draw(const View& view) override;

private:
    std::vector<Ref<Material>> moreMaterials;  // over the renderer's own
};

}
