#include "core/Namespaces.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"

namespace Korvane {

namespace {

void Drift(TextureImage& image, Vector2 perSecond) {
    const float passed = World::Current().clock.delta;
    image.area.x = std::fmod(image.area.x + perSecond.x * passed, 1.0f);
    image.area.y = std::fmod(image.area.y + perSecond.y * passed, 1.0f);
}

}

// Lets the texture of a progress bar run to the right.
class LoginProgressBarUV : public Component {
    OBJECT(LoginProgressBarUV)

    Ref<TextureImage> barRawImage;
    float barSpeed = 1.2f;

    void OnUpdate() override { Drift(*barRawImage, {-barSpeed, 0}); }
};
DESCRIBE(LoginProgressBarUV, Component, FIELDS(barRawImage, barSpeed))

// Lets a background drift to the right and down.
class HiddenObjectsUV : public Component {
    OBJECT(HiddenObjectsUV)

    Ref<TextureImage> FlowRawImage;
    float FlowSpeed = 0.2f;

    void OnUpdate() override { Drift(*FlowRawImage, {-FlowSpeed, -FlowSpeed}); }
};
DESCRIBE(HiddenObjectsUV, Component, FIELDS(FlowRawImage, FlowSpeed))

// Gives an image the width or the height of each picture that it gets.
class ImageSizeFitter : public Component {
    OBJECT(ImageSizeFitter)

    enum class FitMode { Unconstrained, Preffered };

    FitMode horizontalFit = FitMode::Unconstrained, verticalFit = FitMode::Unconstrained;
    Ref<Image> image;  // its own when empty, like the rectangle
    Ref<Rectangle> rect;

    void OnCreate() override {
        if (!image) image = Get<Image>();
        if (!rect) rect = Get<Rectangle>();
    }
    void OnLateUpdate() override {
        if (!image->GetPicture() || image->GetPicture() == sprite) return;
        sprite = image->GetPicture();
        if (horizontalFit == FitMode::Preffered) rect->SetLength(Axis::Horizontal, sprite->GetSize().x);
        if (verticalFit == FitMode::Preffered) rect->SetLength(Axis::Vertical, sprite->GetSize().y);
    }

private:
    Ref<Picture> sprite;
};
ENUM_NAMES(ImageSizeFitter::FitMode, Unconstrained, Preffered)
DESCRIBE(ImageSizeFitter, Component, FIELDS(horizontalFit, verticalFit, image, rect))

// Tells the material of an image where its picture lies in the texture: from the lower left to the upper right corner,
// and wider by the margins.
class AtlasVectorSetter : public Component {
    OBJECT(AtlasVectorSetter)

    float PosX = 0, PosY = 0;

    void OnCreate() override {
        const Ref image = Get<Image>();
        const Rect uv = Ref(image->GetPicture())->GetUV();
        material = image->material ? image->material->Copy() : std::make_unique<Material>();
        material->SetVector(Material::IdOf("_AtlasInSpriteVector"),
                            {uv.x - PosX, 1 - uv.Top() - PosY, uv.Right() + PosX, 1 - uv.y + PosY});
        image->material = material.get();
    }

private:
    std::unique_ptr<Material> material;
};
DESCRIBE(AtlasVectorSetter, Component, FIELDS(PosX, PosY))

}
