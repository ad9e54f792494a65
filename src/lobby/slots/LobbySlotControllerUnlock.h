#pragma once

#include "lobby/ingame/BarView.h"

namespace Korvane {

// The lock on a machine that is above the player's level. A click tells why, or offers to open it for gems; the graph
// beside it makes that purchase.
class LobbySlotControllerUnlock : public BarView {
    OBJECT(LobbySlotControllerUnlock)

    static constexpr BlackboardQueryUtils::StateValue<int64_t> GemPrice{"/values/misc/UNLOCK_GAME_GEM_COST"};

    void InitUnlock(int gameId, int levelRestriction, bool withoutButton);
    void AskForGems();

protected:
    void SetUp() override;

private:
    void SetUnlock(int gameId);
    void SetUnlockWithoutButton();
    void OnClickArea();
    void OnClickWithout() { Reveal("Speech Balloon Common"); }
    void Reveal(std::string_view name);
    void ShowOffer();
};

}
