#include "core/Namespaces.h"
#include "engine/object/World.h"
#include "engine/ui/graphic/Image.h"

namespace RedoDoror {

namespace {

// Keeps the tint of the graphic beside it, whatever else would change it.
class CanvasRendererProperty : public Component {
    OBJECT(CanvasRendererProperty)

    Color color;  // how solid it is, alpha says
    float alpha = 1;

    void OnLateUpdate() override {
        if (!graphic) graphic = Get<Graphic>();
        if (graphic) graphic->tint = {color.r, color.g, color.b, alpha};
    }

private:
    Ref<Graphic> graphic;
};
DESCRIBE(CanvasRendererProperty, Component, FIELDS(color, alpha))

class ImageColorSetter : public Component {
    OBJECT(ImageColorSetter)

    Ref<Image> image;
    std::vector<Color> colors;

    void SetColor(int index) { image->color = colors.at(index); }
};
DESCRIBE(ImageColorSetter, Component, FIELDS(image, colors), OPERATIONS(SetColor))

const int MAIN_TILING = MaterialValues::IdOf("_MainTex_ST");

enum class TextureAlignment { None, FitToHorizontal, FitToVertical };
ENUM_NAMES(TextureAlignment, None, FitToHorizontal, FitToVertical)

// Repeats the texture of the image beside it so that it keeps its aspect, as high or as wide as the image.
class TextureFitter : public Component {
public:
    Vector2 mainTextureScale{1, 1};  // how often the texture shows along each axis
    TextureAlignment textureAlignment = TextureAlignment::None;

    void OnCreate() override { target = Get<Image>(); }

protected:
    // The material to write to, if there is one.
    Material* Fit() {
        const Picture* const picture = target ? target->GetPicture() : nullptr;
        if (picture && textureAlignment != TextureAlignment::None) {
            const Vector2 room = target->GetRectangle().GetSize(), size = picture->GetSize();
            const bool isHigh = textureAlignment == TextureAlignment::FitToVertical;
            const float wide = room.x * size.y, high = room.y * size.x;
            if (wide > 0 && high > 0) mainTextureScale = isHigh ? Vector2{wide / high, 1} : Vector2{1, high / wide};
        }
        return target ? target->material.Get() : nullptr;
    }
    static void SetTiling(Material& material, int tiling, Vector2 scale, Vector2 offset) {
        material.SetVector(tiling, {scale.x, scale.y, offset.x, offset.y});
    }

private:
    Ref<Image> target;
};

class ImageTextureFitter : public TextureFitter {
    OBJECT(ImageTextureFitter)

    void OnLateUpdate() override {
        if (Material* const material = Fit()) SetTiling(*material, MAIN_TILING, mainTextureScale, {});
    }
};
DESCRIBE(ImageTextureFitter, Component, FIELDS(mainTextureScale, textureAlignment))

// Also shows the second texture of the material over the first, as strongly as its weight says.
class ImageColorBlend : public TextureFitter {
    OBJECT(ImageColorBlend)

    Vector2 mainTextureOffset;
    Vector2 blendTextureScale{1, 1};
    Vector2 blendTextureOffset;
    Color blendColor;
    float blendWeight = 0;

    void OnUpdate() override {
        static const int TILING = MaterialValues::IdOf("_BlendTex_ST"), COLOR = MaterialValues::IdOf("_BlendColor"),
                         WEIGHT = MaterialValues::IdOf("_BlendWeight");
        Material* const material = Fit();
        if (!material) return;
        SetTiling(*material, MAIN_TILING, mainTextureScale, mainTextureOffset);
        SetTiling(*material, TILING, blendTextureScale, blendTextureOffset);
        material->SetColor(COLOR, blendColor);
        material->SetFloat(WEIGHT, blendWeight);
    }
};
DESCRIBE(ImageColorBlend, Component,
         FIELDS(mainTextureScale, mainTextureOffset, blendTextureScale, blendTextureOffset, blendColor, blendWeight,
                textureAlignment))

// Lets the texture of an image drift over it.
class TextureFlow : public Component {
public:
    Ref<Image> FlowRawImage;
    float FlowSpeed = 0.2f;

    void OnUpdate() override {
        Material* const material = FlowRawImage ? FlowRawImage->material.Get() : nullptr;
        if (!material) return;
        drift = drift + GetDirection() * (FlowSpeed * World::Current().clock.delta);
        material->SetVector(MAIN_TILING, {1, 1, drift.x, drift.y});
    }

protected:
    virtual Vector2 GetDirection() const = 0;

private:
    Vector2 drift;
};

class DidaRuvevozCardUV : public TextureFlow {
    OBJECT(DidaRuvevozCardUV)

protected:
    Vector2 GetDirection() const override { return {-1, 1}; }
};
DESCRIBE(DidaRuvevozCardUV, Component, FIELDS(FlowRawImage, FlowSpeed))

class DidaRuvevozUVFlow : public TextureFlow {
    OBJECT(DidaRuvevozUVFlow)

protected:
    Vector2 GetDirection() const override { return {0, 1}; }
};
DESCRIBE(DidaRuvevozUVFlow, Component, FIELDS(FlowRawImage, FlowSpeed))

}

}
