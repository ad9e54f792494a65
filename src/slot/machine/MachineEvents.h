#pragma once

#include "core/events/MessageDispatcher.h"

// What a machine tells its own parts, and the bar around it.
namespace ZaruDovido::Slot::MachineEvents {

constexpr const char* SPIN_BUTTON = "OnSpinButtonEvent";  // the channel, and its one event

struct Channel {
    void operator()(std::string event, Value value = {}, int slotIndex = 0) const {
        MessageDispatcher::Dispatch(name, {std::move(event), slotIndex, std::move(value)});
    }
    const char* name;
};
constexpr Channel SendContentEvent{"OnContentEvent"}, SendContentUIEvent{"OnContentUIEvent"},
    SendContentUIDetailEvent{"OnContentUIDetailEvent"}, SendSlotEvent{"OnSlotEvent"},
    SendSlotDetailEvent{"OnSlotDetailEvent"}, SendWinEvent{"OnWinEvent"}, SendCreditEvent{"OnCreditEvent"},
    SendMetaUIEvent{"OnMetaUIEvent"}, SendSoundEvent{"OnSoundEvent"};

// Has the bar show what the turn has won: at once, or counting up.
inline void UpdateTurnCredit(bool isFast) { SendCreditEvent("UpdateTurnCredit", isFast); }
inline void SkipWin(int slotIndex = 0) { SendWinEvent("SkipWin", {}, slotIndex); }
inline void WinJackpotSignboard(int jackpotIndex) { SendWinEvent("WinJackpotSignboard", jackpotIndex); }

}
