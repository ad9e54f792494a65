#pragma once

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// What is bought for gems or coins is told to the server as a product: an id that says all about it. Each of these
// writes one into the child "product" of a blackboard, and returns that.
namespace Korvane::ProductUtils {

Blackboard* MakeGemProduct(Blackboard* parent, const std::string& gemProductId, const std::string& itemType);
Blackboard* MakeCoinProduct(Blackboard* parent, const std::string& coinProductId, const std::string& itemType);
// Into that blackboard itself.
void MakeAEProduct(Blackboard* productBB, const std::string& gemProductId, const std::string& itemType);

// A game's bonus. An event may multiply its bet.
Blackboard* MakeBonusProduct(Blackboard* parent, int gameId, int ticketedBonusId, int64_t bet,
                             const std::string& itemType);
Blackboard* MakeBonusProduct(Blackboard* actionBB, const std::string& itemType);
Blackboard* MakeCoinBonusProduct(Blackboard* actionBB, const std::string& itemType);

Blackboard* MakeSlotUnlockProduct(Blackboard* slotBB, int64_t gemPrice);
Blackboard* MakeSpeakerProduct(Blackboard* bb, const std::string& globalChannelId, int64_t speakerCount,
                               int64_t gemPrice);

}
