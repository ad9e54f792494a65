#pragma once

#include "machines/SLC/SLCPopups.h"
#include "slot/machine/bonus/BonusController.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::SLC {

// Plays the wheel results of the open bonus's current turn: a jackpot, one that a second wheel multiplies, or none. It
// also changes between the wheel and the reels, behind a curtain.
class SLCWheelBonusAdmin : public BonusController {
    OBJECT(SLCWheelBonusAdmin)

    Ref<SLCPopupAdmin> popupAdmin;
    Ref<JackpotBonus> jackpots;
    Ref<SceneObject> stage, transition, mainWheelButton;
    Ref<Meter> totalWinBoard;
    Ref<PrizeWheel> mainWheel, bonusWheel;
    std::vector<std::string> mainWheelFaces;  // keys of texts
    std::vector<int> bonusWheelFaces;
    float mainWheelPreparationTime = 6;  // until it spins without the player

    SLCWheelBonusAdmin() : BonusController("SLC_BEGIN_WHEELBONUS", "SLC_END_WHEELBONUS") {}
    void OnCreate() override;
    void Reset() override;

    void OnClickWheel() { isSpinWanted = true; }
    // Asks for one of its changes of the scene, such as "OPEN_WHEEL", and lasts as long as that.
    static Routine AwaitChange(Ref<Component> owner, std::string change);

protected:
    Routine OnPlayCoroutine() override;

private:
    Routine ChangeScene(std::string change, bool showsWheel);
    Routine MainWheelCoroutine(int segmentIndex, bool isGrand);
    Routine BonusJackpotWinCoroutine(Ref<Blackboard> result);
    Routine BonusWheelCoroutine(Ref<Blackboard> bonusWheelResult);
    Routine JackpotWinCoroutine(Ref<Blackboard> result);
    void ShowBonusWheel(bool isShown) const;
    void MarkGrandJackpot(bool isWon) const;
    void SetTotalWin(int64_t credit);

    int64_t totalWinCredit = 0;
    bool isSpinWanted = false;
};

}
