#include "engine/ui/control/Slider.h"
#include "slot/machine/Answers.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Shows what the player has collected at the bet that is set.
class BetProgress : public BetFeature {
    OBJECT(BetProgress)

    int needed = 1;
    Ref<Slider> gauge;
    Ref<Label> text;

    Routine AfterStop() override {
        OnBetChanged();
        co_return;
    }

private:
    void OnBetChanged() override {
        const int count = BetValue<int>("progress");
        gauge->SetValue(static_cast<float>(count) / static_cast<float>(needed));
        text->SetText(MachineText("PROGRESS", {count, needed}));
    }
};
DESCRIBE(BetProgress, BetFeature, FIELDS(needed, gauge, text))

}

}
