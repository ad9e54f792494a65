/*
 * Plays a bonus in which the player picks one of several offers of free games from a panel of
 * buttons. PlayBonus fills the buttons, opens the choice, claims the bonus with the chosen index
 * and then writes the answer onto that button. Clicks reach it through one shared index, which is
 * negative only while a choice is awaited.
 */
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
        for (int i = 0; i < std::ssize(selectButtonList); ++i)
            selectButtonList[i]->onClick.listeners.Add([this, i] { Choose(i); });
    }

    Routine PlayBonus() override {
        const auto offers = BonusValue<BlackboardList>("selectOptionList");
        // Stops one short of the last button: with four buttons, offers 0 to 2 are told and button
        // 3 gets the question marks.
        for (size_t i = 0; i + 1 < selectButtonList.size(); ++i) Tell(i, *offers.at(i), "count");
        const Value unknown("?");
        Tell(selectButtonList.size() - 1, unknown, unknown, unknown);
        co_await flow().ShowTrigger(SymbolAttribute::Scatter1);
        choice = -1;
        panel->SetActive(true);
        // If the wait ends without a choice, the first offer is taken, so the claim below never
        // sends -1.
        if (!co_await AwaitPlayer(this, [this] { return choice >= 0; })) choice = 0;
        for (int i = 0; i < std::ssize(selectButtonList); ++i)
            Ref(selectButtonList[i]->Get<Animator>())->SetTrigger(i == choice ? "Select" : "Dim");

        const int chosen = choice;
        if (!co_await BonusUtils::ClaimBonus(bonusId, chosen))
            throw std::runtime_error("the choice of the free games was not accepted");
        const Blackboard* const games = BonusUtils::GetNextUnusedBonusResponse(gamesId);
        if (!games) throw std::runtime_error("the answer lacks the free games");
        GSManager::Play("Free Game Start");
        co_await PauseUnlessPressed(this, 0.8f);
        // The answer calls its count "spinCount", an offer calls it "count". On the last button
        // this replaces the question marks.
        Tell(chosen, *games, "spinCount");
        co_await PauseUnlessPressed(this, 1.2f);
        panel->SetActive(false);
    }
    // PlayBonus hides the panel only when it runs to its end; after a throw the panel stays until
    // this is called.
    void OnTurnEnd() override { panel->SetActive(false); }

private:
    void Choose(int index) {
        // The first click wins: later ones, and those before the choice opens, find an index of 0
        // or more and change nothing.
        if (choice < 0) choice = index;
    }
    void Tell(size_t index, const Blackboard& games, std::string_view count) const {
        Tell(index, games.GetValue<int>(count), games.GetValue<int>("row"), games.GetValue<int64_t>("multiplier"));
    }
    void Tell(size_t index, Value count, Value rows, Value multiplier) const {
        const auto text = [&](const char* name) {
            return Ref(Ref(selectButtonList.at(index)->sceneObject->Find(name))->Get<Label>());
        };
        text("Anchor/Count")->SetText(MachineText("OFFER_COUNT", {count}));
        text("Anchor/Rows")->SetText(MachineText("OFFER_ROWS", {rows}));
        text("Anchor/Multiplier")->SetText(MachineText("TIMES", {multiplier}));
    }

    int choice = 0;
};
DESCRIBE(GDDFreeGameSelect, MachineFeature, FIELDS(gamesId, panel, selectButtonList))

}

}
