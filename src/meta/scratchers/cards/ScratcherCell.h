#pragma once

#include "engine/motion/particles/Particles.h"
#include "engine/ui/layout/Rectangle.h"
#include "meta/scratchers/cards/ScratchCard.h"

namespace Korvane {

// Puts it there, from the middle of the card.
void PlaceOnCard(const Element& element, const Rect& place);

// A cell of a scratch card on the screen. One with a symbol and a prize opens in two steps.
class ScratcherCell : public View {
    OBJECT(ScratcherCell)

    Ref<Particles> crumbs;  // of all cells: they fly where one is scratched

    // The silver has the card's colour, where the cover has none of its own.
    void Fill(const ScratchCard::Cell& cell, const ScratcherCellAssets& assets, Color silver);
    // On the silver, which takes it along.
    void Print(const std::string& text);
    // Nothing once it is open.
    void Open();
    void Light(bool isOn) const;
    // What the game has left covered, in a paler colour. What can be read through its cover stays as it is.
    void Reveal();

private:
    Routine Scratch(bool crumbles);
    void Crumble() const;

    // What it hides shows only once it is being scratched, as both would shine through a card that fades in.
    struct Cover {
        Element foil;
        std::vector<Element> hidden;
    };
    std::vector<Cover> covers;  // those that are left, the next one last
    std::vector<Ref<Picture>> scratches;
    Color color;
    bool isReadable = false;
};

}
