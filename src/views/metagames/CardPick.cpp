/*
 * Runs the popup of a pick from opening to collecting. ShowCardPick hands the pick over and waits
 * for the popup's answer. Inside, Pick turns the chosen card, then the others, and then allows
 * collecting. Taps, the back button and GoOnAlone's patience share Pick and Collect, so these
 * carry the guards: picked leaves -1 once, and isCollectable is set at the end of Pick.
 */
#include "views/metagames/CardPick.h"

#include "app/objects/MetaObjectUtils.h"
#include "slot/engine/sound/GSManager.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/NumberUtils.h"
#include "views/PopupView.h"
#include "views/effects/MetaIncreaseNumber.h"

namespace Korvane {

class CardPickPopup : public PopupView {
    OBJECT(CardPickPopup)

    static constexpr int CARD_COUNT = 3;

    CardPick pick;

protected:
    void SetUp() override {
        // With no such prize it closes at once, so that GetWon can index without a check.
        if (pick.won < 0 || pick.won >= std::ssize(pick.prizes)) return Close();
        for (int card = 0; card < CARD_COUNT; ++card) {
            GetCard(card).OnClick(Act<>([this, card] { Pick(card); }));
            GetCard(card).Find("Back/Text Grade").SetText(pick.grade);
        }
        OnClick("Button Collect", &CardPickPopup::Collect);
        SoundOpening();
        if (pick.patience > 0) GoOnAlone();
    }
    void OnBack() override {
        // Before a pick the back button takes the first card; while cards are turning it does
        // nothing.
        if (picked < 0) Pick(0);
        else if (isCollectable) Collect();
    }

private:
    Element GetCard(int card) const { return Find(fmt::format("Cards/Card {}", card + 1)); }
    const CardPick::Prize& GetWon() const { return pick.prizes[pick.won]; }

    Routine SoundOpening() {
        GSManager::Play(pick.openSound);
        co_await Seconds(0.7f);
        GSManager::Play(pick.dealtSound);
    }

    Routine GoOnAlone() {
        co_await Seconds(pick.patience);
        const bool isAlone = picked < 0;
        if (isAlone) Pick(0);
        while (!isCollectable) co_await NextFrame();
        // A player who picked by himself gets the whole patience again to look at the prizes;
        // otherwise half a second has to do.
        co_await Seconds(isAlone ? 0.5f : pick.patience);
        Collect();
    }

    Routine Pick(int card) {
        if (picked >= 0) co_return;
        // Set before the first wait, so that a second tap or GoOnAlone finds the pick taken.
        picked = card;
        SetActive("Text Hint", false);
        GSManager::Play(pick.pickSound);
        co_await Turn(card, GetWon());
        GetCard(card).Find("Light").SetActive(true);
        GSManager::Play(pick.prizeSound);
        // Runs beside the wait below, which lasts as long as the number's 0.7 seconds. A factor of
        // 1 isn't shown.
        if (pick.numerator > 0 && pick.numerator != NumberUtils::GetGlobalDenominator()) Multiply(card);
        co_await Seconds(0.7f);
        GSManager::Play(pick.othersSound);
        int next = 0;
        for (int other = 0; other < CARD_COUNT; ++other) {
            if (other == card) continue;
            // Skips the won prize, which already lies open. With won = 1 the other cards get
            // prizes 0 and 2; when the prizes run out, a card isn't turned and just gets its
            // shade.
            next += next == pick.won;
            if (next < std::ssize(pick.prizes)) co_await Turn(other, pick.prizes[next++]);
            GetCard(other).Find("Shade").SetActive(true);
        }
        SetActive("Button Collect", true);
        isCollectable = true;
    }

    Routine Turn(int card, CardPick::Prize prize) {
        const Element cell = GetCard(card);
        cell.Get<Animator>()->SetTrigger("Open");
        co_await Seconds(0.15f);  // it stands on its edge
        cell.Find("Back").SetActive(false);
        cell.Find("Front").SetActive(true);
        cell.Find("Front/Text").SetNumber(prize.amount);
        if (const char* const image = RewardKind::Of(prize.type).look.image)
            MetaObjectUtils::MakePrefab(MetaStringDefine::LOBBY_BUNDLE_NAME(),
                                        std::string("Image Common Reward ") + image,
                                        cell.Find("Front/Image Area").GetObject());
        co_await Seconds(0.25f);
    }

    void Multiply(int card) const {
        GSManager::Play(pick.multiplySound);
        const int64_t amount = GetWon().amount;
        const Element text = GetCard(card).Find("Front/Text");
        text.Get<MetaIncreaseNumber>()->Reset(
            text,
            {.from = amount, .to = NumberUtils::GetMultiplierNumeratorValue(amount, pick.numerator), .seconds = 0.7f});
        GetCard(card).Find("Front/Text Factor").SetActive(true);
        GetCard(card)
            .Find("Front/Text Factor")
            .SetGlobalText("CARD_PICK_FACTOR", NumberUtils::GetMultiplierFromNumerator(pick.numerator));
    }

    void Collect() {
        // The player and GoOnAlone may both get here; the second one must not sound again.
        if (IsClosed()) return;
        const char* const image = RewardKind::Of(GetWon().type).look.image;
        if (image && !pick.collectSound.empty()) GSManager::Play(pick.collectSound + image);
        Close();
    }

    int picked = -1;
    bool isCollectable = false;
};
DESCRIBE(CardPickPopup, PopupView)

Routine ShowCardPick(Ref<SceneObject> caller, CardPick pick) {
    const Ref popup = MetaPopupUtils::LoadPopup("Popup Card Pick Scene");
    if (!popup) co_return;
    MetaObjectUtils::SetCalleeCaller(*popup, caller);
    // Before the popup opens, as SetUp reads it.
    popup->Get<CardPickPopup>()->pick = std::move(pick);
    MetaPopupUtils::OpenPopup(popup);
    co_await PopupView::AnswerOf(popup);
}

}
