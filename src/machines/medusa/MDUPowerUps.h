#pragma once

#include "engine/ui/graphic/Image.h"
#include "machines/medusa/MDURespinController.h"
#include "slot/engine/wheels/AnimationLinearWheel.h"
#include "slot/machine/bonus/JackpotBonus.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/Meter.h"

// What the power-ups of the board do. All stand beside its controller.
namespace ZaruDovido::Slot::MDU {  // medusa

class MDUPowerUpController : public Component {
    OBJECT(MDUPowerUpController)

protected:
    MDURespinController& respinController() const { return *Ref(Get<MDURespinController>()); }
    MachineFlow& flow() const { return respinController().flow(); }
    // Of the level that medusas have reached.
    Ref<Picture> medusaPicture() const;
};

// Medusas pay once more.
class MDURespinLevelUpController : public MDUPowerUpController {
    OBJECT(MDURespinLevelUpController)

    Ref<Meter> meter;
    Ref<MachinePopup> popup;
    Ref<Image> figure;  // on it

    Routine RespinLevelUp();
};

// One more row, full of medusas, and ten more lines.
class MDURespinExpandingController : public MDUPowerUpController {
    OBJECT(MDURespinExpandingController)

    Ref<Meter> meter;

    Routine RespinExpanding();
};

// Medusas fly into other cells.
class MDURespinRandomPositionController : public MDUPowerUpController {
    OBJECT(MDURespinRandomPositionController)

    int randomPositionSymbolIndex = 0;  // how many of them the respin has played

    Routine RespinRandomPosition(Ref<BaseSymbol> powerUp);
};

// The prize of the left wheel, times the number of the right one.
class MDURespinWheelController : public MDUPowerUpController {
    OBJECT(MDURespinWheelController)

    int bonusId = 0;
    Ref<SceneObject> stage;
    Ref<AnimationLinearWheel> leftWheel, rightWheel;  // their first child is the template of a segment
    Ref<Animator> leftWheelWin, rightWheelWin;
    Ref<JackpotBonus> jackpot;
    Ref<MachinePopup> popup;  // for what the wheels have won

    Routine RespinWheel(Ref<BaseSymbol> powerUp);
    // Takes the wheels away and brings the machine's music back, if they are open.
    void Close();

private:
    void Open();
    Routine Cheer(bool isMedusa);

    std::string musicBefore;
};

}
