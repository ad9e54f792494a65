#pragma once

#include "slot/engine/records/SymbolMask.h"
#include "slot/engines2/keno/KenoEvent.h"

namespace RedoDoror::Keno {

enum class MarkState { Idle, Mark };
enum class CatchState { Idle, Catch };
ENUM_NAMES(MarkState, Idle, Mark)
ENUM_NAMES(CatchState, Idle, Catch)

struct SpotInfo {
    RECORD(SpotInfo)

    int index = 0;
    int number = 0;
    int64_t multiplier = 1;
    SymbolAttribute mask{};
    MarkState markState = MarkState::Idle;     // by the player
    CatchState catchState = CatchState::Idle;  // by a ball
};

// One number of the ticket. It tells each change of its states.
class SpotInstance : public Component {
    OBJECT(SpotInstance)

    SpotInfo spotInfo;
    Ref<KenoMediator> mediator;
    std::vector<CustomEvent> customEvents;
    SpotEvent onPick, onUnpick, onPickFail, onCatch, onRelease;

    bool IsMarked() const { return spotInfo.markState == MarkState::Mark; }
    bool IsCaught() const { return spotInfo.catchState == CatchState::Catch; }
    bool IsHit() const { return IsMarked() && IsCaught(); }
    bool CanPick() const { return IsMarked() || mediator->pickCount() != mediator->maxPickCount(); }

    // Marks it, or takes the mark away.
    void Pick();
    void Catch() { SetCatchState(CatchState::Catch); }
    void Release() { SetCatchState(CatchState::Idle); }
    void SendEvent(std::string eventName) { RaiseCustomEvent(customEvents, eventName, *this); }

private:
    void SetCatchState(CatchState state);
};

class TicketInstance : public Component {
    OBJECT(TicketInstance)

    int column = 0, row = 0;
    int minPickCount = 0, maxPickCount = 0;
    std::vector<Ref<SpotInstance>> spots;
    std::vector<SpotInfo> ticketInfo;  // all that a snapshot has

    int pickCount() const { return static_cast<int>(std::ranges::count_if(spots, &SpotInstance::IsMarked)); }
    int hitCount() const { return static_cast<int>(std::ranges::count_if(spots, &SpotInstance::IsHit)); }

    void BroadCastSpotEvent(std::string eventName);
    void SendSpotEvent(int index, std::string eventName) { spots.at(index)->SendEvent(std::move(eventName)); }
    void SkipWin() { BroadCastSpotEvent("SkipWin"); }
    // Lets the spots show what they are, as after Load, which tells nobody.
    void Refresh() { BroadCastSpotEvent("Apply"); }

    // On a new scene object, which is the caller's.
    TicketInstance& Save() const;
    void Load(const TicketInstance& snapshot);
};

}
