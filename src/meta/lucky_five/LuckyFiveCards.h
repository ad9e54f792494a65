#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/draw/Picture.h"
#include "graph/GraphOwner.h"

namespace Korvane {

struct LuckyFiveCardInfo {
    RECORD(LuckyFiveCardInfo)

    bool operator==(const LuckyFiveCardInfo& other) const { return index == other.index; }

    int index = 0;   // in the deck
    int number = 1;  // to 13
    int suit = 0;
    bool useFullSuit = false;
};

// The deck of lucky five and its pictures.
class LuckyFiveCardAssets : public Asset {
    OBJECT(LuckyFiveCardAssets)
    LuckyFiveCardAssets() { Setup(); }

    std::vector<LuckyFiveCardInfo> cards;
    std::vector<Ref<Picture>> numberSprites, suitSprites;
    std::vector<Color> suitColors;

    void Setup();
};

class LuckyFiveCustomCardData : public WeakComponentSingleton<LuckyFiveCustomCardData> {
    OBJECT(LuckyFiveCustomCardData)

    Ref<LuckyFiveCardAssets> cardAssets;
};

// A card on the table. Its state machine has the states "Set", "Close", "Open" and "Deactive".
class LuckyFiveCardInstance : public Component {
    OBJECT(LuckyFiveCardInstance)

    Ref<GraphOwner> fsmOwner;
    std::optional<LuckyFiveCardInfo> cardInfo;
    bool hit = false;

    int Index() const { return cardInfo.value().index; }
    int Number() const { return cardInfo.value().number; }
    int Suit() const { return cardInfo.value().suit; }
    bool UseFullSuit() const { return cardInfo.value().useFullSuit; }

    // Starts the state machine where it doesn't run.
    void EnterState(std::string_view state);
};

}
