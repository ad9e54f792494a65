/*
 * Turns symbols on the stopped reels into wilds, in the steps that the spin's answer lists.
 * AfterStop groups neighbouring steps of the same kind and window and waits for each group before
 * it begins the next. Spread plays one step, with a flight first where the wild leaps from the
 * window before.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Answers.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::HOC {

namespace {

// Wilds spread before the wins are counted: down their reel, to the windows after theirs, and to high symbols beside
// them. The server tells each step.
class HOCWildfire : public MachineFeature {
    OBJECT(HOCWildfire)

    int wild = 0;
    Ref<FlightPool> flights;
    float rowSeconds = 0.1f;

    Routine AfterStop() override {
        std::vector<Routine> together;  // those of one kind in one window
        std::pair<int, int> before;
        for (const Ref<Blackboard>& fire : SpinValue<BlackboardList>("fires")) {
            const std::pair now{fire->GetValue<int>("kind"), fire->GetValue<int>("window")};
            // Only a change from the entry before closes a group, so the order of the list
            // matters: kinds 0, 0, 1 in one window give a group of two and then one alone.
            if (now != std::exchange(before, now)) {
                co_await AwaitAll(this, together);
                together.clear();
            }
            together.push_back(Spread(fire));
        }
        // Each step is added after the check above, so this is empty only if there were no steps,
        // and then no pause follows.
        if (together.empty()) co_return;
        co_await AwaitAll(this, together);
        co_await PauseUnlessPressed(this, 0.4f);
    }

private:
    // Compared with the number in the answer, so the order must stay: 0, 1, 2.
    enum Kind { EXPANDED, LEAPT, INFECTED };

    Routine Spread(Ref<Blackboard> fire) {
        const int kind = fire->GetValue<int>("kind"), place = fire->GetValue<int>("window");
        const int column = fire->GetValue<int>("column"), multiplier = fire->GetValue<int>("multiplier");
        const auto rows = fire->GetValue<List<int>>("rows");
        const Ref<ReelWindow> window = flow().spunReels().at(place);
        // A leap starts from the same cell one window earlier, so its own window must be at least
        // 1.
        if (kind == LEAPT && !rows.empty()) {
            const Cell cell{column, rows[0]};
            const Ref<SceneObject> from = flow().spunReels().at(place - 1)->SymbolAt(cell).sceneObject;
            GSManager::Play("Wild Leap");
            co_await flights->Fly(from, window->SymbolAt(cell).sceneObject,
                                  multiplier > 1 ? MachineText("TIMES", {multiplier}) : "");
            window->Shake(0.3f);
        }
        GSManager::Play(kind == INFECTED ? "Wild Blink" : "Wild Expand");
        for (const int row : rows) {
            BaseSymbol& burning = window->Put({column, row}, window->MakeSymbol(wild));
            // Only the first listed row carries the multiplier, however many rows burn.
            if (multiplier > 1 && row == rows[0]) window->Multiply({column, row}, multiplier);
            burning.Play("Burn");
            co_await PauseUnlessPressed(this, rowSeconds);
        }
    }
};
DESCRIBE(HOCWildfire, MachineFeature, FIELDS(wild, flights, rowSeconds))

}

}
