/*
 * Shows the popups of the cloud machine, from plain notices to the choice of free games.
 * SLCPopupAdmin switches a popup on, waits for its routine and switches it off again, so a popup
 * is visible exactly as long as its ActiveCoroutine runs, unless CloseAll cuts it short. The
 * popups take their numbers from notes and from the open bonus, which callers must have set
 * beforehand. The jackpot popup is steered by two content events, while the others wait for the
 * player or for time.
 */
#include "machines/cloud/SLCPopups.h"

#include "core/text/FormatUtility.h"
#include "engine/base/Random.h"
#include "engine/ui/control/Button.h"
#include "slot/engine/content/ContentEvent.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/SoundScene.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::SLC {  // cloud

// Starts the closing animation and gives it 0.2 seconds, as PopupCoroutine switches the object off
// right after the routine.
Routine SLCPopup::Disappear() {
    Ref(Get<Animator>())->SetTrigger("Disappear");
    co_await Seconds(0.2f);
}

Routine SLCPopupAdmin::PopupCoroutine(int index) {
    // An index outside the list throws before anything is shown.
    const Ref<SLCPopup> popup = popupList.at(index);
    popup->sceneObject->SetActive(true);
    co_await popup->ActiveCoroutine();
    popup->sceneObject->SetActive(false);
}

void SLCPopupAdmin::CloseAll() {
    // Stopped routines no longer reach their own SetActive(false), which is why the popups are
    // switched off here.
    StopRoutines();
    for (const auto& popup : popupList) popup->sceneObject->SetActive(false);
}

DESCRIBE(SLCPopup, Component)
DESCRIBE(SLCPopupAdmin, Component, FIELDS(popupList))

namespace {

// Shows a jackpot that the bonus wheel is about to multiply, and stays beside that wheel until it leaves.
class SLCJackpotPopup : public SLCPopup {
    OBJECT(SLCJackpotPopup)

    Ref<Label> nameText, creditText;

    Routine ActiveCoroutine() override {
        // Held in an optional so that the sound scene can end in the middle of the routine, when
        // the bonus wheel enters, and not at its end.
        std::optional<SoundScene> scene("Content_Popup");
        GSManager::Play("Jackpot Popup");
        nameText->SetText(
            MachineText("JACKPOT_WON", {MachineText(fmt::format("JACKPOT_{}", *Noted<int>("jackpotIndex")))}));
        creditText->SetText(FormatUtility::CommaNumberFormat(*Noted<int64_t>("jackpotCredit")));
        // The two events must come in this order; SLCWheelBonusAdmin sends both while this popup
        // runs beside it.
        co_await NextEvent(this, std::string(ContentEvent::ON_CONTENT_EVENT), "SLC_ENTER_BONUS_WHEEL");
        scene.reset();
        Ref(Get<Animator>())->SetTrigger("Bonus Wheel");
        co_await NextEvent(this, std::string(ContentEvent::ON_CONTENT_EVENT), "SLC_FINISH_BONUS_WHEEL");
        co_await Disappear();
    }
};
DESCRIBE(SLCJackpotPopup, SLCPopup, FIELDS(nameText, creditText))

// It stays for its time, or until it is tapped.
class SLCNoticePopup : public SLCPopup {
    OBJECT(SLCNoticePopup)

    std::string sound;
    // The default sets no time limit of its own.
    float seconds = INFINITY;

    void OnClickButton() { isClicked = true; }

    Routine ActiveCoroutine() override {
        GSManager::Play(sound);
        co_await Seconds(0.5f);
        // Cleared after the first half second, so a tap made while the popup was still opening
        // doesn't close it.
        isClicked = false;
        co_await AwaitReader(this, [this] { return isClicked; }, seconds);
        co_await Disappear();
    }

private:
    bool isClicked = false;
};
DESCRIBE(SLCNoticePopup, SLCPopup, FIELDS(sound, seconds), OPERATIONS(OnClickButton))

class SLCFreeGameResultPopup : public SLCNoticePopup {
    OBJECT(SLCFreeGameResultPopup)

    Ref<Label> text;

    Routine ActiveCoroutine() override {
        text->SetText(FormatUtility::CommaNumberFormat(*Noted<int64_t>("totalEarnCredit")));
        // Passes on the routine of the base class, so the text is in place before its sound and
        // waiting begin.
        return SLCNoticePopup::ActiveCoroutine();
    }
};
DESCRIBE(SLCFreeGameResultPopup, SLCNoticePopup, FIELDS(text))

// The player's choice is the claim of the open bonus, whose answer brings the free games. What the mystery is, the
// server has drawn.
class SLCChooseYourBonusPopup : public SLCPopup {
    OBJECT(SLCChooseYourBonusPopup)

    std::vector<Ref<Button>> buttonList;  // each with the texts "Spins" and "Wild"; the last is the mystery
    std::vector<int> spinCountList, multiplierList;
    Ref<Label> tierText;

