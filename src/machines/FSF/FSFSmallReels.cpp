/*
 * Mirrors the symbols of another slot machine as small images inside its own rectangle. Updates
 * run only while they are needed: enabling or a spin event switches them on, and the first pass
 * that finds all reels stopped switches them off, having already copied the final positions.
 */
#include "core/events/ChannelBehaviour.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/machine/BaseSlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/machine/symbols/SymbolTable.h"

namespace ZaruDovido::Slot::FSF {  // fishing

namespace {

// A neighbour's machine: what spins on the reels that he shares, in small.
class FSFSmallReels : public SlotChannelBehaviour {
    OBJECT(FSFSmallReels)

    Ref<BaseSlotMachine> original;
    Ref<Image> cell;  // the template of its symbols

    FSFSmallReels()
        : SlotChannelBehaviour("OnSlotEvent",
                               {{"SpinSlotMachine", [this](const EventData&) { SetCalled(Moment::Update, true); }}}) {}

    void OnEnable() override {
        SlotChannelBehaviour::OnEnable();
        SetCalled(Moment::Update, true);
    }

    void OnUpdate() override {
        const auto from = original->rectTransform->GetWorldCorners(), to = Ref(Get<Rectangle>())->GetWorldCorners();
        // The widths alone set the scale, for both axes: from 1000 to 250 it is 0.25, and a symbol
        // 400 from the corner lands 100 from it.
        const float scale = (to[2].x - to[0].x) / (from[2].x - from[0].x);
        bool isMoving = false;
        size_t shown = 0;
        for (const auto& reel : original->reels) {
            isMoving |= !reel->movement->IsStopped();
            reel->Visit([&](const BaseSymbol& symbol) {
                Image& image = CellAt(shown++);
                image.SetPicture(SymbolTable::Current().GetSprite(symbol.symbolIndex(), 0));
                image.sceneObject->SetWorldPosition(to[0] + (symbol.sceneObject->WorldPosition() - from[0]) * scale);
            });
        }
        // Images beyond those used in this pass are hidden and kept for later ones.
        for (size_t i = 0; i < cells.size(); ++i) cells[i]->sceneObject->SetActive(i < shown);
        SetCalled(Moment::Update, isMoving);
    }

private:
    Image& CellAt(size_t index) {
        // Indices must come in sequence, since at most one image is added per call.
        if (index == cells.size()) cells.push_back(Clone(*cell->sceneObject, sceneObject).Get<Image>());
        return *cells[index];
    }

    std::vector<Ref<Image>> cells;
};
DESCRIBE(FSFSmallReels, SlotChannelBehaviour, FIELDS(original, cell))

}

}
