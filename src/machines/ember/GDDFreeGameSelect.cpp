/*
 * Lets the player choose one of several offers of free games and claims that choice from the
 * server. PlayBonus fills the buttons, opens them, waits, and sends the index of the chosen
 * button. The clicks and the waiting routine meet in choice: Choose writes it and the wait ends
 * once it is no longer negative. The claim has to succeed before the answer with the free games
 * can be fetched, and a mystery is rolled to its values only after that, since they come from this
 * answer.
 */
#include "engine/base/Random.h"
#include "engine/ui/control/Button.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::GDD {  // ember

namespace {

// The player chooses between many free games on few rows and few on many. The last button is a mystery, which the
// server's answer reveals.
class GDDFreeGameSelect : public MachineFeature {
    OBJECT(GDDFreeGameSelect)

    int gamesId = 0;  // the bonus that the claim brings
    Ref<SceneObject> panel;
    std::vector<Ref<Button>> selectButtonList;  // each with the texts "Count" and "Rows"

    void OnCreate() override {
        // The index is captured by value, so each listener keeps the number of its own button
        // after the loop has gone on.
        for (int i = 0; i < std::ssize(selectButtonList); ++i)
            selectButtonList[i]->onClick.listeners.Add([this, i] { Choose(i); });
    }

    Routine PlayBonus() override {
        const auto offers = BonusValue<BlackboardList>("selectOptionList");
        // Stops before the last button. With four buttons, offers 0 to 2 are written and index 3
        // is the mystery, so the list needs at least one entry fewer than there are buttons.
        for (size_t i = 0; i + 1 < selectButtonList.size(); ++i) {
            const Ref<Blackboard> offer = offers.at(i);
            TextOf(i, "Count")->SetText(MachineText("OFFER_COUNT", {offer->GetValue<int>("count")}));
            TextOf(i, "Rows")->SetText(MachineText("OFFER_ROWS", {offer->GetValue<int>("row")}));
            TextOf(i, "Multiplier")->SetText(MachineText("TIMES", {offer->GetValue<int64_t>("multiplier")}));
        }
        const size_t mystery = selectButtonList.size() - 1;
        TextOf(mystery, "Count")->SetText(MachineText("MYSTERY_COUNT"));
        TextOf(mystery, "Rows")->SetText(MachineText("OFFER_ROWS", {"?"}));
        TextOf(mystery, "Multiplier")->SetText(MachineText("TIMES", {"?"}));
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        // Below zero means open. It is set before the buttons can be pressed, because Choose drops
        // a click while an earlier choice stands.
        choice = -1;
        SetPressable(true);
        panel->SetActive(true);
        // When the wait reports that no choice was made, a random button takes its place, and the
        // rest goes on as if it had been pressed.
        if (!co_await AwaitChoice(this, [this] { return choice >= 0; }))
            choice = Random::Range(0, static_cast<int>(selectButtonList.size()));
        SetPressable(false);
        for (int i = 0; i < std::ssize(selectButtonList); ++i)
            Ref(selectButtonList[i]->Get<Animator>())->SetTrigger(i == choice ? "Select" : "Dim");

        const int chosen = choice;
        if (!co_await BonusUtils::ClaimBonus(bonusId, chosen))
            throw std::runtime_error("the choice of the free games was not accepted");
        const Ref<Blackboard> games = BonusUtils::GetNextUnusedBonusResponse(gamesId);
        if (!games) throw std::runtime_error("the answer lacks the free games");
        if (chosen == static_cast<int>(mystery)) co_await Reveal(chosen, games, offers);
        GSManager::Play("Free Game Start");
        co_await PauseUnlessPressed(this, 1.2f);
        panel->SetActive(false);
    }
    // Repeats the last step of PlayBonus, which is not reached when the claim or the answer
    // throws.
    void OnTurnEnd() override { panel->SetActive(false); }

private:
    void Choose(int index) {
        if (choice < 0) choice = index;
    }
    void SetPressable(bool isPressable) const {
        for (const auto& button : selectButtonList) button->SetInteractable(isPressable);
    }
    Ref<Label> TextOf(size_t index, std::string_view name) const {
        return Ref(selectButtonList.at(index)->sceneObject->Find(fmt::format("Anchor/{}", name)))->Get<Label>();
    }

    // What the mystery brings: its rows, then by what it multiplies, and at last its spins.
    Routine Reveal(int index, Ref<Blackboard> games, BlackboardList offers) {
        // The values of the offers serve as the faces that pass by, one list for each text. None
        // of them decides the result, which is read from games.
        std::vector<Value> rows, multipliers, counts;
        for (const Ref<Blackboard>& offer : offers) {
            rows.emplace_back(offer->GetValue<int>("row"));
            multipliers.emplace_back(offer->GetValue<int64_t>("multiplier"));
            counts.emplace_back(offer->GetValue<int>("count"));
        }
        Ref(selectButtonList.at(index)->Get<Animator>())->SetTrigger("Reveal");
        const Patience patience;
        co_await patience.Pause(this, 0.8f);
        co_await Roll(TextOf(index, "Rows"), "OFFER_ROWS", rows, games->GetValue<int>("row"), patience);
        co_await Roll(TextOf(index, "Multiplier"), "TIMES", multipliers, games->GetValue<int64_t>("multiplier"),
                      patience);
        co_await Roll(TextOf(index, "Count"), "OFFER_COUNT", counts, games->GetValue<int>("spinCount"), patience);
    }
    // The others pass by, ever more slowly.
    Routine Roll(Ref<Label> text, std::string key, std::vector<Value> passing, Value won, Patience patience) {
        // Pauses grow from 0.05 to 0.2, about 2 seconds over the 16 steps. The index wraps, so
        // with three offers step 4 shows offer 1 again; passing must not be empty, as its size is
        // the divisor. If patience runs out the steps end early, but the true value is still
        // written below.
        constexpr int STEPS = 16;
        for (int i = 0; i < STEPS && !patience.IsOver(); ++i) {
            text->SetText(MachineText(key, {passing.at(i % passing.size())}));
            GSManager::Play("Wheel_Tick");
            co_await patience.Pause(this, 0.05f + 0.01f * static_cast<float>(i));
        }
        text->SetText(MachineText(key, {won}));
        GSManager::Play("Mystery Stop");
        co_await patience.Pause(this, 0.7f);
    }

    int choice = 0;
};
DESCRIBE(GDDFreeGameSelect, MachineFeature, FIELDS(gamesId, panel, selectButtonList))

}

}
