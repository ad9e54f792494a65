#include "meta/lucky_five/LuckyFiveCards.h"

#include "graph/machines/StateMachine.h"

namespace Korvane {

void LuckyFiveCardAssets::Setup() {
    cards.clear();
    for (int index = 0; index < 52; ++index) cards.push_back({index, index / 4 + 1, index % 4});
}

void LuckyFiveCardInstance::EnterState(std::string_view state) {
    fsmOwner->StartBehaviour();
    Ref(Ref(fsmOwner->GetRunningGraph())->Cast<StateMachine>())->EnterState(state);
}

DESCRIBE_RECORD(LuckyFiveCardInfo, FIELDS(index, number, suit, useFullSuit))
DESCRIBE(LuckyFiveCardAssets, Asset, FIELDS(cards, numberSprites, suitSprites, suitColors), OPERATIONS(Setup))
DESCRIBE(LuckyFiveCustomCardData, Component, FIELDS(cardAssets))
DESCRIBE(LuckyFiveCardInstance, Component, FIELDS(fsmOwner, hit), OPERATIONS(Index, Number, Suit, UseFullSuit))

}
