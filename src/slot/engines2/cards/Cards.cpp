/*
 * Builds the usual deck, publishes the data of the open card game, moves card graphs between
 * states and fills hands with pooled card views. InitializeHands borrows the views from the pool
 * beside each hand and ReleaseHands gives them back. The two belong in pairs, since filling a hand
 * twice would append a second set of cards to it.
 */
#include "slot/engines2/cards/Cards.h"

#include "blackboard/BlackboardUtils.h"
#include "blackboard/ContentBlackboard.h"
#include "core/pools/PooledObject.h"
#include "graph/machines/StateMachine.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/sound/GSManager.h"

namespace RedoDoror {

void CardAssets::Setup() {
    cards.clear();
    // Index 5, for example, gives number 5 / 4 + 1 = 2 and suit 5 % 4 = 1; the last, 51, gives
    // number 13 and suit 3.
    for (int index = 0; index < 52; ++index)
        cards.push_back({.index = index, .number = index / 4 + 1, .suit = index % 4});
}

void CustomCardData::OnCreate() {
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Get(), "customData", Ref(Blackboard::Of(*sceneObject)));
    if (const auto& sounds = GSManager::Instance(); sounds && gsHandler) sounds->handlers.push_back(gsHandler);
}

void CustomCardData::OnDestroy() { ClearSounds(gsHandler); }

void TriggerState(GraphOwner& owner, const std::string& state) {
    // A state machine enters the state directly; a graph of another kind gets an event of the same
    // name.
    if (auto* const machine = owner.GetRunningGraph()->Cast<StateMachine>()) machine->EnterState(state);
    else owner.SendEvent({state});
}

void HandsGroup::InitializeHands(const Callback<void(Ref<CardInstance>)>& onClick, int cardCount) {
    for (const auto& hand : hands)
        for (int slot = 0; slot < cardCount; ++slot) {
            const Ref card = Ref(hand->Get<CardDeckInstance>())->pool->GetObject(true)->Get<CardInstance>();
            card->sceneObject->SetParent(hand->anchors.at(slot), false);
            // A second listener on a reused view would handle one click twice.
            if (card->onClick.listeners.IsEmpty()) card->onClick.listeners.Add(onClick);
            // The graph has to run before TriggerState, which asks for the running graph.
            card->fsmOwner->StartBehaviour();
            TriggerState(*card->fsmOwner, "Close");
            card->ChangeOrder(slot);
            hand->cards.push_back(card);
        }
}

void HandsGroup::ReleaseHands() {
    // The exchange empties the hand before the loop, so it keeps no reference to a view that is
    // already back in its pool.
    for (const auto& hand : hands)
        for (const auto& card : std::exchange(hand->cards, {})) Ref(card->Get<PooledObject>())->ReturnToPool();
}

DESCRIBE_RECORD(CardInfo, FIELDS(index, number, suit, mask))
DESCRIBE(CardAssets, Asset, FIELDS(cards, numberSprites, suitSprites, suitColors, imageSprites))
DESCRIBE(CustomCardData, Component, FIELDS(cardAssets, payTable, gsHandler))
DESCRIBE(VuzerOzuzeviCustomCardAssets, Component, FIELDS(cardAssets))
DESCRIBE(CardInstance, Component,
         FIELDS(fsmOwner, cardInfo, opened, held, order, clickable, onChangedOrder, onChangedClickable, onClick),
         OPERATIONS(ChangeOrder, SetClickable, OnClick))
DESCRIBE(CardDeckInstance, Component, FIELDS(pool))
DESCRIBE(HandInstance, Component, FIELDS(anchors))
DESCRIBE(HandsGroup, Component, FIELDS(hands))

}
