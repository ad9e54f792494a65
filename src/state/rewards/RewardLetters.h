#pragma once

#include <string>

#include "core/Namespaces.h"

namespace Engine {
class Blackboard;
}

namespace Korvane {
class InboxCellData;
}

// What a reward's letter says in the places of the server's text, by what it is and why it was sent. Each is named in
// the table of kinds.
namespace Korvane::RewardLetters {

void TellCoins(InboxCellData& cell);
void TellPoints(InboxCellData& cell);
void TellGems(InboxCellData& cell);
void TellWheelSpins(InboxCellData& cell);
void TellCoupon(InboxCellData& cell);
void TellDailyBoost(InboxCellData& cell);
void TellTier(InboxCellData& cell);
void TellInvitation(InboxCellData& cell);
void TellGameSpins(InboxCellData& cell);
void TellGameDeals(InboxCellData& cell);
void TellGamePlays(InboxCellData& cell);
void TellBoostTicket(InboxCellData& cell);
void TellTicket(InboxCellData& cell);
void TellScratcher(InboxCellData& cell);
void TellBooster(InboxCellData& cell);
void TellDepots(InboxCellData& cell);
void TellCardPacks(InboxCellData& cell);

// All of it, by the letter of its kind.
void DescribeInboxReward(InboxCellData& cell);

std::string GetCardPackName(Blackboard* entry);

}
