/*
 * Fills two tables of the slot, mysterySymbolTable and symbolRefLinkTable. For each, a Create task
 * initializes the table and Update tasks then change its entries, so the Create task has to come
 * first. The mystery tasks read dictionaries from the blackboard by path and leave the table as it
 * is if nothing is found there. UpdateSymbolRefLink works on links that strips may share, which is
 * how one write resizes many stacks.
 */
#include "blackboard/BlackboardTree.h"
#include "slot/tasks/SlotTask.h"

// Tasks that write the tables by which the same strips show other symbols from spin to spin: what their mysteries turn
// into, and how tall their stacks are.
namespace Korvane::Tasks::Actions::Contents {

using namespace BlackboardUtils;

namespace {

class CreateMysterySymbolTable : public SlotTask {
    OBJECT(CreateMysterySymbolTable)

    Parameter<int> reelCount = 1;
    Parameter<bool> useSingleMysteryTable = true;

protected:
    void Update() override { slot->mysterySymbolTable.Initialize(reelCount, slot->symbolMask, useSingleMysteryTable); }
};
DESCRIBE(CreateMysterySymbolTable, SlotTask, FIELDS(reelCount, useSingleMysteryTable))

// Takes over what the server has picked: by mystery, the symbol that it shows. A result may be without mysteries.
class UpdateMysterySymbolTable : public SlotTask {
    OBJECT(UpdateMysterySymbolTable)

    Parameter<int> reelCount = 1;
    Parameter<std::string> mysterySymbolPath = std::string("./spin/response/result/mysterySymbols");

protected:
    void Update() override {
        const auto symbols = FindVariable<Dictionary<int, int>>(agent, mysterySymbolPath.Get()).Or({});
        // Each reel gets the same pairs: with {11: 3} and a reelCount of 5, mystery 11 shows
        // symbol 3 on reels 0 to 4.
        for (int reel = 0; reel < reelCount; ++reel) SetSymbols(reel, symbols);
    }
    void SetSymbols(int reel, const Dictionary<int, int>& symbols) const {
        for (const auto& [mystery, symbol] : symbols)
            slot->mysterySymbolTable.SetSymbol(reel, mystery, symbol, slot->symbolMask);
    }
};
DESCRIBE(UpdateMysterySymbolTable, SlotTask, FIELDS(reelCount, mysterySymbolPath))

// The same where each reel has its own.
class UpdateMysterySymbolTableAtReel : public UpdateMysterySymbolTable {
    OBJECT(UpdateMysterySymbolTableAtReel)

protected:
    void Update() override {
        const auto reels = FindVariable<BlackboardList>(agent, mysterySymbolPath.Get()).Or({});
        // Without a list there is nothing to index below. If there is one, it needs an entry for
        // each reel up to reelCount, in the order of the reels.
        if (reels.IsNone()) return;
        for (int reel = 0; reel < reelCount; ++reel)
            SetSymbols(reel, reels.at(reel)->GetValue<Dictionary<int, int>>(LIST_WRAPPER_KEY));
    }
};
DESCRIBE(UpdateMysterySymbolTableAtReel, UpdateMysterySymbolTable)

class UpdateMysterySymbolMultipliers : public SlotTask {
    OBJECT(UpdateMysterySymbolMultipliers)

    Parameter<std::string> mysterySymbolMultiplierPath = std::string("./spin/response/result/mysterySymbols");

protected:
    void Update() override {
        const auto multipliers = FindVariable<Dictionary<int, int>>(agent, mysterySymbolMultiplierPath.Get()).Or({});
        // Multipliers are written for reel 0 alone, with no loop over the reels as for the
        // symbols.
        for (const auto& [mystery, multiplier] : multipliers)
            slot->mysterySymbolTable.SetSymbolMultiplier(0, mystery, multiplier);
    }
};
DESCRIBE(UpdateMysterySymbolMultipliers, SlotTask, FIELDS(mysterySymbolMultiplierPath))

class CreateSymbolRefLinkTable : public SlotTask {
    OBJECT(CreateSymbolRefLinkTable)

    Parameter<int> linkTableCount;

protected:
    void Update() override { slot->symbolRefLinkTable.Initialize(linkTableCount); }
};
DESCRIBE(CreateSymbolRefLinkTable, SlotTask, FIELDS(linkTableCount))

// Cuts a stack into several of that height.
class UpdateSymbolRefLink : public SlotTask {
    OBJECT(UpdateSymbolRefLink)

    Parameter<int> linkTableIndex, linkCount;

    std::string info() const override { return "Change Reference SymbolLink"; }

protected:
    void Update() override {
        const int rows = linkCount;
        // Checked before the loop, so that a bad count leaves the links untouched and the
        // remainder below never divides by zero.
        if (rows < 1) throw std::invalid_argument("a stack needs at least one row");
        int place = 0;
        // The links are changed in place because the strips hold these same objects; new ones
        // would not reach them. Six links with linkCount 3 get the offsets 0, 1, 2, 0, 1, 2, where
        // each 0 is the lowest cell of a stack. A count that doesn't divide the links leaves the
        // last stack short.
        for (const auto& link : slot->symbolRefLinkTable.linkTable.at(linkTableIndex)) {
            link->rowCount = rows;
            link->rowOffset = place++ % rows;
        }
    }
};
DESCRIBE(UpdateSymbolRefLink, SlotTask, FIELDS(linkTableIndex, linkCount))

}

}
