/*
 * Builds the symbols that a slot shows for given stops and replaces its deck with them. Both ways
 * collect symbols column by column through SymbolBelow and finish in SetDeck; they differ in which
 * reel serves which cell. The slot must already have a deck, as the new one takes over a clone of
 * its mask.
 */
#include "slot/engine/reels/strips/FillDeck.h"

#include "slot/engine/records/SlotUtils.h"

namespace RedoDoror {

namespace {

const Shared<Deck>& SetDeck(SlotData& slot, const List<int>& stops, const List<SymbolList>& columns) {
    Deck made{.stripIndices = stops,
              .deck = columns,
              .mask = CloneList2(slot.deck->mask),
              .hitMap = List<List<bool>>::Empty()};
    // One flag for each symbol, all false, so no hit of the former deck remains.
    for (const SymbolList& column : columns) made.hitMap.push_back(List(std::vector<bool>(column.size())));
    return slot.deck = Shared(std::move(made));
}

// The symbol that a strip shows so many rows below its stop.
Shared<SymbolInfo> SymbolBelow(const SlotData& slot, int column, const BaseReelStrip& strip, int stop, int rows = 0) {
    // Wrapping lets a column run over the end of the strip: stop 9 and 2 rows on 10 symbols lead
    // to place 1.
    return SlotUtils::GetSymbolOf(&slot, column, strip, strip.CalcIndex(stop + rows));
}

}

const Shared<Deck>& FillDeck(SlotData& slot, const ReelStrips& strips, const List<int>& stops,
                             const std::function<bool(int column)>& isSplit) {
    List<SymbolList> columns = List<SymbolList>::Empty();
    // Reels are counted apart from columns. With 3 rows and only column 1 split, column 0 has reel
    // 0, column 1 has reels 1 to 3 and column 2 has reel 4.
    for (int column = 0, reel = 0; column < slot.column; ++column) {
        SymbolList symbols = SymbolList::Empty();
        const bool hasReels = isSplit && isSplit(column);
        for (int row = 0; row < slot.row; ++row) {
            // A split cell shows its own reel right at the stop, so its row isn't added.
            symbols.push_back(
                SymbolBelow(slot, column, *strips.GetReelStrip(reel), stops.at(reel), hasReels ? 0 : row));
            reel += hasReels;
        }
        reel += !hasReels;
        columns.push_back(symbols);
    }
    return SetDeck(slot, stops, columns);
}

const Shared<Deck>& FillSpotDeck(SlotData& slot, const ReelStrips& strips, const List<int>& stops, int reelCount,
                                 int columns) {
    List<SymbolList> filled = List<SymbolList>::Empty();
    for (int spot = 0; spot < reelCount; ++spot) {
        // The spots of the first row open the lists of their columns, which later rows then find
        // with at().
        if (spot < columns) filled.push_back(SymbolList::Empty());
        filled.at(CellOfSpot(spot, columns).column)
            .push_back(SymbolBelow(slot, spot, *strips.GetReelStrip(spot), stops.at(spot)));
    }
    return SetDeck(slot, stops, filled);
}

}
