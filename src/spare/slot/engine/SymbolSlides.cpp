#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/BaseSymbol.h"
#include "spare/slot/engine/CurveTweener.h"

// What lets symbols slide to their new rows when a reel inserts or removes some. Content binds it to these events of
// the reel, which has put the symbols there already.
namespace RedoDoror {

class SymbolSlide : public CurveTweener {
    OBJECT(SymbolSlide)

protected:
    // All symbols above the row come from that far above their places.
    void Slide(int row, float from) {
        Skip();
        slides.clear();
        Ref(Get<BaseReel>())->Visit([&](const BaseSymbol& symbol) {
            const float end = symbol.reel->CalcSymbolPosition(symbol).y;
            if (symbol.row < row) slides.push_back({&symbol.rectTransform(), end + from, end});
        });
        Start();
    }

    void Show(float way) override {
        for (const auto& [rectangle, start, end] : slides)
            if (rectangle)
                rectangle->SetAnchoredPosition({rectangle->GetAnchoredPosition().x, start * (1 - way) + end * way});
    }

private:
    struct Way {
        Ref<Rectangle> rectangle;
        float start, end;
    };
    std::vector<Way> slides;
};

class InsertSymbolsCurveTweener : public SymbolSlide {
    OBJECT(InsertSymbolsCurveTweener)
    void InsertReel(float height, int row, int count) { Slide(row, -height * static_cast<float>(count)); }
};

class RemoveSymbolsCurveTweener : public SymbolSlide {
    OBJECT(RemoveSymbolsCurveTweener)
    void RemoveReel(float height, int row, int count) { Slide(row + count, height * static_cast<float>(count)); }
};

DESCRIBE(SymbolSlide, CurveTweener)
DESCRIBE(InsertSymbolsCurveTweener, SymbolSlide, OPERATIONS(InsertReel))
DESCRIBE(RemoveSymbolsCurveTweener, SymbolSlide, OPERATIONS(RemoveReel))

}
