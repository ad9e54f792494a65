/*
 * Two graph actions that buy a bonus ticket, one for coins and one for gems. Each suspends until
 * the purchase is answered and then stores the outcome in isPurchaseSuccess.
 */
#include "shop/iam/BonusTickets.h"
#include "tasks/MetaTask.h"

// Buys the ticket for a bonus of the open game. The answer goes into the agent's blackboard.
namespace Korvane::MetaTasks::BuyBonus {

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions.ClientAPI";

ACTION(RequestTicketedBonusUseWithCoin, "Request Ticketed Bonus Use With Coin", Board actionBB, Board productBB,
       Text contextId, Out<bool> isPurchaseSuccess)
    ->Routine {
    isPurchaseSuccess =
        co_await IAMUtils::BuyTicketForCoins(self.board, IAMUtils::GetShownTerms(actionBB), productBB, contextId);
};

ACTION(RequestTicketedBonusUseWithGem, "Request Ticketed Bonus Use With Gem", Board actionBB, Board productBB,
       Text contextId, Out<bool> isPurchaseSuccess, Out<bool> isBabBoosterEnabled)
    ->Routine {
    // Read before the wait, so it tells the booster's state when the purchase begins.
    isBabBoosterEnabled = IAMUtils::IsGemBoosterOn();
    isPurchaseSuccess =
        co_await IAMUtils::BuyTicketForGems(self.board, IAMUtils::GetShownTerms(actionBB), productBB, contextId);
};

}
