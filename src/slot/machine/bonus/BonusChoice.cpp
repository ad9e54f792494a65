#include "slot/engine/sound/GSManager.h"
#include "slot/machine/BonusUtils.h"
#include "slot/machine/MachineFlow.h"
#include "slot/machine/show/MachinePopups.h"

namespace ZaruDovido::Slot {

namespace {

// The player chooses which bonus he gets. His claim brings it, and the flow plays it next.
class BonusChoice : public MachineFeature {
    OBJECT(BonusChoice)

    Ref<MachinePopup> popup;  // which is closed with the choice
    std::string sound;        // as that opens
    SymbolAttribute trigger = SymbolAttribute::Scatter1;

    Routine PlayBonus() override {
        co_await flow().ShowTrigger(trigger);
        GSManager::Play(sound);
        co_await flow().popups->Show(popup);
        if (!co_await BonusUtils::ClaimBonus(bonusId, popup->choice))
            throw std::runtime_error("the choice of a bonus was not accepted");
    }
};
DESCRIBE(BonusChoice, MachineFeature, FIELDS(popup, sound, trigger))

}

}
