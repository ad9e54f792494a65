#include "blackboard/BlackboardTree.h"
#include "slot/machine/Answers.h"
#include "slot/machine/FreeSpins.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/WindowZoom.h"

namespace ZaruDovido::Slot {

namespace {

// Free spins on reels with as many rows as the server says. Their window has a WindowZoom, and counts its wins on the
// "rows" of the blackboard beside it.
class TallFreeSpins : public FreeSpins {
    OBJECT(TallFreeSpins)

    int mostRows = 7;
    Ref<Meter> times;  // tells by what all wins are multiplied; may be missing

protected:
    Routine Introduce(int count, int64_t multiplier) override {
        const int rows = BonusValue<int>("row");
        if (rows < 1 || rows > mostRows) throw std::out_of_range("the reels have no so many rows");
        co_await Announce(count, MachineText(detail, {rows, multiplier}));
        if (times) times->Show(MachineText("TIMES", {multiplier}));
        reels->Resize(rows);
        Ref(reels->Get<WindowZoom>())->Show(0, rows);
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*reels->sceneObject), "rows", rows);
    }
    Routine AnnounceMore(int count, int64_t multiplier) override {
        return flow().Announce(trigger, count, MachineText("MORE_FREE_SPINS", {count}),
                               MachineText(detail, {BonusValue<int>("row"), multiplier}));
    }
};
DESCRIBE(TallFreeSpins, FreeSpins, FIELDS(mostRows, times))

}

}
