#pragma once

#include "machines/common/community/CommunityBoard.h"
#include "slot/machine/MachineFeature.h"

namespace ZaruDovido::Slot {

// Tells how many spots of the room's board are left, and opens it between turns. It follows what the others do; once
// they have filled a board on which the player has a spot, it waits for his next spin, which plays that.
class SpotsLeft : public MachineFeature {
    OBJECT(SpotsLeft)

    int prizeId = 0, treasureId = 0;  // of the bonuses that win a spot, and that play a full board
    Ref<CommunityBoard> board;
    Ref<Label> number, caption;

    SpotsLeft();
    Routine OnEnter() override;
    Routine BeforeSpin() override;
    Routine OnResult() override;
    Routine AfterStop() override;
    void OnTurnEnd() override;

    void Toggle();
    // The board as it is until the player's own prize is played, if he has won one.
    CommunitySpots GetStanding() const;
    void Show(const CommunitySpots& spots);

private:
    void Fetch();
    void TakeIn();

    CommunitySpots shown;
    bool isFetching = false, isOpening = false, awaitsGame = false;
};

}
