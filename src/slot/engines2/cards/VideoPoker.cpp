/*
 * Plays a round of video poker on screen: it fills a group of hands, opens the deal, lets the
 * player hold cards, then shows the draw and its results. UpdateDecks, UpdateWin and UpdateJackpot
 * come first and store the data, the results on a blackboard of each hand; Deal, Draw and their
 * routines read it later. The status moves through Reset, Deal, Draw, Drawing and Ready. Hand 0 is
 * the player's own, and what is held there is copied to the others.
 */
#include "slot/engines2/cards/VideoPoker.h"

#include "blackboard/BlackboardUtils.h"
#include "core/events/MessageDispatcher.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engines2/cards/PokerPayTable.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"

namespace RedoDoror {

using BlackboardUtils::SetOrCreateValue;

namespace {

void SetDisabled(const CardInstance& card, bool isDisabled) {
    Ref(card.Get<Animator>())->SetBool("Disabled", isDisabled);
}

// Null if the variable holds no object, or one without such an element.
ContextElement* ElementOf(SceneObject& display, std::string_view name) {
    const auto object = Blackboard::Of(display)->GetValue<Ref<SceneObject>>(name);
    return object ? object->Get<ContextElement>() : nullptr;
}

}

void VideoPoker::InitializeHandsGroup(int group) {
    HandsGroup& chosen = *handsGroups.at(group);
    lastGroup = group;
    chosen.sceneObject->SetActive(true);
    chosen.InitializeHands(Bind(this, &VideoPoker::OnClick), CARDS_COUNT);
    for (int hand = 0; hand < std::ssize(Hands()); ++hand) {
        // Has to run before TriggerResult, which works on the running graph.
        Ref(PartOf(hand, "result").Get<GraphOwner>())->StartBehaviour();
        TriggerResult(hand, "Idle");
    }
}

void VideoPoker::ReleaseHandsGroup() {
    // Below 0 no group was opened. A second call does no harm to the pools, as the hands are
    // already empty by then.
    if (lastGroup < 0) return;
    handsGroups[lastGroup]->ReleaseHands();
    handsGroups[lastGroup]->sceneObject->SetActive(false);
}

void VideoPoker::UpdateDecks(const List<List<int>>& cardLists) {
    const std::vector<CardInfo>& cards = CustomCardData::Instance()->cardAssets->cards;
    decks.clear();
    for (const List<int>& indices : cardLists) {
        auto& deck = decks.emplace_back();
        for (const int index : indices) deck.push_back(cards.at(index));
    }
}

void VideoPoker::UpdateWin(const List<PokerWin>& wins) {
    const auto write = [this](const PokerWin& win, const std::string& title) {
        Blackboard* const board = &ResultOf(win.owner);
        SetOrCreateValue(board, "paytableIndex", win.paytableIndex);
        SetOrCreateValue(board, "hitmap", win.hitmap);
        SetOrCreateValue(board, "title", title);
        SetOrCreateValue(board, "earnCredit", win.earnCredit);
        // A credit of 90 with multiplier 2 shows as 45; a multiplier of 0 gives 0 instead of a
        // division by zero.
        SetOrCreateValue(board, "earnCreditWithoutMultiplier", win.multiplier ? win.earnCredit / win.multiplier : 0);
        SetOrCreateValue(board, "multiplier", win.multiplier);
    };
    // Blanks all hands first, since the wins list only the winners and the others would keep the
    // result of the round before. An index of -1 stands for no win.
    for (int hand = 0; hand < std::ssize(Hands()); ++hand)
        write({.owner = hand, .paytableIndex = -1, .multiplier = 1}, "");
    for (const PokerWin& win : wins) {
        write(win, PokerPayTable::Current().ranks.at(win.paytableIndex).name);
        // Not part of the blank result, so it means something only where the index is not
        // negative. There has to be a colour for each rank.
        SetOrCreateValue(&ResultOf(win.owner), "winColor", winColors.at(win.paytableIndex));
    }
}

void VideoPoker::UpdateJackpot(const BlackboardList& jackpots) {
    const auto write = [this](int hand, bool isJackpot, int jackpotIndex, int64_t amount) {
        SetOrCreateValue(&ResultOf(hand), "isJackpot", isJackpot);
        SetOrCreateValue(&ResultOf(hand), "jackpotIndex", jackpotIndex);
        SetOrCreateValue(&ResultOf(hand), "jackpotAwardAmount", amount);
    };
    // Cleared for all hands first, as in UpdateWin.
    for (int hand = 0; hand < std::ssize(Hands()); ++hand) write(hand, false, -1, 0);
    for (const Blackboard* const each : jackpots)
        write(each->GetValue<int>("handIndex"), each->GetValue<bool>("isJackpot"), each->GetValue<int>("jackpotIndex"),
              each->GetValue<int64_t>("jackpotAwardAmount"));
}

Routine VideoPoker::Reset() {
    gameStatus = GameStatus::Reset;
    bool closesAny = false;
    for (int hand = 0; hand < std::ssize(Hands()); ++hand) {
        for (const auto& card : Hands()[hand]->cards) {
            // Read before the trigger, because the states of the card may change it.
            closesAny |= card->opened;
            if (card->opened) TriggerState(*card->fsmOwner, "Close");
            SetDisabled(*card, false);
        }
        TriggerResult(hand, "Idle");
    }
    // With no open card there is nothing to wait for, and the status moves on at once.
    if (closesAny) {
        co_await Scaled(closeCardsDelay);
        co_await EndOfFrame();
    }
    gameStatus = GameStatus::Deal;
}

void VideoPoker::Deal() {
    auto& dealt = Ref(Hands().at(0)->Get<CardDeckInstance>())->deck;
    dealt.clear();
    // The order of a card is its place in the deck. The same card goes to the view and to the list
    // beside the hand.
    for (const auto& card : MasterCards()) dealt.push_back(card->cardInfo = decks.at(0).at(card->order));
    DealSequence();
}

// Waits for Reset to reach the status Deal, so Deal may be called while the old cards are still
// closing.
Routine VideoPoker::DealSequence() {
    while (gameStatus != GameStatus::Deal) co_await NextFrame();
    for (const auto& card : MasterCards()) TriggerState(*card->fsmOwner, "Open");
    if (!ignoreCardOpenDelay) co_await Scaled(masterCardOpenDelay);
    // True when the dealt cards win before any exchange. A missing variable counts as no win.
    if (BlackboardUtils::FindVariable<int>(&ResultOf(0), "paytableIndex").Or(-1) >= 0) {
        co_await Seconds(handWinBoardDelay);
        TriggerResult(0, "PreWin");
    }
    // Only now, so that no card can be held before the deal has been shown.
    SetClickable(true);
    gameStatus = GameStatus::Draw;
    onStartedGame();
}

void VideoPoker::Draw(List<int64_t> multipliers) {
    SetClickable(false);
    Ref(Hands().at(0)->Get<CardDeckInstance>())->deck.clear();
    for (size_t hand = 0; hand < Hands().size(); ++hand)
        for (const auto& card : Hands()[hand]->cards)
            if (!card->held) card->cardInfo = decks.at(hand).at(card->order);
    DrawSequence(std::move(multipliers));
}

Routine VideoPoker::DrawSequence(List<int64_t> multipliers) {
    TriggerResult(0, "Idle");
    gameStatus = GameStatus::Drawing;
    co_await Scaled(closeCardsDelay);
    co_await EndOfFrame();
    for (int hand = 0, count = static_cast<int>(Hands().size()); hand < count; ++hand) {
        co_await OpenDrawnCards(hand);
        // Started but not awaited, so the next hand can open while this result is still to come. A
        // hand beyond the end of the list gets 1, which shows no multiplier.
        ResultSequence(hand, hand < std::ssize(multipliers) ? multipliers[hand] : 1);
        if (hand + 1 < count) co_await Scaled(hand == 0 ? masterHandWaitTime : slaveHandWaitTime);
    }
    // Nothing here waits for the result sequences to end, so this pause is the time they have
    // before the game counts as over.
    co_await Seconds(safetyWaitTime);
    gameStatus = GameStatus::Ready;
    onEndedGame();
}

Routine VideoPoker::OpenDrawnCards(int hand) {
    const bool isMaster = hand == 0;
    if (!isMaster) onSubHandCardOpenAll();
    for (const auto& card : Hands()[hand]->cards) {
        if (card->held) continue;
        // The player's cards turn together, with one wait after them all; in the other hands each
        // card has its own delay.
        TriggerState(*card->fsmOwner, isMaster ? "ReOpen" : "Open");
        if (!isMaster && !ignoreCardOpenDelay) co_await Scaled(slaveCardOpenDelay);
    }
    if (!isMaster) co_return;
    // Nothing is raised when all cards were held.
    if (const int replaced = CloseNotHeldCards(); replaced == CARDS_COUNT) onMasterCardOpenAll();
    else if (replaced > 0) onMasterCardOpen();
    if (!ignoreCardOpenDelay) co_await Scaled(masterCardOpenDelay);
}

Routine VideoPoker::ResultSequence(int hand, int64_t nextMultiplier) {
    co_await Seconds(hand == 0 ? masterResultTime : slaveResultTime);
    const Blackboard& board = ResultOf(hand);
    const auto hitmap = board.GetValue<List<bool>>("hitmap");
    // The blank result has an empty hitmap, so in a hand without a win all cards become disabled.
    for (const auto& card : Hands()[hand]->cards)
        SetDisabled(*card, card->order >= std::ssize(hitmap) || !hitmap[card->order]);
    // Rebuilt from the board without its hitmap, so listeners to the event get an empty one.
    const PokerWin win{.owner = hand,
                       .paytableIndex = board.GetValue<int>("paytableIndex"),
                       .earnCredit = board.GetValue<int64_t>("earnCredit"),
                       .multiplier = board.GetValue<int64_t>("multiplier")};
    if (win.paytableIndex < 0) co_return;
    TriggerResult(hand, "Win");
    if (nextMultiplier > 1) ShowNextMultiplier(hand, nextMultiplier);
    MessageDispatcher::Dispatch("OnWinEvent", {"SingleWin", 0, win});
    onSingleWin();
}

void VideoPoker::Abandon() {
    // Stopped first, so that no routine moves the status on afterwards. onEndedGame is not raised
    // on this path.
    StopRoutines();
    SetClickable(false);
    gameStatus = GameStatus::Ready;
}

void VideoPoker::SetClickable(bool clickable) {
    for (const auto& card : MasterCards()) card->SetClickable(clickable);
}

List<bool> VideoPoker::GetHelds() const {
    auto helds = List<bool>::Empty();
    for (const auto& card : MasterCards()) helds.push_back(card->held);
    return helds;
}

void VideoPoker::ToggleCard(CardInstance& masterCard, bool held, int handsCount) {
    // Set before the trigger, as "Hold" is sent both for holding a card and for letting it go.
    masterCard.held = held;
    TriggerState(*masterCard.fsmOwner, "Hold");
    for (int hand = 1; hand < handsCount; ++hand) {
        CardInstance& card = *Hands().at(hand)->cards.at(masterCard.order);
        card.held = held;
        // On release the old value stays in the closed card until Draw replaces it.
        if (held) card.cardInfo = masterCard.cardInfo;
        TriggerState(*card.fsmOwner, held ? "Set" : "Close");
    }
}

// The flags go by place, as GetHelds returns them; more flags than cards throw.
void VideoPoker::ToggleCards(const List<bool>& helds, int handsCount) {
    for (size_t i = 0; i < helds.size(); ++i) ToggleCard(*MasterCards().at(i), helds[i], handsCount);
}

void VideoPoker::OnClick(Ref<CardInstance> masterCard) {
    ToggleCard(*masterCard, !masterCard->held, static_cast<int>(Hands().size()));
    // Ends the "PreWin" that the deal may have shown.
    TriggerResult(0, "Idle");
    if (masterCard->held) onMasterCardHold();
}

// Only counts the player's cards that are not held; it changes none of them.
int VideoPoker::CloseNotHeldCards() const {
    return static_cast<int>(std::ranges::count(MasterCards(), false, [](const auto& card) { return card->held; }));
}

void VideoPoker::ShowCurrMultiplier(int hand, int64_t multiplier) {
    SceneObject& display = PartOf(hand, "multiplier");
    const Ref animator = display.Get<Animator>();
    animator->SetBool("Current", multiplier > 1);
    // For a multiplier of 1 or less the flag is cleared and the old text stays as it was.
    if (multiplier <= 1) return;
    ContextUtils::SetText(ElementOf(display, "currText"), fmt::format("{}X", multiplier));
    if (ContextElement* const image = ElementOf(display, "currTextImage"))
        if (auto* const picture = image->Cast<IContextImage>()) picture->SetSprite(GetMultiplierSprite(multiplier));
    animator->SetTrigger("Appear");
    onShowCurrentMultiplier();
}

void VideoPoker::ShowNextMultiplier(int hand, int64_t multiplier) {
    SceneObject& display = PartOf(hand, "multiplier");
    Ref(display.Get<Animator>())->SetBool("Next", multiplier > 1);
    if (multiplier > 1) ContextUtils::SetText(ElementOf(display, "nextText"), fmt::format("{}X", multiplier));
}

Picture* VideoPoker::GetMultiplierSprite(int64_t multiplier) const {
    constexpr std::array PICTURED{2, 3, 4, 5, 6, 7, 11, 12};
    // 11 stands at place 6 and takes that sprite. 8 is not listed, so the search ends at 8, past
    // the last place, and the result is null, as it is when too few sprites are set.
    const size_t place = std::ranges::find(PICTURED, multiplier) - PICTURED.begin();
    return place < std::min(PICTURED.size(), multiplierSprites.size()) ? multiplierSprites[place].Get() : nullptr;
}

SceneObject& VideoPoker::PartOf(int hand, std::string_view name) const {
    return *Ref(Blackboard::Of(*Hands().at(hand)->sceneObject))->GetValue<Ref<SceneObject>>(name);
}

// The board of the "result" object, not that of the hand, which only refers to it.
Blackboard& VideoPoker::ResultOf(int hand) const { return *Ref(Blackboard::Of(PartOf(hand, "result"))); }

void VideoPoker::TriggerResult(int hand, const std::string& state) const {
    TriggerState(*Ref(PartOf(hand, "result").Get<GraphOwner>()), state);
}

DESCRIBE(VideoPoker, Component,
         FIELDS(handsGroups, winColors, multiplierSprites, ignoreCardOpenDelay, animationSpeed, masterCardOpenDelay,
                slaveCardOpenDelay, closeCardsDelay, masterHandWaitTime, slaveHandWaitTime, handWinBoardDelay,
                masterResultTime, slaveResultTime, safetyWaitTime, onStartedGame, onEndedGame, onSingleWin,
                onShowCurrentMultiplier, onMasterCardHold, onMasterCardOpen, onMasterCardOpenAll, onSubHandCardOpenAll))

}
