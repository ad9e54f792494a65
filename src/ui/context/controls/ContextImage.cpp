/*
 * Sets picture and colour of an element's image, or does nothing without one, and tells listeners
 * of the picture.
 */
#include "ui/context/controls/ContextImage.h"

#include "ui/spring/ImageFx.h"

namespace RedoDoror {

void ImageProperty::SetSprite(const Ref<Picture>& sprite) {
    if (!image) return;
    // Set before the event, so that listeners find the new picture. They are called even if it is
    // the same one.
    image->SetPicture(sprite);
    onChangedSprite();
}

void ImageProperty::SetColor(Color color) {
    if (image) image->color = color;
}

void ContextImage::AddListenerOnChangedSprite(ContextAction action) {
    // The event has no argument, so the listener brings the element along.
    onChangedSprite.listeners.Add([self = Ref(this), action] { action(*self); });
}

DESCRIBE(ContextImage, ContextCompositor, FIELDS(image, onChangedSprite))

namespace {

// Its number is the fill that its effect makes the image follow.
class ContextImageFx : public ContextImage, public IContextFloatProperty {
    OBJECT(ContextImageFx)

    Ref<ImageFx> imageFx;

    void SetFloatProperty(float value) override { imageFx->fillAmount = value; }
    float GetFloatProperty() const override { return imageFx->fillAmount; }
};
DESCRIBE(ContextImageFx, ContextImage, FIELDS(imageFx))

}

}
