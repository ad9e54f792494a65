/*
 * Carries the results of used items into the player's state. An item first has to hold a result of
 * the class that belongs to its type. Then the switch applies what is special to that type, and
 * the coins, RP and gems that it earned are added at the end. The small functions further down
 * write the spin counts, finders, boosters and piggy bank products, and can be called on their
 * own.
 */
#include "state/shop/Purchases.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/text/StringTableUtils.h"
#include "engine/describe/Value.h"
#include "state/PlayerRecord.h"
#include "state/StateValue.h"
#include "state/games/EarlyAccess.h"
#include "state/metagames/HiddenObjects.h"
#include "state/metagames/SeasonPass.h"
#include "state/shop/DailyBoost.h"
#include "wire/enums/Event.h"
#include "wire/enums/Game.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace ClientModels;

namespace {

constexpr StateValue<int> GetSpinCount(MetaJackpotType type) {
    // Types other than DAILY_MEGA_WHEEL share the daily bonus count.
    return {type == MetaJackpotType::DAILY_MEGA_WHEEL ? "/dailyMegaWheelSpinCount" : "/dailyBonusSpinCount"};
}

// Whether the result is of the class that the item's type has.
bool IsSound(const ItemUseResult& item) {
    const auto& classes = ItemUseResult::TABLE.Find("result")->Of<UnionTable>();
    // The switch in ApplyPurchaseItem uses what As returns without a test, so a mismatch has to be
    // caught here. A new case must name the class that the union table holds for its type.
    return item.result && item.result.GetTable() == classes.Find(static_cast<int32_t>(item.itemType));
}

int64_t GetEarned(const ItemUseResult& item, std::string_view field) {
    // The field is looked up by name, since a result class may lack it; such a result earned 0.
    const int64_t* const earned = FindField<int64_t>(item.result, field);
    return earned ? *earned : 0;
}

}

void ApplyPurchaseItems(const MessageList<ItemUseResult>& itemUseResultList, const Nested<UserSyncInfo>& userSyncInfo) {
    for (const ItemUseResult& item : itemUseResultList) ApplyPurchaseItem(item, userSyncInfo);
}

void ApplyPurchaseItem(const ItemUseResult& itemUseResult, const Nested<UserSyncInfo>& userSyncInfo) {
    if (!IsSound(itemUseResult)) return;
    const AnyMessage& result = itemUseResult.result;
    switch (itemUseResult.itemType) {
    case ItemType::TIER_BOOST:
    case ItemType::TICKETED_BONUS_TICKET_FOR_INBOX:
    // These return instead of breaking, which also skips the coins, RP and gems below.
    case ItemType::SCRATCHER_DEAL_BOOSTER: return;  // the next sync tells what they gave

    case ItemType::DAILY_BOOST:
        ApplyDailyBoostInfo(result.As<ItemResultDailyBoost>()->dailyBoost);
        // The shown state is derived from the fields just stored, so this comes second.
        UpdateDailyBoostState();
        break;
    case ItemType::DAILY_BONUS_WHEEL:
        SetDailySpinCount(result.As<ItemResultDailyBonusWheel>()->totalSpinCount, MetaJackpotType::DAILY_BONUS);
        break;
    case ItemType::DAILY_MEGA_WHEEL:
        SetDailySpinCount(result.As<ItemResultDailyMegaWheel>()->totalSpinCount, MetaJackpotType::DAILY_MEGA_WHEEL);
        break;
    case ItemType::PIGGY_BANK:
        UpdatePotOfGoldProductList(result.As<ItemResultPiggyBank>()->newPiggyProductList);
        // The piggy bank's coins come with the sync info and not with the item, so without it they
        // stay as they are.
        if (userSyncInfo) UpdatePiggyBankCoin(userSyncInfo->piggyCredit);
        break;
    case ItemType::EARLY_ACCESS: UpdateEarlyAccessGrade(result.As<ItemResultEarlyAccess>()->grade); break;
    case ItemType::TICKETED_BONUS_TICKET:
        StateValue<int>{"/bonusTiecketID"}.Set(result.As<ItemResultTicketedBonusTicket>()->ticketId);
        break;
    case ItemType::EPIC_PASS: VivoDizuUtils::SetPaid(result.As<ItemResultVivoDizu>()->unclaimedRewardCount); break;
    case ItemType::EPIC_PASS_V2: VivoDizuUtilsV2::SetPaid(result.As<ItemResultVivoDizu>()->unclaimedRewardCount); break;
    case ItemType::HIDDEN_UNIVERSE_FINDER: AddFinders(result.As<ItemResultHiddenUniverseFinder>()->earnFinder); break;
    case ItemType::HIDDEN_UNIVERSE_BOOSTER: {
        const auto& booster = *result.As<ItemResultHiddenUniverseBooster>();
        if (booster.boosterType != HiddenUniverseBoosterType::UNKNOWN)
            AddHogBoosters(booster.boosterType, booster.addedCount);
        break;
    }
    // Other types have nothing special to apply and go on to the earnings.
    default: break;
    }
    AddCoins(GetEarned(itemUseResult, "earnCredit"));
    AddRP(GetEarned(itemUseResult, "earnRp"));
    AddGems(GetEarned(itemUseResult, "earnGem"));
}

VariableOf<int> GetMetaSpinCountVariable(MetaJackpotType type) {
    return BlackboardUtils::FindVariable<int>(GetSpinCount(type).path);
}
void SetDailySpinCount(int count, MetaJackpotType type) { GetSpinCount(type).Set(count); }
void AddNewDaysSpin() {
    // Without a count from before there is nothing to add to, and none is created.
    if (const auto count = GetMetaSpinCountVariable(MetaJackpotType::DAILY_BONUS)) count.Set(*count + 1);
}

void AddFinders(int finder) {
    // A count of 0 or less is dropped, so a result can't take finders away.
    if (finder > 0) HiddenObjects::Utils::AddFinderCount(finder, true);
}
void AddHogBoosters(HiddenUniverseBoosterType type, int count) {
    if (count > 0) HiddenObjects::Utils::AddItemCount(type, count, true);
}

void UpdatePotOfGoldProductList(const MessageList<Product>& newProductList) {
    ClientAPI2Blackboard::SerializeList(MainBlackboard::Get(), "piggyBankProductList", newProductList);
}

std::string GetItemName(ItemType itemType) {
    if (itemType == ItemType::UNKNOWN) return "";
    return StringTableUtils::GetGlobalText("ITEM_NAME_" + Value(itemType).Text());
}

}
