/*
 * Shows the prize of a train's carriage and adds it to the running totals of the feature.
 * SetCarriage turns an entry into an amount and labels, and a win sends the amount as a UI event.
 * The panel listens on that channel, so the event names and value types on both sides must match.
 * It keeps the totals itself and starts again from zero whenever it is enabled.
 */
#include "blackboard/BlackboardUtils.h"
#include "core/events/ChannelBehaviour.h"
#include "machines/lotus/LTETrain.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot::LTE {  // lotus

using MachineEvents::SendContentUIEvent;

// Throws on an entry that SetCarriage couldn't show. The jackpot index is tested for each type, so
// an entry for coins or free spins needs one from 0 to 3 as well.
void LTECarriageBehaviour::Check(const Blackboard& entry) {
    constexpr int JACKPOT_COUNT = 4;
    const int type = entry.GetValue<int>("trainType"), jackpot = entry.GetValue<int>("jackpotIndex");
    if (type < 0 || type > static_cast<int>(CarriageType::FreeSpins) || jackpot < 0 || jackpot >= JACKPOT_COUNT)
        throw std::out_of_range("no carriage carries such a prize");
}

void LTECarriageBehaviour::SetCarriage(const Blackboard& entry, float x) {
    carriageType = CarriageType(entry.GetValue<int>("trainType"));
    switch (carriageType) {
    case CarriageType::Coins:
        // The entry holds a multiple of the bet, which may be a fraction: 2.5 at a bet of 300
        // gives 750. The cast drops what is left over, so 0.5 at a bet of 25 gives 12.
        coinsAmount = static_cast<int64_t>(entry.GetValue<double>("coins") *
                                           static_cast<double>(BlackboardUtils::FindValue<int64_t>("./betCredit")));
        coinText->SetText(MachineText("CARRIAGE_AMOUNT", {coinsAmount}));
        descriptionText->SetText(MachineText("CARRIAGE_COINS"));
        break;
    case CarriageType::FreeSpins:
        freeSpinCount = entry.GetValue<int>("freeSpinCount");
        coinText->SetText(MachineText("FREE_SPIN_COUNT", {freeSpinCount}));
        descriptionText->SetText(freeSpinCount == 1 ? "Free\nGame" : "Free\nGames");
        break;
    case CarriageType::Jackpot:
        coinText->SetText(MachineText(fmt::format("JACKPOT_{}", entry.GetValue<int>("jackpotIndex"))));
        descriptionText->SetText(MachineText("JACKPOT"));
    }
    sceneObject->transform.position.x = x;
}

void LTECarriageBehaviour::OnWin() {
    animator->SetTrigger("Win");
    // A jackpot only plays its animation here; its event has to come from a separate call of
    // DispatchWinEvent.
    if (carriageType != CarriageType::Jackpot) DispatchWinEvent();
}

void LTECarriageBehaviour::DispatchWinEvent() const {
    if (carriageType == CarriageType::FreeSpins) SendContentUIEvent("AddCarriageFreeSpin", freeSpinCount);
    else
        SendContentUIEvent(carriageType == CarriageType::Coins ? "AddCarriageCoins" : "AddCarriageJackpot",
                           coinsAmount);
}

DESCRIBE(LTECarriageBehaviour, Component, FIELDS(animator, body, coinText, descriptionText))

namespace {

// What the train has paid so far.
class LTETrainFeaturePanel : public ChannelBehaviour {
    OBJECT(LTETrainFeaturePanel)

    Ref<Meter> coins, freeSpins;
    Ref<SceneObject> station;  // from where prizes fly to it
    float updateDelay = 0.6f;  // as long as they do

    LTETrainFeaturePanel()
        : ChannelBehaviour(
              SendContentUIEvent.name,
              {{"AddCarriageCoins", [this](const EventData& event) { AddCoins(event.value.To<int64_t>()); }},
               {"AddCarriageFreeSpin", [this](const EventData& event) { AddSpins(event.value.To<int>()); }},
               {"AddCarriageJackpot", [this](const EventData& event) { AddJackpot(event.value.To<int64_t>()); }}}) {}

    // The base class comes first, then both totals and their labels go back to zero, so nothing
    // carries over from an earlier train.
    void OnEnable() override {
        ChannelBehaviour::OnEnable();
        currentCoinsAmount = currentFreeSpinAmount = 0;
        SetCountersText();
    }

private:
    void AddCoins(int64_t credit) {
        // The total grows at once, but the label waits for the flight. If 500 and then 300 arrive
        // within the delay, the first refresh already shows 800.
        currentCoinsAmount += credit;
        UpdateRoutine(coins, MachineText("CARRIAGE_AMOUNT", {credit}));
    }
    void AddSpins(int count) {
        currentFreeSpinAmount += count;
        UpdateRoutine(freeSpins, MachineText("FREE_SPIN_COUNT", {count}));
    }
    void AddJackpot(int64_t credit) {
        // No prize flies for a jackpot, so the label is refreshed right away. Amounts whose
        // flights are still under way show up with it.
        currentCoinsAmount += credit;
        coins->Win();
        SetCountersText();
    }

    Routine UpdateRoutine(Ref<Meter> meter, std::string prize) {
        GSManager::Play("Pop");
        // Taken from the meter itself, so coins and free spins each fly with their own icon.
        const Ref<Picture> picture = meter->sceneObject->FindChild("Icon")->Get<Image>()->GetPicture();
        // The flight isn't awaited. The pause below stands in for it, so a change to the flight's
        // length needs the same change to updateDelay.
        Ref(sceneObject->GetAbove<MachineFlow>())
            ->flights->Fly(station, meter->sceneObject, prize, picture, {}, "Coin_Count_End");
        co_await Seconds(updateDelay);
        meter->animator->SetTrigger("Update");
        SetCountersText();
    }

    void SetCountersText() const {
        coins->Show(MachineText("TRAIN_TOTAL_WIN", {currentCoinsAmount}));
        freeSpins->Show(MachineText(currentFreeSpinAmount == 1 ? "BOARD_SINGLE_FREE_SPIN" : "BOARD_FREE_SPIN",
                                    {currentFreeSpinAmount}));
    }

    int64_t currentCoinsAmount = 0;
    int currentFreeSpinAmount = 0;
};
DESCRIBE(LTETrainFeaturePanel, ChannelBehaviour, FIELDS(coins, freeSpins, station, updateDelay))

}

}
