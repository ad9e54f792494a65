/*
 * Puts the machine's shared picture for a symbol on a renderer. ApplySymbolSprite is the end that
 * content calls: it passes its own image and extra order to the SymbolSprite held by
 * ContentCustomData. CustomSymbolSprite replaces an entry in that same list, which a renderer
 * shows only once ApplySprite runs for it again.
 */
#include "slot/engine/symbols/SymbolSprite.h"

#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/symbols/Symbol.h"

namespace RedoDoror {

void SymbolSprite::Apply(const BaseSymbol& symbol, SpriteRenderer& image, int additionalSortingOrder) {
    ApplySprite(symbol, image);
    ApplySortingOrder(symbol, image, additionalSortingOrder);
}

void SymbolSprite::ApplySprite(const BaseSymbol& symbol, SpriteRenderer& image) {
    // A negative index becomes a huge number here, so the one comparison below rejects -1 as well
    // as an index past the end.
    const auto index = static_cast<size_t>(symbol.symbolIndex());
    // Null also takes away the picture of the symbol shown before.
    image.sprite = symbol.isPivot() && index < sprites.size() ? sprites[index] : nullptr;
}

void SymbolSprite::ApplySortingOrder(const BaseSymbol& symbol, SpriteRenderer& image, int additionalSortingOrder) {
    const SymbolSortingOrder& order = ContentCustomData::Instance()->symbolSortingOrder;
    image.sortingLayer = order.sortingLayerName;
    // An extra order of 10 on a symbol whose own order is 3 gives 13.
    image.sortingOrder = additionalSortingOrder + order.Of(symbol.symbolIndex());
}

// Draws a symbol with the machine's picture for it, whenever the symbol's events call it.
class ApplySymbolSprite : public Component {
    OBJECT(ApplySymbolSprite)

    Ref<SpriteRenderer> image;
    int additionalSortingOrder = 0;

    void Apply(Ref<Symbol> symbol) { Machine().Apply(*symbol, *image, additionalSortingOrder); }
    void ApplySprite(Ref<Symbol> symbol) { Machine().ApplySprite(*symbol, *image); }
    void ApplySortingOrder(Ref<Symbol> symbol) { Machine().ApplySortingOrder(*symbol, *image, additionalSortingOrder); }

private:
    // Fetched on each call and not stored, so a change of the machine's SymbolSprite takes effect
    // at the next call.
    static SymbolSprite& Machine() { return *ContentCustomData::Instance()->symbolSprite; }
};

// Changes the machine's picture of one symbol, for all that are drawn from now on.
class CustomSymbolSprite : public Component {
    OBJECT(CustomSymbolSprite)

    int targetIndex = 0;
    List<Ref<Picture>> sprites;
    int customSymbol = 0;  // which of them is shown

    void SetCustomSymbol(int value) {
        ContentCustomData::Instance()->symbolSprite->sprites.at(targetIndex) = sprites.at(value);
        // Set last, so that it changes only once the picture has been replaced.
        customSymbol = value;
    }
};

DESCRIBE(SymbolSprite, Component, FIELDS(sprites))
DESCRIBE(ApplySymbolSprite, Component, FIELDS(image, additionalSortingOrder),
         OPERATIONS(Apply, ApplySprite, ApplySortingOrder))
DESCRIBE(CustomSymbolSprite, Component, FIELDS(targetIndex, sprites, customSymbol), OPERATIONS(SetCustomSymbol))

}
