/*
 * Plays a hand in two requests and lets a win be gambled in up to three more, with OpenRound
 * carrying the state from one to the next. DealPoker takes the stake and leaves the cards, the bet
 * and the multipliers there; DrawPoker takes them out, pays the hands and, after a win, leaves a
 * ticket. StartGamble turns the ticket into a stake, DealGamble doubles or loses it, and
 * TakeGamble closes the round. The multipliers for later deals outlast the round in the table's
 * kept data, sorted by bet.
 */
#include "local/features/games/VideoPoker.h"

#include <bit>
#include <numeric>

#include "local/features/Levels.h"
#include "local/features/Turns.h"
#include "local/features/Wallet.h"
#include "local/features/games/Seat.h"
#include "local/rounds/Jackpots.h"
#include "wire/messages/Play.h"

// Jacks or better, dealt by fair chance. Each hand draws from its own copy of the 47 cards that are left. Some ranks
// multiply what that hand wins in the next deal at the same bet. A royal flush wins the jackpot as well. A win can be
// doubled on the colour of a card.
//
// A test may wish for the first "cards" of a deal, of each hand's draw, or of a gamble.
namespace Korvane::Local {

namespace {

// The values are indexes into the game's "payouts" and "next_multipliers", so their order must
// match those lists.
enum { ROYAL_FLUSH, STRAIGHT_FLUSH, FOUR, FULL_HOUSE, FLUSH, STRAIGHT, THREE, TWO_PAIR, HIGH_PAIR };

}

// Collects the numbers and suits as bits and counts the pairs of equal cards, which is enough to
// tell the ranks apart without sorting. Expects a hand of five from one deck, and never an empty
// one.
int RankJacksOrBetter(std::span<const int64_t> cards) {
    // A bit for each number, from the ace up to the king.
    constexpr unsigned TEN_TO_ACE = 0b1'1110'0000'0001, JACKS_OR_BETTER = 0b1'1100'0000'0001;
    unsigned numbers = 0, repeated = 0, suits = 0;
    int equalPairs = 0;
    for (size_t i = 0; i < cards.size(); ++i) {
        // Must come before the next line, which marks the number as seen. Card 43 is a jack: 43 /
        // 4 is 10, so it sets bit 10, and 43 % 4 gives suit 3.
        repeated |= numbers & 1u << cards[i] / 4;
        numbers |= 1u << cards[i] / 4;
        suits |= 1u << cards[i] % 4;
        // Compares each card with those before it. Four equal cards make 6 pairs, a full house 3 +
        // 1 = 4, three of a kind 3 and two pairs 2.
        for (size_t before = 0; before < i; ++before) equalPairs += cards[before] / 4 == cards[i] / 4;
    }
    const bool isFlush = std::has_single_bit(suits);
    // The ace is the lowest bit, so ten to ace needs a pattern of its own. Otherwise the bits are
    // moved down to the lowest one: five to nine are bits 4 to 8 and become 0b11111. Five bits in
    // a row also mean that no number repeats.
    const bool isStraight = numbers == TEN_TO_ACE || numbers >> std::countr_zero(numbers) == 0b11111;
    if (isFlush && isStraight) return numbers == TEN_TO_ACE ? ROYAL_FLUSH : STRAIGHT_FLUSH;
    if (equalPairs == 6) return FOUR;
    if (equalPairs == 4) return FULL_HOUSE;
    if (isFlush) return FLUSH;
    switch (equalPairs) {
    case 3: return THREE;
    case 2: return TWO_PAIR;
    // The repeated bit tells which number the pair has: jacks set bit 10 and count, tens set bit 9
    // and don't.
    case 1: return repeated & JACKS_OR_BETTER ? HIGH_PAIR : -1;
    default: return isStraight ? STRAIGHT : -1;
    }
}

namespace {

using Hand = std::vector<int64_t>;
constexpr size_t HAND_SIZE = 5;

Hand ReadNumbers(const Json& list) {
    Hand numbers;
    for (const Json& each : list.Items()) numbers.push_back(Whole(each));
    return numbers;
}
Json WriteNumbers(const Hand& numbers) { return Json::List(numbers.begin(), numbers.end()); }
Json DescribeHand(const Hand& hand) { return Json::Object{{"card_list", WriteNumbers(hand)}}; }

// By rank, from one of the game's lists.
int64_t LookUp(const Json& byRank, const Hand& hand, int64_t otherwise) {
    // Hands below a pair of jacks have no place in the lists and get the caller's default: 0 as a
    // payout, 1 as a multiplier. A list shorter than the ranks makes at() throw.
    const int rank = RankJacksOrBetter(hand);
    return rank < 0 ? otherwise : Whole(byRank.Items().at(rank));
}
int64_t GetPayout(const Rounds::Table& table, const Hand& hand) {
    return LookUp(table.machine["enter"]["custom"]["payouts"], hand, 0);
}

// One for each of the most hands that can be played.
Hand GetMultipliers(const Rounds::Table& table, int64_t bet) {
    Hand multipliers = ReadNumbers(std::as_const(table.kept)["multipliers"][std::to_string(bet)]);
    // The last entry of "hand_list" has to be its greatest. Hands without a kept multiplier get 1,
    // so a bet that hasn't been played yet gives a list of ones.
    multipliers.resize(Whole(table.machine["enter"]["custom"]["hand_list"].Items().back()), 1);
    return multipliers;
}

Json DescribeMultipliers(const Rounds::Table& table, int64_t bet) {
    Json::List hands;
    for (const int64_t multiplier : GetMultipliers(table, bet))
        hands.push_back(Json::Object{{"multiplier", multiplier}});
    return Json::Object{{"bet_per_hand", bet}, {"hand_meta_info_per_hand", hands}};
}

// Also for who enters next.
void KeepMultipliers(const Rounds::Table& table, int64_t bet, const Hand& multipliers) {
    Json byBet = std::as_const(table.kept)["multipliers"];
    // Nothing is kept before the first deal, so the object is made here.
    if (!byBet.Is<Json::Object>()) byBet = Json::Object();
    byBet.Set(std::to_string(bet), WriteNumbers(multipliers));
    // Has to be stored before the loop, because DescribeMultipliers reads it back from the table.
    table.kept.Set("multipliers", byBet);
    Json::List bets;
    for (const Json& each : table.machine["bets"].Items()) bets.push_back(DescribeMultipliers(table, Whole(each)));
    table.kept.Set("custom", Json::Object{{"hand_meta_info_per_bet", bets}});
}

// What the dealt cards win, held as they are in each hand.
int64_t GetWorth(const Rounds::Table& table, const Hand& dealt, int64_t bet, const Hand& multipliers) {
    // The hands hold the same cards, so the multipliers can be added up first: a bet of 100, a
    // payout of 4 and multipliers 1, 3 and 2 give 100 * 4 * 6 = 2400.
    int64_t worth = bet * GetPayout(table, dealt) * std::reduce(multipliers.begin(), multipliers.end());
    if (RankJacksOrBetter(dealt) != ROYAL_FLUSH) return worth;
    // This is only a valuation, so the jackpot is taken from a copy and the table's own stays as
    // it is. The hands share the copy, so each one takes after those before it.
    Json untaken = table.kept;
    for (size_t hand = 0; hand < multipliers.size(); ++hand)
        worth += Rounds::Jackpots::Take({table.machine, untaken, table.chance, table.now}, 0, bet);
    return worth;
}

void DealPoker(Call& call, const VideoPokerDealRequestV2& request, VideoPokerDealResponseV3& answer) {
    const Rounds::Table table = SitAt(call, request.gameId);
    const Json asked = ReadContents(request.contents), wish = TakeWish(call);
    const int64_t bet = Whole(asked["bet_per_hand"]), hands = Whole(asked["hand_count"]);
    // Refused before anything is paid or closed. The check also keeps the number of hands within
    // the list of multipliers that is split below.
    if (std::ranges::count(table.machine["enter"]["custom"]["hand_list"].Items(), asked["hand_count"]) == 0)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    // Settles what an earlier round still owes, before its record is overwritten below.
    CloseOpenRound(call);
    std::tie(answer.gameDealCount, answer.bonusDealCount) = PayStake(
        call, {.bet = bet, .hands = hands, .isGameSpin = request.isGameDeal, .isBonusSpin = request.isBonusDeal});

    Hand dealt = Shuffled(call, 0, 51, wish["cards"]);
    dealt.resize(HAND_SIZE);
    // Playing a hand uses up its multiplier, while hands that aren't played keep theirs. With 3,
    // 1, 2, 5, 1 waiting and three hands, this deal gets 3, 1, 2 and what stays is 1, 1, 1, 5, 1.
    Hand waiting = GetMultipliers(table, bet);
    const Hand multipliers(waiting.begin(), waiting.begin() + hands);
    std::fill_n(waiting.begin(), hands, 1);
    KeepMultipliers(table, bet, waiting);
    Rounds::Jackpots::BeginTurn(table);
    // DrawPoker takes the bet, the cards and the multipliers from this record and not from its
    // request, so the draw counts with what was staked.
    OpenRound(call) = Json::Object{{"owed", GetWorth(table, dealt, bet, multipliers)},  // who leaves has held all
                                   {"bet", bet},
                                   {"dealt", WriteNumbers(dealt)},
                                   {"multipliers", WriteNumbers(multipliers)}};

    CountPlay(call);
    TellAsOfASpin(call, answer);
    // One deck is enough, since the hands start from the same five cards.
    const Json contents = Json::Object{{"decks", Json::List{DescribeHand(dealt)}},
                                       {"multipliers", WriteNumbers(multipliers)},
                                       {"hand_meta_info_for_bet", DescribeMultipliers(table, bet)},
                                       {"staked_jackpot_list", Rounds::Jackpots::Staked(table)}};
    answer.contents = Scrambled(call, Damaged(contents, wish), asked);
}

Hand DrawHand(Call& call, const Hand& dealt, const Json::List& helds, const Json& wished) {
    Hand rest = Shuffled(call, 0, 51, wished), hand = dealt;
    // Wished cards that are already in the dealt hand drop out here as well, so a card can't
    // appear twice in one hand.
    std::erase_if(rest, [&](int64_t card) { return std::ranges::count(dealt, card) > 0; });
    // Only a held value of true keeps a card. The next card is used up just where one is replaced,
    // so cards 1 and 3 thrown away get rest[0] and rest[1]. The caller has checked that there are
    // five values.
    for (size_t i = 0, next = 0; i < HAND_SIZE; ++i)
        if (helds[i] != Json(true)) hand[i] = rest[next++];
    return hand;
}

void DrawPoker(Call& call, const VideoPokerDrawRequestV2& request, VideoPokerDrawResponseV2& answer) {
    const Rounds::Table table = SitAt(call, request.gameId);
    // Taking the record out lets a deal be drawn once: a repeated draw finds no "dealt" and is
    // refused, as is a draw while a gamble is open.
    const Json asked = ReadContents(request.contents), wish = TakeWish(call), deal = std::exchange(OpenRound(call), {});
    if (!deal.Find("dealt") || asked["helds"].Items().size() != HAND_SIZE)
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const int64_t bet = Whole(deal["bet"]);
    const Hand multipliers = ReadNumbers(deal["multipliers"]);
    // Starts from what is waiting, so hands that weren't played this time keep their multipliers.
    // The loop replaces the others.
    Hand next = GetMultipliers(table, bet);
    Json::List decks, jackpots;
    for (size_t i = 0; i < multipliers.size(); ++i) {
        const Hand hand = DrawHand(call, ReadNumbers(deal["dealt"]), asked["helds"].Items(), wish["cards"]);
        decks.push_back(DescribeHand(hand));
        // The multiplier applies to the payout but not to the jackpot: a bet of 100, a payout of 3
        // and a multiplier of 2 add 600.
        call.turn.win += bet * GetPayout(table, hand) * multipliers[i];
        next[i] = LookUp(table.machine["next_multipliers"], hand, 1);
        if (RankJacksOrBetter(hand) != ROYAL_FLUSH) continue;
        // Taken from the table itself this time, once for each royal flush.
        const int64_t award = Rounds::Jackpots::Take(table, 0, bet);
        call.turn.win += award;
        jackpots.push_back(Json::Object{{"hand_index", static_cast<int64_t>(i)},
                                        {"is_jackpot", true},
                                        {"jackpot_index", 0},
                                        {"jackpot_award_amount", award}});
    }
    // Stored before the answer is put together, whose "hand_meta_info_for_bet" is read back from
    // the table.
    KeepMultipliers(table, bet, next);
    Win(call, call.turn.win);
    CountPlay(call);

    Json contents = Json::Object{{"decks", decks},
                                 {"multipliers", deal["multipliers"]},
                                 {"next_multipliers", WriteNumbers(next)},
                                 {"hand_meta_info_for_bet", DescribeMultipliers(table, bet)},
                                 {"jackpots", jackpots},
                                 {"jackpot_list", Rounds::Jackpots::Growing(table, Rounds::Jackpots::BaseBet(table))},
                                 {"earn_credit", call.turn.win}};
    // The win has been paid by now, so the offer names a stake but nothing owed, and a player who
    // ignores it loses nothing. Without a win there is no ticket.
    if (call.turn.win > 0) {
        const std::string ticket = std::to_string(call.ordinal);
        OpenRound(call) =
            Json::Object{{"ticket", ticket}, {"stake", call.turn.win}, {"doubles", table.machine["doubles"]}};
        contents.Set("gamble_ticket", Json::Object{{"ticket_id", ticket}});
    }
    answer.contents = Scrambled(call, Damaged(contents, wish), asked);
}

void StartGamble(Call& call, const GambleStartRequestV2& request, GambleStartResponseV2& answer) {
    const Json asked = ReadContents(request.contents), offer = OpenRound(call);
    if (!offer.Find("ticket") || offer["ticket"] != asked["ticket_id"])
        throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    // The stake is the win DrawPoker has already paid, so it is taken back like a bet.
    PayBet(call, Whole(offer["stake"]));
    AddExperience(call, Whole(offer["stake"]));
    // Replaces the ticket, so it can't start a second gamble. The full stake is owed from here on,
    // and taking it without a deal gives it back.
    OpenRound(call) =
        Json::Object{{"owed", offer["stake"]}, {"counted", offer["stake"]}, {"doublesLeft", offer["doubles"]}};
    answer.contents = Scrambled(call, Json::Object{{"credit", offer["stake"]}}, asked);
}

// The player selects 0 for black and 1 for red, which are the even and the odd suits.
void DealGamble(Call& call, const GambleDealRequestV2& request, GambleDealResponseV2& answer) {
    const Json asked = ReadContents(request.contents), wish = TakeWish(call), gamble = OpenRound(call);
    // After a loss or the last double this is 0, and nothing more is dealt until a new gamble
    // begins.
    if (Whole(gamble["doublesLeft"]) < 1) throw Refusal{Error::INVALID_PARAM_FORMAT_ERROR};
    const int64_t card = Shuffled(call, 0, 51, wish["cards"]).front();
    // The suit is card % 4, and as 4 is even, card % 2 has the same parity. Card 43 is odd and
    // wins for a selection of 1.
    const bool wins = card % 2 == Whole(asked["selected_index"]);
    // Nothing is paid here; the credit stays owed in the record. From 500 with 3 doubles left, a
    // win leaves 1000 and 2, a loss leaves 0 and 0.
    const int64_t credit = wins ? 2 * Whole(gamble["owed"]) : 0, left = wins ? Whole(gamble["doublesLeft"]) - 1 : 0;
    OpenRound(call) = Json::Object{{"owed", credit}, {"counted", gamble["counted"]}, {"doublesLeft", left}};
    const Json contents = Json::Object{{"card", card}, {"credit", credit}, {"may_go_on", left > 0}};
    answer.contents = Scrambled(call, Damaged(contents, wish), asked);
}

// Closing the round settles what the gamble still owes, and the answer tells that amount.
void TakeGamble(Call& call, const GambleTakeRequest& request, GambleTakeResponseV2& answer) {
    answer.contents =
        Scrambled(call, Json::Object{{"earn_credit", CloseOpenRound(call)}}, ReadContents(request.contents));
}

const Feature VIDEO_POKER{
    {"/v3/video_poker/deal", DealPoker}, {"/v2/video_poker/draw", DrawPoker}, {"/v2/gamble/start", StartGamble},
    {"/v2/gamble/deal", DealGamble},     {"/v2/gamble/take", TakeGamble},
};

}

}
