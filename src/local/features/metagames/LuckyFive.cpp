/*
 * Deals playing cards for bets that are large enough, judges the last five as a poker hand and
 * adds its win to an unclaimed sum. That sum leaves in one of two ways: ClaimWins pays it out, or
 * SendLeftWins puts it in the inbox once the hand's event is no longer the running one. Hand, win
 * records and event id are kept with the player, and Table is the way to them that first starts
 * them anew for a new event.
 */
#include <algorithm>
#include <cmath>

#include "local/features/Inbox.h"
#include "local/features/Missions.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/VideoPoker.h"
#include "local/features/metagames/CommonGame.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

// Spins bring playing cards. The last five make a hand, each time that one comes, and what the hands have won waits
// until the player claims it, or goes to his inbox once the event is over. A test may say by "/nextCards" which cards
// come, one with each bet.
namespace Korvane::Local {

namespace {

constexpr size_t HAND_SIZE = 5;

const Json& CardRules(const Call& call) { return call.catalogue["lucky_five"]; }

LuckyFiveInfoResponse& KeptHand(Call& call) { return call.player.Kept<LuckyFiveInfoResponse>("luckyFive/hand"); }
bool IsOfEvent(Call& call, int eventId) { return call.player.Number("luckyFive/event") == eventId; }

void SendLeftWins(Call& call) {
    const auto event = FindEvent(call, EventInfoType::LUCKY_FIVE);
    // Nothing is sent while the event of this hand still runs, as the player can claim there.
    if (KeptHand(call).unclaimedWin <= 0 || (event && IsOfEvent(call, event->id))) return;
    const RewardInfoValueCredit coins{.credit = std::exchange(KeptHand(call).unclaimedWin, 0)};
    AddToInbox(call, {.type = RewardType::CREDIT, .value = coins}, RewardCauseType::LUCKY_FIVE,
               CardRules(call)["title"].Text(), CardRules(call)["message"].Text());
}

// The hand as it is now, and the latest wins. They begin anew with each event.
struct Table {
    explicit Table(Call& call, const EventInfo& event)
        : hand(KeptHand(call)), wins(call.player.Kept<LuckyFiveWinListResponse>("luckyFive/wins").recordList) {
        // This must come before the lines below: it compares the old event id, and the new hand
        // would wipe the unclaimed sum.
        SendLeftWins(call);
        if (std::exchange(call.player.Number("luckyFive/event"), event.id) != event.id) {
            hand = {.rule = LuckyFiveRule::HIGH_CARD};
            wins = {};
        }
    }

