#include "blackboard/BlackboardUtils.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/OnMetaSlot.h"
#include "slot/tasks/SlotTask.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Builds the deck that the reels will show from where they stop on their strips. It becomes the slot's deck, and is
// kept for the spin.
class DeckTask : public SlotTask {
    OBJECT(DeckTask)

    Parameter<List<int>> indices;  // the deck holds this very list
    Parameter<std::string> targetBB = std::string("./spin/deck");

protected:
    virtual void Fill(Deck& deck) = 0;

    void Update() override {
        Shared<Deck> made = slot->deck->Clone();
        made->stripIndices = indices;
        made->deck = List<SymbolList>::Empty();
        Fill(*made);
        made->hitMap = List<List<bool>>::Empty();
        for (const SymbolList& column : made->deck) made->hitMap.push_back(List(std::vector<bool>(column.size())));
        BlackboardUtils::GetOrCreateVariable<Shared<Deck>>(agent, targetBB.Get()).Set(made);
        slot->deck = made;
    }

    // The symbol that a strip shows so many rows below its stop.
    Shared<SymbolInfo> SymbolAt(const Deck& deck, int column, const BaseReelStrip& strip, int stop, int row = 0) const {
        return SlotUtils::GetSymbolOf(slot, column, strip, strip.CalcIndex(deck.stripIndices.at(stop) + row));
    }
    SymbolList ColumnOf(const Deck& deck, int column, const BaseReelStrip& strip, int stop) const {
        SymbolList symbols = SymbolList::Empty();
        for (int row = 0; row < slot->row; ++row) symbols.push_back(SymbolAt(deck, column, strip, stop, row));
        return symbols;
    }
};
DESCRIBE(DeckTask, SlotTask, FIELDS(indices, targetBB))

// One strip a column.
class UpdateDeck : public DeckTask {
    OBJECT(UpdateDeck)

protected:
    virtual ReelStrips& GetStrips() { return *GlobalReelStrips::Instance()->GetReelStrips(); }
    void Fill(Deck& deck) override {
        const ReelStrips& strips = GetStrips();
        for (int column = 0; column < slot->column; ++column)
            deck.deck.push_back(ColumnOf(deck, column, *strips.GetReelStrip(column), column));
    }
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
    void Fill(Deck& deck) override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
        const List<bool> split = masks;
        int strip = 0;
        for (int column = 0; column < slot->column; ++column) {
            if (checkAll || split.at(column)) {
                SymbolList symbols = SymbolList::Empty();
                for (int row = 0; row < slot->row; ++row, ++strip)
                    symbols.push_back(SymbolAt(deck, column, *strips.GetReelStrip(strip), strip));
                deck.deck.push_back(symbols);
            } else {
                deck.deck.push_back(ColumnOf(deck, column, *strips.GetReelStrip(strip), strip));
                ++strip;
            }
        }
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
    void Fill(Deck& deck) override { FillSpots(deck, totalColumn); }

    void FillSpots(Deck& deck, int columns) const {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
        for (int spot = 0; spot < reelCount; ++spot) {
            if (spot < columns) deck.deck.push_back(SymbolList::Empty());
            deck.deck.at(CellOfSpot(spot, columns).column)
                .push_back(SymbolAt(deck, spot, *strips.GetReelStrip(spot), spot));
        }
    }
};
DESCRIBE(UpdateSpotSplitDeck, DeckTask, FIELDS(reelCount, totalColumn, totalRow))

// The same where the server names symbols: each is written to a place of its strip, on which the reel will stop.
class UpdateSpotDeck : public UpdateSpotSplitDeck {
    OBJECT(UpdateSpotDeck)

protected:
    void Fill(Deck& deck) override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
        for (int spot = 0; spot < reelCount; ++spot) {
            const BaseReelStrip& strip = *strips.GetReelStrip(spot);
            const int place = strip.GetRandomIndex();
            SymbolInfo& symbol = *strip.GetSymbol(place);
            symbol.symbol = deck.stripIndices.at(spot);
            symbol.mask = slot->symbolMask.GetMask(symbol.symbol);
            deck.stripIndices.at(spot) = place;
        }
        FillSpots(deck, slot->column);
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
