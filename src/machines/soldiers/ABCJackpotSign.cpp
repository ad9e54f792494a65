/*
 * Opens the jackpot sign on a win event and shuts it when the turn ends, with the animator's own
 * "IsOpen" as the only state.
 */
#include "slot/engine/sound/GSManager.h"
#include "slot/machine/MachineEvents.h"
#include "slot/machine/MachineFlow.h"

namespace ZaruDovido::Slot::ABC {  // soldiers

namespace {

// The sign above the reels turns to the name of a jackpot that is won.
class ABCJackpotSign : public MachineFeature {
    OBJECT(ABCJackpotSign)

    Ref<Animator> sign;  // with "IsOpen"

    ABCJackpotSign() {
        Listen(MachineEvents::SendWinEvent.name, {{"WinJackpotSignboard", [this](const EventData& event) {
                                                       // A value of 2 gives the key "JACKPOT_2", whose text
                                                       // Open sets into that of "JACKPOT_WON".
                                                       Open(fmt::format("JACKPOT_{}", event.value.To<int>()));
                                                   }}});
    }

    void OnTurnEnd() override {
        // A turn without a jackpot ends here, so no gears sound for a shut sign.
        if (!sign->GetBool("IsOpen")) return;
        sign->SetBool("IsOpen", false);
        GSManager::Play("Topboard Gear");
    }

private:
    void Open(const std::string& jackpot) const {
        flow().title->SetText(MachineText("JACKPOT_WON", {MachineText(jackpot)}));
        sign->SetBool("IsOpen", true);
        GSManager::Play("Topboard Gear");
    }
};
DESCRIBE(ABCJackpotSign, MachineFeature, FIELDS(sign))

}

}
