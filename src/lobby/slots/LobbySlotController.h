#pragma once

#include "lobby/slots/SlotTile.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// A machine's tile in the lobby: its thumbnail, and over that its tag, jackpots and free spins, or why it can't be
// played.
class LobbySlotController : public SlotTile {
    OBJECT(LobbySlotController)

    Ref<SceneObject> topArea, badgeArea, lockArea, tagArea;
    Ref<SceneObject> backgroundObject;  // in place of a thumbnail that can't be made

    void OnEnable() override;

    // Without a game it shows nothing. A refresh makes an animated thumbnail anew.
    void UpdateSlotInfo(Blackboard* slot, Blackboard* game, Blackboard* bonusMessage, bool refresh);
    void SetButtonInteractable(bool interactable) { Find("Anchor").SetBool(interactable); }
    void OpenPopupAppUpdate();

protected:
    void SetUp() override;

private:
    void Refresh() { UpdateSlotInfo(slotInfoBB, gameInfoBB, bonusIAMBB, true); }
    bool IsInService() const;
    bool IsUnlocked() const;
    bool IsLockedByLevel() const;
    void ShowStatus();
    void ShowTag();
    void ShowLock(bool offersUnlock);
    void SetJackpot();
    void SetGameSpin();

    Ref<Blackboard> slotInfoBB, gameInfoBB, bonusIAMBB;
    int gameID = 0;
    int levelRestriction = 0;
    ClientModels::GameUnlockStatus unlockStatus{};
    ClientModels::SlotFlagStatusType flagStatus{};
    Ref<SceneObject> jackpotBoardObject, lockObject, lockWithOutButtonObject;  // kept for the next game
    Ref<SceneObject> subObject, badgeObject, slotTagObject;
};

}
