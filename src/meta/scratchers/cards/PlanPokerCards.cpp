/*
 * Lays out a poker card of nine hands, the first to be beaten by the other eight, and queues the
 * order in which they open. PlanPoker takes 45 cards and 8 prizes as indexes into the card's
 * cells, gives each hand a rectangle, and has WriteHand caption it. Who wins comes from lists on
 * the card; no hands are compared here. Laying precedes captions, because a caption is placed by
 * its cards' rectangles.
 */
#include "core/text/StringTableUtils.h"
#include "meta/scratchers/cards/CardPlan.h"
#include "wire/messages/Game.h"

namespace Korvane {

using ClientModels::PokerScratcherWinType;

namespace {

constexpr int HAND_CARDS = 5, HAND_COUNT = 9;
constexpr float RIBBON = 16;

Color GetHandColor(PokerScratcherWinType type) {
    using enum PokerScratcherWinType;
    switch (type) {
    case FIVE_OF_A_KIND:
    case ROYAL_FLUSH:
    case STRAIGHT_FLUSH: return {0.149f, 0, 0.22f, 1};
    case FOUR_OF_A_KIND: return {0.898f, 0.4f, 0, 1};
    case FULL_HOUSE: return {0.898f, 0, 0, 1};
    case FLUSH: return {0.486f, 0, 0.898f, 1};
    case STRAIGHT: return {0.231f, 0, 0.898f, 1};
    default: return {0, 0.4f, 0.898f, 1};
    }
}

// What it is shows once its last card has opened.
void WriteHand(CardPlan& plan, PokerScratcherWinType type, const Cells& hand) {
    // A type outside these two enum values gets no caption, so the hand simply opens without a
    // name.
    if (type < PokerScratcherWinType::FIVE_OF_A_KIND || type > PokerScratcherWinType::ONE_PAIR) return;
    const Rect first = plan.places[hand.front()], last = plan.places[hand.back()];
    plan.captions.push_back({StringTableUtils::GetGlobalText("COLLECTING_GAME_POKER_RULE_" + Value(type).Text()),
                             {first.x, first.y - 18, last.Right() - first.x, 20},
                             hand.back(),
                             GetHandColor(type)});
}

}

// The first hand is the one to beat.
void PlanPoker(CardPlan& plan) {
    const bool isMultiplied = plan.card.rule == ScratcherRule::POKER_MULTIPLIER;
    const Cells cards = plan.Take(HAND_COUNT * HAND_CARDS), prizes = plan.Take(HAND_COUNT - 1);
    const auto types = plan.card.Read<List<PokerScratcherWinType>>("pokerWinTypeList");
    const auto wins = plan.card.Read<List<bool>>("pokerWinList");
    // Both lists are indexed by hand below, so a short one has to stop the plan here; longer ones
    // are accepted.
    if (types.size() < HAND_COUNT || wins.size() < HAND_COUNT) throw std::out_of_range("fewer hands than it plays");

    Rect room = CardPlan::ROOM, strip = CutTop(room, 112);
    // The corner is cut before the strip is used, so that the first hand gets the width that is
    // left beside the multiplier.
    const Rect corner = isMultiplied ? CutRight(strip, 130) : Rect();
    plan.Head("SCRATCHER_HAND_TO_BEAT", strip);
    std::vector<Rect> places = Split(room, 2, 4, 10);
    places.insert(places.begin(), strip);
    CardOutcome outcome;
    for (int i = 0; i < HAND_COUNT; ++i) {
        const Cells hand(cards.begin() + i * HAND_CARDS, cards.begin() + (i + 1) * HAND_CARDS);
        Rect place = places[i];
        if (i > 0) plan.Lay({prizes[i - 1]}, CutRight(place, 118), 1, {112, 70});
        place.y += RIBBON;  // below the cards
        place.height -= RIBBON;
        plan.Lay(hand, place, HAND_CARDS, {58, 80});
        WriteHand(plan, types[i], hand);
        // The first hand shows its hit cards whatever the result, and wins[0] is not consulted.
        // The lights hang on the last card, so they come on when the hand is complete.
        if (i == 0 || wins[i])
            for (const int card : hand)
                if (plan.card.cells[card].isHit) plan.Light(hand.back(), {card});
        if (i > 0) outcome.Judge(plan, prizes[i - 1], wins[i]);
        plan.Play(hand);
    }
    outcome.Play(plan);
    if (isMultiplied) plan.PlayMultiplier(corner, !outcome.hit.empty());
}

}
