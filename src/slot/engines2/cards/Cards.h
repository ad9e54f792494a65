#pragma once

#include <deque>

#include "core/pools/ObjectPool.h"
#include "core/singleton/WeakComponentSingleton.h"
#include "engine/draw/Picture.h"
#include "engine/object/SceneEvent.h"
#include "graph/BlackboardHolder.h"
#include "graph/GraphOwner.h"
#include "slot/engine/records/SymbolMask.h"

namespace RedoDoror {

// Cards travel as their index: (number - 1) * 4 + suit.
struct CardInfo {
    RECORD(CardInfo)

    int index = 0;
    int number = 0;  // from 1, the ace, to 13
    int suit = 0;
    SymbolAttribute mask{};  // only Wild counts

    bool operator==(const CardInfo& other) const { return index == other.index; }
};

// The cards of a game and their look. Unless content lists others, they are the usual 52.
class CardAssets : public Asset {
    OBJECT(CardAssets)

    std::vector<CardInfo> cards;
    std::vector<Ref<Picture>> numberSprites;  // by the number itself
    std::vector<Ref<Picture>> suitSprites;
    std::vector<Color> suitColors;
    std::vector<Ref<Picture>> imageSprites;  // whole faces, by index

    CardAssets() { Setup(); }
    void Setup();
};

// What the open card game plays with.
class CustomCardData : public WeakComponentSingleton<CustomCardData> {
    OBJECT(CustomCardData)

    Ref<CardAssets> cardAssets;
    Ref<Asset> payTable;
    Ref<BlackboardHolder> gsHandler;  // its sounds

    void OnCreate() override;
    void OnDestroy() override;
};

class VuzerOzuzeviCustomCardAssets : public Component {
    OBJECT(VuzerOzuzeviCustomCardAssets)

    Ref<CardAssets> cardAssets;
};

// Tells a card or a board to take on a state: its graph hears that as an event, or has a state of that name.
void TriggerState(GraphOwner& owner, const std::string& state);

// The view of one card. Its graph shows the states "Open", "ReOpen", "Close", "Hold" and "Set".
class CardInstance : public Component {
    OBJECT(CardInstance)

    Ref<GraphOwner> fsmOwner;
    CardInfo cardInfo;
    bool opened = false;  // as its states say
    bool held = false;
    int order = 0;  // in its hand
    bool clickable = false;
    SceneEvent<int> onChangedOrder;
    SceneEvent<bool> onChangedClickable;
    SceneEvent<Ref<CardInstance>> onClick;

    void ChangeOrder(int value) { onChangedOrder(order = value); }
    void SetClickable(bool value) { onChangedClickable(clickable = value); }
    void OnClick() { onClick(this); }
};

// Beside a hand: the cards that it was dealt, and the views for them.
class CardDeckInstance : public Component {
    OBJECT(CardDeckInstance)

    std::deque<CardInfo> deck;
    Ref<ObjectPool> pool;
};

class HandInstance : public Component {
    OBJECT(HandInstance)

    std::vector<Ref<CardInstance>> cards;
    std::vector<Ref<SceneObject>> anchors;  // one for each card
};

// The hands that are played together. The first is the player's own.
class HandsGroup : public Component {
    OBJECT(HandsGroup)

    std::vector<Ref<HandInstance>> hands;

    // A view that comes back from its pool keeps the listener that it got first.
    void InitializeHands(const Callback<void(Ref<CardInstance>)>& onClick, int cardCount);
    void ReleaseHands();
};

}
