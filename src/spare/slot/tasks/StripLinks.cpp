#include <fmt/format.h>

#include "graph/tasks/InstantTask.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/tasks/SlotTask.h"

// Tasks that make large symbols of those on the strips. The lowest cell of one is its pivot.
namespace Korvane::Tasks::Actions::Contents {

namespace {

// Makes a tall symbol of each stack, which begins where a strip has the symbol.
class LinkReelStripsStack : public SlotTask {
    OBJECT(LinkReelStripsStack)

    Parameter<int> symbolIndex, linkCount, reelStripsIndex;
    bool checkAll = false;
    List<bool> masks;  // the reels that it is for, unless for all

    std::string info() const override {
        return fmt::format("Link {0} Stacked Symbols in ReelStrips[{1}], Index {2}", linkCount.Get(),
                           reelStripsIndex.Get(), symbolIndex.Get());
    }

protected:
    virtual Shared<SymbolLink> MakeLink(const SymbolLink& before, int rowCount, int rowOffset) {
        return Shared(SymbolLink{before.columnCount, before.columnOffset, rowCount, rowOffset});
    }

    void Update() override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips(reelStripsIndex);
        for (int reel = 0; reel < strips.reelCount(); ++reel)
            if (!IsIgnoreColumn(reel)) LinkStacks(strips.GetReelStrip(reel)->strip);
    }

private:
    bool IsIgnoreColumn(int reel) const { return !checkAll && !masks.at(reel); }
    void LinkStacks(const SymbolList& strip) {
        int above = 0;  // the rows of the current stack that are still to come
        for (const auto& symbol : strip) {
            if (above == 0 && symbol->symbol == symbolIndex) above = linkCount;
            if (above > 0) symbol->link = MakeLink(*symbol->link, linkCount, --above);
        }
    }
};
DESCRIBE(LinkReelStripsStack, SlotTask, FIELDS(symbolIndex, linkCount, reelStripsIndex, checkAll, masks))

// The stacks share links of the slot, so that a change of those resizes them all.
class RefLinkReelStripsStack : public LinkReelStripsStack {
    OBJECT(RefLinkReelStripsStack)

    Parameter<int> linkTableIndex;

    std::string info() const override { return "Reference " + LinkReelStripsStack::info(); }

protected:
    Shared<SymbolLink> MakeLink(const SymbolLink&, int, int rowOffset) override {
        return slot->symbolRefLinkTable.GetSymbolRefLink(linkTableIndex, rowOffset);
    }
    void Update() override {
        slot->symbolRefLinkTable.InsertSymbolRefLink(linkTableIndex, linkCount);
        LinkReelStripsStack::Update();
    }
};
DESCRIBE(RefLinkReelStripsStack, LinkReelStripsStack, FIELDS(linkTableIndex))

// For strips that have nothing but symbols of several columns and rows, one after the other from their beginning.
class LinkReelStripsSuperStack : public InstantTask {
    OBJECT(LinkReelStripsSuperStack)

    Parameter<int> linkRowCount;
    Parameter<int> beginColumn, endColumn;  // the end isn't included
    Parameter<int> reelStripsIndex;

    std::string info() const override {
        return fmt::format("Link Every SuperStack Symbol in ReelStrips[{0}] ({1}, {2})", reelStripsIndex.Get(),
                           linkRowCount.Get(), endColumn - beginColumn);
    }

protected:
    void Perform() override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips(reelStripsIndex);
        const int begin = beginColumn, end = endColumn, rows = std::max(linkRowCount.Get(), 1);
        for (int column = begin; column < end; ++column) {
            int row = 0;
            for (const auto& symbol : strips.GetReelStrip(column)->strip)
                symbol->link = Shared(SymbolLink{end - begin, begin - column, rows, rows - 1 - row++ % rows});
        }
    }
};
DESCRIBE(LinkReelStripsSuperStack, InstantTask, FIELDS(linkRowCount, beginColumn, endColumn, reelStripsIndex))

}

}
