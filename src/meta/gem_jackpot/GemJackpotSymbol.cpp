/*
 * Gives a jackpot symbol the picture that belongs to its reel, and leaves the image of other
 * symbols alone.
 */
#include "engine/ui/graphic/Image.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "wire/messages/Game.h"

namespace Korvane {

// On each reel the tower has a face of its own.
class GemJackpotSymbol : public Component {
    OBJECT(GemJackpotSymbol)

    Ref<Image> image;
    std::vector<Ref<Picture>> towers;

    void Apply(Ref<BaseSymbol> symbol) const {
        // The pictures start over when there are more reels than pictures: with three of them,
        // column 4 gets index 1.
        if (symbol->symbolIndex() == static_cast<int>(ClientModels::GemJackpotSlotSymbolType::JACKPOT))
            image->SetPicture(towers.at(symbol->column % towers.size()));
    }
};
DESCRIBE(GemJackpotSymbol, Component, FIELDS(image, towers), OPERATIONS(Apply))

}
