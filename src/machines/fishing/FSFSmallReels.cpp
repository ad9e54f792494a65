/*
 * Mirrors another machine's symbols as small pictures. For each symbol that the reels visit,
 * Follow takes an image from cells, gives it the symbol's sprite and puts it at the matching place
 * in its own rectangle. Images are cloned when first needed and then kept for later calls.
 */
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/machine/ReelFollower.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::FSF {  // fishing

namespace {

// A neighbour's machine: what spins on the reels that he shares, in small.
class FSFSmallReels : public ReelFollower {
    OBJECT(FSFSmallReels)

    Ref<BaseSlotMachine> original;
    Ref<Image> cell;  // the template of its symbols

protected:
    BaseSlotMachine& FindMachine() const override { return *original; }
    void Follow(const BaseSlotMachine& machine) override {
        const auto from = machine.rectTransform->GetWorldCorners(), to = Ref(Get<Rectangle>())->GetWorldCorners();
        // From the widths alone, and used for both directions: 200 against 1000 gives 0.2, so a
        // symbol 500 from the corner lands 100 from it.
        const float scale = (to[2].x - to[0].x) / (from[2].x - from[0].x);
        size_t shown = 0;
        for (const auto& reel : machine.reels)
            reel->Visit([&](const BaseSymbol& symbol) {
                Image& image = CellAt(shown++);
                image.SetPicture(SymbolTable::Current().GetSprite(symbol.symbolIndex(), 0));
                image.sceneObject->SetWorldPosition(to[0] + (symbol.sceneObject->WorldPosition() - from[0]) * scale);
            });
        // Images left over from a call with more symbols are hidden, not destroyed.
        for (size_t i = 0; i < cells.size(); ++i) cells[i]->sceneObject->SetActive(i < shown);
    }

private:
    Image& CellAt(size_t index) {
        // One clone is enough, as Follow counts the index up by one from 0.
        if (index == cells.size()) cells.push_back(Clone(*cell->sceneObject, sceneObject).Get<Image>());
        return *cells[index];
    }

    std::vector<Ref<Image>> cells;
};
DESCRIBE(FSFSmallReels, ReelFollower, FIELDS(original, cell))

}

}
