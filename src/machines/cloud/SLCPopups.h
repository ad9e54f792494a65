#pragma once

#include "core/Namespaces.h"
#include "engine/object/Component.h"
#include "engine/time/Routine.h"

namespace ZaruDovido::Slot::SLC {  // cloud

// A popup that stands in the machine's own scene, and is active while its routine lasts.
class SLCPopup : public Component {
    OBJECT(SLCPopup)

    virtual Routine ActiveCoroutine() = 0;

protected:
    SLCPopup() = default;
    Routine Disappear();
};

// Runs popups by their index, several at once too.
class SLCPopupAdmin : public Component {
    OBJECT(SLCPopupAdmin)

    enum Index { WHEEL_TRIGGER, JACKPOT, BETTER_LUCK, WHEEL_RETRIGGER, FREE_GAME_RESULT, CHOOSE_YOUR_BONUS };

    std::vector<Ref<SLCPopup>> popupList;

    Routine PopupCoroutine(int index);
    void CloseAll();
};

}
