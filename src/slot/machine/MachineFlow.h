#pragma once

#include "engine/ui/graphic/Image.h"
#include "slot/machine/GameFlow.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"

namespace ZaruDovido::Slot {

class FlightPool;
class GainPool;
class PopupAdmin;
class Tally;

// The turns of a slot machine: its reels spin and stop, and its features have their say on the way.
class MachineFlow : public GameFlow {
    OBJECT(MachineFlow)

    Ref<ReelWindow> baseReels;
    Ref<PopupAdmin> popups;
    Ref<FlightPool> flights;
    Ref<GainPool> gains;
    Ref<Tally> tally;          // adds up what a bonus pays, while that is open
    Ref<Image> curtain;        // over the stage, while that changes
    Ref<SceneObject> winSpot;  // where the bar shows the win

    // Those that are shown, or the first of several.
    ReelWindow& reels() const { return *shownReels.at(0); }
    // Shows these in place of the others, until the turn ends. With them come their partners.
    void ShowReels(Ref<ReelWindow> window);
    // Behind a curtain that closes over the stage, and opens again.
    Routine ChangeScene(std::function<void()> change);
    // Several that spin together, on an answer that has "windows" for all but the first.
    void ShowTogether(std::vector<Ref<ReelWindow>> windows);
    // Those that spin, or have spun last: fewer than are shown where the answer has fewer.
    const std::vector<Ref<ReelWindow>>& spunReels() const { return spinning; }
    // Lets the symbols that have won a feature win.
    Routine ShowTrigger(SymbolAttribute trigger);
    // The same, then opens the banner.
    Routine Announce(SymbolAttribute trigger, int count, std::string caption, std::string detail) {
        return Announce(trigger, std::to_string(count), std::move(caption), std::move(detail));
    }
    // The same for what has a picture in place of a number: an emoji.
    Routine Announce(SymbolAttribute trigger, std::string sign, std::string caption, std::string detail);
    // Lets a credit fly from a symbol to the tally or the bar, and adds it to the node of the turn that is open. It
    // flies as a coin, or as the machine has it, unless a picture is named.
    Routine Collect(Ref<SceneObject> from, int64_t credit, Ref<Picture> picture = nullptr);
    // Once all of a bonus has flown there: the bar shows it for a moment, and then the total opens.
    Routine TellTotal();
    // A whole spin inside the open bonus, on an answer that came with it. Reels that are held stand still in all
    // windows.
    Routine PlaySpin(Ref<Blackboard> response, int64_t multiplier, std::function<bool(Cell)> isHeld = {});
    // Opens a result, has its feature play it, claims and closes it. A feature may call this for one inside its own.
    Routine PlayBonus(Ref<Blackboard> result);

protected:
    Routine Prepare() override;
    Routine Build() override;
    Task<bool> PlayRound() override;
    Routine Recover() override;
    void OnTurnEnd() override;

private:
    using Hook = Routine (MachineFeature::*)();

    Routine StartReels(size_t count, std::function<bool(Cell)> isHeld = {});
    void SetResults(Ref<Blackboard> response);
    Routine StopReels();
    Routine PlayResult(int64_t multiplier);
    Ref<Blackboard> FindNextBonus(Ref<Blackboard> spin) const;
    Routine Await(Hook hook);

    std::vector<Ref<MachineFeature>> features;
    std::vector<Ref<ReelWindow>> windows;
    std::vector<Ref<ReelWindow>> shownReels, spinning;
    std::string usualMusic;  // without a bonus
};

}
