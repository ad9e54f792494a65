#pragma once

#include "views/View.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

// A card with its name and stars, in the colour of its grade.
class MergeCardGradeCardController : public View {
    OBJECT(MergeCardGradeCardController)

    std::vector<Color> gradeColors;

    // One that isn't known leaves it as it is.
    void UpdateCard(int cardIndex);
};

// What stands at one place of a list.
struct CardPlace {
    int card = -1;  // none: the place is empty
    bool isNew = false;
    bool isMissing = false;  // only its back shows, with its name
    bool isTicked = false;
    bool hasButton = false;  // that acts on this card alone
    int count = 0;           // of copies, if that is told
};

class CardCell : public View {
    OBJECT(CardCell)

    void Show(const CardPlace& place);
};

// Any number of cards, as many in a row as the template of the rows has "Cell"s. The items behind the cards are the
// caller's.
class CardList : public RecyclingList {
    OBJECT(CardList)

    float largest = 1;  // how much fewer cards than a row holds may grow

    using OnPlace = Callback<void(int place)>;

    // Who picks a card presses its cell, and who acts on it the button there. With a footer, the second template stands
    // behind the cards as a row of its own. Where there were others before, the list stays where it is.
    void ShowCards(std::vector<CardPlace> cards, OnPlace onPick = {}, OnPlace onButton = {},
                   Callback<void(SceneObject& row)> drawFooter = {});

private:
    int CountRows() const;
    void Enlarge();
    void DrawRow(SceneObject& row, int index) const;

    std::vector<CardPlace> places;
    OnPlace onPick, onButton;
    Callback<void(SceneObject& row)> drawFooter;
    int across = 0;
};

}
