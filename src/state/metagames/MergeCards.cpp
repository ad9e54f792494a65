#include "state/metagames/MergeCards.h"

#include "engine/base/Json.h"

namespace Korvane::MergeCardUtils {

namespace {

constexpr const char* SEEN_CARDS_KEY = "MERGE_CARD_INVENTORY_CARD_LIST";

Json ReadSeenCards() try {
    return Json::Parse(Preferences::Current().GetText(SEEN_CARDS_KEY));
} catch (const Json::ParseError&) {
    return {};
}

}

void SaveInventoryCardList() {
    const List<int> cards = InventoryCardList();
    if (cards.IsNone()) return;
    Json counts = Json::Object();
    for (const int card : cards) counts.Set(std::to_string(card), static_cast<int>(std::ranges::count(cards, card)));
    Preferences::Current().SetText(SEEN_CARDS_KEY, counts.Write());
}

List<bool> GetSaveCardNewBadge() {
    const Json seen = ReadSeenCards();
    std::map<int, int> copies;
    auto areNew = List<bool>::Empty();
    for (const int card : InventoryCardList()) areNew.push_back(++copies[card] > seen[std::to_string(card)].Number());
    return areNew;
}

}
