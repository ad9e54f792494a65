#pragma once

#include "analytics/BiEventUtils.h"

// Reports of the shop and of messages that need more than their columns.
namespace Korvane::BiEventUtils {

// By the blackboard of who sells, with its "product", and the answer in "/purchaseResponse".
void SendPurchase(const ColumnSource& seller, bool isEvent);
void SendEarlyAccessPurchase(const ColumnSource& seller);
inline void SendFreeCoinBooster(int64_t coins, double multiplier) {
    SendWithLevelMultiplier("client_free_coin_booster", {{"earn_coin", coins}, {"multiplier", multiplier}}, "coin");
}
inline void SendFreeGemBooster(int64_t gems, double multiplier) {
    SendAE("client_free_gem_booster", {{"earn_coin", gems}, {"multiplier", multiplier}});
}
inline void SendFreePotBooster(int64_t coins, double multiplier) {
    SendWithLevelMultiplier("client_free_pot_of_gold_booster", {{"earn_coin", coins}, {"multiplier", multiplier}},
                            "pog");
}

// What a bought spin of the daily wheel has paid: the server's answer.
void SendDailySpin(const ColumnSource& response);

// An in-app message that shows, and one of its buttons; none for its close button.
struct ShownMessage {
    static ShownMessage Of(const ColumnSource& info, Value trigger, std::string backgroundUrl, std::string contextId);

    int id = 0;
    Value type, name;
    Value trigger;  // an InAppMessageTriggerType
    std::string backgroundUrl, contextId;
};
void SendMessageTrigger(const ShownMessage& message, const ColumnSource& info);
void SendMessageClick(const ShownMessage& message, const ColumnSource& action);
// On the message that the inbox shows as a banner.
void SendInboxMessageClick(int messageId, const std::string& contextId);
// On the message that the lobby offers as a deal.
void SendDealClick(int messageId, const std::string& contextId);

}
