#pragma once

#include "core/Namespaces.h"
#include "engine/draw/Picture.h"
#include "engine/draw/sprite/SpriteRenderer.h"
#include "engine/object/Component.h"

namespace RedoDoror {

class BaseSymbol;

// Draws each symbol with the machine's picture for it.
class SymbolSprite : public Component {
    OBJECT(SymbolSprite)

    List<Ref<Picture>> sprites;  // by symbol

    virtual void Apply(const BaseSymbol& symbol, SpriteRenderer& image, int additionalSortingOrder);
    // Only the pivot of a symbol that covers several cells shows it.
    virtual void ApplySprite(const BaseSymbol& symbol, SpriteRenderer& image);
    virtual void ApplySortingOrder(const BaseSymbol& symbol, SpriteRenderer& image, int additionalSortingOrder);
};

}
