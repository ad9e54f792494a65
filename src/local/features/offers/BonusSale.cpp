/*
 * Both sales go the same way: look up what the bonus is worth in bets, check the order, let an
 * event change the bet or the price, take the payment, then issue a ticket and hand it over. A
 * sale for gems may also write its price on the ticket. That is what later lets BoostBonusForGems
 * charge the same price again and raise the ticket's bet by a drawn multiplier. On entering a
 * room, the client gets the plain prices in coins.
 */
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/Wallet.h"
#include "local/features/games/Slots.h"
#include "local/features/offers/Tickets.h"
#include "wire/messages/Event.h"
#include "wire/messages/Play.h"

// Sells tickets to a machine's bonus for gems or coins, and for gems a wheel that raises their bet.
namespace Korvane::Local {

namespace {

// Nothing is ever free by rounding.
int64_t RoundPrice(int64_t amount) { return amount < 100 ? std::max<int64_t>(1, amount) : amount / 10 * 10; }

// The event of the game that the player has seen.
template <class Data>
std::optional<Data> FindBonusEvent(Call& call, EventInfoType type, int id, int gameId) {
    // No such event means plain terms, but one for another game refuses the whole order.
    const auto event = FindShownEvent(call, type, id);
    if (!event) return {};
    const Data data = *event->constraints.As<Data>();
    if (data.gameId != gameId) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    return data;
}

// The bet the ticket is issued for and what is paid for it, in gems or coins as the caller
// reckons.
struct BonusTerms {
    int64_t bet, price;
};

// A sale counts before a multiplier, as the client shows only one.
template <class Sale, class Multiply>
BonusTerms WithBonusEvent(Call& call, const auto& request, BonusTerms plain, EventInfoType saleType,
                          EventInfoType multiplyType) {
    // Lowers the price and leaves the bet: 1,250 at 25 off is about 937 and becomes 930.
    if (const auto sale = FindBonusEvent<Sale>(call, saleType, request.bonusSaleEventId, request.gameId))
        return {plain.bet, RoundPrice(Hundredths(plain.price, 100 - sale->saleNumerator))};
    // Raises the bet and leaves the price: a bet of 1,000 at 150 makes a ticket for 1,500.
    if (const auto multiply =
            FindBonusEvent<Multiply>(call, multiplyType, request.bonusMultiplyEventId, request.gameId))
        return {RoundPrice(Hundredths(plain.bet, multiply->multiplierNumerator)), plain.price};
    return plain;
}

void CheckBonusOrder(const Call& call, const auto& request, int64_t worth) {
    // Has to run before anything is paid. A worth of 0 means the bonus isn't sold this way, and a
    // bet that FitBet would change isn't one the player may place.
    if (!call.catalogue.GetMachines().contains(request.gameId) || worth <= 0 ||
        request.ticketedBonusId != request.gameId || request.extraBet != 0 ||
        FitBet(call, request.gameId, request.bet) != request.bet)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

const Json::List& GetGemWheel(const Call& call) { return call.catalogue["bonus_sale"]["wheel"].Items(); }

// The wheel is offered to who can pay for it.
void SellBonusForGems(Call& call, const GemUseBonusRequest& request, GemUseBonusResponse& answer) {
    const int64_t worth = Whole(
        call.catalogue.GetAnswer("LobbyResponseV8")["winxNumeratorDict"][std::to_string(request.ticketedBonusId)]);
    CheckBonusOrder(call, request, worth);
    const Json& misc = call.catalogue.GetAnswer("LoginResponse")["values"]["misc"];
    // A gem's value in coins, less the discount; the level scales it below. It divides the price,
    // so it must not come out as zero.
    const int64_t plainValue =
        Hundredths(Whole(misc["GEM_VALUE_FOR_COIN"]), Whole(misc["GEM_VALUE_FOR_COIN_DISCOUNT_NUMERATOR"]));
    const int64_t gemValue = WithLevel(call, plainValue, "coin");
    // The worth is in hundredths of a bet: a bet of 10,000 at 5,000 is 500,000 coins, and with a
    // gem value of 2,000 that makes 250 gems.
    const auto [bet, price] = WithBonusEvent<EventDataBonusSale, EventDataBonusMultiply>(
        call, request, {request.bet, RoundPrice(Hundredths(request.bet, worth) / gemValue)}, EventInfoType::BONUS_SALE,
        EventInfoType::BONUS_MULTIPLY);
    SpendGems(call, price);
    const Ticket ticket = Ticket::Issue(call, request.gameId, bet);
    ticket.HandOver();
    answer.gameId = request.gameId;
    answer.ticketId = ticket.id;
    // The gems are those left after paying. With 400 gems and a price of 250, only 150 remain, so
    // the list stays empty and no price is noted for the wheel.
    if (!FindShownEvent(call, EventInfoType::GEM_BAB_BOOSTER, request.gemBabBoosterEventId) ||
        call.player.me.gem < price)
        return;
    ticket.gemPrice = price;
    for (const Json& numerator : GetGemWheel(call)) answer.multiplierNumeratorList.push_back(Whole(numerator));
}

// What was offered with it holds for as long as he thinks it over.
void BoostBonusForGems(Call& call, const GemUseBonusBoosterRequest& request, GemUseBonusBoosterResponse& answer) {
    const Ticket ticket(call, request.ticketId);
    // Only a ticket whose sale offered the wheel carries a price.
    if (ticket.gemPrice < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    SpendGems(call, ticket.gemPrice);
    std::vector<double> weights;
    // The chance falls with the square of the multiplier: 200 is drawn four times as often as 400.
    // The distribution scales the weights itself, so they needn't add up to 1.
    for (const Json& numerator : GetGemWheel(call)) weights.push_back(1 / (numerator.Number() * numerator.Number()));
    answer.multiplierIndex = std::discrete_distribution(weights.begin(), weights.end())(call.chance);
    // The index points into the same list from which the weights and the offer were made, so the
    // three agree.
    ticket.Boost(answer.multiplierNumerator = Whole(GetGemWheel(call)[answer.multiplierIndex]));
    answer.ticketId = ticket.id;
}

// In bets; 0 where it isn't sold for coins.
int64_t GetCoinBonusWorth(const Call& call, int gameId) {
    return Whole(call.catalogue["bonus_sale"]["betsForCoins"][std::to_string(gameId)]);
}

void SellBonusForCoins(Call& call, const CoinUseBonusRequest& request, CoinUseBonusResponse& answer) {
    const int64_t worth = GetCoinBonusWorth(call, request.gameId);
    CheckBonusOrder(call, request, worth);
    // Unlike the price in gems, the plain one isn't rounded. No price is noted on the ticket, so
    // it brings no wheel.
    const auto [bet, price] = WithBonusEvent<EventDataCoinBonusSale, EventDataCoinBonusMultiply>(
        call, request, {request.bet, request.bet * worth}, EventInfoType::COIN_BONUS_SALE,
        EventInfoType::COIN_BONUS_MULTIPLY);
    Spend(call, price);
    const Ticket ticket = Ticket::Issue(call, request.gameId, bet);
    ticket.HandOver();
    answer.gameId = request.gameId;
    answer.ticketId = ticket.id;
}

void TellCoinBonusPrices(Call& call, RoomEnterResponseV4& room) {
    const int64_t worth = GetCoinBonusWorth(call, call.turn.gameId);
    if (worth <= 0) return;
    // The two lists belong together by position, and events aren't reckoned in. At a worth of 50,
    // a bet of 2,000 is listed with 100,000.
    for (const int64_t bet : room.betList) {
        room.coinBonusBaseBetList.push_back(bet);
        room.coinBonusPriceList.push_back(bet * worth);
    }
}

const Feature BONUS_SALE{
    {"/v0/gem/use/bonus", SellBonusForGems},
    {"/v0/gem/use/bonus_booster", BoostBonusForGems},
    {"/v0/coin/use/bonus", SellBonusForCoins},
    {TellCoinBonusPrices},
};

}

}
