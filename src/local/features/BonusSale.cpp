/*
 * Checks that machine, ticket and bet fit the catalogue, turns the feature's worth at that bet
 * into gems, takes them, and adds one bought free spin for that machine and bet.
 */
#include "local/features/Events.h"
#include "local/features/Slots.h"
#include "local/features/Wallet.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"

// Sells a machine's first feature for gems. It comes with the next spin at that bet.
namespace Korvane::Local {

namespace {

// From 100 on, the last digit is dropped: 99 stays 99, 257 becomes 250.
int64_t RoundPrice(int64_t gems) { return gems < 100 ? gems : gems / 10 * 10; }

void SellBonus(Call& call, const GemUseBonusRequest& request, GemUseBonusResponse& answer) {
    const int64_t worth = Whole(
        call.catalogue.GetAnswer("LobbyResponseV8")["winxNumeratorDict"][std::to_string(request.ticketedBonusId)]);
    const auto machine = call.catalogue.GetMachines().find(request.gameId);
    if (machine == call.catalogue.GetMachines().end() || worth <= 0 || request.ticketedBonusId != request.gameId ||
        request.extraBet != 0 || std::ranges::count((*machine->second)["bets"].Items(), Json(request.bet)) == 0)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};

    const Json& misc = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"];
    const int64_t gemValue =
        Whole(misc["GEM_VALUE_FOR_COIN"]) * Whole(misc["GEM_VALUE_FOR_COIN_DISCOUNT_NUMERATOR"]) / 100;
    // The worth is in hundredths of the bet: a bet of 10,000 and a worth of 5,000 make 500,000
    // coins, or 500 gems at 1,000 coins each.
    int64_t price = RoundPrice(request.bet * worth / 100 / gemValue);
    // A sale of another machine changes nothing. The reduced price is rounded again: 250 at 70
    // percent is 175, so 170.
    if (const auto event = FindEvent(call, EventInfoType::BONUS_SALE))
        if (const auto sale = event->constraints.As<EventDataBonusSale>(); sale->gameId == request.gameId)
            price = RoundPrice(price * sale->saleNumerator / 100);
    SpendGems(call, price);
    ++FreeSpinsLeft(call, FreeSpin::Bought, request.gameId, request.bet);
    answer.gameId = request.gameId;
    answer.ticketId = static_cast<int>(++call.player.Number("bonusSale/tickets"));
}

const Feature BONUS_SALE{{"/v0/gem/use/bonus", SellBonus}};

}

}
