#include "blackboard/BlackboardUtils.h"
#include "slot/engine/reels/strips/FillDeck.h"
#include "slot/tasks/OnMetaSlot.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Builds the deck that the reels will show from where they stop on their strips. It is also kept for the spin.
class DeckTask : public SlotTask {
    OBJECT(DeckTask)

    Parameter<List<int>> indices;  // the deck holds this very list
    Parameter<std::string> targetBB = std::string("./spin/deck");

protected:
    virtual ReelStrips& GetStrips() { return *GlobalReelStrips::Instance()->GetReelStrips(); }
    virtual const Shared<Deck>& Fill() = 0;
    void Update() override {
        const Shared<Deck>& made = Fill();
        BlackboardUtils::GetOrCreateVariable<Shared<Deck>>(agent, targetBB.Get()).Set(made);
    }
};
DESCRIBE(DeckTask, SlotTask, FIELDS(indices, targetBB))

// One strip a column.
class UpdateDeck : public DeckTask {
    OBJECT(UpdateDeck)

protected:
    const Shared<Deck>& Fill() override { return FillDeck(*slot, GetStrips(), indices); }
};
DESCRIBE(UpdateDeck, DeckTask)

class UpdateMetaGameSlotMachineDeck : public OnMetaSlot<UpdateDeck> {
    OBJECT(UpdateMetaGameSlotMachineDeck)

    UpdateMetaGameSlotMachineDeck() { targetBB = "deck"; }

protected:
    ReelStrips& GetStrips() override { return *MetaSlotMachineGlobalReelStrips::Instance()->GetReelStrips(slotIndex); }
};
DESCRIBE(UpdateMetaGameSlotMachineDeck, UpdateDeck)

// The same from the strips on a scene object.
class UpdateLocalDeck : public UpdateDeck {
    OBJECT(UpdateLocalDeck)

    Parameter<Ref<SceneObject>> reelStripsObject;

protected:
    ReelStrips& GetStrips() override { return *Ref(reelStripsObject.Get()->Get<ReelStrips>()); }
};
DESCRIBE(UpdateLocalDeck, UpdateDeck, FIELDS(reelStripsObject))

// Some columns, or all, have a strip for each of their cells.
class UpdateSplitDeck : public DeckTask {
    OBJECT(UpdateSplitDeck)

    Parameter<bool> checkAll;
    Parameter<List<bool>> masks;

protected:
    const Shared<Deck>& Fill() override {
        return FillDeck(*slot, GetStrips(), indices, [&](int column) { return checkAll || masks.Get().at(column); });
    }
};
DESCRIBE(UpdateSplitDeck, DeckTask, FIELDS(checkAll, masks))

// A reel for each cell, numbered row by row.
class UpdateSpotSplitDeck : public DeckTask {
    OBJECT(UpdateSpotSplitDeck)

    Parameter<int> reelCount;
    Parameter<int> totalColumn;
    Parameter<int> totalRow;  // kept in content, not needed

protected:
    const Shared<Deck>& Fill() override { return FillSpotDeck(*slot, GetStrips(), indices, reelCount, totalColumn); }
};
DESCRIBE(UpdateSpotSplitDeck, DeckTask, FIELDS(reelCount, totalColumn, totalRow))

// The same where the server names symbols: each is written to a place of its strip, on which the reel will stop.
class UpdateSpotDeck : public UpdateSpotSplitDeck {
    OBJECT(UpdateSpotDeck)

protected:
    const Shared<Deck>& Fill() override {
        const ReelStrips& strips = GetStrips();
        const List<int> stops = indices;
        for (int spot = 0; spot < reelCount; ++spot) {
            const BaseReelStrip& strip = *strips.GetReelStrip(spot);
            const int place = strip.GetRandomIndex();
            SymbolInfo& symbol = *strip.GetSymbol(place);
            symbol.symbol = stops.at(spot);
            symbol.mask = slot->symbolMask.GetMask(symbol.symbol);
            stops.at(spot) = place;
        }
        return FillSpotDeck(*slot, strips, stops, reelCount, slot->column);
    }
};
DESCRIBE(UpdateSpotDeck, UpdateSpotSplitDeck)

// Keeps a copy of the deck aside.
class GetDeck : public SlotTask {
    OBJECT(GetDeck)

    Parameter<std::string> targetBB = std::string("./spin/deck");

protected:
    void Update() override {
        BlackboardUtils::GetOrCreateVariable<Shared<Deck>>(agent, targetBB.Get()).Set(slot->deck->Clone());
    }
};
DESCRIBE(GetDeck, SlotTask, FIELDS(targetBB))

class RestoreDeck : public SlotTask {
    OBJECT(RestoreDeck)

    Parameter<std::string> key = std::string("./spin/deck");

protected:
    void Update() override { slot->deck = *BlackboardUtils::FindVariable<Shared<Deck>>(agent, key.Get()); }
};
DESCRIBE(RestoreDeck, SlotTask, FIELDS(key))

}

}
