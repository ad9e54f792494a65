#pragma once

#include "engine/draw/Picture.h"
#include "engine/ui/graphic/Graphic.h"
#include "engine/ui/layout/LayoutGroup.h"

namespace Engine {

enum class ImageShape {
    Simple,  // stretched to the rectangle
    Sliced,  // the same, but its borders keep their width
    Tiled,   // the same, but what is between them is repeated in its own size
    Filled,  // only a part of it, see fillAmount
};
enum class FillAlong { Horizontal, Vertical, Radial };
ENUM_NAMES(ImageShape, Simple, Sliced, Tiled, Filled)
ENUM_NAMES(FillAlong, Horizontal, Vertical, Radial)

// A picture in a rectangle; plain colour without one.
class Image : public Graphic {
    OBJECT(Image)

    ImageShape shape = ImageShape::Simple;
    bool preserveAspect = false;  // as large as it fits into the rectangle
    float borderScale = 1;

    // Where filling begins. A radial fill turns around that point: a quarter in a corner, half a circle at a side, all
    // of it in the middle, from the top on.
    FillAlong fillAlong = FillAlong::Horizontal;
    Alignment fillFrom = Alignment::MiddleLeft;
    bool fillClockwise = true;
    float fillAmount = 1;

    Ref<Picture> standIn;  // shown in place of its picture for a while, by a control's state

    Picture* GetPicture() const { return picture; }
    void SetPicture(const Ref<Picture>& picture);
    // Gives the rectangle the size of the picture.
    void SetNativeSize();

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
    bool IsOpaque(Color shade) const override;
    // What the picture needs: a pixel of it takes a unit of the canvas.
    Lengths GetLengths(Axis axis) const override;

private:
    Picture* GetShown() const { return standIn ? standIn.Get() : picture.Get(); }
    Ref<Picture> picture;
};

// A whole texture, or any part of it, without a picture.
class TextureImage : public Graphic {
    OBJECT(TextureImage)

    Ref<Texture> texture;
    Rect area{0, 0, 1, 1};  // of the texture, from its upper left to (1, 1)

    void Draw(const View& view, const Matrix& toWorld, Color shade) override;
};

}
