/*
 * Builds the deck of 52 cards and dresses card objects from it. Lay picks a card by its deck
 * index, keeps it with its hit flag and enters a state of the card's state machine. ShowFront
 * draws from those two kept values, so they must be set before a state shows anything. The deck
 * itself is held by one shared component, made from a prefab when first needed.
 */
#include "meta/lucky_five/LuckyFiveCards.h"

#include "app/objects/MetaObjectUtils.h"
#include "engine/motion/animator/Animator.h"
#include "graph/machines/StateMachine.h"

namespace Korvane {

void LuckyFiveCardAssets::Setup() {
    cards.clear();
    // The four suits of a number lie together: index 0 is number 1 in suit 0, index 7 is number 2
    // in suit 3, and index 51 is number 13 in suit 3.
    for (int index = 0; index < 52; ++index) cards.push_back({index, index / 4 + 1, index % 4});
}

const LuckyFiveCardAssets& LuckyFiveCustomCardData::Deck(SceneObject* parent) {
    if (World::Current().FindAll<LuckyFiveCustomCardData>().empty())
        MetaObjectUtils::MakePrefab(COMMON_BUNDLE_NAME, "LuckyFiveCardAssets", parent, "", "CardDataAssets");
    return *Instance()->cardAssets;
}

void LuckyFiveCardImages::Show(const LuckyFiveCardAssets& assets, int number, int suit, bool useFullSuit) const {
    const auto show = [&](const Ref<Image>& image, bool isShown, const Ref<Picture>& picture) {
        if (!image) return;
        image->sceneObject->SetActive(isShown);
        image->SetPicture(picture);
        image->color = assets.suitColors.at(suit);
    };
    show(bigSuitImage, !useFullSuit, assets.suitSprites.at(suit));
    show(numberImage, !useFullSuit, assets.numberSprites.at(number));
    show(numberSuitImage, !useFullSuit, assets.suitSprites.at(suit));
    show(fullSuitImage, useFullSuit, assets.suitSprites.at(suit));
}

void LuckyFiveCardInstance::EnterState(std::string_view state) {
    fsmOwner->StartBehaviour();
    Ref(Ref(fsmOwner->GetRunningGraph())->Cast<StateMachine>())->EnterState(state);
}

void LuckyFiveCardInstance::Lay(int index, bool isHit) {
    // An index below 0 leaves the card empty and enters "Close". Index, Number, Suit and
    // UseFullSuit throw on an empty card, so test cardInfo before calling them.
    cardInfo.reset();
    if (index >= 0) cardInfo = LuckyFiveCustomCardData::Deck(sceneObject).cards.at(index);
    hit = isHit;
    EnterState(cardInfo ? "Set" : "Close");
}

void LuckyFiveCardInstance::ShowFront(bool isDim) {
    front->SetActive(cardInfo.has_value());
    shade->SetActive(isDim);
    if (cardInfo) images.Show(LuckyFiveCustomCardData::Deck(sceneObject), Number(), Suit(), UseFullSuit());
}

void LuckyFiveCardInstance::Turn() { Get<Animator>()->PlayFrom("Open", 0, 0); }

DESCRIBE_RECORD(LuckyFiveCardInfo, FIELDS(index, number, suit, useFullSuit))
DESCRIBE_RECORD(LuckyFiveCardImages, FIELDS(bigSuitImage, numberImage, numberSuitImage, fullSuitImage))
DESCRIBE(LuckyFiveCardAssets, Asset, FIELDS(cards, numberSprites, suitSprites, suitColors), OPERATIONS(Setup))
DESCRIBE(LuckyFiveCustomCardData, Component, FIELDS(cardAssets))
DESCRIBE(LuckyFiveCardInstance, Component, FIELDS(fsmOwner, front, shade, images, hit),
         OPERATIONS(Index, Number, Suit, UseFullSuit, Show, Dim, Hide, Turn))

}
