#include "engine/ui/control/Slider.h"
#include "slot/machine/Answers.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

namespace {

// Shows what the player has collected at the bet that is set.
class BetProgress : public BetFeature {
    OBJECT(BetProgress)

    int needed = 1;
    int fullBonusId = 0;  // of what it wins once it is full
    Ref<Slider> gauge;
    Ref<Label> text;

    // The spin that fills it has emptied it on the server already. Who flies there stands before it among the features.
    Routine BeforeWins() override {
        BonusUtils::CheckBonus(fullBonusId) ? Show(needed) : OnBetChanged();
        co_return;
    }
    void OnTurnEnd() override { OnBetChanged(); }

private:
    void OnBetChanged() override { Show(BetValue<int>("progress")); }
    void Show(int count) const {
        gauge->SetValue(static_cast<float>(count) / static_cast<float>(needed));
        text->SetText(MachineText("PROGRESS", {count, needed}));
    }
};
DESCRIBE(BetProgress, BetFeature, FIELDS(needed, fullBonusId, gauge, text))

}

}
