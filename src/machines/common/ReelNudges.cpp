#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/ReelNudge.h"

namespace ZaruDovido::Slot {

namespace {

// Wilds at the edge of a window, or of which only a part shows, move their reel on, before the wins are counted. The
// server tells which.
class ReelNudges : public MachineFeature {
    OBJECT(ReelNudges)

    Routine AfterStop() override {
        const auto nudges = SpinValue<BlackboardList>("nudges");
        if (nudges.empty()) co_return;
        for (const Ref<Blackboard>& nudge : nudges) {
            const ReelWindow& window = *flow().spunReels().at(nudge->GetValue<int>("window"));
            window.machine().GetReel(nudge->GetValue<int>("column")).VisitVisible([&](BaseSymbol& symbol) {
                if (SymbolMask::HasWild(*symbol.symbolInfo))
                    symbol.Play(nudge->GetValue<int>("rows") > 0 ? "ReadyNudgeDown" : "ReadyNudgeUp");
            });
        }
        GSManager::Play("Nudge Direction");
        co_await PauseUnlessPressed(this, 1);
        GSManager::Play("Nudge");
        std::vector<Routine> moves;
        for (const Ref<Blackboard>& nudge : nudges)
            moves.push_back(NudgeReel(flow().spunReels().at(nudge->GetValue<int>("window")),
                                      nudge->GetValue<int>("column"), nudge->GetValue<int>("rows"), 0.35f));
        co_await AwaitAll(this, moves);
    }
};
DESCRIBE(ReelNudges, MachineFeature)

}

}
