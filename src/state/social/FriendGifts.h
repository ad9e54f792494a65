#pragma once

#include "state/Lists.h"
#include "wire/messages/Forward.h"

// The coins that friends send each other. A gift is worth what its sender's tier makes of it.
namespace Korvane::BlackboardQueryUtils {

bool CanSendGift(int64_t lastSendGiftTimestamp);
// The friends whose gifts wait, and those to whom one can be sent.
BlackboardList GetGiftGivers();
BlackboardList GetGiftReceivers();
int64_t GetCollectableCredits(const BlackboardList& givers);
int64_t GetSendableCredits(const BlackboardList& receivers);

// Returns from how many friends they were.
int ClearReceivedGifts();
void StampSentGifts(const ClientModels::FriendGiftSendResponse& sent);

}
