#pragma once

#include "lobby/ingame/BarView.h"
#include "state/games/Bets.h"

namespace Korvane {

// The index one up, or that of the next free spins above the highest bet, or else the current one.
inline constexpr BlackboardQueryUtils::StateValue<int> NextBetIndex{"./nextBetIndex"};

// Chooses the bet of a room, with its extra bet and the free spins that go with it, and keeps them where
// state/games/Bets.h finds them. A change runs over the credit channel, all of it within the first event:
// "UpdateBetIndex", "UpdateBetCredit", and for the views "UpdatedTotalBetCredit".
class InGameBetController : public BarView {
    OBJECT(InGameBetController)

    void InitGame();
    void EnterTurn();
    void ExitTurn();

    // An index outside the ladder is its first.
    void UpdateBetIndex(int index);
    void UpdateExtraBetRatioIndex(int index);
    void UpdateBetCredit(int64_t credit);
    void BetMax();
    // Plays a bonus that was bought at that bet.
    void BuyABonus(int64_t credit);

    // The machine may begin in the frame in which the bar is made.
    void OnCreate() override;

protected:
    void SetUp() override;
    // How often a turn stakes a bet of the ladder.
    virtual int GetStakeCount() const { return 1; }
    // How many bets above the level's limit are allowed.
    virtual int GetAllowance() const { return BlackboardQueryUtils::ExtendedBetCount(); }
    // The bet of the ladder that is behind a credit.
    int64_t GetLadderBet(int64_t credit) const { return GetStakeCount() == 0 ? 0 : credit / GetStakeCount(); }

    void BroadcastUpdateBetCreditEvent(int64_t bet);
    void UpdateMaxBetIndex();

private:
    // A bonus that waits in the room is looked for with the first extra bet, and tells the second one.
    enum class TicketedStatus { START, CHECK_TICKET, END };

    void ChooseBetIndex();
    void ChooseNearestBetIndex();
    void KeepBetAllowed();
    Routine LeaveLentGame();
    void TakeGainedSpins();
    int64_t GetExtraBetCredit(int64_t credit);
    void UpdateLevelRestriction();
    void UpdateIsExtendedBet();

    TicketedStatus ticketedStatus = TicketedStatus::START;
    bool hasGainedSpins = false;  // since the turn began
};

}
