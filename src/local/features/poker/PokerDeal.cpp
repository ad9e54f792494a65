/*
 * Deals one flip at the poker table and judges what the cards make. DealFlip shuffles a deck,
 * takes five cards and goes one of two ways: a bonus card replaces one of them and brings a prize,
 * or the cards that do not count are dealt again for a few steps. JudgeHand returns the rank
 * together with a flag for each card, and these flags decide what DealFlip keeps. Draws come from
 * call.chance one after another, so adding or moving one changes what the later ones yield.
 */
#include "local/features/poker/PokerDeal.h"

#include "engine/base/Saturating.h"
#include "local/features/Levels.h"
#include "local/features/games/Seat.h"
#include "local/features/games/VideoPoker.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

namespace {

using Cards = std::vector<int64_t>;
constexpr size_t DEALT = 5;

const Json& FlipRules(const Call& call) { return call.catalogue["poker_masters"]["flips"]; }

// By the ranks of the video poker, from a royal flush down to a pair of jacks. A lower pair counts here too.
PokerHand RankPlainHand(std::span<const int64_t> cards) {
    using enum PokerHand;
    // The order has to match the numbers of RankJacksOrBetter, from 0 for the royal flush to 8 for
    // one pair. A negative number means none of them.
    constexpr PokerHand RANKS[] = {ROYAL_FLUSH, STRAIGHT_FLUSH,  FOUR_OF_A_KIND, FULL_HOUSE, FLUSH,
                                   STRAIGHT,    THREE_OF_A_KIND, TWO_PAIRS,      ONE_PAIR};
    const int rank = RankJacksOrBetter(cards);
    // Beside a bonus card there are only four, which are no flush yet.
    if (rank >= 0 && (cards.size() == DEALT || RANKS[rank] != FLUSH)) return RANKS[rank];
    // Equal numbers share card / 4: the cards 20 and 23 both give 5, so they are a pair.
    for (size_t i = 0; i < cards.size(); ++i)
        for (size_t before = 0; before < i; ++before)
            if (cards[before] / 4 == cards[i] / 4) return ONE_PAIR;
    return NONE;
}

// Up to three of a kind, and at four of a kind, a card counts only if its number comes more than
// once: 5 5 9 9 K gives four hits and a miss. Higher ranks take the whole hand, and NONE takes no
// card.
std::vector<bool> FindHits(PokerHand rank, const Cards& cards) {
    std::vector<bool> hits;
    for (const int64_t card : cards) {
        const auto equal = std::ranges::count(cards, card / 4, [](int64_t each) { return each / 4; });
        const bool isOfNumbers = rank <= PokerHand::THREE_OF_A_KIND || rank == PokerHand::FOUR_OF_A_KIND;
        hits.push_back(rank != PokerHand::NONE && (!isOfNumbers || equal > 1));
    }
    return hits;
}

PokerCard DescribeCard(int64_t card) {
    // The special cards go first, or 52 and 53 would pass for a fourteenth rank. Plain ones run
    // from 0, which is rank 1 and suit 1, to 51, which is rank 13 and suit 4.
    if (card == JOKER) return {.rank = PokerRank::JOKER};
    if (card == BONUS_CARD) return {.rank = PokerRank::BONUS};
    return {.rank = static_cast<PokerRank>(card / 4 + 1), .suit = static_cast<PokerSuit>(card % 4 + 1)};
}

Engine::List<bool> ToList(const std::vector<bool>& flags) {
    auto list = Engine::List<bool>::Empty();
    for (const bool flag : flags) list.push_back(flag);
    return list;
}

VuzerOzuzeviFlipStep DescribeStep(const Cards& hand, const JudgedHand& judged) {
    VuzerOzuzeviFlipStep step{.handType = judged.rank, .holdList = ToList(judged.hits)};
    for (const int64_t card : hand) step.cardList.push_back(DescribeCard(card));
    return step;
}

// With weights 1 and 3 the second row comes three times in four. The result refers into rows,
// which must outlive it.
const Json& PickByWeight(Call& call, const Json& rows) {
    std::vector<double> weights;
    for (const Json& row : rows.Items()) weights.push_back(row["weight"].Number());
    return rows.Items()[std::discrete_distribution(weights.begin(), weights.end())(call.chance)];
}

// One of the prizes is his, whichever card he turns.
VuzerOzuzeviBonus DrawBonus(Call& call, const Json& wished, int64_t tickets) {
    const Json* bonus = &PickByWeight(call, FlipRules(call)["bonuses"]);
    // A wished type replaces the row drawn above; that draw is made either way.
    for (const Json& each : FlipRules(call)["bonuses"].Items())
        if (each["bonus"]["bonusType"] == wished) bonus = &each;
    auto drawn = FromJson<VuzerOzuzeviBonus>((*bonus)["bonus"]);
    // All candidates are scaled, not just the picked one, since the client gets the whole list and
    // DealFlip takes the prize out of it by selectedIndex.
    for (VuzerOzuzeviBonusRewardInfo& prize : drawn.candidateList) {
        if (prize.rewardType == RewardType::CREDIT) prize.amount = AtStakes(call, prize.amount);
        prize.amount = Engine::Saturating::Share(prize.amount, tickets, 1);
    }
    drawn.selectedIndex = static_cast<int>(call.chance() % drawn.candidateList.size());
    return drawn;
}

// Badges lie on two cards by chance.
Engine::List<bool> DealBadges(Call& call) {
    // A card drawn twice changes nothing, so the loop goes on until two different ones have a
    // badge.
    std::vector<bool> badges(DEALT);
    while (std::ranges::count(badges, true) < 2) badges[call.chance() % DEALT] = true;
    return ToList(badges);
}

}

