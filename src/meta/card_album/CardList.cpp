/*
 * Draws cards in a recycling list with several to a row. ShowCards stores the places and
 * callbacks, and DrawRow later turns a row's index into places and passes each to a CardCell,
 * which has MergeCardGradeCardController draw the card itself. The callbacks get the index of a
 * place, not of a card, so callers must keep their own data in the same order.
 */
#include "meta/card_album/CardList.h"

#include "meta/card_album/CardAlbum.h"

namespace Korvane {

void MergeCardGradeCardController::UpdateCard(int cardIndex) {
    const MergeCardAlbumCardData* const card = MergeCardUtils::GetMergeCardAlbumCardData(cardIndex);
    if (!card) return;
    Find("Image").SetSprite(card->picture);
    SetText("Text Title", card->card_name);
    // Stars outside the range take the nearest colour: with 5 colours, 0 stars use the first and 7
    // stars the last. At least one colour has to be set.
    Find("Frame").SetColor(gradeColors.at(std::clamp<int>(card->card_star, 1, gradeColors.size()) - 1));
    const std::vector<Element> stars = Find("Stars").GetChildren();
    for (int star = 0; star < std::ssize(stars); ++star) stars[star].SetActive(star < card->card_star);
}
DESCRIBE(MergeCardGradeCardController, View, FIELDS(gradeColors))

void CardCell::Show(const CardPlace& place) {
    InitProperty();
    const bool hasCard = MergeCardUtils::GetMergeCardAlbumCardData(place.card);
    SetActive("Card", hasCard);
    if (hasCard) Find("Card").Get<MergeCardGradeCardController>()->UpdateCard(place.card);
    SetActive("Missing", place.isMissing);
    SetActive("Checked", place.isTicked);
    SetActive("New", place.isNew);
    SetActive("Button Add", place.hasButton);
    SetActive("Count", place.count > 0);
    if (place.count > 0) SetGlobalText("Count/Text", "MERGE_CARD_POPUP_MERGE_CARDS_MULTI_TEXT", place.count);
}
DESCRIBE(CardCell, View)

void CardList::ShowCards(std::vector<CardPlace> cards, OnPlace pick, OnPlace button,
                         Callback<void(SceneObject& row)> footer) {
    places = std::move(cards);
    onPick = std::move(pick);
    onButton = std::move(button);
    drawFooter = std::move(footer);
    // Zero means that no cards were shown yet. The cells of a row are counted then, and have to be
    // known before Enlarge and CountRows use them.
    const bool isFirst = across == 0;
    if (isFirst) across = static_cast<int>(templates.at(0)->GetAllBelow<CardCell>(true).size());
    Enlarge();
    // Later calls only reset the row count. The functions given to SetItems read the members
    // through this, so they see the new places.
    if (!isFirst) return ResetItems(CountRows());
    // A row that begins behind the last card is the footer, of kind 1. With 8 cards, 4 across, row
    // 1 begins at 4 and holds cards, while row 2 begins at 8.
    const auto kindOf = [this](int index) -> int { return index * across >= std::ssize(places); };
    SetItems(CountRows(), Bind(this, &CardList::DrawRow), kindOf);
}

int CardList::CountRows() const {
    // Rounds up: 9 cards, 4 across, make (9 + 3) / 4 = 3 rows, and a footer makes 4.
    return static_cast<int>(places.size() + across - 1) / across + static_cast<int>(bool(drawFooter));
}

void CardList::Enlarge() {
    if (largest <= 1) return;
    // Two cards in rows of 4 have room for a scale of 2, which largest may cut to 1.5. A full row
    // stays at 1, and the lower bound of one card avoids a division by zero.
    const float room = static_cast<float>(across) / static_cast<float>(std::max<size_t>(places.size(), 1));
    const float scale = std::clamp(room, 1.0f, largest);
    sceneObject->transform.scale = {scale, scale, 1};
}

void CardList::DrawRow(SceneObject& row, int index) const {
    if (index * across >= std::ssize(places)) return drawFooter(row);
    const std::vector<CardCell*> cells = row.GetAllBelow<CardCell>(true);
    for (int i = 0; i < across; ++i) {
        const int place = index * across + i;
        const bool isThere = place < std::ssize(places);
        const Element cell = Element::Of(cells[i]->sceneObject);
        cell.SetActive(isThere);
        // The last row may be short, and its spare cells have no entry in places to read.
        if (!isThere) continue;
        cells[i]->Show(places[place]);
        cell.SetBool(onPick && places[place].card >= 0 && !places[place].isMissing);
        cell.OnClick([pick = onPick, place] { pick(place); });
        if (places[place].hasButton) cell.Find("Button Add").OnClick([button = onButton, place] { button(place); });
    }
}
DESCRIBE(CardList, RecyclingList, FIELDS(largest))

}
