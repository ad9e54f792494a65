/*
 * Issues numbered tickets, keeps them among the player's stored numbers, and moves each between
 * two states: waiting in the inbox, or in hand as a free spin of the Bought kind. HandOver makes
 * the first into the second, and ReturnTickets turns it back when the lobby is told. Rewards and
 * sales differ in whether they hand a ticket over at once or send it by letter. Plays in hand are
 * counted by game and bet, so whoever changes a ticket's bet must move its play too.
 */
#include "local/features/offers/Tickets.h"

#include <fmt/core.h>

#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/Seat.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

namespace {

// Also the highest ticket id, which the Ticket constructor checks against.
int64_t& CountTickets(Call& call) { return call.player.Count("bonusSale/tickets"); }

// Not the ticket's own count: tickets of the same game and bet share it, and it changes when the
// bet does.
int64_t& PlaysOf(const Ticket& ticket) {
    return FreeSpinsLeft(ticket.call, FreeSpin::Bought, static_cast<int>(ticket.gameId), ticket.bet);
}

// In whole steps of the game's lowest bet, as the client reckons it.
int64_t GetTicketBet(const Call& call, int gameId, int64_t baseBet, bool growsWithTier) {
    // Fitting a bet of 0 yields the lowest one. With a step of 200, 1050 becomes 1000, and 150
    // would become 0 but is lifted to 200.
    const int64_t step = FitBet(call, gameId, 0);
    return std::max((growsWithTier ? WithTier(call, baseBet) : baseBet) / step * step, step);
}

// The inbox shows the bet that it has now.
RewardInfo DescribeTicket(const Ticket& ticket, BonusTag tag) {
    return {.type = RewardType::TICKETED_BONUS_TICKET,
            .value = RewardInfoValueTicketedBonusTicket{
                .gameId = static_cast<int>(ticket.gameId), .baseBet = ticket.bet, .tag = tag}};
}

void SendTicket(const Ticket& ticket, BonusTag tag) {
    const int gameId = static_cast<int>(ticket.gameId);
    const Json& letter = ticket.call.catalogue["bonus_sale"]["letter"];
    // The extra data is what the letter shows, and Boost may rewrite it. The last argument is the
    // result of accepting, from which HandOverAccepted learns the ticket.
    SendToInbox(ticket.call,
                {.title = letter["title"].Text(),
                 .message = letter["message"].Text(),
                 .type = InboxTypes::TICKETED_BONUS_TICKET_FOR_INBOX,
                 .extraData =
                     InboxExtraTicketedBonusTicketForInbox{
                         .gameId = gameId, .ticketId = ticket.id, .reward = DescribeTicket(ticket, tag), .tag = tag},
                 .rewardCauseType = RewardCauseType::TICKETED_BONUS_TICKET_DEAL},
                InboxResultTicketedBonusTicketForInbox{.gameId = gameId, .ticketId = ticket.id, .tag = tag});
}

Ticket IssuePromised(Call& call, const RewardInfoValueTicketedBonusTicket& promise) {
    // The level comes first; GetTicketBet then adds the tier and rounds last, so that the stored
    // bet is a whole number of steps.
    const int64_t bet =
        promise.applyLevelMultiplier ? WithLevel(call, promise.baseBet, "ticketedBonus") : promise.baseBet;
    return Ticket::Issue(call, promise.gameId, GetTicketBet(call, promise.gameId, bet, promise.applyTierMultiplier));
}

RewardResultTicketedBonusTicket GiveTicket(Call& call, const RewardInfoValueTicketedBonusTicket& promise) {
    const Ticket ticket = IssuePromised(call, promise);
    ticket.HandOver();
    return {.gameId = promise.gameId, .ticketId = ticket.id, .tag = promise.tag};
}

RewardResultTicketedBonusTicket GiveTicketByInbox(Call& call, const RewardInfoValueTicketedBonusTicket& promise) {
    const Ticket ticket = IssuePromised(call, promise);
    // Not handed over here: the ticket gets its play only when the letter is accepted.
    SendTicket(ticket, promise.tag);
    return {.gameId = promise.gameId, .ticketId = ticket.id, .tag = promise.tag};
}

Ticket IssueSold(Call& call, const Purchase& purchase, const ItemDetailInfoTicketedBonusTicket& item) {
    // A multiplier below 100, or none at all, counts as 100, so an event can only raise the bet:
    // 150 turns 1000 into 1500.
    const int64_t bet = Hundredths(WithLevel(call, item.bet, "ticketedBonus"),
                                   std::max<int64_t>(purchase.product.eventMultiplierNumerator, 100));
    return Ticket::Issue(call, item.gameId, GetTicketBet(call, item.gameId, bet, item.applyTierMultiplier));
}

ItemResultTicketedBonusTicket SellTicket(Call& call, Purchase& purchase,
                                         const ItemDetailInfoTicketedBonusTicket& item) {
    const Ticket ticket = IssueSold(call, purchase, item);
    ticket.HandOver();
    return {.ticketId = ticket.id};
}

ItemResultTicketedBonusTicketForInbox SellTicketByInbox(Call& call, Purchase& purchase,
                                                        const ItemDetailInfoTicketedBonusTicket& item) {
    const Ticket ticket = IssueSold(call, purchase, item);
    SendTicket(ticket, BonusTag::BUY_A_BONUS);
    return {.gameId = item.gameId, .ticketId = ticket.id, .tag = BonusTag::BUY_A_BONUS, .isForBoost = true};
}

void CheckTicketBooster(Call& call, const Purchase& booster) {
    // One ticket that the order does not fit refuses the whole purchase. An order without tickets
    // passes.
    for (const int id : booster.order.ticketIdList)
        if (!AddsTo(call, booster.order, "ticketId", id)) throw Refusal{Error::INVALID_PURCHASE_ERROR};
}

void BoostTickets(Call& call, const Purchase& booster) {
    if (booster.boostNumerator == 0) return;
    for (const int id : booster.order.ticketIdList) Ticket(call, id).Boost(booster.boostNumerator);
}

void HandOverAccepted(Call& call, InboxAcceptResponse& answer) {
    auto* const result = answer.inboxResult.As<InboxResultTicketedBonusTicketForInbox>();
    // Sees every accepted letter. The range is tested here because the constructor would refuse,
    // and so fail the accepting, where this is to leave the result alone.
    if (!result || result->ticketId < 1 || result->ticketId > CountTickets(call)) return;
    const Ticket ticket(call, result->ticketId);
    ticket.HandOver();
    // The bet as it is now, which may have been boosted since the letter was sent.
    result->totalBet = ticket.bet;
}

// What the player has left unplayed goes to his inbox.
void ReturnTickets(Call& call, LobbyResponseV8& lobby) {
    // From the newest down. Tickets of the same game and bet draw on one count, so with two in
    // hand and one play left, the newer comes back and the older counts as played.
    for (int id = static_cast<int>(CountTickets(call)); id > 0; --id) {
        const Ticket ticket(call, id);
        if (!ticket.isHandedOver || PlaysOf(ticket) < 1) continue;
        // The play is taken back and the flag cleared together. Otherwise the ticket could be
        // played while its letter waits, or accepting the letter would give no play.
        --PlaysOf(ticket);
        ticket.isHandedOver = false;
        SendTicket(ticket, BonusTag::BUY_A_BONUS);
        lobby.inboxList = GetInbox(call);
    }
}

// Tells its bet; 0 for one that has been played.
void UseTicket(Call& call, const TicketedBonusUseRequest& request, TicketedBonusUseResponseV1& answer) {
    const Ticket ticket(call, request.ticketId);
    // Only looks: the play is not used up here. An id that was never issued is still refused, by
    // the constructor.
    const int64_t bet = ticket.isHandedOver && PlaysOf(ticket) > 0 ? ticket.bet : 0;
    const Json prepared = Json::Object{{"base_bet", bet}, {"extra_bet", 0}};
    answer.contents = Scrambled(call, Json::Object{{"prepare_data", prepared}}, ReadContents(request.contents));
}

// Plays it at once, without the machine's reels.
void ClaimTicket(Call& call, const TicketedBonusClaimRequest& request, TicketedBonusClaimResponse& answer) {
    const Ticket ticket(call, request.ticketId);
    const Rounds::Table table = SitAt(call, static_cast<int>(ticket.gameId));
    // Claiming uses up the play, so the ticket cannot also be spun at the machine afterwards.
    if (!ticket.isHandedOver || PlaysOf(ticket)-- < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const Json asked =
        Json::Object{{"bet", ticket.bet}, {"extra_bet", Rounds::GetLeastExtraBet(table.machine, ticket.bet)}};
    call.turn.bet = ticket.bet;
    call.turn.win = Rounds::Spin(table, asked, Rounds::WishOfTicket(table.machine)).win;
    // What settling the table yields is added before Win is called, so that the player is paid in
    // one sum and the answer tells the same one.
    call.turn.win += Rounds::Settle(table);
    Win(call, call.turn.win);
    CountPlay(call);
    answer.earnCredit = answer.totalEarnCredit = call.turn.win;
    answer.tierMultiplier = 1;
}

const RewardKinds TICKET_REWARDS{
    {RewardType::TICKETED_BONUS_TICKET, GiveTicket},
    {RewardType::TICKETED_BONUS_TICKET_FOR_BOOST, GiveTicketByInbox, RewardRow::BY_INBOX},
};
const ItemKinds TICKET_ITEMS{
    {ItemType::TICKETED_BONUS_TICKET, SellTicket},
    {ItemType::TICKETED_BONUS_TICKET_FOR_INBOX, SellTicketByInbox},
};
const PurchaseRule TICKET_BOOSTERS{CheckTicketBooster, BoostTickets};
const Feature TICKETS{{"/v1/ticketed_bonus/use", UseTicket},
                      {"/v0/ticketed_bonus/claim", ClaimTicket},
                      {HandOverAccepted},
                      {ReturnTickets}};

}

Ticket::Ticket(Call& call, int id) : call(call), id(id) {
    if (id < 1 || id > CountTickets(call)) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
}

Ticket Ticket::Issue(Call& call, int gameId, int64_t bet) {
    // The count goes up first, since the constructor refuses an id above it.
    const Ticket ticket(call, static_cast<int>(++CountTickets(call)));
    ticket.gameId = gameId;
    ticket.bet = bet;
    return ticket;
}

void Ticket::HandOver() const {
    // The flag makes a second call do nothing, so one ticket gives one play. After ReturnTickets
    // has cleared it, the play can be given again.
    if (!std::exchange(isHandedOver, true)) GiveFreeSpins(call, FreeSpin::Bought, static_cast<int>(gameId), bet, 1);
}

void Ticket::Boost(int64_t numerator) const {
    // A ticket in hand has its play taken from the count of the old bet here, and put back below
    // under the new one. Boosting 1000 by 150 moves it from the plays at 1000 to those at 1500.
    if (std::exchange(isBoosted, true) || (isHandedOver && PlaysOf(*this)-- < 1))
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    bet = Hundredths(bet, numerator);
    if (isHandedOver) ++PlaysOf(*this);
    // A ticket still waiting has a letter that shows the old bet, so its reward is described
    // again.
    for (const InboxInfoV1& item : GetInbox(call))  // they share what is in them with the inbox itself
        if (auto* const waiting = item.extraData.As<InboxExtraTicketedBonusTicketForInbox>();
            waiting && waiting->ticketId == id)
            waiting->reward = DescribeTicket(*this, waiting->tag);
}

int64_t& Ticket::Field(std::string_view name) const {
    // Ticket 3 keeps its bet under "tickets/3/bet".
    return call.player.Number(fmt::format("tickets/{}/{}", id, name));
}

}
