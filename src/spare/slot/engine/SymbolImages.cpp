/*
 * Components that set the sprite of an image once, on creation, by using a symbol number as the
 * index into a list of pictures.
 */
#include "blackboard/BlackboardUtils.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/SymbolSprite.h"
#include "ui/context/controls/ContextImage.h"

namespace RedoDoror {

namespace {

// Shows the machine's picture of a symbol.
class SymbolStaticImage : public Component {
    OBJECT(SymbolStaticImage)

    Ref<ContextImage> image;
    int symbol = 0;

    void OnCreate() override { image->SetSprite(ContentCustomData::Instance()->symbolSprite->sprites.at(symbol)); }
};
DESCRIBE(SymbolStaticImage, Component, FIELDS(image, symbol))

// Shows a picture from a list in the machine's data.
class SymbolBBImage : public Component {
    OBJECT(SymbolBBImage)

    Ref<ContextImage> image;
    int symbol = 0;
    std::string blackBoardKey;

    void OnCreate() override {
        // With the key "icons" the list is read from "./customData/icons", and the symbol must be
        // an index in it.
        image->SetSprite(BlackboardUtils::FindValue<List<Ref<Picture>>>("./customData/" + blackBoardKey).at(symbol));
    }
};
DESCRIBE(SymbolBBImage, Component, FIELDS(image, symbol, blackBoardKey))

}

}
