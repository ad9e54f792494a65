#include <fmt/core.h>

#include "meta/scratchers/cards/ScratcherCellAssets.h"
#include "views/PopupView.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// All symbols and covers that scratch cards can have, for who draws them.
class DevScratcherController : public PopupView {
    OBJECT(DevScratcherController)

    Ref<ScratcherCellAssets> assets;

    void TabScratcher() { ShowItems(false, assets->symbolAssets.size()); }
    void TabCover() { ShowItems(true, assets->customCoverAssets.size()); }

protected:
    void SetUp() override {
        SetText("Title Area/Text", "SCRATCH CARDS");
        OnClick("Tabs/Tab Symbols", &DevScratcherController::TabScratcher);
        OnClick("Tabs/Tab Covers", &DevScratcherController::TabCover);
        TabScratcher();
    }

private:
    static constexpr int COLUMNS = 6;

    void ShowItems(bool covers, size_t items) {
        showsCovers = covers;
        count = static_cast<int>(items);
        Find("List").Get<RecyclingList>()->SetItems((items + COLUMNS - 1) / COLUMNS,
                                                    Bind(this, &DevScratcherController::Draw));
    }
    void Draw(SceneObject& row, int index) {
        for (int column = 0; column < COLUMNS; ++column) {
            const Element cell = Element::Of(&row).Find(fmt::format("Cell {}", column));
            const int id = index * COLUMNS + column;
            cell.SetActive(id < count);
            if (id < count) Refresh(cell, id);
        }
    }
    void Refresh(const Element& cell, int id) const {
        cell.Find("Symbol").SetActive(!showsCovers);
        cell.Find("Cover").SetActive(showsCovers);
        cell.Find("Name").SetText(fmt::format("{}_{}", showsCovers ? "COVER" : "SYMBOL", id));
        if (showsCovers) return ShowCover(cell.Find("Cover"), assets->customCoverAssets[id]);
        const ScratcherSymbolAsset& symbol = assets->symbolAssets[id];
        cell.Find("Symbol").SetText(symbol.text);
        cell.Find("Symbol").SetColor(symbol.color.a > 0 ? symbol.color : Color(0.16f, 0.07f, 0.25f, 1));
    }

    // One without a colour has that of its card, and one with a colour for texts is read through.
    static void ShowCover(const Element& shown, const ScratcherCoverAsset& cover) {
        shown.SetColor(cover.color.a > 0 ? cover.color : Color(0.72f, 0.74f, 0.8f, 1));
        shown.Find("Symbol").SetActive(cover.sprite);
        shown.Find("Symbol").SetSprite(cover.sprite);
        shown.Find("Text").SetActive(cover.textColor.a > 0);
        shown.Find("Text").SetColor(cover.textColor);
    }

    bool showsCovers = false;
    int count = 0;
};
DESCRIBE(DevScratcherController, PopupView, FIELDS(assets), OPERATIONS(TabScratcher, TabCover))

}
