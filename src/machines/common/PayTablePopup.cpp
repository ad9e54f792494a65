/*
 * Builds a paged table of pays, rules and lines from the blackboard and the symbol table, and
 * opens it on request. SetUp fills the pages by cloning templates, then lays them out by how many
 * entries each has got, and at last shows the first page that isn't empty. The children of a page
 * thus serve as its count: Arrange, Turn, the arrows and the numbers of the lines all go by them.
 * PayTableOpener clones the popup into the area of the popup manager and holds on to it, so that
 * it can close it again.
 */
#include "app/popup/MetaPopupUtils.h"
#include "blackboard/BlackboardTree.h"
#include "core/events/ChannelBehaviour.h"
#include "engine/base/Saturating.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/layout/LayoutGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/symbols/SymbolTable.h"
#include "views/PopupView.h"

namespace Korvane {

namespace {

using ZaruDovido::Slot::MachineText, ZaruDovido::Slot::SymbolKind, ZaruDovido::Slot::SymbolTable;

// What the open machine pays at the bet that is set, its rules and its lines, all read from the game itself.
class PayTablePopup : public PopupView {
    OBJECT(PayTablePopup)

    Ref<SceneObject> payEntry, ruleEntry, lineEntry;  // templates
    // The order counts, as the code below uses fixed numbers: 0 takes the pays, 1 the rules and 2
    // the lines.
    std::vector<Ref<SceneObject>> pages;              // for the entries of those three

    void SetUp() override {
        SetText("Text Bet", MachineText("PAY_TABLE_BET", {Read<int64_t>("./totalBetCredit")}));
        const auto& symbols = SymbolTable::Current().symbols;
        // A symbol can have an entry on both pages, on one, or on none, if it neither pays nor has
        // a rule.
        for (size_t i = 0; i < symbols.size(); ++i) {
            if (const std::string pays = PaysOf(i); !pays.empty()) AddEntry(*payEntry, 0, symbols[i], pays);
            if (!symbols[i].rule.empty()) AddEntry(*ruleEntry, 1, symbols[i], MachineText(symbols[i].rule));
        }
        const auto lines = Read<BlackboardList>("./game/payLines/0/value");
        for (Blackboard* const line : lines) AddLine(line->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY));
        howToWin = lines.empty() ? MachineText("WAYS_RULE") : MachineText("LINES_RULE", {std::ssize(lines)});
        // This has to follow the last entry, since the layout depends on how many there are.
        Arrange();
        // With fewer than two pages to show there is nowhere to turn to.
        if (std::ranges::count_if(pages, [](const auto& page) { return !page->GetChildren().empty(); }) < 2)
            for (const char* const arrow : {"Button Back", "Button Next"}) SetActive(arrow, false);
        // One page back, written as a step forward because the index is unsigned: of 3 pages, 0 +
        // 2 gives 2, and 2 + 2 gives 1.
        OnClick("Button Back", [this] { Turn(pages.size() - 1); });
        OnClick("Button Next", [this] { Turn(1); });
        // Starting from the last page, the step of 1 wraps round to page 0, or goes on to the next
        // one that has entries.
        shownPage = pages.size() - 1;
        Turn(1);
        FitToWidth();
    }

private:
    // Entry 0 of the list is for one symbol, entry 1 for two. The longest row comes first and
    // counts that pay nothing are left out: {0, 0, 5, 20} at 10 for a line gives 4 for 200, then 3
    // for 50. The text stays empty if nothing pays, and SetUp then adds no entry.
    std::string PaysOf(size_t symbol) const {
        const auto pays = Read<List<int64_t>>(fmt::format("./game/paytables/0/value/{}/value", symbol));
        int64_t betOfLine = Saturating::Share(Read<int64_t>("./betCredit"), 1, Read<int64_t>("./game/baseWager"));
        if (SymbolMask::HasAttribute(SymbolTable::Current().symbols[symbol].mask, SymbolAttribute::Wild))
            betOfLine *= BlackboardUtils::FindVariable<int64_t>("./game/wildFactor").Or(1);
        std::string text;
        for (int count = static_cast<int>(pays.size()); count > 0; --count)
            if (pays[count - 1] > 0)
                text += (text.empty() ? "" : "\n") + MachineText("PAYS", {count, pays[count - 1] * betOfLine});
        return text;
    }

    // A screen that stands is narrower than the table, from whose corner the button to close it sticks out.
    void FitToWidth() const {
        constexpr float OUTSIDE = 60;
        const auto widthOf = [](const SceneObject& object) { return Ref(object.Get<Rectangle>())->GetSize().x; };
        const float needed = widthOf(*sceneObject->Find("Anchor")) + OUTSIDE;
        // A table of 740 needs 800, so a screen of 600 shows it at 0.75. The limit of 1 keeps it
        // from growing on a wide screen.
        const float scale = std::min(1.0f, widthOf(*sceneObject) / needed);
        sceneObject->transform.scale = {scale, scale, 1};
    }

