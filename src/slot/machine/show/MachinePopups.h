#pragma once

#include "engine/ui/graphic/Label.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/engine/features/GamePopup.h"
#include "slot/machine/Awaiting.h"

namespace ZaruDovido::Slot {

// A popup that stays until it is tapped, or its time is over. Music and effects step back meanwhile.
class MachinePopup : public GamePopup {
    OBJECT(MachinePopup)

    Ref<Label> number, caption, detail;
    float seconds = 2.5f;                   // 0 waits for the player, unless the machine spins by itself
    std::vector<std::string> choiceSounds;  // by choice, where only buttons close it
    int choice = -1;                        // what it was closed with

    // The first answer stands. While it counts, a tap only ends that.
    void Choose(int index);
    // Has its number run up to a credit as it opens.
    void CountTo(int64_t credit, float seconds);
    bool IsCounting() const { return counting.has_value(); }

protected:
    Routine OnPlayCoroutine() override;
    void OnPress() override;

private:
    int64_t counted = 0;
    float countSeconds = 0;
    std::optional<Patience> counting;
};

// The popups of a machine by their index: they wait inactive below it. "OpenGamePopup" opens one too, and
// "ClosedGamePopup" answers with the same index.
class PopupAdmin : public FeatureModule {
    OBJECT(PopupAdmin)

    std::vector<Ref<GamePopup>> popupList;
    Ref<MachinePopup> banner, total;  // those that all machines have

    void OnCreate() override;
    void OnDestroy() override;

    // These last until it is closed.
    Routine Open(int index) { return Show(popupList.at(index)); }
    Routine Show(Ref<GamePopup> popup);
    // A win, with a fanfare. By the banner that all machines have, unless there is another one for it.
    Routine Announce(std::string number, std::string caption, std::string detail = {}, Ref<MachinePopup> on = nullptr);
    // The same without the fanfare, where it is no win, or has a sound of its own.
    Routine Tell(std::string number, std::string caption, std::string detail = {}, Ref<MachinePopup> on = nullptr);
    // What has been won so far, with a fanfare by its size.
    Routine ShowTotal();

private:
    Routine OpenByEvent(int index);

    Ref<GamePopup> shown;
};

}
