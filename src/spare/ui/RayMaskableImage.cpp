#include "core/Namespaces.h"
#include "engine/ui/graphic/Image.h"

namespace RedoDoror {

namespace {

// Covers what is below it but for a window, where pointers pass through. A texture over the window says what of the
// image shows.
class RayMaskableImage : public Image {
    OBJECT(RayMaskableImage)

    Shader shader = Shader::TextureMask;  // of its own material, when it has been given none
    Ref<Rectangle> rayMaskTarget;         // the window
    float maskSize = 1;                   // how much larger than the window the texture is
    bool rayMask = false;                 // whether pointers pass
    Ref<Texture> maskTex;

    void OnCreate() override {
        // A copy of one in use comes with the material that belongs to that.
        if (!material || dynamic_cast<const OwnMaterial*>(material.Get())) material = &own;
        OnFieldsWritten();
    }
    void OnFieldsWritten() override {
        own.shader = shader;
        Image::OnFieldsWritten();
    }

    bool IsHit(Vector2 place) const override {
        if (!rayMask || !rayMaskTarget) return Image::IsHit(place);
        const Vector3 inWorld = sceneObject->WorldMatrix().Point(place);
        const Vector2 inWindow = rayMaskTarget->sceneObject->WorldMatrix().Inverse().Point(inWorld);
        return Image::IsHit(place) && !rayMaskTarget->GetRect().Contains(inWindow);
    }

    void OnLateUpdate() override {
        static const int TEXTURE = MaterialValues::IdOf("_ClipTex"), CUTOFF = MaterialValues::IdOf("_Cutoff"),
                         SHARPNESS = MaterialValues::IdOf("_CutoffSharpness"),
                         PIVOT = MaterialValues::IdOf("_ClipPivot"), RANGE = MaterialValues::IdOf("_ClipRange");
        if (!rayMaskTarget || !maskTex || !material || material->shader != Shader::TextureMask) return;
        const Matrix toWorld = sceneObject->WorldMatrix();
        const Vector2 size = rayMaskTarget->GetSize() * Vector2{Length(toWorld.x), Length(toWorld.y)} * (maskSize / 2);
        if (size.x <= 0 || size.y <= 0) return;
        const Vector3 pivot = toWorld.origin, way = rayMaskTarget->sceneObject->WorldPosition() - pivot;
        material->SetTexture(TEXTURE, maskTex);
        material->SetFloat(CUTOFF, 0);
        material->SetFloat(SHARPNESS, 1);
        material->SetVector(PIVOT, {pivot.x, pivot.y});
        material->SetVector(RANGE, {way.x / size.x, way.y / size.y, 1 / size.x, 1 / size.y});
    }

private:
    struct OwnMaterial : Material {};
    OwnMaterial own;
};
DESCRIBE(RayMaskableImage, Image, FIELDS(shader, rayMaskTarget, maskSize, rayMask, maskTex))

}

}
