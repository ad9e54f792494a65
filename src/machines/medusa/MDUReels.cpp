#include "machines/medusa/MDUBoard.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/reels/strips/BaseReelStrip.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

// Has the reels stop on the server's symbols in place of those of their strips, with each scatter whole.
class MDUReplaceReelStrip : public MachineFeature {
    OBJECT(MDUReplaceReelStrip)

    Routine OnResult() override {
        const auto rows = SpinValue<BlackboardList>("baseFinalOutputList");
        if (rows.empty()) co_return;
        const auto stops = SpinValue<List<int>>("result/reelOutputList");
        for (int column = 0; column < COLUMNS; ++column) {
            std::vector<int> shown;
            for (int row = 0; row < BASE_ROWS; ++row) shown.push_back(InnerList(rows.at(row)).at(column));
            BaseReelStrip& strip = *flow().reels().machine().GetReel(column).strip();
            strip.ReplaceRange(strip.CalcIndex(stops.at(column) - MARGIN), Link(WithMargins(shown)));
        }
        co_return;
    }

private:
    static constexpr int MARGIN = SCATTER_ROWS - 1, FILLER = 9;

    // They hold the rest of a scatter that is cut off, and keep those of the strip out of sight.
    static std::vector<int> WithMargins(std::vector<int> symbols) {
        const auto missing = SCATTER_ROWS - std::ranges::count(symbols, SCATTER);
        const bool isCutAbove = symbols.front() == SCATTER, isCutBelow = symbols.back() == SCATTER;
        for (int i = 0; i < MARGIN; ++i) {
            symbols.insert(symbols.begin(), isCutAbove && i < missing ? SCATTER : FILLER);
            symbols.push_back(isCutBelow && i < missing ? SCATTER : FILLER);
        }
        return symbols;
    }

    SymbolList Link(const std::vector<int>& symbols) const {
        SymbolList linked = SymbolList::Empty();
        int scatterCells = 0;
        for (const int symbol : symbols) {
            linked.push_back(flow().reels().MakeSymbol(symbol));
            if (symbol == SCATTER)
                *linked.back()->link = {.rowCount = SCATTER_ROWS, .rowOffset = MARGIN - scatterCells++ % SCATTER_ROWS};
        }
        return linked;
    }
};
DESCRIBE(MDUReplaceReelStrip, MachineFeature)

// Keeps the reels in the middle of its height, however many rows they have.
class MDUReelLayoutGroup : public ReelLayoutGroup {
    OBJECT(MDUReelLayoutGroup)

    void SetLayout() override {
        ReelLayoutGroup::SetLayout();
        for (const BaseReel* const reel : sceneObject->GetAllBelow<BaseReel>()) {
            Rectangle& rectangle = *reel->rectTransform;
            const Vector3 place = rectangle.GetAnchoredPosition3D();
            rectangle.SetAnchors({rectangle.GetAnchorMin().x, 0.5f}, {rectangle.GetAnchorMax().x, 0.5f});
            rectangle.SetAnchoredPosition3D({place.x, 0, place.z});
        }
    }
};
DESCRIBE(MDUReelLayoutGroup, ReelLayoutGroup)

}

}
