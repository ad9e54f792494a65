#pragma once

#include "app/popup/MetaPopupUtils.h"
#include "wire/messages/Forward.h"

namespace Korvane::Shopping {

// What the popup of a bonus's booster has to know of the purchase, and of the message that has sold it.
PopupValues GetBonusBoosterValues(Ref<Blackboard> product, Ref<Blackboard> boostProduct,
                                  ClientModels::InAppMessageType iamType);

}
