#include "state/shop/BonusOffers.h"

#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusPrices.h"
#include "wire/messages/Event.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;

namespace {

std::vector<BonusInfo> GetUnpricedBonuses() {
    std::vector<BonusInfo> offers;
    if (!IsIngame()) return offers;
    const auto forced = StateValue<List<int>>{"./forcedExtraBetRatioIndexList"}();
    for (const int64_t bet : GetBetList()) {
        const int place = std::min(static_cast<int>(offers.size()), static_cast<int>(forced.size()) - 1);
        const int ratio =
            IsUseForcedExtraBetRatio() ? ItemAt(forced, place) : StateValue<int>{"./defaultBabExtraBetIndex"}();
        offers.push_back({.bet = bet, .extraBet = GetExtraBet(bet, ratio)});
    }
    return offers;
}

void KeepWithin(std::vector<BonusInfo>& offers, int64_t BonusInfo::*price, int64_t least, int64_t most,
                const EventRef& event) {
    using ClientModels::EventInfoType;
    if (event && (event->type == EventInfoType::BONUS_SALE || event->type == EventInfoType::COIN_BONUS_SALE))
        if (const int64_t rest = 100 - PassiveEventManager::GetEventInfoMultiplierNumerator(event); rest > 0)
            most = most * NumberUtils::GetGlobalDenominator() / rest;
    std::erase_if(offers, [&](const BonusInfo& offer) { return offer.*price < least || offer.*price > most; });
}

}

int64_t CalculateGem(int64_t bet, int64_t extraBet, int64_t winx) {
    const int64_t denominator = NumberUtils::GetGlobalDenominator();
    const int64_t plainValue = StateValue<int64_t>{"/values/misc/GEM_VALUE_FOR_COIN"}() *
                               StateValue<int64_t>{"/values/misc/GEM_VALUE_FOR_COIN_DISCOUNT_NUMERATOR"}() /
                               denominator;
    const int64_t gemValue = LevelUtils::GetLevelMultiplierNumeratorValue(plainValue, "coin");
    return gemValue > 0 ? RemoveUnitOfDigit((bet + extraBet) * winx / denominator / gemValue) : 0;
}

std::vector<BonusInfo> GetBonusInfoList(int64_t minGem, int64_t maxGem, int64_t winx, int gameId) {
    auto offers = GetUnpricedBonuses();
    for (BonusInfo& offer : offers) offer.gem = CalculateGem(offer.bet, offer.extraBet, winx);
    KeepWithin(offers, &BonusInfo::gem, minGem, maxGem, PassiveEventManager::GetBonusEventInfo(gameId));
    return offers;
}

std::vector<BonusInfo> GetCoinBonusInfoList(int64_t minCoin, int64_t maxCoin, int gameId) {
    const auto baseBets = StateValue<List<int64_t>>{"./coinBonusBaseBetList"}();
    const auto prices = StateValue<List<int64_t>>{"./coinBonusPriceList"}();
    auto offers = GetUnpricedBonuses();
    int place = 0;
    for (BonusInfo& offer : offers) {
        while (ItemAt(baseBets, place, offer.bet) < offer.bet) ++place;
        offer.coin = ItemAt(prices, place, -1);  // no price for a bet above all base bets
    }
    KeepWithin(offers, &BonusInfo::coin, std::max<int64_t>(minCoin, 0), maxCoin,
               PassiveEventManager::GetCoinBonusEventInfo(gameId));
    return offers;
}

}
