#pragma once

#include <optional>

#include "graph/Blackboard.h"

namespace Korvane::Shopping {

// How a purchase shows what its item gave. A booster's own popups do that, so it has none here.
struct ItemResult {
    Ref<SceneObject> popup;
    std::optional<int> refilledSpins;  // of an early access, in place of a popup
    bool isMissing = false;
};

// By "_itemType", "_useItem" and "product" of the purchase's blackboard. The popup of a pot is only made: who has sold
// it opens that when the pot is broken.
ItemResult OpenItemResult(Blackboard* purchase, SceneObject* caller);

}
