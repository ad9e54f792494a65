#include "blackboard/BlackboardUtils.h"
#include "engine/motion/animator/Animator.h"
#include "engine/object/SceneEvent.h"
#include "machines/common/Cascades.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/Flights.h"

namespace ZaruDovido::Slot::SYK {  // steppe

namespace {

// A row of boxes with the multipliers that come. Some wins fill the first one: then a coin flies out of it, the row
// slides on, and a box with a later multiplier joins its end.
class SYKMultiplierLadder : public CascadeShow {
    OBJECT(SYKMultiplierLadder)

    std::vector<Ref<Animator>> boxes;  // each with a text; the first is the current one
    Ref<Animator> row;                 // with "Slide"
    Ref<FlightPool> coins;
    Ref<SceneObject> coinFlyingDest;
    SceneEvent<int> onMultiplierUp;

    void Show(int, int64_t multiplier) override {
        const int64_t most = BlackboardUtils::FindValue<int64_t>("./game/maximumMultiplier");
        for (size_t i = 0; i < boxes.size(); ++i) {
            const int64_t label = multiplier + static_cast<int64_t>(i);
            boxes[i]->sceneObject->SetActive(label <= most);
            Ref(boxes[i]->sceneObject->GetBelow<Label>(true))->SetText(MachineText("TIMES", {label}));
        }
        shown = multiplier;
    }

    Routine OnWin(std::vector<Ref<BaseSymbol>>, int count, int64_t multiplier) override {
        boxes.at(0)->SetTrigger("Gauge Up");
        GSManager::Play("Multiplier Up");
        co_await PauseUnlessPressed(this, 0.7f);
        if (multiplier == shown) co_return;
        onMultiplierUp(static_cast<int>(multiplier));
        co_await coins->Fly(boxes[0]->sceneObject, coinFlyingDest, MachineText("TIMES", {multiplier}));
        GSManager::Play("Multiplier Coin Land");
        row->SetTrigger("Slide");
        Show(count, multiplier);
        co_await PauseUnlessPressed(this, 0.5f);
    }

private:
    int64_t shown = 1;
};
DESCRIBE(SYKMultiplierLadder, CascadeShow, FIELDS(boxes, row, coins, coinFlyingDest, onMultiplierUp))

}

}