    void OnCreate() override {
        // The index is captured by value, since i has moved on by the time a button is clicked.
        for (int i = 0; i < std::ssize(buttonList); ++i)
            buttonList[i]->onClick.listeners.Add([this, i] { OnClickButton(i); });
    }
    // The first tap counts; value_or keeps it when others follow.
    void OnClickButton(int index) { selectedIndex = selectedIndex.value_or(index); }

    Routine ActiveCoroutine() override {
        ShowChoices();
        co_await Seconds(0.6f);
        SetInteractable(true);
        // Forgets the choice of an earlier showing, which would otherwise end the wait at once.
        selectedIndex.reset();
        co_await AwaitChoice(this, [this] { return selectedIndex.has_value(); });
        // If the wait ends without a tap, the choice is drawn at random.
        const int choice = selectedIndex.value_or(Random::Range(0, MYSTERY + 1));
        SetInteractable(false);
        for (int i = 0; i < std::ssize(buttonList); ++i)
            Ref(buttonList[i]->Get<Animator>())->SetTrigger(i == choice ? "Select" : "Dim");

        // Without an accepted claim there are no free games to show, so the routine ends with an
        // exception.
        if (!co_await BonusUtils::ClaimBonus(BlackboardUtils::FindValue<int>("./bonus/bonusId"), choice))
            throw std::runtime_error("the choice of the free games was not accepted");
        // Read after the claim, whose answer holds what the mystery stands for. An ordinary choice
        // is itself the index into both lists: choice 2 means spinCountList[2] and
        // multiplierList[2].
        const int count = choice == MYSTERY ? BonusValue<int>("freeGameCountMysteryIndex") : choice;
        const int type = choice == MYSTERY ? BonusValue<int>("freeGameTypeMysteryIndex") : choice;
        // Notes the button that was chosen, so a mystery stays 5 and isn't replaced by what it
        // revealed.
        Noted<int>("freeGameSelectType").Set(choice);
        if (choice == MYSTERY) {
            co_await Reveal("Spins", "CHOICE_SPINS", spinCountList, count);
            co_await Reveal("Wild", "CHOICE_WILD", multiplierList, type);
        }
        co_await PauseUnlessPressed(this, 1.2f);
        co_await Disappear();
    }

private:
    // Choices 0 to 4 need an entry in both value lists, and buttonList needs a sixth button for
    // this one.
    static constexpr int MYSTERY = 5;

    Label& TextOf(int choice, const std::string& name) const {
        return *Ref(Ref(buttonList.at(choice)->sceneObject->Find("Anchor/" + name))->Get<Label>());
    }
    void SetInteractable(bool value) const {
        for (const auto& button : buttonList) button->SetInteractable(value);
    }

    void ShowChoices() const {
        tierText->SetText(MachineText(fmt::format("CHOOSE_{}", std::clamp(BonusValue<int>("freeGameIndex"), 0, 2))));
        // Locked until the opening is over; ActiveCoroutine unlocks the buttons.
        SetInteractable(false);
        for (int i = 0; i <= MYSTERY; ++i) {
            TextOf(i, "Spins")
                .SetText(MachineText("CHOICE_SPINS", {i == MYSTERY ? Value("?") : Value(spinCountList.at(i))}));
            TextOf(i, "Wild").SetText(
                MachineText("CHOICE_WILD", {i == MYSTERY ? Value("?") : Value(multiplierList.at(i))}));
        }
    }

    // Runs through the values, more and more slowly, up to that one.
    Routine Reveal(std::string name, std::string key, std::vector<int> values, size_t index) {
        // Throws for an index outside the list before the run begins. The parameters are copies,
        // so they outlast the pauses below.
        const int value = values.at(index);
        bool isHurried = false;
        // Two full rounds and then on to the value: with 5 values and index 2 there are 12 steps,
        // the last showing values[11 % 5], which is values[1], and the line after the loop shows
        // values[2]. The pauses grow from 0.05 to 0.215 seconds.
        for (size_t i = 0; i < 2 * values.size() + index && !isHurried; ++i) {
            TextOf(MYSTERY, name).SetText(MachineText(key, {values[i % values.size()]}));
            GSManager::Play("Wheel_Tick");
            // A press ends the run at once, and the final value still appears.
            isHurried = co_await PauseUnlessPressed(this, 0.05f + 0.015f * i);
        }
        TextOf(MYSTERY, name).SetText(MachineText(key, {value}));
        GSManager::Play("Mystery Choice");
        co_await PauseUnlessPressed(this, 0.6f);
    }

    std::optional<int> selectedIndex;
};
DESCRIBE(SLCChooseYourBonusPopup, SLCPopup, FIELDS(buttonList, spinCountList, multiplierList, tierText),
         OPERATIONS(OnClickButton))

}

}
