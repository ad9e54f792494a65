#include "slot/machine/symbols/SymbolLook.h"

#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/WindowZoom.h"
#include "slot/machine/symbols/SymbolFit.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot {

void SymbolLook::SetSmeared(bool isSmeared) const {
    if (picture->isSmeared == isSmeared) return;
    picture->isSmeared = isSmeared;
    for (const auto& plate : plates) plate->isSmeared = isSmeared;
    picture->sceneObject->VisitBelow<SceneText>(true,
                                                [&](SceneText& each) { return each.SetEnabled(!isSmeared), true; });
}

void SymbolLook::OnEnable() {
    const BaseSymbol* const symbol = sceneObject->GetAbove<BaseSymbol>();
    if (!symbol || symbol->sceneObject == sceneObject) return;
    const SymbolLook& own = *Ref(symbol->Get<SymbolLook>());
    if (picture) picture->sprite = own.picture->sprite;
    sceneObject->transform.position.x = own.picture->sceneObject->transform.position.x;
    if (!text) return;
    text->SetText(own.text->GetText());
    text->color = own.text->color;
    text->sceneObject->transform.scale = own.text->sceneObject->transform.scale;
    text->sceneObject->transform.position = own.text->sceneObject->transform.position;
}

DESCRIBE(SymbolLook, Component, FIELDS(picture, text))

namespace {

constexpr float DRAWN_FOR = 140;           // the height of a cell in which a symbol has its own size
constexpr float LEAST_TEXT_SCALE = 0.55f;  // in small cells
constexpr float MOST_TEXT_SCALE = 2.2f;    // beside its symbol, which is as high as the cell
constexpr float FILLED = 0.84f;            // of the room there, where wins may swell,
constexpr float MIDDLE = 0.45f;            // and where in it the value stands
constexpr float FLAT = 1.8f;        // times as wide as high: a value beside its symbol is no smaller there than on it
constexpr float VALUE_WIDTH = 100;  // of one with four digits, and all that is shorter
constexpr float LETTER_WIDTH = 30, DIGIT_WIDTH = 26;
constexpr Vector3 FOOT{0, -38, 0};  // where a text stands else

// Of its longest line.
float WidthOf(const std::string& text) {
    float width = 0, longest = VALUE_WIDTH;
    for (const unsigned char each : text) {
        width += std::isalpha(each) ? LETTER_WIDTH : std::isdigit(each) ? DIGIT_WIDTH : 0;
        if (each == '\n') width = 0;
        longest = std::max(longest, width);
    }
    return longest;
}

// A flat cell has the value beside its symbol, perhaps below its name. A caption stays on it.
void PlaceText(const Symbol& symbol) {
    const Vector3 scale = symbol.anchor().transform.scale;
    const Vector2 cell{symbol.reel->cellSize().x * scale.y / scale.x, symbol.reel->cellSize().y};
    const SymbolLook& look = *Ref(symbol.Get<SymbolLook>());
    const std::string& text = look.text->GetText();
    const size_t value = text.rfind('\n') + 1;
    const bool isBeside = cell.x > FLAT * cell.y * symbol.symbolInfo->link->rowCount && value < text.size() &&
                          std::isdigit(static_cast<unsigned char>(text[value]));
    const float room = cell.x / scale.y - DRAWN_FOR, side = isBeside ? room / 2 : 0;
    look.picture->sceneObject->transform.position.x = -side;
    look.text->sceneObject->transform.position = isBeside ? Vector3{DRAWN_FOR / 2 + room * MIDDLE, 0, 0} : FOOT;
    const float textScale = isBeside ? std::min(MOST_TEXT_SCALE, room * FILLED / WidthOf(text))
                                     : std::max(1.0f, LEAST_TEXT_SCALE / scale.x);
    look.text->sceneObject->transform.scale = {textScale, textScale, 1};
}

// The look of the symbol itself, which content binds to its event.
class OwnSymbolLook : public SymbolLook {
    OBJECT(OwnSymbolLook)

    void Dress(Ref<Symbol> symbol) {
        picture->color = text->color = {};
        SetSmeared(false);
        const std::string& caption = SymbolTable::Current().Of(symbol->symbolIndex()).caption;
        text->SetText(caption.empty() ? caption : MachineText(caption));
        text->sceneObject->SetActive(true);
        FitSymbol(*symbol);
    }
    // Once its behaviour has said what it shows, and perhaps how large.
    void Fit(Ref<Symbol> symbol) {
        if (const auto color = JackpotBonus::FindColor(text->GetText())) text->color = *color;
        PlaceText(*symbol);
    }
};
DESCRIBE(OwnSymbolLook, SymbolLook, OPERATIONS(Dress, Fit))

}

void FitSymbol(const Symbol& symbol) {
    const auto* const zoom = symbol.reel->sceneObject->GetAbove<WindowZoom>();
    const float flatness = zoom ? zoom->GetFlatness() : 1;
    const Vector2 cell = symbol.reel->cellSize();
    const float scale = std::min(cell.x / flatness, cell.y) / DRAWN_FOR;
    symbol.anchor().transform.scale = {scale * flatness, scale, 1};
    symbol.anchor().transform.position.y = cell.y * (symbol.symbolInfo->link->rowCount - 1) / 2;
    PlaceText(symbol);
}

}
