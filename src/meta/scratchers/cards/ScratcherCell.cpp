/*
 * Draws one cell of a card and takes off its covers. Fill sets up the symbol, the prize and a
 * stack of covers, and Open scratches the topmost one away, so a cell with both parts opens twice.
 * Reveal strips what is left when the card is over. Scratch takes its cover off the stack before
 * it first waits, which lets openings overlap and lets Reveal loop until none remain.
 */
#include "meta/scratchers/cards/ScratcherCell.h"

#include "engine/ui/graphic/Label.h"

namespace Korvane {

namespace {

constexpr Color HIGH_WIN_COLOR{0, 11 / 255.0f, 150 / 255.0f, 1}, PAPER{1, 0.98f, 0.93f, 1}, LIT{1, 0.82f, 0.25f, 1},
    PALE{0.62f, 0.6f, 0.64f, 1};
constexpr float PRIZE_SHARE = 0.36f;  // of the height, below a symbol

// From and to are shares of the cell's height: a prize has 0 to 0.36 and its symbol 0.36 to 1,
// with a small margin inside.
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

void ScratcherCell::Fill(const ScratchCard::Cell& cell, const ScratcherCellAssets& assets, Color silver) {
    // With no prize, text or picture there is nothing to show, so the paper is hidden as well.
    const bool isBlank = !cell.HasPrize() && cell.sign->text.empty() && !cell.sign->sprite,
               isBoth = cell.HasPrize() && cell.HasSymbol();
    Find("Base").SetColor(PAPER);
    SetActive("Base", !isBlank);
    SetText("Symbol", cell.sign->text);
    SetActive("Symbol/Picture", cell.sign->sprite);
    Find("Symbol/Picture").SetSprite(cell.sign->sprite);
    if (Picture* const highlight = assets.FindHighlight(cell.cover)) Optional("Symbol/Highlight").SetSprite(highlight);
    // A digit is no larger than two beside it.
    const float signSize = std::min(76.0f, (Get<Rectangle>()->GetSize().x - 6) / 1.2f);
    for (const char* const sign : {"Symbol", "Cover/Text"}) Find(sign).Get<Label>()->SetFontSize(signSize);
    if (cell.sign->color.a > 0) Find("Symbol").SetColor(cell.sign->color);
    if (cell.prize == 0) SetText("Prize", "–");
    else SetGlobalText("Prize", "COLLECTING_GAME_SIMPLE_STYLE_COIN", cell.prize);
    if (cell.isHighWin) Find("Prize").SetColor(HIGH_WIN_COLOR);
    if (isBoth) {
        Place(Find("Symbol"), PRIZE_SHARE, 1);
        for (const char* const part : {"Prize", "Prize Cover"}) Place(Find(part), 0, PRIZE_SHARE);
        // Pushed before the main cover, which is therefore scratched first: the symbol shows, then
        // the prize.
        covers.push_back({Find("Prize Cover"), {Find("Prize")}});
    }
    SetActive("Prize Cover", isBoth);
    scratches = assets.scratchAssets;
    covers.push_back({Find("Cover")});
    if (cell.HasSymbol()) covers.back().hidden.push_back(Find("Symbol"));
    if (cell.HasPrize() && !isBoth) covers.back().hidden.push_back(Find("Prize"));
    const ScratcherCoverAsset& cover = assets.GetCover(cell.cover);
    // A cover with a colour of its own replaces the card's silver, for the foils and for the
    // crumbs.
    if (cover.color.a > 0) silver = cover.color;
    for (const Cover& each : covers) each.foil.SetColor(silver);
    color = silver;
    SetActive("Cover/Symbol", cover.sprite);
    Find("Cover/Symbol").SetSprite(cover.sprite);
    // The symbol can be read on the cover itself, so Reveal leaves such a cell as it is. Print
    // does not change this flag.
    isReadable = cover.textColor.a > 0 && cell.HasSymbol();
    SetActive("Cover/Text", isReadable);
    if (!isReadable) return;
    SetText("Cover/Text", cell.sign->text);
    Find("Cover/Text").SetColor(cover.textColor);
}

void ScratcherCell::Print(const std::string& text) {
    constexpr float SIZE = 30;
    SetActive("Cover/Symbol", false);
    SetActive("Cover/Text", true);
    SetText("Cover/Text", text);
    Find("Cover/Text").Get<Label>()->SetFontSize(SIZE);
}

void ScratcherCell::Open() {
    // Opening a cell that has no cover left does nothing.
    if (!covers.empty()) Scratch(true);
}

Routine ScratcherCell::Scratch(bool crumbles) {
    constexpr float STAGE = 0.07f;
    // Copied and popped at once, so another opening during the animation gets the next cover, not
    // this one.
    const auto [foil, hidden] = covers.back();
    covers.pop_back();
    // Shown before the foil wears away, so that it appears through the gaps.
    for (const Element& each : hidden) each.SetActive(true);
    for (size_t stage = 0; stage < scratches.size(); ++stage) {
        foil.SetSprite(scratches[stage]);
        // The foil's own picture and text go at the second stage, 0.07 seconds in, while the foil
        // is still wearing off.
        if (stage == 1)
            for (const Element& print : foil.GetChildren()) print.SetActive(false);
        if (crumbles && crumbs) Crumble();
        co_await Seconds(STAGE);
    }
    foil.SetActive(false);
}

void ScratcherCell::Crumble() const {
    constexpr int COUNT = 4;
    // The particles are shared by the cells of a card, so place, size and colour are set again
    // before each burst.
    crumbs->sceneObject->SetWorldPosition(sceneObject->WorldPosition());
    crumbs->shapeSize = Get<Rectangle>()->GetSize() * 0.7f;
    crumbs->color = color;
    crumbs->Emit(COUNT);
}

void ScratcherCell::Light(bool isOn) const {
    Find("Base").SetColor(isOn ? LIT : PAPER);
    // Played from its beginning, so a cell that is lit again repeats the whole animation.
    if (isOn) GetAnimator()->PlayFrom("Hit", 0, 0);
}

void ScratcherCell::Reveal() {
    if (covers.empty() || !sceneObject->IsActiveInScene() || isReadable) return;
    // Pale paper sets these cells apart from those that the plan opened, and they lose their
    // covers without crumbs.
    Find("Base").SetColor(PALE);
    while (!covers.empty()) Scratch(false);
}

DESCRIBE(ScratcherCell, View)

}
