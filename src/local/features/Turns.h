#pragma once

#include "local/Feature.h"

// What turns bring besides coins: points, energy, tickets, cards, the progress of missions. A turn is a bet with all
// the wins that follow it, in games of every kind. Who counts turns or gives something for them has a rule beside his
// paths, and tells of it by shares in the answers, such as SlotSpinResponseV3's and ReportTurnEndResponseV3's:
//
//     void EarnTickets(Call& call) { Tickets(call) += call.turn.bet / 1000; }
//
//     const TurnRule TICKETS{EarnTickets};
namespace Korvane::Local {

struct TurnRule {
    // The first is called for the bet, with what it has won at once, and for each later win, with a bet of 0. The
    // second is called once the player has seen it all, with the whole bet and win.
    TurnRule(void (*onPlay)(Call&), void (*onEnd)(Call&) = nullptr);
};

// Lets all rules know of the call's turn.
void CountPlay(Call& call);
// The same for what the last turn has won only now, whatever the call plays.
void CountLateWin(Call& call, Call::Turn late);
// Ends the turn that was played last, if that is still open. The next bet does it too.
void EndTurn(Call& call);

}