// Works on a copy, so the caller's hand keeps its joker. The hits are in the order of the cards
// given.
JudgedHand JudgeHand(std::span<const int64_t> cards) {
    Cards hand(cards.begin(), cards.end());
    const auto joker = std::ranges::find(hand, JOKER);
    if (joker == hand.end()) {
        const PokerHand rank = RankPlainHand(hand);
        return {rank, FindHits(rank, hand)};
    }
    JudgedHand best;
    for (int64_t stand = 0; stand < JOKER; ++stand) {
        *joker = (stand + 4) % JOKER;  // aces last, so that the highest card is the one that it pairs
        const auto equal = std::ranges::count(hand, *joker / 4, [](int64_t card) { return card / 4; });
        // Four equal cards with the joker as their fifth. RankPlainHand has no such rank, so it is
        // settled here.
        const PokerHand rank = equal == DEALT ? PokerHand::FIVE_OF_A_KIND : RankPlainHand(hand);
        // On a tie the later card wins: with 5 9 K A of mixed suits, the pairs of fives, nines and
        // kings give way in turn to the aces.
        if (rank >= best.rank) best = {rank, FindHits(rank, hand)};
    }
    return best;
}

VuzerOzuzeviFlipResult DealFlip(Call& call, int64_t tickets) {
    // Taking the wish out of the save makes it count for one flip only.
    const Json wish = std::exchange(call.player.Document("poker/wish"), {});
    // With a wish, only what it names comes; without one, each thing comes once in as many flips
    // as the rules say.
    const auto comes = [&](const char* what) {
        if (!wish.IsNull()) return wish.Find(what) != nullptr;
        return call.chance() % static_cast<uint64_t>(Whole(FlipRules(call)[what])) == 0;
    };
    const Cards deck = Shuffled(call, 0, JOKER, wish["cards"]);
    auto next = deck.begin() + DEALT;
    Cards hand(deck.begin(), next);

    VuzerOzuzeviFlipResult result;
    const bool hasBonus = comes("bonus");
    if (hasBonus) {
        const size_t place = call.chance() % DEALT;
        // The four other cards are judged alone. Card and flag then go back in at the same place,
        // so that cardList and holdList still match.
        hand.erase(hand.begin() + place);
        JudgedHand judged = JudgeHand(hand);
        hand.insert(hand.begin() + place, BONUS_CARD);
        judged.hits.insert(judged.hits.begin() + place, false);
        VuzerOzuzeviFlipStep step = DescribeStep(hand, judged);
        step.bonusInfo = DrawBonus(call, wish["bonus"], tickets);
        result.bonusRewardInfo = step.bonusInfo->candidateList[step.bonusInfo->selectedIndex];
        result.finalHandType = judged.rank;
        result.flipStepList.push_back(step);
        return result;
    }

    JudgedHand judged = JudgeHand(hand);
    result.flipStepList.push_back(DescribeStep(hand, judged));
    const auto isComplete = [&] { return std::ranges::count(judged.hits, false) == 0; };
    int64_t reflips = 0;
    if (comes("reflips") && !isComplete()) {
        result.flipStepList[0].reflipSymbolList = DealBadges(call);
        reflips = wish.IsNull() ? Whole(PickByWeight(call, FlipRules(call)["reflipCounts"])["count"])
                                : Whole(wish["reflips"]);
    }
    // Hits stay and each miss takes the next card of the deck, so thrown cards never return. With
    // 9 9 2 5 K, three cards are drawn. A hand in which all five count ends the loop early.
    for (; reflips > 0 && !isComplete(); --reflips) {
        for (size_t i = 0; i < DEALT; ++i)
            if (!judged.hits[i]) hand[i] = *next++;
        judged = JudgeHand(hand);
        result.flipStepList.push_back(DescribeStep(hand, judged));
    }
    result.finalHandType = judged.rank;
    return result;
}

}
