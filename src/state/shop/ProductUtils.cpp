/*
 * Writes products into blackboards, with ids joined by "|" from what is bought. The bonus
 * functions ask for the game's event for gems or for coins, depending on what pays, and put the
 * multiplied bet into the id. They write no price, while the slot and speaker functions do. A
 * child "product" that is already there is reused, and just the keys named here are written over.
 */
#include "state/shop/ProductUtils.h"

#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusPrices.h"
#include "wire/enums/Event.h"
#include "wire/messages/Common.h"

namespace Korvane::ProductUtils {

using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::SetOrCreateValue;
using ClientModels::EventInfoType;

namespace {

std::string GetBonusProductId(int gameId, int ticketedBonusId, int64_t bet, const EventRef& event) {
    // A sale leaves the bet alone, as it changes the price. With a numerator of 150 over 100, game
    // 12, bet 1250 and ticketed bonus 3 give 1875, then 1870, and the id 12|1870|3.
    if (event && (event->type == EventInfoType::BONUS_MULTIPLY || event->type == EventInfoType::COIN_BONUS_MULTIPLY))
        bet = IAMUtils::RemoveUnitOfDigit(
            NumberUtils::GetMultiplierNumeratorValue(bet, PassiveEventManager::GetEventInfoMultiplierNumerator(event)));
    return fmt::format("{}|{}|{}", gameId, bet, ticketedBonusId);
}

std::string GetBonusProductId(Blackboard* action, EventRef (*getEvent)(int gameId)) {
    const int gameId = ReadValue<int>(action, "gameId");
    // The extra bet is added before the event multiplies, in the same order as in GetTermsNow of
    // BonusOffers.cpp; rounding the parts separately could give another bet.
    return GetBonusProductId(gameId, ReadValue<int>(action, "ticketedBonusId"),
                             ReadValue<int64_t>(action, "bet") + ReadValue<int64_t>(action, "extraBet"),
                             getEvent(gameId));
}

Blackboard* WithGemPrice(Blackboard* product, int64_t gemPrice) {
    SetOrCreateValue(product, "gemPrice", gemPrice);
    return product;
}

}

void MakeAEProduct(Blackboard* productBB, const std::string& gemProductId, const std::string& itemType) {
    SetOrCreateValue(productBB, "gemProductId", gemProductId);
    SetOrCreateValue(productBB, "itemType", itemType);
}

Blackboard* MakeGemProduct(Blackboard* parent, const std::string& gemProductId, const std::string& itemType) {
    Blackboard* const product = BlackboardUtils::GetOrCreateBlackboard(parent, "product");
    MakeAEProduct(product, gemProductId, itemType);
    return product;
}

Blackboard* MakeCoinProduct(Blackboard* parent, const std::string& coinProductId, const std::string& itemType) {
    Blackboard* const product = BlackboardUtils::GetOrCreateBlackboard(parent, "product");
    SetOrCreateValue(product, "coinProductId", coinProductId);
    SetOrCreateValue(product, "itemType", itemType);
    return product;
}

// The bet has to include the extra bet already, as nothing adds it here.
Blackboard* MakeBonusProduct(Blackboard* parent, int gameId, int ticketedBonusId, int64_t bet,
                             const std::string& itemType) {
    return MakeGemProduct(
        parent, GetBonusProductId(gameId, ticketedBonusId, bet, PassiveEventManager::GetBonusEventInfo(gameId)),
        itemType);
}

// The action needs its gameId, ticketedBonusId, bet and extraBet before this call.
Blackboard* MakeBonusProduct(Blackboard* actionBB, const std::string& itemType) {
    return MakeGemProduct(actionBB, GetBonusProductId(actionBB, PassiveEventManager::GetBonusEventInfo), itemType);
}

Blackboard* MakeCoinBonusProduct(Blackboard* actionBB, const std::string& itemType) {
    return MakeCoinProduct(actionBB, GetBonusProductId(actionBB, PassiveEventManager::GetCoinBonusEventInfo), itemType);
}

Blackboard* MakeSlotUnlockProduct(Blackboard* slotBB, int64_t gemPrice) {
    // The key is gameID here, while actions use gameId.
    const std::string id = fmt::format("slot_unlock|{}", ReadValue<int>(slotBB, "gameID"));
    return WithGemPrice(MakeGemProduct(slotBB, id, "slot_unlock"), gemPrice);
}

Blackboard* MakeSpeakerProduct(Blackboard* bb, const std::string& globalChannelId, int64_t speakerCount,
                               int64_t gemPrice) {
    return WithGemPrice(MakeGemProduct(bb, fmt::format("speaker|{}|{}", globalChannelId, speakerCount), "speaker"),
                        gemPrice);
}

}
