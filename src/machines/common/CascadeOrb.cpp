#include "blackboard/BlackboardUtils.h"
#include "engine/ui/control/Slider.h"
#include "machines/common/Cascades.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/Meter.h"

namespace ZaruDovido::Slot {

namespace {

// An orb to which each win flies. It fills up to the next multiplier.
class CascadeOrb : public CascadeShow {
    OBJECT(CascadeOrb)

    Ref<FlightPool> flights;
    Ref<Meter> meter;
    Ref<Slider> gauge;

    void Show(int count, int64_t multiplier) override {
        gauge->SetValue(PartOf(count));
        Tell(multiplier);
    }

    Routine OnWin(std::vector<Ref<BaseSymbol>> winners, int count, int64_t multiplier) override {
        std::vector<Routine> arrivals;
        for (const auto& winner : winners) arrivals.push_back(flights->Fly(winner->sceneObject, sceneObject, {}));
        co_await AwaitAll(this, arrivals);
        GSManager::Play("Multiplier Gage Up");
        const bool isRaised = multiplier != shown;
        const float from = gauge->GetValue(), to = isRaised ? 1 : PartOf(count);
        co_await Glide(this, 0.35f, [=, this](float part) { gauge->SetValue(std::lerp(from, to, part)); });
        if (!isRaised) co_return;
        meter->Win();
        GSManager::Play("Win_Medium");
        Show(count, multiplier);
    }

private:
    void Tell(int64_t multiplier) {
        shown = multiplier;
        meter->Show(MachineText("TIMES", {multiplier}));
    }

    // Of the way from the level that has been reached to the next. The last one stays full.
    static float PartOf(int count) {
        int from = 0;
        for (const int level : BlackboardUtils::FindValue<List<int>>("./game/cascadeLevels")) {
            if (level > count) return static_cast<float>(count - from) / static_cast<float>(level - from);
            from = level;
        }
        return 1;
    }

    int64_t shown = 0;
};
DESCRIBE(CascadeOrb, CascadeShow, FIELDS(flights, meter, gauge))

}

}
