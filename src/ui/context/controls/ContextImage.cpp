#include "ui/context/controls/ContextImage.h"

namespace RedoDoror {

void ImageProperty::SetSprite(const Ref<Picture>& sprite) {
    if (!image) return;
    image->SetPicture(sprite);
    onChangedSprite();
}

void ImageProperty::SetColor(Color color) {
    if (image) image->color = color;
}

void ContextImage::AddListenerOnChangedSprite(ContextAction action) {
    onChangedSprite.listeners.Add([this, action] { action(*this); });
}

DESCRIBE(ContextImage, ContextCompositor, FIELDS(image, onChangedSprite))

}
