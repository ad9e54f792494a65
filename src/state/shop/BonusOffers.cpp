/*
 * Prices the open game's bonuses and holds a purchase to the terms that the player saw. The list
 * functions pair the game's bets with extra bets, price them in gems or coins and drop those
 * outside the range. MakeBonusAction turns a chosen offer into an action with a product;
 * ShowBonusTerms then works in the event's sale or multiplier and stores the outcome in that
 * action. GetShownTerms reads it back, so an event that starts or ends in between changes nothing.
 */
#include "state/shop/BonusOffers.h"

#include "engine/base/Saturating.h"
#include "state/Screens.h"
#include "state/games/Bets.h"
#include "state/inbox/InAppMessages.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/shop/BonusPrices.h"
#include "state/shop/ProductUtils.h"
#include "wire/enums/Event.h"
#include "wire/enums/Notice.h"
#include "wire/messages/Common.h"

namespace Korvane::IAMUtils {

using namespace BlackboardQueryUtils;

namespace {

std::vector<BonusInfo> GetUnpricedBonuses() {
    std::vector<BonusInfo> offers;
    if (!IsIngame()) return offers;
    const auto forced = StateValue<List<int>>{"./forcedExtraBetRatioIndexList"}();
    for (const int64_t bet : GetBetList()) {
        // The number of offers so far is the index of the current bet. Bets past the end of the
        // forced list use its last entry: with 3 forced ratios, 5 bets take places 0, 1, 2, 2 and
        // 2.
        const int place = std::min(static_cast<int>(offers.size()), static_cast<int>(forced.size()) - 1);
        const int ratio =
            IsUseForcedExtraBetRatio() ? ItemAt(forced, place) : StateValue<int>{"./defaultBabExtraBetIndex"}();
        offers.push_back({.bet = bet, .extraBet = GetExtraBet(bet, ratio)});
    }
    return offers;
}

void KeepWithin(std::vector<BonusInfo>& offers, int64_t BonusInfo::* price, int64_t least, int64_t most,
                const EventRef& event) {
    // The offers hold prices before the sale, so the limit is raised instead. With a denominator
    // of 100, a limit of 800 at 20 percent off becomes 800 * 100 / 80 = 1000. At 100 percent or
    // more it stays, as there is nothing sensible to divide by.
    if (IsBonusSale(event))
        if (const int64_t rest = 100 - PassiveEventManager::GetEventInfoMultiplierNumerator(event); rest > 0)
            most = most * NumberUtils::GetGlobalDenominator() / rest;
    std::erase_if(offers, [&](const BonusInfo& offer) { return offer.*price < least || offer.*price > most; });
}

constexpr const char* SHOWN_TERMS = "terms";

BonusTerms GetTermsNow(Blackboard* action) {
    BonusTerms terms{
        .isForCoins = ReadValue<ClientModels::ActionType>(action, "type") == ClientModels::ActionType::BUY_COIN_BONUS,
        .gameId = ReadValue<int>(action, "gameId"),
        .ticketedBonusId = ReadValue<int>(action, "ticketedBonusId"),
        .plainBet = ReadValue<int64_t>(action, "bet"),
        .extraBet = ReadValue<int64_t>(action, "extraBet")};
    terms.bet = terms.plainBet + terms.extraBet;
    terms.price = terms.plainPrice =
        terms.isForCoins
            ? CalculateBonusCoin(terms.plainBet)
            : CalculateGem(terms.plainBet, terms.extraBet, GetWinXNumeratorFromTicketedBonusID(terms.ticketedBonusId));

    const EventRef event = terms.isForCoins ? PassiveEventManager::GetCoinBonusEventInfo(terms.gameId)
                                            : PassiveEventManager::GetBonusEventInfo(terms.gameId);
    terms.eventId = IdOf(event);
    if (IsBonusSale(event)) {
        terms.salePercent = std::clamp<int64_t>(PassiveEventManager::GetEventInfoMultiplierNumerator(event), 0, 99);
        // With a denominator of 100, a plain price of 250 at 30 percent off gives 175, then 170
        // without its last digit. A plain price of 0 stays 0.
        terms.price = std::max(
            std::min<int64_t>(terms.plainPrice, 1),  // no sale makes it free
            RemoveUnitOfDigit(NumberUtils::GetMultiplierNumeratorValue(terms.plainPrice, 100 - terms.salePercent)));
    } else if (event) {
        // A multiplier changes the bet, extra bet included, and leaves the price. ProductUtils
        // rounds the same way for the product's id, so the two have to change together.
        terms.numerator = PassiveEventManager::GetEventInfoMultiplierNumerator(event);
        terms.bet = RemoveUnitOfDigit(NumberUtils::GetMultiplierNumeratorValue(terms.bet, terms.numerator));
    }
    return terms;
}

}

int64_t CalculateGem(int64_t bet, int64_t extraBet, int64_t winx) {
    const int64_t denominator = NumberUtils::GetGlobalDenominator();
    const int64_t plainValue =
        Saturating::Share(StateValue<int64_t>{"/values/misc/GEM_VALUE_FOR_COIN"}(),
                          StateValue<int64_t>{"/values/misc/GEM_VALUE_FOR_COIN_DISCOUNT_NUMERATOR"}(), denominator);
    const int64_t gemValue = LevelUtils::GetLevelMultiplierNumeratorValue(plainValue, "coin");
    // With a denominator of 100, a bet of 1000, an extra bet of 500, a winx of 10000 and a gem
    // value of 950 give 150000 / 950 = 157, cut to 150. The test keeps a gem value of 0 from being
    // divided by.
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
    // The place isn't reset between offers, so bets and base bets both have to ascend. With base
    // bets 100, 200 and 500, a bet of 150 stops at 200. Past the end ItemAt gives back the bet
    // itself, which ends the loop.
    int place = 0;
    for (BonusInfo& offer : offers) {
        while (ItemAt(baseBets, place, offer.bet) < offer.bet) ++place;
        offer.coin = ItemAt(prices, place, -1);  // no price for a bet above all base bets
    }
    // A lower limit of at least 0 throws out the offers priced -1.
    KeepWithin(offers, &BonusInfo::coin, std::max<int64_t>(minCoin, 0), maxCoin,
               PassiveEventManager::GetCoinBonusEventInfo(gameId));
    return offers;
}

std::vector<BonusInfo> GetBonusInfoList(Blackboard* component) {
    return GetBonusInfoList(ReadValue<int64_t>(component, "minGem"), ReadValue<int64_t>(component, "maxGem"),
                            GetWinXNumeratorFromTicketedBonusID(ReadValue<int>(component, "ticketedBonusId")),
                            ReadValue<int>(component, "gameId"));
}

int64_t CalculateBonusCoin(int64_t baseBet) {
    const auto baseBets = StateValue<List<int64_t>>{"./coinBonusBaseBetList"}();
    const auto prices = StateValue<List<int64_t>>{"./coinBonusPriceList"}();
    // The base bets have to ascend for the binary search. Unlike in GetCoinBonusInfoList, a bet
    // above the last one still gets a price, the last.
    const auto place = std::lower_bound(baseBets.begin(), baseBets.end(), baseBet) - baseBets.begin();
    return ItemAt(prices, std::min<int>(place, std::ssize(prices) - 1));
}

bool IsBonusSale(const EventRef& event) {
    using enum ClientModels::EventInfoType;
    return event && (event->type == BONUS_SALE || event->type == COIN_BONUS_SALE);
}

BonusTerms ShowBonusTerms(Blackboard* action) {
    const BonusTerms terms = GetTermsNow(action);
    BlackboardUtils::SetOrCreateValue(action, SHOWN_TERMS, terms);
    // The product has to be in the action by now; MakeBonusAction puts it there.
    BlackboardUtils::SetOrCreateValue(ReadValue<Ref<Blackboard>>(action, "product"),
                                      terms.isForCoins ? "coinPrice" : "gemPrice", terms.price);
    return terms;
}

BonusTerms GetShownTerms(Blackboard* action) {
    const auto shown = BlackboardUtils::FindVariable<BonusTerms>(action, SHOWN_TERMS);
    return shown ? *shown : GetTermsNow(action);
}

Blackboard* MakeBonusAction(Blackboard* holder, Blackboard* range, const BonusInfo& offer,
                            ClientModels::ActionType type) {
    using BlackboardUtils::SetOrCreateValue;
    Blackboard* const action = BlackboardUtils::GetOrCreateBlackboard(holder, "action");
    for (const char* const key : {"gameId", "ticketedBonusId"})
        SetOrCreateValue(action, key, ReadValue<int>(range, key));
    SetOrCreateValue(action, "bet", offer.bet);
    SetOrCreateValue(action, "extraBet", offer.extraBet);
    SetOrCreateValue(action, "type", type);
    // The product's id is made from the values written above, so this step comes last.
    if (type == ClientModels::ActionType::BUY_BONUS) ProductUtils::MakeBonusProduct(action, "buy_bonus");
    else ProductUtils::MakeCoinBonusProduct(action, "buy_bonus");
    return action;
}

DESCRIBE_RECORD(BonusTerms, FIELDS(isForCoins, gameId, ticketedBonusId, plainBet, extraBet, bet, price, plainPrice,
                                   eventId, salePercent, numerator))

}
