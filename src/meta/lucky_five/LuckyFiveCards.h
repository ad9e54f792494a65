#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/draw/Picture.h"
#include "engine/ui/graphic/Image.h"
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
    std::vector<Ref<Picture>> numberSprites, suitSprites;  // the first number is 1
    std::vector<Color> suitColors;

    void Setup();
};

class LuckyFiveCustomCardData : public WeakComponentSingleton<LuckyFiveCustomCardData> {
    OBJECT(LuckyFiveCustomCardData)

    static constexpr const char* COMMON_BUNDLE_NAME = "mglucky5common0";

    Ref<LuckyFiveCardAssets> cardAssets;

    // Made there, unless there is one already.
    static const LuckyFiveCardAssets& Deck(SceneObject* parent);
};

// The images on the front of a card. One with a full suit shows nothing else.
struct LuckyFiveCardImages {
    RECORD(LuckyFiveCardImages)

    void Show(const LuckyFiveCardAssets& assets, int number, int suit, bool useFullSuit) const;

    Ref<Image> bigSuitImage, numberImage, numberSuitImage, fullSuitImage;
};

// A card on the table. Its state machine has the states "Set", "Close", "Open" and "Deactive".
class LuckyFiveCardInstance : public Component {
    OBJECT(LuckyFiveCardInstance)

    Ref<GraphOwner> fsmOwner;
    Ref<SceneObject> front, shade;
    LuckyFiveCardImages images;
    std::optional<LuckyFiveCardInfo> cardInfo;
    bool hit = false;  // else it is in the shade

    int Index() const { return cardInfo.value().index; }
    int Number() const { return cardInfo.value().number; }
    int Suit() const { return cardInfo.value().suit; }
    bool UseFullSuit() const { return cardInfo.value().useFullSuit; }

    // Starts the state machine where it doesn't run.
    void EnterState(std::string_view state);
    // The card of that index in the deck, or an empty place below 0.
    void Lay(int index, bool isHit);

    // What the states look like.
    void Show() { ShowFront(!hit); }
    void Dim() { ShowFront(true); }
    void Hide() { front->SetActive(false); }
    void Turn();

private:
    void ShowFront(bool isDim);
};

}
