/*
 * Gives graphs their tasks for card games. The poker tasks hand their arguments to PokerDeal or to
 * the VideoPoker component of a scene object, so the rules of the game and the state of the table
 * are kept there. The picture tasks pick a sprite, and for some a colour, by number and suit and
 * put it on an image through ShowOn. The last two pack a card into one number and take it apart
 * again.
 */
#include "blackboard/tasks/TaskFunction.h"
#include "engine/base/Random.h"
#include "engine/ui/graphic/Image.h"
#include "slot/engines2/cards/PokerDeal.h"
#include "slot/engines2/cards/VideoPoker.h"

namespace RedoDoror::CardTasks {

inline constexpr std::string_view TASK_NAMESPACE = "RedoDoror.Tasks.Cards";

namespace {

using Holder = Ref<SceneObject>;

// The component has to be on the given object itself. It is looked up at each call and not kept.
VideoPoker& TableOf(const Holder& videoPoker) { return *Ref(videoPoker->Get<VideoPoker>()); }
const CardAssets& Assets() { return *CustomCardData::Instance()->cardAssets; }

// Fails for a hand that has not five cards of the game. With `apply` the wins are credited to the open spin.
ACTION(CalcPokerWin, "", int64_t betCredit, int64_t baseWager, int handCount, List<int64_t> multipliers,
       List<int64_t> payouts, BlackboardList decks, Out<List<PokerWin>> saveAs, bool apply) {
    // The wins are saved in either case, so with `apply` off a graph can look at the result
    // without crediting it.
    const auto wins = PokerDeal::FindWins({betCredit, baseWager, handCount}, multipliers, payouts, decks);
    if (apply) PokerDeal::Credit(wins);
    saveAs = wins;
};

// The table. None of these waits.

CONDITION(CheckVideoPokerDraw, "", Holder videoPoker) { return TableOf(videoPoker).CanDraw(); };
CONDITION(CheckVideoPokerReady, "", Holder videoPoker) { return TableOf(videoPoker).IsReady(); };

ACTION(VideoPoker_SetHandsGroup, "VideoPoker.HandsGroup = {1}", Holder videoPoker, int handsGroup) {
    // The old group must go before the new one is set up, since a release afterwards would meet
    // the new group.
    TableOf(videoPoker).ReleaseHandsGroup();
    TableOf(videoPoker).InitializeHandsGroup(handsGroup);
};
ACTION(VideoPoker_Reset, "VideoPoker.Reset()", Holder videoPoker) { TableOf(videoPoker).Reset(); };
ACTION(VideoPoker_UpdateDecks, "VideoPoker.UpdateDecks({1})", Holder videoPoker, BlackboardList decks) {
    // The table takes cards, so the list from the blackboard is converted first.
    TableOf(videoPoker).UpdateDecks(PokerDeal::ReadCards(decks));
};
ACTION(VideoPoker_UpdateWin, "VideoPoker.UpdateWin({1})", Holder videoPoker, List<PokerWin> winList) {
    TableOf(videoPoker).UpdateWin(winList);
};
ACTION(VideoPoker_UpdateJackpot, "VideoPoker.UpdateJackpot()", Holder videoPoker, BlackboardList jackpots) {
    TableOf(videoPoker).UpdateJackpot(jackpots);
};
ACTION(VideoPoker_Deal, "VideoPoker.Deal()", Holder videoPoker) { TableOf(videoPoker).Deal(); };
ACTION(VideoPoker_SetClickable, "VideoPoker.SetClickable = {1}", Holder videoPoker, bool setTo) {
    TableOf(videoPoker).SetClickable(setTo);
};
ACTION(VideoPoker_Holds, "VideoPoker.Holds()", Holder videoPoker, int handsCount, List<bool> helds) {
    // The table takes the flags before the count, the other way round from the task.
    TableOf(videoPoker).ToggleCards(helds, handsCount);
};
ACTION(VideoPoker_GetHelds, "{1} = VideoPoker.GetHelds()", Holder videoPoker, Out<List<bool>> saveAs) {
    saveAs = TableOf(videoPoker).GetHelds();
};
ACTION(VideoPoker_Draw, "VideoPoker.Draw()", Holder videoPoker, List<int64_t> multipliers) {
    TableOf(videoPoker).Draw(multipliers);
};
ACTION(VideoPoker_UpdateMultiplier, "", Holder videoPoker, int handsCount, List<int64_t> multipliers,
       bool updateCurrentMultiplier) {
    // Both methods take a hand and its multiplier, so the choice is made once, before the loop.
    const auto show = updateCurrentMultiplier ? &VideoPoker::ShowCurrMultiplier : &VideoPoker::ShowNextMultiplier;
    // Hands beyond the end of the list show 1. With 3 hands and the multipliers 2 and 5, they show
    // 2, 5 and 1.
    for (int hand = 0; hand < handsCount; ++hand)
        (TableOf(videoPoker).*show)(hand, hand < std::ssize(multipliers) ? multipliers[hand] : 1);
};
ACTION(VideoPoker_GetHits, "{1} = VideoPoker.GetHits()", PokerWin win, Out<List<bool>> saveAs) { saveAs = win.hitmap; };

// Those that wait for the next deal at a bet for each hand.
ACTION(VideoPoker_GetMultipliers, "", int64_t betCredit, Out<List<int64_t>> saveAs) {
    saveAs = PokerDeal::GetWaitingMultipliers(betCredit);
};

// Pictures.

void ShowOn(const Holder& image, Picture* picture, std::optional<Color> color = {}) {
    // Without a colour the image keeps the one it has, which matters when the same image is used
    // by several of these tasks.
    Image& shown = *Ref(image->Get<Image>());
    shown.SetPicture(picture);
    if (color) shown.color = *color;
}

ACTION(CardSetSprite, "{0}.sprite = {1}", Holder image, int number, int suit) {
    // Numbers start at 1 and suits at 0, with the four suits of a number side by side. Number 1 of
    // suit 0 is sprite 0, and number 13 of suit 3 is 12 * 4 + 3 = 51.
    ShowOn(image, Assets().imageSprites.at((number - 1) * 4 + suit));
};
ACTION(CardSetNumberSprite, "{0}.sprite = {1}", Holder image, int number, int suit) {
    // Here the number itself is the index, without the 1 taken off as in CardSetSprite.
    ShowOn(image, Assets().numberSprites.at(number), Assets().suitColors.at(suit));
};
ACTION(CardSetSuitSprite, "{0}.sprite = {1}", Holder image, int suit) {
    ShowOn(image, Assets().suitSprites.at(suit), Assets().suitColors.at(suit));
};
ACTION(SuitCardSetSprite, "SuitCardSetSprite", Holder card, int suit) {
    // The card brings its own pictures: its blackboard must hold "cardImage", "sprites" and
    // "colors", both lists with an entry for the suit.
    const Blackboard& board = *Ref(Blackboard::Of(*card));
    ShowOn(board.GetValue<Holder>("cardImage"), board.GetValue<List<Ref<Picture>>>("sprites").at(suit),
           board.GetValue<List<Color>>("colors").at(suit));
};

// The first from the start on, and round; 0 where none is.
int FindAllowedSuit(const List<bool>& isAllowed, int start) {
    // With only suit 1 allowed and a start of 2, it tries 2, 3, 0 and 1 and returns 1. A suit
    // beyond the end of a shorter list counts as not allowed.
    for (int step = 0; step < 4; ++step)
        if (const int suit = (start + step) % 4; suit < std::ssize(isAllowed) && isAllowed[suit]) return suit;
    return 0;
}

// These two know a card as number * 4 + suit, which is not its index.

ACTION(CreateRandomCard, "Create Random Card", List<bool> includeSuits, Out<int> saveAsCard) {
    const int number = Random::Range(1, 14);
    // The suit that is drawn is just where the search starts. Number 13 of suit 3 becomes 55.
    saveAsCard = number * 4 + FindAllowedSuit(includeSuits, Random::Range(0, 4));
};
ACTION(DecomposeCard, "Decompose Card {0} as suit and number", int cardNumber, Out<int> saveAsSuit,
       Out<int> saveAsNumber) {
    // Undoes CreateRandomCard: 55 gives suit 3 and number 13. An index as in CardSetSprite would
    // come out one number too low, as 51 gives number 12.
    saveAsSuit = cardNumber % 4;
    saveAsNumber = cardNumber / 4;
};

}

}
