#pragma once

#include "engine/object/SceneObject.h"
#include "slot/engine/records/Deck.h"
#include "slot/engine/records/Expectation.h"
#include "slot/engine/records/MysterySymbolTable.h"
#include "slot/engine/records/SymbolRefLinkTable.h"

namespace RedoDoror {

// A pay for different symbols that belong together, such as any three bars.
struct MixedLineWinInfo {
    RECORD(MixedLineWinInfo)

    int payIndex = 0;             // the row of the pay table
    List<SymbolAttribute> masks;  // a symbol belongs with all the bits of one of them
};

// All that is known of one slot of the game.
class SlotData : public Component {
    OBJECT(SlotData)

    int column = 0;  // reels
    int row = 0;     // rows of each in the deck
    List<int> visibleCounts = List<int>::Empty();
    SymbolMask symbolMask;
    List<MixedLineWinInfo> mixedLineWinInfos;
    Shared<Deck> deck{Deck()};  // replaced by each spin
    Expectation expectation;
    MysterySymbolTable mysterySymbolTable;
    Ref<SceneObject> slotMachine;
    SymbolRefLinkTable symbolRefLinkTable;

    // The layer above the deck hides nothing, but for the top rows that a column doesn't show.
    void ClearMask() const;
};

}
