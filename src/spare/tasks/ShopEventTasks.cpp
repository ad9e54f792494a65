// The shop: what is looked at, pressed and bought.

#include "analytics/BICustomEvents.h"
#include "analytics/ShopEvents.h"
#include "state/inbox/InAppMessages.h"
#include "tasks/analytics/EventTask.h"

namespace Korvane::MetaTasks::BI {

namespace {

// The purchase events take no product as a parameter: they are given the agent's own blackboard,
// so the data of the purchase has to be there before the action runs.
ACTION(BI_client_purchase, "", bool isEvent) { SendPurchase(self.board, isEvent); };
ACTION(BI_purchase_early_access, "") { SendEarlyAccessPurchase(self.board); };

ACTION(BI_client_store_opened, "", Text shopTypeValue, Text shopIDValue, Out<Text> contextID, Text typeValue) {
    // shopTypeValue and shopIDValue are texts that are looked up through the agent's blackboard.
    // typeValue is sent as it stands, with "coin" in place of an empty one.
    const ColumnSource agent(self.board);
    AEUtils::SendAEStoreOpened(agent.Enum<ShopType>(shopTypeValue), agent.Int(shopIDValue), Filled(contextID),
                               typeValue.empty() ? "coin" : typeValue);
};
ACTION(BI_client_item_click, "", Text productBBValue, Out<Text> contextID, bool isEvent) {
    ItemClick(ColumnSource(self.board).Child(productBBValue).Get(), Filled(contextID), isEvent);
};
// contextID is plain input here and does not go through Filled as in the click above, so an empty
// one is passed on empty.
ACTION(BI_client_gem_transaction, "", Board productBB, Text contextID, bool isSuccess, bool isEvent) {
    GemTransaction(productBB, contextID, isSuccess, isEvent);
};

ACTION(BI_client_deal, "", Text iamIdValue, Out<Text> contextID) {
    const int id = ColumnSource(self.board).Int(iamIdValue);
    // An id without a blackboard sends nothing. Filled stands inside the condition, so contextID
    // is left alone in that case.
    if (GetIAMBlackboard(id)) SendDealClick(id, Filled(contextID));
};
ACTION(BI_client_click_hot_deal, "", Text contextID, int iamID) {
    SendAE("client_click_hot_deal", {{"context_id", contextID}, {"iam_id", iamID}});
};
ACTION(BI_client_click_club_deal, "", Text contextID, int iamID) {
    SendAE("client_click_club_deal", {{"context_id", contextID}, {"iam_id", iamID}});
};

ACTION(BI_client_click_coin_booster_information, "", Text contextID) {
    SendAE("client_click_coin_booster_information", {{"context_id", contextID}});
};
ACTION(BI_client_click_gem_booster_information, "", Text contextID) {
    SendAE("client_click_gem_booster_information", {{"context_id", contextID}});
};
ACTION(BI_redeem_free_coin_booster, "", At<int64_t> credit, At<double> multiplier) {
    // Either path may lead nowhere. Then nothing is sent and the action fails, instead of
    // reporting a booster with made-up numbers.
    if (!credit || !multiplier) return false;
    SendFreeCoinBooster(*credit, *multiplier);
    return true;
};
ACTION(BI_redeem_free_gem_booster, "", At<int64_t> credit, At<double> multiplier) {
    if (!credit || !multiplier) return false;
    SendFreeGemBooster(*credit, *multiplier);
    return true;
};
// Takes plain values instead of paths, so unlike the two boosters above it has no case in which it
// holds the event back.
ACTION(BI_client_free_pot_of_gold_booster, "", int64_t earnCoin, double multiplier) {
    SendFreePotBooster(earnCoin, multiplier);
};
ACTION(BI_client_pot_of_gold, "", Text type, Text coinValue) {
    // coinValue is a text that is looked up through the agent's blackboard, while type goes out as
    // given.
    SendWithLevelMultiplier("client_pot_of_gold",
                            {{"type", type}, {"earn_coin", ColumnSource(self.board).Long(coinValue)}}, "pog");
};

ACTION(BI_purchase_reward, "", BlackboardList rewardList) { SendGifts(rewardList, "purchase_bonus_reward"); };
ACTION(BI_client_early_access_enter, "", Text enterType) { BICustomEvents::EarlyAccessEnter(enterType); };

}

}
