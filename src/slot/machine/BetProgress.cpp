#include "blackboard/BlackboardUtils.h"
#include "engine/ui/control/Slider.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot {

using namespace BlackboardUtils;

namespace {

// Shows what the player has collected at the bet that is set. The server keeps a count for each bet, and
// "./game/progressPerBet" follows its answers.
class BetProgress : public BetFeature {
    OBJECT(BetProgress)

    int needed = 1;
    Ref<Slider> gauge;
    Ref<Label> text;

    Routine AfterStop() override {
        if (const auto told = FindVariable<Counts>("./spin/response/progressPerBet")) Kept().Set(*told);
        Show();
        co_return;
    }

private:
    using Counts = Dictionary<int64_t, int>;

    static VariableOf<Counts> Kept() { return GetOrCreateVariable<Counts>("./game/progressPerBet"); }

    void OnBetChanged() override { Show(); }

    void Show() const {
        const Counts counts = *Kept();
        const int* const found = counts.Find(FindValue<int64_t>("./betCredit"));
        const int count = found ? *found : 0;
        gauge->SetValue(static_cast<float>(count) / static_cast<float>(needed));
        text->SetText(MachineText("PROGRESS", {count, needed}));
    }
};
DESCRIBE(BetProgress, BetFeature, FIELDS(needed, gauge, text))

}

}
