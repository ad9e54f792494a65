#pragma once

#include "state/rewards/ShownReward.h"
#include "views/Element.h"
#include "views/icons/MetaIconUtils.h"

// One reward as every screen shows it: an image, perhaps with a badge, and a text.
namespace Korvane {

namespace MetaCommonRewardUtils {

struct RewardCell {
    Element imageArea;  // gets the image, unless it has that one already
    Element text;       // may be missing
    bool isMultiline = false;
    Blackboard* extraDataBB = nullptr;  // its "count" tells how many mystery gifts there are
};
void CommonRewardResultSetter(const RewardCell& cell, const ShownReward& shown);

// Of the lobby's templates. Empty where the screen shows none, and with a warning for a kind without any.
std::string GetRewardImageAssetName(const ShownReward& shown);
// Gives the image the thumbnail of the reward's game, for the kinds that have one.
SceneObject* SetCommonRewardSlotImage(const ShownReward& shown, Element image);
// Fills the image of a ticket to a bonus, and returns its text.
std::string CommonRewardResultTicketedBonusTicketSetter(const ShownReward& shown, Element image);

}

namespace MetaIconUtils {
// The image alone.
SceneObject* MakeCommonRewardImageObject(const ShownReward& shown, const Place& place);
}

}
