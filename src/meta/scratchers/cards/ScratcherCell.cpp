#include "meta/scratchers/cards/ScratcherCell.h"

namespace Korvane {

namespace {

constexpr Color HIGH_WIN_COLOR{0, 11 / 255.0f, 150 / 255.0f, 1}, PAPER{1, 0.98f, 0.93f, 1}, LIT{1, 0.82f, 0.25f, 1},
    PALE{0.62f, 0.6f, 0.64f, 1};
constexpr float PRIZE_SHARE = 0.36f;  // of the height, below a symbol

void Place(const Element& part, float from, float to) {
    part.Get<Rectangle>()->SetAnchors({0, from}, {1, to});
    part.Get<Rectangle>()->SetOffsets({3, 2}, {-3, -2});
}

}

void PlaceOnCard(const Element& element, const Rect& place) {
    const auto rectangle = element.Get<Rectangle>();
    rectangle->SetSize(place.Size());
    rectangle->SetAnchoredPosition(place.Center());
}

void ScratcherCell::Fill(const ScratchCard::Cell& cell, const ScratcherCellAssets& assets, Color cover) {
    const bool isBlank = !cell.HasPrize() && cell.sign->text.empty(), isBoth = cell.HasPrize() && cell.HasSymbol();
    Find("Base").SetColor(PAPER);
    SetActive("Base", !isBlank);
    SetActive("Symbol", cell.HasSymbol());
    SetActive("Prize", cell.HasPrize());
    SetText("Symbol", cell.sign->text);
    if (cell.sign->color.a > 0) Find("Symbol").SetColor(cell.sign->color);
    if (cell.prize == 0) SetText("Prize", "–");
    else SetGlobalText("Prize", "COLLECTING_GAME_SIMPLE_STYLE_COIN", cell.prize);
    if (cell.isHighWin) Find("Prize").SetColor(HIGH_WIN_COLOR);
    if (isBoth) {
        Place(Find("Symbol"), PRIZE_SHARE, 1);
        for (const char* const part : {"Prize", "Prize Cover"}) Place(Find(part), 0, PRIZE_SHARE);
        covers.push_back(Find("Prize Cover"));
    }
    SetActive("Prize Cover", isBoth);
    covers.push_back(Find("Cover"));
    for (const Element& each : covers) each.SetColor(cover);
    coverPictures = assets.coverAssets;
}

void ScratcherCell::Open() {
    if (covers.empty()) return;
    const Element cover = covers.back();
    covers.pop_back();
    Scratch(cover);
}

Routine ScratcherCell::Scratch(Element cover) {
    constexpr float STAGE = 0.07f;
    for (const auto& picture : coverPictures) {
        cover.SetSprite(picture);
        co_await Seconds(STAGE);
    }
    cover.SetActive(false);
}

void ScratcherCell::Light(bool isOn) const { Find("Base").SetColor(isOn ? LIT : PAPER); }

void ScratcherCell::Reveal() {
    if (covers.empty() || !sceneObject->IsActiveInScene()) return;
    Find("Base").SetColor(PALE);
    while (!covers.empty()) Open();
}

DESCRIBE(ScratcherCell, View)

}
