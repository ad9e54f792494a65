#pragma once

#include "machines/cloud/SLCPopups.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/Meter.h"
#include "slot/machine/show/PrizeWheel.h"

namespace ZaruDovido::Slot::SLC {  // cloud

// Plays the wheel results of a turn of the open bonus: a jackpot, one that a second wheel multiplies, or none. It also
// changes between the wheel and the reels, behind a curtain.
class SLCWheelBonusAdmin : public Component {
    OBJECT(SLCWheelBonusAdmin)

    Ref<SLCPopupAdmin> popupAdmin;
    Ref<JackpotBonus> jackpots;
    Ref<SceneObject> stage, transition, mainWheelButton;
    Ref<Meter> totalWinBoard;
    Ref<PrizeWheel> mainWheel, bonusWheel;
    std::vector<std::string> mainWheelFaces;  // keys of texts
    std::vector<int> bonusWheelFaces;
    float mainWheelPreparationTime = 6;  // until it spins without the player

    enum class Scene { Wheel, BonusReels, BaseReels };

    // Ends while the curtain is shut, so that the reels can be changed behind it.
    Routine ChangeTo(Scene scene);
    Routine PlayTurn(int turnIndex);
    void SetTotalWin(int64_t credit);
    void OnClickWheel() { isSpinWanted = true; }
    // At once, whatever is under way.
    void Close();

private:
    void PrepareWheels() const;
    Routine MainWheelCoroutine(int segmentIndex, bool isGrand);
    Routine BonusJackpotWinCoroutine(Ref<Blackboard> result);
    Routine BonusWheelCoroutine(Ref<Blackboard> bonusWheelResult);
    Routine JackpotWinCoroutine(Ref<Blackboard> result);
    void ShowBonusWheel(bool isShown) const;
    void MarkGrandJackpot(bool isWon) const;

    int64_t totalWinCredit = 0;
    bool isSpinWanted = false;
};

}
