#include "blackboard/BlackboardUtils.h"
#include "core/host/MetaSystem.h"
#include "machines/ORB/ORBWins.h"
#include "slot/engines2/stack/SlotMediator.h"
#include "slot/machine/Awaiting.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::ORB {  // orbit

using namespace BlackboardUtils;

// The turns of a machine on the second stack. How its reels spin and stop is in the commands of its content.
class ORBFlow : public GameFlow {
    OBJECT(ORBFlow)

    Ref<Zerad::SlotMediator> slot;
    Ref<ORBWins> wins;
    // With the blackboard beside it, which has the "baseWager" and the "stops" of the spin.
    Owned<ActionTask> build, setResult, countWins;

protected:
    Routine Build() override {
        Keep("baseWager", FindValue<int64_t>("./game/baseWager"));
        wins->LoadPays();
        co_await RunTask(this, build);
    }

    Task<bool> PlayRound() override {
        BeginSpin();
        slot->SendEvent("Spin");
        MachineEvents::SendSlotEvent("SpinSlotMachine", {}, 0);  // by which the spin button changes its face
        const bool isAnswered = co_await Stake([](auto success, auto failure) {
            MetaSystem::SlotSpin(FindValue<int64_t>("./betCredit"), FindValue<int64_t>("./extraBetCredit"), Value(),
                                 success, failure);
        });
        if (!isAnswered) co_return false;
        Keep("stops", FindValue<List<int>>("./spin/response/result/reelOutputList"));
        co_await RunTask(this, setResult);
        co_await RunTask(this, countWins);
        ReportSpin(FindValue<int64_t>("./spin/earnCredit"));
        co_await StopReels("Stop");
        co_await winShow->Show(wins->GetWins(), 0);
        co_return true;
    }

    // The reels go back to what they showed before.
    Routine Recover() override { return StopReels("Halt"); }

private:
    // A press hurries them.
    Routine StopReels(std::string command) {
        EventWatch press(MachineEvents::SPIN_BUTTON, MachineEvents::SPIN_BUTTON);
        co_await NextFrame();  // by then the slot has begun what it was told
        MachineEvents::SendSlotEvent("StopSlotMachine", {}, 0);
        if (slot->GetSpinState() == SpinState::Spinning) slot->SendEvent(command);
        while (slot->GetSpinState() != SpinState::Stopped) {
            if (press.heard) slot->Skip();
            co_await NextFrame();
        }
        MachineEvents::SendSlotEvent("StoppedSlotMachine", {}, 0);
    }

    void Keep(std::string_view name, const Value& value) const { Blackboard::Of(*sceneObject)->SetValue(name, value); }
};
DESCRIBE(ORBFlow, GameFlow, FIELDS(slot, wins, build, setResult, countWins))

}
