/*
 * Makes visible what a card, the result of a hand and the rows of the pay table are to show.
 * CardFace writes into the card beside it and draws from there, so the card's data has to be set
 * before a turn. HandResult reads its blackboard each time it shows a text, and PayRankLight
 * follows the channels of wins and content.
 */
#include "machines/poker/CardFace.h"

#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "engine/base/Log.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engines2/cards/PokerWin.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/GameFlow.h"

namespace ZaruDovido::Slot::VPK {  // poker

bool CardFace::ShowCard(int index) {
    const std::vector<CardInfo>& cards = CustomCardData::Instance()->cardAssets->cards;
    if (index < 0 || index >= std::ssize(cards)) {
        Log::Error("[Machine] There is no card {}", index);
        return false;
    }
    // Open reads this, so it is set first. With a wrong index the card stays as it was.
    card().cardInfo = cards[index];
    Open();
    return true;
}

void CardFace::Turn(const char* motion) {
    static constexpr const char* NAMES[] = {"A", "2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K"};
    const CardAssets& assets = *CustomCardData::Instance()->cardAssets;
    const CardInfo& info = card().cardInfo;
    // The number runs from 1 to 13: 1 is A, 11 is J and 13 is K, the last of the names.
    number->SetText(NAMES[info.number - 1]);
    number->color = assets.suitColors.at(info.suit);
    for (const auto& suit : suits) suit->SetPicture(assets.suitSprites.at(info.suit));
    card().opened = true;
    // As a string_view it compares the letters and not the pointers.
    const bool beginsWithBack = motion == std::string_view("Open");
    number->sceneObject->GetParent()->SetActive(!beginsWithBack);
    if (beginsWithBack) GSManager::Play("Card Turn");
    Get<Animator>()->PlayFrom(motion, 0, 0);
}

void CardFace::Close() {
    // Asks whether the card is open before the next line clears that: an open card plays "Close",
    // one already closed plays "Closed".
    Get<Animator>()->PlayFrom(card().opened ? "Close" : "Closed", 0, 0);
    card().opened = card().held = false;
    Hold();
}

void CardFace::Tap() const {
    // The click comes first, since the sound depends on whether the card is held after it.
    card().OnClick();
    if (!card().held) GSManager::Play("Let Go");
}

DESCRIBE(CardFace, Component, FIELDS(number, suits, heldMark), OPERATIONS(Open, Set, Close, Hold, Tap))

namespace {

// What the states of a hand's result look like.
class HandResult : public Component {
    OBJECT(HandResult)

    Ref<Image> plate;
    Ref<Label> text;
    std::vector<Color> colors;  // by "winColor"

    void Idle() {
        // Otherwise Multiply could show the plate again after it is hidden.
        multiplying.Stop();
        plate->sceneObject->SetActive(false);
    }
    void PreWin() { Show("HAND_DEALT"); }
    void Win() {
        Blackboard* const board = Blackboard::Of(*sceneObject);
        const bool isJackpot = BlackboardUtils::FindVariable<bool>(board, "isJackpot").Or(false);
        // A jackpot goes before the multiplier. Without one, a multiplier of 3 starts the steps of
        // Multiply and 1 shows the pay at once.
        if (!isJackpot && board->GetValue<int64_t>("multiplier") > 1) multiplying = Multiply();
        else Show(isJackpot ? "HAND_WINS_JACKPOT" : "HAND_PAYS");
    }

private:
    // Its plain win, what that is multiplied by, and the product: at once for who presses.
    Routine Multiply() {
        const Patience patience;
        Show("HAND_PAYS_PLAIN");
        // A press during the first pause leaves out the middle step; the last text comes in either
        // case.
        if (!co_await patience.Pause(this, 0.6f)) {
            Show("HAND_MULTIPLIES");
            GSManager::Play("Multiplier");
            co_await patience.Pause(this, 0.9f);
        }
        Show("HAND_PAYS");
    }

    void Show(std::string_view key) {
        Blackboard& board = *Blackboard::Of(*sceneObject);
        text->SetText(MachineText(
            key, {board.GetValue<std::string>("title"), board.GetValue<int64_t>("earnCredit"),
                  BlackboardUtils::FindVariable<int64_t>(&board, "jackpotAwardAmount").Or(0),
                  board.GetValue<int64_t>("earnCreditWithoutMultiplier"), board.GetValue<int64_t>("multiplier")}));
        plate->color = colors.at(board.GetValue<int>("winColor"));
        plate->sceneObject->SetActive(false);  // appears anew
        plate->sceneObject->SetActive(true);
    }

    SoleRoutine multiplying;
};
DESCRIBE(HandResult, Component, FIELDS(plate, text, colors), OPERATIONS(Idle, PreWin, Win))

// Lights a row of the pay table from a win of its rank until the next deal.
class PayRankLight : public ChannelBehaviour {
    OBJECT(PayRankLight)

    int rank = 0;
    Ref<SceneObject> light;

    PayRankLight() {
        // Rows light for single wins, not for a "TotalWin".
        Listen("OnWinEvent", {{"SingleWin", [this](const EventData& e) {
                                   if (e.value.To<PokerWin>().paytableIndex == rank) light->SetActive(true);
                               }}});
        Listen("OnContentEvent", {{"Deal", [this](const EventData&) { light->SetActive(false); }}});
    }
};
DESCRIBE(PayRankLight, ChannelBehaviour, FIELDS(rank, light))

}

}
