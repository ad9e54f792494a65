/*
 * Shows a product's price as a pile of coins or gems, by making a prefab and switching on as many
 * of its layers as the price deserves.
 */
#include "shop/purchase/Piles.h"

#include "app/objects/MetaObjectUtils.h"
#include "core/math/GenericExtension.h"
#include "state/StateValue.h"

namespace Korvane::Shopping {

void ShowPile(Element area, bool isGems, double price) {
    const BlackboardQueryUtils::StateValue<List<double>> sections{isGems ? "/values/misc/SHOP_GEM_ICON_SECTION_LIST"
                                                                         : "/values/misc/SHOP_COIN_ICON_SECTION_LIST"};
    // The index counts from 0 and the layers from 1. An index of 2 gives level 3, and -1 gives 0,
    // which is raised to 1 so that a pile is never empty.
    const int level = std::max(GenericExtension::IndexOfRange(sections(), price) + 1, 1);
    const Element pile =
        Element::Of(MetaObjectUtils::MakePrefab(isGems ? "Shop Icon Gem" : "Shop Icon Coin", area.GetObject()));
    // Stops at the first number without a layer, so the prefab must number them from 1 without
    // gaps. At level 3, "Lv 1" to "Lv 3" are shown and "Lv 4" is hidden.
    for (int each = 1; const Element layer = pile.Optional(fmt::format("Lv {}", each)); ++each)
        layer.SetActive(each <= level);
}

}
