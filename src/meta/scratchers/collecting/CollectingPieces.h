#pragma once

#include "app/ads/AdsUtils.h"
#include "core/text/StringTable.h"
#include "views/Element.h"
#include "wire/messages/Forward.h"

// What the screen of the collecting game shows, whoever fills it.
namespace Korvane {

inline constexpr const char* COLLECTING_BUNDLE = "mgcollecting0";

// The star, the picture and perhaps the number of a piece, in a "Scratcher Item" that this makes.
Element MakePiece(const Element& area, Blackboard* piece, int count = 0, const std::string& bundle = COLLECTING_BUNDLE);
// How many the player has of those that a card needs.
std::string DescribePieces(int held, int needed, StringTableType table = StringTableType::Global);
void ShowChest(const Element& picture, int packId);
// How often the player can make a card, or that there is a new piece for it.
void ShowCardBadge(const Element& area, int scratcherId, bool isNew = false);
int64_t GetTopPrize(Blackboard* scratcher);

// The free chest, and the second one while the player waits for the next, for an advertisement where there are any.
struct FreeChest {
    static FreeChest Get();
    static AdsUtils::Offer GetAd(std::string contextId = "");

    int64_t due;
    bool isDue, hasSecond;
};

// Tells the caller by "OnEndTimer".
void ShowWait(const Element& timer, int64_t end, SceneObject* caller);

}
