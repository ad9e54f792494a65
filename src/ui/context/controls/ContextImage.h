/*
 * Gives elements a shared image part that isn't a component itself: a class derives from it beside
 * its element base and lists the image fields in its own description.
 */
#pragma once

#include "engine/object/SceneEvent.h"
#include "engine/ui/graphic/Image.h"
#include "ui/context/ContextCompositor.h"
#include "ui/context/ContextProperties.h"

namespace RedoDoror {

// The part of an element that has an image.
class ImageProperty : public IContextImage {
public:
    Ref<Image> image;
    SceneEvent<> onChangedSprite;

    void SetSprite(const Ref<Picture>& sprite) override;
    void SetColor(Color color) override;
    void SetHash(const std::string& hashCode) override { imageHash = hashCode; }
    bool CheckHash(const std::string& hashCode) const override { return imageHash == hashCode; }

private:
    // Empty until the first SetHash. SetSprite doesn't change it.
    std::string imageHash;
};

class ContextImage : public ContextCompositor, public ImageProperty {
    OBJECT(ContextImage)

    void AddListenerOnChangedSprite(ContextAction action);
};

}
