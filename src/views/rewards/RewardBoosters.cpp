/*
 * Offers a booster after the purchase of a spin, ticket or scratcher deal. CheckRewardBoost finds
 * the first reward that has a booster, looks for a booster product at the price just paid,
 * collects the values its popup needs, and opens that popup after a transition. FindBooster ties a
 * reward type to its shop, scene and value function, so the rest of the path is the same for all
 * three kinds. The bets and prizes are worked out here, multipliers included, before they are
 * passed on.
 */
#include "views/rewards/RewardBoosters.h"

#include "app/objects/MetaObjectUtils.h"
#include "net/KorvaneClientAPI.h"
#include "state/Lists.h"
#include "state/rewards/ShownReward.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/TierUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/shop/Shops.h"
#include "views/PopupView.h"
#include "wire/enums/Lobby.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Common.h"

namespace Korvane::RewardBoosters {

using BlackboardQueryUtils::ItemAt;
using BlackboardQueryUtils::ReadValue;
using namespace ClientModels;

namespace {

// What was bought, as the product promised it and as it was granted.
struct Deal {
    // Not owned: CheckRewardBoost holds the reference while the values are made.
    Blackboard* response;
    ShownReward bought, result;
};

// Expects a base bet that has its level and tier multipliers already. Both flags are therefore
// false in CalculateBet, or they would count twice.
PopupValues GetBetValues(const Deal& deal, std::string_view kind, int64_t baseBet) {
    const int gameId = deal.bought.Get<int>("gameId");
    PopupValues values{{"gameId", gameId}, {"baseBet", IAMUtils::CalculateBet(baseBet, gameId, {kind, false, false})}};
    // A base bet of 0 leaves this value out altogether.
    if (baseBet >= 1) values.emplace_back("calculateBaseBet", baseBet);
    return values;
}

PopupValues GetSpinValues(const Deal& deal) {
    const ShownReward described{deal.result.GetDescription()};
    // Spins go by the player's level in any case, by the tier only if the description asks for it.
    const int64_t baseBet = MultiplierUtils::GetMultiplierValue(
        described.Get("baseBet"), {"spinDeal", true, described.Get<bool>("applyTierMultiplier")});
    PopupValues values = GetBetValues(deal, "spinDeal", baseBet);
    // The legacy id wins where the result has one; otherwise spinDealId takes its place under the
    // same name.
    values.emplace_back("_spinDealID", deal.result.Get<int>("spinDealLegacyId", deal.result.Get<int>("spinDealId")));
    return values;
}

PopupValues GetTicketValues(const Deal& deal) {
    // For tickets both multipliers depend on flags of the reward as it was bought, not on the
    // description of the result.
    const int64_t baseBet = MultiplierUtils::GetMultiplierValue(
        deal.bought.Get("baseBet"),
        {"ticketedBonus", deal.bought.Get<bool>("applyLevelMultiplier"), deal.bought.Get<bool>("applyTierMultiplier")});
    PopupValues values = GetBetValues(deal, "ticketedBonus", baseBet);
    values.emplace_back("_ticketIDList", GetRewardTicketIdList(deal.response));
    values.emplace_back("titleTextKey", GetTicketedBonusTitleKey(deal.bought.reward));
    return values;
}

PopupValues GetScratcherValues(const Deal& deal) {
    const ShownReward described{deal.result.GetDescription()};
    // Version 0 counts as having no top prize, whatever maxWinCredit says. The level's multiplier
    // then applies in any case, the tier's only if the description asks for it.
    int64_t prize = described.Get("version") == 0 ? 0 : described.Get("maxWinCredit");
    prize = LevelUtils::GetLevelMultiplierNumeratorValue(prize, "scratcher");
    if (described.Get<bool>("applyTierMultiplier"))
        prize = TierUtils::GetTierFractionCoin(prize, TierUtils::GetMeTier());
    return {{"scratcherCount", described.Get<int>("count")},
            {"rewardImageUrl", deal.result.Get<std::string>("rewardImageUrl")},
            {"scratcherMaxWinCredit", prize}};
}

// The two types find the product on offer; the scene and the function open its popup.
struct Booster {
    ShopType shopType;
    ItemType itemType;
    const char* scene;
    PopupValues (*getValues)(const Deal&);
};

// Serves as the test for a reward that can be boosted and as the lookup of its booster, so the two
// cannot disagree. A type that is not listed here is passed over by CheckRewardBoost.
std::optional<Booster> FindBooster(RewardType type) {
    switch (type) {
    case RewardType::SCRATCHER:
    case RewardType::SCRATCHER_FOR_INBOX:
        return Booster{ShopType::SCRATCHER_DEAL_BOOSTER, ItemType::SCRATCHER_DEAL_BOOSTER,
                       "Popup Scratcher Deal Booster Scene", GetScratcherValues};
    case RewardType::SPIN_DEAL:
    case RewardType::SPIN_DEAL_LEGACY:
        return Booster{ShopType::SPIN_BOOST, ItemType::SPIN_BOOST, "Popup Control Spin Booster Scene", GetSpinValues};
    case RewardType::TICKETED_BONUS_TICKET_FOR_BOOST:
        return Booster{ShopType::TICKETED_BONUS_BOOSTER, ItemType::TICKETED_BONUS_BOOSTER,
                       "Popup Control Ticketed Bonus Booster Scene", GetTicketValues};
    default: return std::nullopt;
    }
}

Blackboard* GetFirst(Blackboard* bb, std::string_view listKey) {
    return ItemAt(ReadValue<BlackboardList>(bb, listKey), 0);
}

}

Task<bool> CheckRewardBoost(Ref<SceneObject> rewardPopup, BlackboardList rewardList) {
    const auto reward = std::ranges::find_if(
        rewardList, [](Blackboard* each) { return FindBooster(ShownReward{each}.GetType()).has_value(); });
    const Ref caller = MetaObjectUtils::GetCaller(*rewardPopup);
    // Has to stand before the reward is read, as the iterator may be at the end, and before the
    // caller's blackboard is.
    if (reward == rewardList.end() || !caller) co_return false;
    const RewardType type = ShownReward{*reward}.GetType();
    const bool isTicket = type == RewardType::TICKETED_BONUS_TICKET_FOR_BOOST;
    const auto product = ReadValue<Ref<Blackboard>>(Blackboard::Of(*caller), "product");
    const auto response = BlackboardUtils::FindVariable<Ref<Blackboard>>("/purchaseResponse").Or(nullptr);
    // Tickets need one thing more than the others: an "iamId" on the caller.
    if (!product || !response || (isTicket && !Blackboard::Of(*caller)->GetVariable("iamId"))) co_return false;

    const Booster booster = *FindBooster(type);
    // The booster is looked up by the price of the product just bought, within the shop and item
    // type of its kind.
    const Ref offered = BlackboardQueryUtils::GetPriceMatchProduct(ReadValue<double>(product, "price"),
                                                                   booster.shopType, booster.itemType);
    if (!offered) {
        // Without a booster to wait for, such a deal is redeemed at once.
        if (type == RewardType::SPIN_DEAL_LEGACY)
            co_await Ask(KorvaneClientAPI::RequestSpinDealLegacyRedeem,
                         {.spinDealLegacyId = ShownReward{*reward}.Get<int>("spinDealLegacyId", -1)});
        co_return false;
    }

    // The reward found above decides the type alone. The values come from the first reward of the
    // product and the first result of the response, so the deal has to be first in both lists.
    PopupValues values =
        booster.getValues({response, {GetFirst(product, "rewardList")}, {GetFirst(response, "rewardResultList")}});
    // These go to all three booster popups. A ticket passes UNKNOWN as its target type, the other
    // kinds their own.
    values.insert(values.end(),
                  {{"purchasedCredit", ShownReward{GetFirst(response, "itemUseResultList")}.Get("earnCredit")},
                   {"targetPurchaseID", ShownReward{response}.Get<Value>("purchaseId")},
                   {"product", offered},
                   {"isInbox", true},
                   {"_targetRewardType", isTicket ? RewardType::UNKNOWN : type}});
    co_await Seconds(0.5f);
    // The transition belongs to the reward popup and has to answer before the booster opens. The
    // booster gets the reward popup's caller instead, where the bought product is.
    co_await PopupView::AnswerOf(MetaPopupUtils::OpenPopup("Popup Coin Booster Transition Scene", rewardPopup));
    // False if no popup came of it, as in the cases above where there is nothing to offer.
    co_return MetaPopupUtils::OpenPopup(booster.scene, caller, values) != nullptr;
}

List<int> GetRewardTicketIdList(Blackboard* purchaseResponse) {
    auto ids = List<int>::Empty();
    // A ticketId of 0 stands for no ticket: results with 7, 0 and 9 give the list 7, 9.
    for (Blackboard* const result : ReadValue<BlackboardList>(purchaseResponse, "rewardResultList"))
        if (const int id = ReadValue<int>(result, "ticketId"); id != 0) ids.push_back(id);
    return ids;
}

const char* GetTicketedBonusTitleKey(Blackboard* purchasedReward) {
    // A reward without a tag reads as UNKNOWN and gets the title of the spin booster.
    switch (ReadValue(purchasedReward, "tag", BonusTag::UNKNOWN)) {
    case BonusTag::BUY_A_BONUS: return "POPUP_TICKETED_BONUS_BOOSTER_BAB_DEAL_TITLE";
    case BonusTag::SUPER_BONUS: return "POPUP_TICKETED_BONUS_BOOSTER_SPB_DEAL_TITLE";
    case BonusTag::INSTANT_BONUS: return "POPUP_TICKETED_BONUS_BOOSTER_INS_DEAL_TITLE";
    default: return "POPUP_CONTROL_SPIN_BOOSTER_TITLE";
    }
}

}
