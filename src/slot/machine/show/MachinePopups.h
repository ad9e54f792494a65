#pragma once

#include "engine/ui/graphic/Label.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/engine/features/GamePopup.h"

namespace ZaruDovido::Slot {

// A popup that stays until it is tapped, or its time is over.
class MachinePopup : public GamePopup {
    OBJECT(MachinePopup)

    Ref<Label> number, caption, detail;
    float seconds = 2.5f;  // 0 waits for the player, unless the machine spins by itself
    int choice = -1;       // what it was closed with

    void Choose(int index) { choice = index; }

protected:
    Routine OnPlayCoroutine() override;
};

// The popups of a machine by their index: they wait inactive below it. "OpenGamePopup" opens one too, and
// "ClosedGamePopup" answers with the same index.
class PopupAdmin : public FeatureModule {
    OBJECT(PopupAdmin)

    std::vector<Ref<GamePopup>> popupList;
    Ref<MachinePopup> banner;  // the one that all machines have

    void OnCreate() override;
    void OnDestroy() override;

    // These last until it is closed.
    Routine Open(int index) { return Show(popupList.at(index)); }
    Routine Show(Ref<GamePopup> popup);
    Routine Announce(std::string number, std::string caption, std::string detail = {});
    // What the turn has won so far, as the bar has it.
    Routine ShowTotal();

private:
    Routine OpenByEvent(int index);

    Ref<GamePopup> shown;
};

}
