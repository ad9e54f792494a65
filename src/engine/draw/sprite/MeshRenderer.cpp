/*
 * Draws the same rectangle once for each material that has a texture, the renderer's own first. To
 * the outside, its own material and the further ones are a single list.
 */
#include "engine/draw/sprite/MeshRenderer.h"

#include "engine/draw/Shading.h"
#include "engine/object/SceneObject.h"

namespace Engine {

std::vector<Ref<Material>> MeshRenderer::GetMaterials() const {
    std::vector<Ref<Material>> all{material};
    all.insert(all.end(), moreMaterials.begin(), moreMaterials.end());
    return all;
}

// The first becomes the renderer's own and the rest go over it. An empty list clears both.
void MeshRenderer::SetMaterials(const std::vector<Ref<Material>>& all) {
    material = all.empty() ? nullptr : all[0];
    moreMaterials.assign(all.begin() + (all.empty() ? 0 : 1), all.end());
}

void MeshRenderer::Draw(const View& view) {
    static const int TEXTURE = MaterialValues::IdOf("_MainTex");
    const Matrix toWorld = sceneObject->WorldMatrix();
    const auto draw = [&](const Material* shown) {
        const Texture* const texture = shown ? shown->GetTexture(TEXTURE) : nullptr;
        const Rect place{-size.x / 2, -size.y / 2, size.x, size.y};
        // A material without the texture is passed over, and so is an empty entry in the list.
        if (texture) Shading(view, shown, values).Add(texture, toWorld, place, {0, 0, 1, 1}, color);
    };
    draw(material);
    for (const Ref<Material>& each : moreMaterials) draw(each);
}

DESCRIBE(MeshRenderer, Renderer, FIELDS(size, color, moreMaterials))

}