    // The fewer, the larger.
    void Arrange() const {
        const auto count = [this](int page) { return pages.at(page)->GetChildren().size(); };
        const auto lay = [this](int page, int columns, Vector2 cell, float scale) {
            GridLayout& grid = *Ref(pages[page]->Get<GridLayout>());
            grid.count = columns;
            grid.cellSize = cell;
            pages[page]->transform.scale = {scale, scale, 1};
        };
        const size_t pays = count(0), rules = count(1);
        if (pays <= 6) lay(0, 3, {236, 130}, 1.35f);
        else if (pays <= 9) lay(0, 3, {318, 130}, 1);
        else lay(0, 4, {236, 130}, 1);
        if (rules <= 2) lay(1, 1, {600, 144}, 1.4f);
        else if (rules == 3) lay(1, 1, {800, 124}, 1.14f);
        else lay(1, 2, {426, 404.0f / static_cast<float>((rules + 1) / 2) - 10}, 1.14f);
        const bool hasFewLines = count(2) <= 6;
        lay(2, hasFewLines ? 3 : 5, {180, 84}, hasFewLines ? 1.5f : 1);
    }

    void AddEntry(const SceneObject& original, int page, const SymbolKind& kind, const std::string& text) const {
        const Element entry = Element::Of(&Clone(original, pages.at(page)));
        entry.Find("Icon").SetSprite(kind.sprites.at(0));
        entry.Find("Text").SetText(text);
        entry.Find("Text Caption").SetText(kind.caption.empty() ? "" : MachineText(kind.caption));
    }

    // The entry has its number, and one cell of which a grid is made.
    void AddLine(const List<int>& rows) const {
        SceneObject& entry = Clone(*lineEntry, pages.at(2));
        // The clone is among the children already, so the first line gets the number 1.
        Element::Of(&entry).Find("Text").SetText(std::to_string(pages[2]->GetChildren().size()));
        SceneObject& cells = *Ref(entry.Find("Cells"));
        const SceneObject& cell = *Ref(cells.Find("Cell"));
        const int height = ContentCustomData::GetSlotData(0)->row;
        const Vector2 share{1.0f / std::ssize(rows), 1.0f / height};
        for (int column = 0; column < std::ssize(rows); ++column)
            for (int row = 0; row < height; ++row) {
                SceneObject& made = Clone(cell, &cells);
                // Anchors count from the bottom, but rows from the top. In a height of 3, row 0
                // begins at 2/3 and row 2 at 0.
                const Vector2 corner = share * Vector2(column, height - 1 - row);
                made.Get<Rectangle>()->SetAnchors(corner, corner + share);
                // The one cell of each column that the line runs through is opaque, and the others
                // stay faint to show the grid.
                made.Get<Image>()->color.a = row == rows[column] ? 1 : 0.15f;
                made.SetActive(true);
            }
    }

    // Past the pages that are empty.
    void Turn(size_t by) {
        // It moves at least once, and then repeats the same step, so that going back also passes
        // empty pages backwards.
        do shownPage = (shownPage + by) % pages.size();
        while (pages[shownPage]->GetChildren().empty());
        for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == shownPage);
        SetText("Text Page", MachineText(fmt::format("PAY_TABLE_PAGE_{}", shownPage)));
        SetText("Text How", shownPage == 1 ? "" : howToWin);
    }

    size_t shownPage = 0;
    std::string howToWin;
};
DESCRIBE(PayTablePopup, PopupView, FIELDS(payEntry, ruleEntry, lineEntry, pages))

// Opens it when the bar asks for it.
class PayTableOpener : public ChannelBehaviour {
    OBJECT(PayTableOpener)

    Ref<SceneObject> original;

    PayTableOpener() : ChannelBehaviour("OnContentUIEvent", {{"OpenPaytable", [this](const EventData&) { Open(); }}}) {}

    // The popup hangs below the popup manager and not below this object, so it has to be closed
    // explicitly.
    void OnDestroy() override {
        if (popup) MetaPopupUtils::ClosePopup(popup);
    }

private:
    void Open() {
        // While one is held, another request opens no second one.
        if (popup) return;
        popup = &Clone(*original, MetaPopupUtils::PopupManagerAreaTransform());
        MetaPopupUtils::OpenPopup(popup.Get());
    }

    Ref<SceneObject> popup;
};
DESCRIBE(PayTableOpener, ChannelBehaviour, FIELDS(original))

}

}
