/*
 * Shows a titled list of cells and narrows it as the developer types. Open hands title and cells
 * to the popup before it is opened, because SetUp draws from them.
 */
#include "panels/PopupDevButtonScroller.h"

#include "engine/text/Utf8.h"
#include "panels/TestSuite.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

void PopupDevButtonScroller::Open(const std::string& title, std::vector<Cell> cells) {
    SceneObject* const popup = MetaPopupUtils::LoadPopup({TEST_SUITE, "Popup Dev Button Scroller Scene"});
    if (!popup) return;
    auto& list = *Ref(popup->Get<PopupDevButtonScroller>());
    list.title = title;
    list.cells = std::move(cells);
    MetaPopupUtils::OpenPopup(popup);
}

void PopupDevButtonScroller::SetUp() {
    SetText("Title Area/Text", title);
    Find("Dev Input").OnChange(Act<std::string>(&PopupDevButtonScroller::UpdateLists));
    UpdateLists("");
}

void PopupDevButtonScroller::UpdateLists(const std::string& searchText) {
    found.clear();
    // Both sides are put in capitals, so "stop" finds "Stop". An empty search matches every cell.
    // The entries of found point into cells, which therefore must not change while the list is
    // shown.
    for (const Cell& cell : cells)
        if (ToUpper(cell.text).find(ToUpper(searchText)) != std::string::npos) found.push_back(&cell);
    Find("List").Get<RecyclingList>()->SetItems(found.size(), Bind(this, &PopupDevButtonScroller::Draw));
}

void PopupDevButtonScroller::Draw(SceneObject& row, int index) {
    // A copy, so that the click doesn't depend on found, which the next search refills.
    const Cell cell = *found[index];
    const Element button = Element::Of(&row);
    button.Find("Text").SetText(cell.text);
    button.OnClick(Act<>([this, cell] {
        // A cell without an action is a line to read: a click on it leaves the list open.
        if (!cell.onClick) return;
        if (cell.isLast) Close();
        cell.onClick();
    }));
}

DESCRIBE(PopupDevButtonScroller, PopupView, OPERATIONS(UpdateLists))

}
