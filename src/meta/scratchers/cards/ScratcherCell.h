#pragma once

#include "engine/ui/layout/Rectangle.h"
#include "meta/scratchers/cards/ScratchCard.h"

namespace Korvane {

// Puts it there, from the middle of the card.
void PlaceOnCard(const Element& element, const Rect& place);

// A cell of a scratch card on the screen. One with a symbol and a prize opens in two steps.
class ScratcherCell : public View {
    OBJECT(ScratcherCell)

    void Fill(const ScratchCard::Cell& cell, const ScratcherCellAssets& assets, Color cover);
    // Nothing once it is open.
    void Open();
    void Light(bool isOn) const;
    // What the game has left covered, in a paler colour.
    void Reveal();

private:
    Routine Scratch(Element cover);

    std::vector<Element> covers;  // those that are left, the next one last
    std::vector<Ref<Picture>> coverPictures;
};

}
