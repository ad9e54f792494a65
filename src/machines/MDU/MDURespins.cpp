/*
 * Runs the medusa respins from the nudge that completes the first reel to the final payment.
 * MDURespins sets the order and the pauses, while the board's changes are made by the named steps
 * of MDURespinController, each awaited before the next. Both share the "medusaLevel" note, which
 * is 0 at the start and gives the multiplier when the board pays.
 */
#include "machines/MDU/MDUPowerUps.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/FeatureStep.h"

namespace ZaruDovido::Slot::MDU {

namespace {

// A reel full of medusas, and the respins that it starts.
class MDURespins : public MachineFeature {
    OBJECT(MDURespins)

    Ref<SceneObject> meters;
    SceneEvent<bool> onChanged;  // whether they are under way

    Routine OnResult() override {
        // Runs before the reels stop on the result, and only if the server sent a final output
        // list for the base reels.
        if (!SpinValue<BlackboardList>("baseFinalOutputList").empty())
            co_await FeatureStep::RunBeside(*this, "ReplaceReelStrip");
    }
    Routine AfterStop() override {
        if (!BonusUtils::CheckBonus(bonusId)) co_return;
        co_await FeatureStep::RunBeside(*this, "MedusaNudge");
        PlayOnFirstReel("MergeInitMedusa");
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 0.6f);
    }

    Routine PlayBonus() override {
        // The server's table has one entry for each respin, so its size is known before the first
        // is played.
        const int total = static_cast<int>(BonusValue<BlackboardList>("respinReelOutputTable").size());
        co_await flow().Announce(SymbolAttribute::Scatter2, total, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        SetPlaying(true);
        co_await controller().Run("InitRespin");
        co_await controller().Run("ReadyRespin");
        Count("totalSpinCount").Set(total);
        for (int played = 1; played <= total; ++played) {
            Count("spinCount").Set(played);
            // Counts the current respin as used: of 5, the first shows 4 left and the last 0.
            const std::string left = MachineText("RESPINS_LEFT", {total - played});
            flow().title->SetText(left);
            co_await Respin();
            flow().title->SetText(left);  // in place of a power-up's name
        }
        co_await Pay();
    }

    void OnTurnEnd() override {
        SetPlaying(false);
        Ref(Get<MDURespinWheelController>())->Close();
        PlayOnFirstReel("DisappearMergeCache");
    }

private:
    MDURespinController& controller() const { return *Ref(Get<MDURespinController>()); }
    static VariableOf<int> Count(const std::string& name) {
        return BlackboardUtils::FindVariable<int>("./bonus/" + name);
    }

    void PlayOnFirstReel(const std::string& state) const { flow().baseReels->SymbolAt({0, BASE_ROWS - 1}).Play(state); }

    // Used at both ends of the feature, so the level is back at 0 before the respins and after
    // them. Pay must read it before the turn ends.
    void SetPlaying(bool isPlaying) {
        Noted<int>("medusaLevel").Set(0);
        meters->SetActive(isPlaying);
        onChanged(isPlaying);
    }

    Routine Respin() {
        ReelWindow& board = *controller().board;
        const List<int> outputs = MDURespinController::GetOutputs();
        SymbolList symbols = SymbolList::Empty();
        // Each reel of the board is looked up by its first cell, because the outputs are listed by
        // cell and not by reel.
        for (const auto& reel : board.machine().reels)
            symbols.push_back(board.MakeSymbol(outputs.at(IndexOf({reel->beginColumn, reel->beginRow}))));
        // True holds a cell, hence the negation of the spin list. The symbols must be set before
        // Stop is awaited below, as they are what the reels stop on.
        board.Spin([&](Cell cell) { return !controller().isSpinList[IndexOf(cell)]; });
        board.SetSymbols(symbols);
        co_await controller().Run("CheckExpectationSpot");
        co_await board.Stop();
        co_await controller().Run("CheckSpinSpot");
        co_await PauseUnlessPressed(this, 0.5f);
        co_await controller().Run("RespinPowerUp");
        co_await controller().Run("ChangeToH1");
    }

    Routine Pay() {
        co_await PauseUnlessPressed(this, 0.6f);
        co_await controller().Run("RestoreRespin");
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 1);
        // Level 0 counts the wins once, level 2 three times. RestoreRespin has to come first,
        // since the wins are counted on the reels.
        const List<SymbolWin> wins = co_await flow().reels().CountWins(*Noted<int>("medusaLevel") + 1);
        int64_t credit = 0;
        for (const SymbolWin& win : wins) credit += win.earnCredit;
        flow().title->SetText(MachineText("LINES_WIN", {static_cast<int>(wins.size())}));
        // Added before the total is shown, so that the total has these wins in it.
        BonusUtils::AddBonusEarnCredit(credit);
        co_await flow().winShow->Show(wins, flow().reels().machine().slotIndex);
        co_await PauseUnlessPressed(this, 1.5f);
        co_await flow().popups->ShowTotal();
    }
};
DESCRIBE(MDURespins, MachineFeature, FIELDS(meters, onChanged))

}

}
