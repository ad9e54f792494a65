#pragma once

#include "slot/engines2/keno/Balls.h"
#include "slot/engines2/keno/KenoPaytable.h"

namespace RedoDoror::Keno {

// One game: a ticket and the balls that are drawn for it. It draws nothing by chance, and knows no order of a round.
class KenoInstance : public Component {
    OBJECT(KenoInstance)

    Ref<TicketInstance> ticket;
    Ref<BallGeneratorInstance> ballGenerator;
    Ref<KenoMediator> mediator;
    KenoEvent onReady, onPlay, onWait;

    void OnCreate() override;

    KenoState GetState() const { return kenoState; }
    void SetState(KenoState state);

    virtual void Initialize() { ballGenerator->Initialize(); }
    void Play(const List<int>& numbers);
    void Win(const KenoWin& win) const;
    // What is picked, in the order of the ticket.
    List<int> GetPickResult() const;
    // Forgets what the balls have caught; and the marks too.
    void Release() const;
    void Erase() const;

    // Of its ticket, on a new scene object, which is the caller's.
    KenoInstance& Save() const;

private:
    KenoState kenoState = KenoState::Ready;
};

}
