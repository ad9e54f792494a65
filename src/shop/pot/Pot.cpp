/*
 * Turns the saved credit into the pot's fill level and, through the tier and then the level
 * multiplier, into the coins it is worth.
 */
#include "shop/pot/Pot.h"

#include "shop/ShopWords.h"
#include "state/rules/LevelUtils.h"
#include "wire/enums/Event.h"
#include "wire/enums/Shop.h"

namespace Korvane::Shopping {

namespace {

constexpr StateValue<int64_t> SAVED_COINS{"/me/piggyCredit"};

}

PotFill PotFill::Of(int64_t saved, int64_t least, int64_t most, const List<double>& sections) {
    PotFill fill;
    // Testing the maximum first avoids a division by zero when both limits are equal. With limits
    // 100 and 300, 200 saved gives 0.5; sections 0.25, 0.5 and 0.75 then give level 2, since
    // reaching a section counts.
    if (saved >= most) fill.proportion = 1;
    else if (saved > least) fill.proportion = static_cast<float>(saved - least) / static_cast<float>(most - least);
    while (fill.level < std::ssize(sections) && fill.proportion >= static_cast<float>(sections[fill.level]))
        ++fill.level;
    fill.isFull = fill.level == std::ssize(sections);
    return fill;
}

PotFill PotFill::Of(Blackboard* product) {
    Blackboard* const item = GetItemFromProduct(product, ItemType::PIGGY_BANK);
    return Of(SAVED_COINS(), ReadValue<int64_t>(item, "minCredit"), ReadValue<int64_t>(item, "maxCredit"),
              StateValue<List<double>>{"/values/misc/PIGGY_BANK_INFO_APPEAR_SECTION_LIST"}());
}

void PotFill::Show(Element pot) const {
    // Stops at the first missing number, so layers must be numbered from 1 without gaps.
    for (int each = 1; const Element layer = pot.Optional(fmt::format("Lv {}", each)); ++each)
        layer.SetActive(each <= level);
    pot.Find("Full").SetActive(isFull);
}

Blackboard* GetPotOnOffer() {
    return GetPotOfGoldProduct(PassiveEventManager::GetEventInfoIndex(FindEvent({EventInfoType::PIGGY_BANK_SALE})));
}

int64_t GetPotCoins() {
    return LevelUtils::GetLevelMultiplierNumeratorValue(TierUtils::GetCurrentTierMultiplierValue(SAVED_COINS()), "pog");
}

}
