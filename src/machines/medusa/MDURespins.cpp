/*
 * Turns the first reel into medusas when a spin has brought the bonus, then plays the respins on
 * the controller's board and pays for what they leave. AfterStop readies the reel, PlayBonus runs
 * the rounds, and OnTurnEnd puts away the meters, the wheel and the merged picture. The noted
 * medusaLevel carries over from the rounds to the payout. The order of the controller's steps
 * matters: InitRespin and ReadyRespin come before the first round, RestoreRespin before the wins
 * are counted.
 */
#include "machines/medusa/MDUPowerUps.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/BonusUtils.h"

namespace ZaruDovido::Slot::MDU {  // medusa

namespace {

// A reel full of medusas, and the respins that it starts.
class MDURespins : public MachineFeature {
    OBJECT(MDURespins)

    Ref<SceneObject> meters;
    SceneEvent<bool> onChanged;  // whether they are under way

    Routine AfterStop() override {
        if (!BonusUtils::CheckBonus(bonusId)) co_return;
        co_await FillFirstReel();
        // The bottom medusa is the one to play this, since the merged picture reaches upwards from
        // its symbol, over row + 1 rows.
        PlayOnFirstReel("MergeInitMedusa");
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 0.6f);
    }

    Routine PlayBonus() override {
        const int total = static_cast<int>(BonusValue<BlackboardList>("respinReelOutputTable").size());
        co_await flow().Announce(SymbolAttribute::Scatter2, total, MachineText("RESPINS"),
                                 MachineText("RESPINS_DETAIL"));
        SetPlaying(true);
        controller().InitRespin();
        controller().ReadyRespin();
        Count("totalSpinCount").Set(total);
        for (int played = 1; played <= total; ++played) {
            Count("spinCount").Set(played);
            // Counts what is left after this round: of 8 respins the first shows 7 and the last 0.
            const std::string left = MachineText("RESPINS_LEFT", {total - played});
            flow().title->SetText(left);
            co_await Respin();
            flow().title->SetText(left);  // in place of a power-up's name
        }
        co_await Pay();
    }

    // Doesn't ask whether there were respins, so its steps must also do without them. Close, for
    // one, returns at once while the stage is inactive.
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

    // Moves it on, row by row, until its medusas fill it.
    Routine FillFirstReel() {
        const ReelWindow& window = flow().reels();
        int nudgeCount = 0;
        for (int row = 0; row < BASE_ROWS; ++row) nudgeCount += window.SymbolAt({0, row}).symbolIndex() != MEDUSA;
        // A medusa at the top needs more of them from above, else they come from below. A medusa
        // over two other symbols gives two nudges downwards.
        const bool isDownwards = window.SymbolAt({0, 0}).symbolIndex() == MEDUSA;
        for (int i = 0; i < nudgeCount; ++i) co_await Nudge(&window.machine().GetReel(0), isDownwards);
        for (int row = 0; row < BASE_ROWS; ++row) window.Put({0, row}, window.MakeSymbol(MEDUSA)).Play("AppearMedusa");
        co_await PauseUnlessPressed(this, 0.5f);
    }

    Routine Nudge(Ref<BaseReel> reel, bool isDownwards) {
        // Row -1 is just above the view and BASE_ROWS just below it. The symbol there is changed
        // before the reel moves, so that it comes into view as a medusa.
        BaseSymbol& coming = *reel->GetSymbol(0, isDownwards ? -1 : BASE_ROWS);
        coming.Change(flow().reels().MakeSymbol(MEDUSA));
        coming.Apply();
        GSManager::Play("Whoosh");
        const float way = reel->layoutOffset.w * (isDownwards ? -1 : 1);
        float gone = 0;
        // TranslateSymbols gets a step, not a place, so each call passes on what was gained since
        // the last: parts 0.25 and then 0.75 move the reel by 0.25 and 0.5 of the way.
        co_await Glide(this, 0.45f,
                       [&](float part) { reel->TranslateSymbols({0, way * (part - std::exchange(gone, part)), 0}); });
        reel->UpdateSymbolsBounds();
        reel->UpdateSymbolsTransform();
        GSManager::Play("Reel_Stop_1");
    }

    void PlayOnFirstReel(const std::string& state) const { flow().baseReels->SymbolAt({0, BASE_ROWS - 1}).Play(state); }

    void SetPlaying(bool isPlaying) {
        // Cleared at the start and at the end, so that no level is left over for the next respins.
        Noted<int>("medusaLevel").Set(0);
        meters->SetActive(isPlaying);
        onChanged(isPlaying);
    }

    Routine Respin() {
        ReelWindow& board = *controller().board;
        const List<int> outputs = MDURespinController::GetOutputs();
        // Filled in the order of the board's reels, each of which finds its symbol by the cell it
        // begins at.
        SymbolList symbols = SymbolList::Empty();
        for (const auto& reel : board.machine().reels)
            symbols.push_back(board.MakeSymbol(outputs.at(IndexOf({reel->beginColumn, reel->beginRow}))));
        board.Spin([&](Cell cell) { return !controller().isSpinList[IndexOf(cell)]; });
        board.SetSymbols(symbols);
        controller().CheckExpectationSpot();
        co_await board.Stop();
        controller().CheckSpinSpot();
        co_await PauseUnlessPressed(this, 0.5f);
        co_await controller().RespinPowerUp();
        controller().ChangeToH1Symbol();
    }

    Routine Pay() {
        co_await PauseUnlessPressed(this, 0.6f);
        controller().RestoreRespin();
        GSManager::Play("Chime");
        co_await PauseUnlessPressed(this, 1);
        // The wins are counted on the flow's reels and not on the board, hence RestoreRespin
        // above. Level 0 passes 1, level 3 passes 4.
        const List<SymbolWin> wins = co_await flow().reels().CountWins(*Noted<int>("medusaLevel") + 1);
        int64_t credit = 0;
        for (const SymbolWin& win : wins) credit += win.earnCredit;
        flow().title->SetText(MachineText("LINES_WIN", {static_cast<int>(wins.size())}));
        BonusUtils::AddBonusEarnCredit(credit);
        co_await flow().winShow->Show(wins, flow().reels().machine().slotIndex);
        co_await PauseUnlessPressed(this, 1.5f);
        co_await flow().popups->ShowTotal();
    }
};
DESCRIBE(MDURespins, MachineFeature, FIELDS(meters, onChanged))

}

}
