/*
 * Lays out reels of unequal row counts so that each column fills the same height. SetLayout lets
 * the base class place them first, then counts the rows of each column and has Fit correct the
 * height, the vertical place and the cells of each reel.
 */
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/machine/symbols/SymbolFit.h"

namespace ZaruDovido::Slot::FOZ {  // storm

namespace {

// Lets each column fill the window: the fewer rows it has, the higher they are.
class FOZReelLayout : public ReelLayoutGroup {
    OBJECT(FOZReelLayout)

    void SetLayout() override {
        ReelLayoutGroup::SetLayout();
        const std::vector<BaseReel*> reels = sceneObject->GetAllBelow<BaseReel>();
        std::map<int, int> rows;
        int floor = 0;
        for (const BaseReel* const reel : reels) {
            rows[reel->beginColumn] += reel->RowCount();
            floor = std::max(floor, reel->endRow);
        }
        // Each row carries one spacing, so one more is added for the last. With a height of 590
        // and a spacing of 10, three rows get 200 each, and a reel of all three is 600 - 10 = 590
        // high.
        const float height = rectTransform().GetSize().y + spacing.y;
        for (BaseReel* const reel : reels)
            Fit(*reel, height / static_cast<float>(rows[reel->beginColumn]), floor - reel->endRow);
    }

private:
    void Fit(BaseReel& reel, float rowHeight, int rowsBelow) const {
        Rectangle& rectangle = *reel.rectTransform;
        const float height = rowHeight * static_cast<float>(reel.RowCount()) - spacing.y;
        const Vector3 place = rectangle.GetAnchoredPosition3D();
        rectangle.SetAnchors({rectangle.GetAnchorMin().x, 0}, {rectangle.GetAnchorMax().x, 0});
        rectangle.SetSize({rectangle.GetSize().x, height});
        // Measured from the lower edge, where the anchors now are: with rows of 200 and a spacing
        // of 10, one row above two others has its middle at 400 + 95 = 495.
        rectangle.SetAnchoredPosition3D({place.x, rowHeight * static_cast<float>(rowsBelow) + height / 2, place.z});
        // Symbols are fitted anew just when the cell has changed, which spares the work when a
        // layout repeats.
        if (const Vector2 cell{cellSize.x, rowHeight - spacing.y}; reel.overridenCellSize != cell) {
            reel.overridenCellSize = cell;
            reel.CalcLayoutOffset();
            reel.UpdateSymbolsTransform();
            for (const Symbol* const symbol : reel.sceneObject->GetAllBelow<Symbol>(true)) FitSymbol(*symbol);
        }
        reel.OnChangedRect();
    }
};
DESCRIBE(FOZReelLayout, ReelLayoutGroup)

}

}
