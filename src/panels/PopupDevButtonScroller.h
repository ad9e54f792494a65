#pragma once

#include "views/PopupView.h"

namespace Korvane {

// A list of buttons, or of lines to read, in which developers can search.
class PopupDevButtonScroller : public PopupView {
    OBJECT(PopupDevButtonScroller)

    struct Cell {
        std::string text;
        Callback<void()> onClick = {};
        bool isLast = true;  // the list closes with it
    };
    static void Open(const std::string& title, std::vector<Cell> cells);

    void UpdateLists(const std::string& searchText);

protected:
    void SetUp() override;

private:
    void Draw(SceneObject& row, int index);

    std::string title;
    std::vector<Cell> cells;
    std::vector<const Cell*> found;
};

}