    // Both refer to the player's kept data, so changes outlive the Table.
    LuckyFiveInfoResponse& hand;
    MessageList<LuckyFiveWinRecord>& wins;
};

std::vector<int64_t> GetCards(const LuckyFiveInfoResponse& hand) {
    std::vector<int64_t> cards;
    for (const LuckyFiveCardInfo& card : hand.recentCardList) cards.push_back(card.number);
    return cards;
}

int64_t DrawCard(Call& call, const std::vector<int64_t>& held) {
    // Wished cards are used up from the front, one for each draw, with no regard to what is held.
    if (Json& wished = call.player.Document("luckyFive/nextCards"); !wished.Items().empty()) {
        Json::List cards = wished.Items();
        const int64_t card = Whole(cards.front());
        cards.erase(cards.begin());
        wished = std::move(cards);
        return card;
    }
    // A card already held is drawn again, except once in this many times; with 4, about a quarter
    // of such repeats stay. Held cards include the oldest of a full hand, though it is about to
    // go. The number must not be zero.
    const auto rest = static_cast<uint64_t>(Whole(CardRules(call)["againOneIn"]));
    int64_t card;
    do card = static_cast<int64_t>(call.chance() % 52);
    while (std::ranges::count(held, card) > 0 && call.chance() % rest != 0);
    return card;
}

size_t CountOfNumber(const std::vector<int64_t>& cards, int64_t card) {
    // Four cards in a row share a number: 20 to 23 all give 5, so 21 and 23 make a pair.
    return std::ranges::count(cards, card / 4, [](int64_t each) { return each / 4; });
}

LuckyFiveRule JudgeHand(const std::vector<int64_t>& cards) {
    // Five of one number needs a repeated card, as there are only four of each, so it is looked
    // for before the usual ranks.
    if (CountOfNumber(cards, cards[0]) == HAND_SIZE) return LuckyFiveRule::FIVE_OF_A_KIND;
    // Ranks from zero up are shifted by one to become rules, so rank 0 is rule 1. A negative rank
    // leaves only a pair or nothing to find.
    if (const int rank = RankJacksOrBetter(cards); rank >= 0) return static_cast<LuckyFiveRule>(rank + 1);
    const bool hasPair = std::ranges::any_of(cards, [&](int64_t card) { return CountOfNumber(cards, card) > 1; });
    return hasPair ? LuckyFiveRule::ONE_PAIR : LuckyFiveRule::HIGH_CARD;
}

// A list with one more at its end, from which the first goes where it would get too long.
template <class M>
void Append(MessageList<M>& list, size_t most, M last) {
    MessageList<M> kept;
    // With a most of 5, a list of 3 is copied whole and a list of 5 from its second entry. At most
    // one entry goes, so a list that is already too long does not shrink.
    for (size_t i = list.size() < most ? 0 : 1; i < list.size(); ++i) kept.push_back(list[i]);
    kept.push_back(std::move(last));
    list = kept;
}

void AddCard(Call& call, Table& table) {
    LuckyFiveInfoResponse& hand = table.hand;
    const auto card = static_cast<int>(DrawCard(call, GetCards(hand)));
    Append(hand.recentCardList, HAND_SIZE, {.number = card, .bet = call.turn.bet});
    Tell(call, {Deed::LUCKY_FIVE_CARD});

    // Each bet is divided before adding, and fractions are lost: bets of 100, 100, 200, 300 and
    // 300 give 20 + 20 + 40 + 60 + 60 = 200. Until there are five cards the sum is only part of an
    // average, and no win uses it.
    int64_t bets = 0;
    for (const LuckyFiveCardInfo& each : hand.recentCardList) bets += each.bet / static_cast<int64_t>(HAND_SIZE);
    hand.averageBet = bets;
    // Cleared before the early returns, so that a short hand or a high card does not show the win
    // of the hand before.
    hand.hitList = {};
    hand.earnCredit = 0;
    hand.rule = LuckyFiveRule::HIGH_CARD;
    const std::vector<int64_t> cards = GetCards(hand);
    if (cards.size() < HAND_SIZE) return;
    hand.rule = JudgeHand(cards);
    const bool isOfNumbers = hand.rule >= LuckyFiveRule::THREE_OF_A_KIND || hand.rule == LuckyFiveRule::FOUR_OF_A_KIND;
    // One flag for each card, in the order of the cards; a high card marks none.
    for (const int64_t each : cards)
        hand.hitList.push_back(hand.rule != LuckyFiveRule::HIGH_CARD &&
                               (!isOfNumbers || CountOfNumber(cards, each) > 1));
    if (hand.rule == LuckyFiveRule::HIGH_CARD) return;

    // The rule's number is the index into "pays", so that list must follow the order of the rules.
    // A pay of 2.5 goes on as 250 hundredths; rounding keeps 1.15 at 115, where cutting off could
    // give 114.
    const double pay = CardRules(call)["pays"].Items().at(static_cast<size_t>(hand.rule)).Number();
    hand.earnCredit = Hundredths(hand.averageBet, std::llround(100 * pay));
    // Claiming or mailing empties the first sum, while the total grows until the next event.
    // Records that drop off the list below take nothing from either.
    hand.unclaimedWin += hand.earnCredit;
    hand.totalWin += hand.earnCredit;
    Append(table.wins, Whole(CardRules(call)["records"]),
           {.bet = hand.averageBet,
            .win = hand.earnCredit,
            .rule = hand.rule,
            .pay = pay,
            .state = LuckyFiveWinState::UNCLAIMED});
}

Engine::List<int> ListCards(const LuckyFiveInfoResponse& hand) {
    auto cards = Engine::List<int>::Empty();
    for (const int64_t card : GetCards(hand)) cards.push_back(static_cast<int>(card));
    return cards;
}

LuckyFiveEnterInfo DescribeHand(Call& call) {
    const Table table(call, *FindEvent(call, EventInfoType::LUCKY_FIVE));
    return {.cardList = ListCards(table.hand),
            .hitList = table.hand.hitList,
            .isClaimable = table.hand.unclaimedWin > 0,
            .eligibleMinBet = Whole(CardRules(call)["leastBet"])};
}

// The client takes any news of the hand for a new card.
void DealCard(Call& call, SlotSpinResponseV3& spin) {
    // Comes before the checks, so that even a bet too small for a card sends what an ended event
    // left.
    SendLeftWins(call);
    const auto event = FindEvent(call, EventInfoType::LUCKY_FIVE);
    if (!event || call.turn.bet < Whole(CardRules(call)["leastBet"])) return;
    // A wished card skips the chance below, but the bet must still reach the least.
    const bool isWished = !call.player.Document("luckyFive/nextCards").Items().empty();
    if (!isWished && call.chance() % static_cast<uint64_t>(Whole(CardRules(call)["oneIn"])) != 0) return;
    Table table(call, *event);
    AddCard(call, table);
    const LuckyFiveInfoResponse& hand = table.hand;
    spin.metaGameInfo = MetaGameInfoV1{.type = EventInfoType::LUCKY_FIVE,
                                       .info = LuckyFiveWinInfo{.averageBet = hand.averageBet,
                                                                .earnCredit = hand.earnCredit,
                                                                .rule = hand.rule,
                                                                .cardList = ListCards(hand),
                                                                .hitList = hand.hitList,
                                                                .isClaimable = hand.unclaimedWin > 0}};
}

void ShowHand(Call& call, const LuckyFiveInfoRequest& request, LuckyFiveInfoResponse& answer) {
    answer = Table(call, NeedEvent(call, EventInfoType::LUCKY_FIVE, request.eventId)).hand;
    for (const Json& pay : CardRules(call)["pays"].Items()) answer.paytable.push_back(pay.Number());
}

// Also when that event has just ended, for who still looks at them.
MessageList<LuckyFiveWinRecord>& NeedWins(Call& call, int eventId) {
    // The Table is gone after this line, but the list it refers to belongs to the player, so the
    // reference stays good.
    if (!IsOfEvent(call, eventId)) return Table(call, NeedEvent(call, EventInfoType::LUCKY_FIVE, eventId)).wins;
    return call.player.Kept<LuckyFiveWinListResponse>("luckyFive/wins").recordList;
}

void ListWins(Call& call, const LuckyFiveWinListRequest& request, LuckyFiveWinListResponse& answer) {
    const auto& wins = NeedWins(call, request.eventId);
    // Newest first, since records are added at the end. The test comes before the index is used,
    // so an empty list gives nothing.
    for (size_t i = wins.size(); i-- > 0;) answer.recordList.push_back(wins[i]);
}

void ClaimWins(Call& call, const LuckyFiveClaimRequest& request, LuckyFiveClaimResponse& answer) {
    // NeedWins has to run before the sum is taken: for a new event it first mails the old wins,
    // which would otherwise be paid here.
    for (LuckyFiveWinRecord& win : NeedWins(call, request.eventId)) win.state = LuckyFiveWinState::CLAIMED;
    // The sum is emptied as it is read, so a second claim pays 0.
    Earn(call, answer.earnCredit = std::exchange(KeptHand(call).unclaimedWin, 0));
}

const Feature LUCKY_FIVE{{"/v0/lucky_five/info", ShowHand},
                         {"/v0/lucky_five/win_list", ListWins},
                         {"/v0/lucky_five/claim", ClaimWins},
                         {DealCard}};
// Shares its function with bets and Table. What it sends it also sets to zero, so it may run any
// number of times.
const MailRule LUCKY_FIVE_WINS{SendLeftWins};
const CommonGame LUCKY_FIVE_HAND{EventInfoType::LUCKY_FIVE, DescribeHand};

}

}
