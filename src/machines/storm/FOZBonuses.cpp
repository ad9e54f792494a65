/*
 * Runs two bonuses: respins with a wheel over each column, and free spins that give the base reels
 * back as they were. In the respins, Begin fills the wheels with the prizes that the result tells,
 * OnHeld sets the mood of each column after coins are held, and PlayAct turns one wheel and
 * changes the coins that it reaches. Pay sends the wheels off and then leaves the payment to the
 * base class.
 */
#include "blackboard/BlackboardTree.h"
#include "core/text/FormatUtility.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/reels/layout/ReelLayoutGroup.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/ReelStanding.h"
#include "slot/machine/Respins.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/StripWheel.h"

namespace ZaruDovido::Slot::FOZ {  // storm

namespace {

// Plays on the cells of the reels. The last free one of each column is lit, and over each column waits a wheel, which
// turns once that is full.
class FOZRespins : public Respins {
    OBJECT(FOZRespins)

    std::vector<Ref<AnimationLinearWheel>> wheels;

protected:
    // The choice has shown what has won them.
    Routine Introduce() override {
        co_await flow().popups->Announce(std::to_string(CountMost()), MachineText(caption), MachineText(detail));
    }
    Routine Begin() override {
        board->machine().layoutGroup->SetLayout();
        const auto told = BonusValue<BlackboardList>("wheels");
        // The entries stand in the order of the columns, and each needs a wheel: one entry too
        // many makes at() throw.
        for (size_t column = 0; column < told.size(); ++column)
            StripWheel::Fill(*wheels.at(column),
                             TextsOf(told[column]->GetValue<List<int64_t>>(BlackboardUtils::LIST_WRAPPER_KEY)));
        co_return;
    }
    // Sorts the open cells of each column by whether a held coin lies on them. With four open
    // cells and three coins, the free one plays "Suspense"; with two coins, both free ones play
    // "Relief". Once the respins are over, even a single free cell gets "Relief".
    void OnHeld() override {
        for (int column = 0; column < board->data().column; ++column) {
            std::vector<Ref<BaseReel>> taken, free;
            for (const auto& reel : board->machine().reels) {
                // A reel is known here by the cell at which it begins, which is what the held
                // coins are compared with.
                const Cell cell{reel->beginColumn, reel->beginRow};
                if (cell.column != column || !IsOpen(cell)) continue;
                (std::ranges::count(held, cell, &Coin::cell) > 0 ? taken : free).push_back(reel);
            }
            for (const auto& reel : taken) reel->Play("Relief");
            for (const auto& reel : free) reel->Play(free.size() == 1 && !IsOver() ? "Suspense" : "Relief");
        }
    }

    Routine PlayAct(Ref<Blackboard> act) override {
        const std::vector<Coin> targets = ReadCoins(act->GetValue<BlackboardList>("targets"));
        const Ref<AnimationLinearWheel> wheel = wheels.at(act->GetValue<int>("column"));
        const std::vector<std::string> prizes = TextsOf(act->GetValue<List<int64_t>>("prizes"));
        const int segment = act->GetValue<int>("segment");
        flow().title->SetText(MachineText("WHEEL"));
        for (const Coin& changed : targets) board->SymbolAt(changed.cell).Play("Act");
        co_await PauseUnlessPressed(this, 0.6f);
        // The wheel gets the prizes of this act before it turns, so that the segment picks the
        // same entry on the wheel as in the text that flies below.
        StripWheel::Fill(*wheel, prizes);
        co_await Turn(wheel, segment);

        const Patience patience;
        std::vector<Routine> flights;
        for (const Coin& changed : targets) {
            flights.push_back(flow().flights->Fly(wheel->sceneObject, board->SymbolAt(changed.cell).sceneObject,
                                                  prizes.at(segment), nullptr, patience));
            co_await patience.Pause(this, 0.12f);
        }
        co_await AwaitAll(this, flights);
        // The coins change together, after all flights have landed. Before that they keep their
        // old worth, although the first flights land earlier than the last.
        for (const Coin& changed : targets) Change(changed);
        co_await patience.Pause(this, 0.4f);
    }

    // The wheels go before all is counted.
    Routine Pay() override {
        GSManager::Play("Wheels Leave");
        for (const auto& wheel : wheels) Ref(wheel->sceneObject->GetAbove<Animator>())->SetTrigger("Leave");
        co_await PauseUnlessPressed(this, 0.5f);
        // The base class pays last, after the wheels have had half a second to leave.
        co_await Respins::Pay();
    }

private:
    // They are factors, or below 0 what each cell gets.
    static std::vector<std::string> TextsOf(const List<int64_t>& prizes) {
        std::vector<std::string> texts;
        // A factor of 3 becomes the "TIMES" text with 3, and -500 becomes the amount 500. A 0
        // takes the second way too, and shows as an amount.
        for (const int64_t prize : prizes)
            texts.push_back(prize > 0 ? MachineText("TIMES", {prize}) : FormatUtility::SimpleNumberFormat(-prize));
        return texts;
    }
    Routine Turn(Ref<AnimationLinearWheel> wheel, int segment) {
        const Ref<Animator> animator = wheel->sceneObject->GetAbove<Animator>();
        GSManager::Play("Wheel Open");
        animator->SetTrigger("Open");
        co_await PauseUnlessPressed(this, 0.5f);
        co_await StripWheel::SpinTo(wheel, segment);
        animator->SetTrigger("Win");
        GSManager::Play("Wheel Win");
        co_await PauseUnlessPressed(this, 0.8f);
    }
};
DESCRIBE(FOZRespins, Respins, FIELDS(wheels))

// Won by choice, which has shown by what. They may win another, which is played between their spins.
class FOZFreeSpins : public FreeSpins {
    OBJECT(FOZFreeSpins)

    Routine PlayBonus() override {
        // The standing must be taken before the spins, which change the reels, and be restored
        // after the last of them.
        const ReelStanding won(flow().baseReels);
        co_await FreeSpins::PlayBonus();
        won.Restore();
    }
};
DESCRIBE(FOZFreeSpins, FreeSpins)

}

}
