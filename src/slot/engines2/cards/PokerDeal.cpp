/*
 * Reads the card lists of the hands, values them by the pay table of the open game and records the
 * wins on the spin. FindWins only computes, while Credit does the writing. The card indices are
 * looked up in the open game's CustomCardData, which therefore has to exist before FindWins is
 * called.
 */
#include "slot/engines2/cards/PokerDeal.h"

#include "blackboard/ContentBlackboardUtils.h"
#include "slot/engines2/cards/PokerPayTable.h"
#include "slot/engines2/cards/VideoPoker.h"

namespace RedoDoror::PokerDeal {

namespace {

int64_t DivideOrNothing(int64_t a, int64_t b) { return b == 0 ? 0 : a / b; }

}

List<List<int>> ReadCards(const BlackboardList& decks) {
    auto cards = List<List<int>>::Empty();
    for (const Blackboard* const deck : decks) cards.push_back(deck->GetValue<List<int>>("cardList"));
    return cards;
}

List<PokerWin> FindWins(const Stake& stake, const List<int64_t>& multipliers, const List<int64_t>& payouts,
                        const BlackboardList& decks) {
    // With a bet of 500 on 5 hands and a base wager of 20, each hand has 500 / 5 / 20 = 5 wagers;
    // a payout of 9 with multiplier 2 then earns 9 * 5 * 2 = 90. No hands or no base wager give 0
    // wagers.
    const int64_t wagers = DivideOrNothing(DivideOrNothing(stake.betCredit, stake.handCount), stake.baseWager);
    auto wins = List<PokerWin>::Empty();
    for (int hand = 0; hand < stake.handCount; ++hand) {
        const auto indices = decks.at(hand)->GetValue<List<int>>("cardList");
        std::array<CardInfo, VideoPoker::CARDS_COUNT> cards;
        // Checked before the copy, which writes into an array of fixed size.
        if (indices.size() != cards.size()) throw std::runtime_error("a hand has five cards");
        std::ranges::transform(indices, cards.begin(),
                               [](int index) { return CustomCardData::Instance()->cardAssets->cards.at(index); });
        const auto [rank, hits] = PokerPayTable::Current().Evaluate(cards);
        // A hand without a rank gets no entry, so a win is matched to its hand by owner and not by
        // its place in the list.
        if (rank < 0) continue;
        wins.push_back({.owner = hand,
                        .paytableIndex = rank,
                        .hitmap = List<bool>{hits[0], hits[1], hits[2], hits[3], hits[4]},
                        .earnCredit = payouts.at(rank) * wagers * multipliers.at(hand),
                        .multiplier = multipliers.at(hand)});
    }
    return wins;
}

void Credit(const List<PokerWin>& wins) {
    int64_t total = 0;
    for (const PokerWin& win : wins) total += win.earnCredit;
    // An empty list is written too, so the wins of an earlier deal do not stay on this board.
    BlackboardUtils::SetOrCreateValue(ContentBlackboard::Spin(), "winList", wins);
    ContentBlackboardUtils::AddEarnCredit(ContentBlackboard::Spin(), total);
}

// Keeps the order of the hands, and is empty if no entry has this bet.
List<int64_t> GetWaitingMultipliers(int64_t betPerHand) {
    auto multipliers = List<int64_t>::Empty();
    for (const Blackboard* const bet : BlackboardUtils::FindValue<BlackboardList>("./game/handMetaInfoPerBet"))
        if (bet->GetValue<int64_t>("betPerHand") == betPerHand)
            for (const Blackboard* const hand : bet->GetValue<BlackboardList>("handMetaInfoPerHand"))
                multipliers.push_back(hand->GetValue<int64_t>("multiplier"));
    return multipliers;
}

}
