#pragma once

#include "machines/splash/PLKBoard.h"
#include "slot/machine/bonus/JackpotPopup.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::PLK {  // splash

// Turns for each ball that has reached one of its goals.
class PLKWheel : public Component {
    OBJECT(PLKWheel)

    Ref<SceneObject> stage;  // shown while it plays
    Ref<PrizeWheel> wheel;
    Color raisedFace, highestFace;  // of the slices, for a ball that multiplies, and for one that does so most
    Ref<FlightPool> flights;
    Ref<SceneObject> winSpot;  // where a prize flies
    Ref<PopupAdmin> popups;
    Ref<JackpotPopup> jackpot;
    Ref<PLKHistoryController> historyController;
    SceneEvent<> onWin;  // the bar begins to count a prize

    // Plays the next result of the wheel, and the jackpot that it may lead to. A ball's multiplier raises all prizes.
    Routine PlayWheel(int64_t ballMultiplier);

private:
    static std::vector<std::string> GetPrizes(int64_t multiplier);
    Routine Upgrade(int64_t multiplier);
};

}
