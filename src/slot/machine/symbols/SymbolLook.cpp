#include "slot/machine/symbols/SymbolLook.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

void SymbolLook::OnEnable() {
    const BaseSymbol* const symbol = sceneObject->GetAbove<BaseSymbol>();
    if (!symbol || symbol->sceneObject == sceneObject) return;
    const SymbolLook& own = *Ref(symbol->Get<SymbolLook>());
    if (picture) picture->sprite = own.picture->sprite;
    if (!text) return;
    text->SetText(own.text->GetText());
    text->color = own.text->color;
    text->sceneObject->transform.scale = own.text->sceneObject->transform.scale;
}

DESCRIBE(SymbolLook, Component, FIELDS(picture, text))

namespace {

constexpr float LEAST_TEXT_SCALE = 0.55f;  // in small cells

// The look of the symbol itself, which content binds to its event.
class OwnSymbolLook : public SymbolLook {
    OBJECT(OwnSymbolLook)

    float drawnFor = 140;  // the height of a cell in which it has its own size

    void Dress(Ref<Symbol> symbol) {
        const Vector2 cell = symbol->reel->cellSize();
        const float scale = std::min(cell.x, cell.y) / drawnFor;
        symbol->anchor().transform.scale = {scale, scale, 1};
        symbol->anchor().transform.position.y = cell.y * (symbol->symbolInfo->link->rowCount - 1) / 2;
        picture->color = text->color = {};
        const float textScale = std::max(1.0f, LEAST_TEXT_SCALE / scale);
        text->sceneObject->transform.scale = {textScale, textScale, 1};
        const std::string& caption = SymbolTable::Current().Of(symbol->symbolIndex()).caption;
        text->SetText(caption.empty() ? caption : MachineText(caption));
        text->sceneObject->SetActive(true);
    }
};
DESCRIBE(OwnSymbolLook, SymbolLook, FIELDS(drawnFor), OPERATIONS(Dress))

}

}
