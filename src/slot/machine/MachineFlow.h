#pragma once

#include "core/events/ChannelBehaviour.h"
#include "slot/machine/MachineFeature.h"
#include "slot/machine/ReelWindow.h"
#include "slot/machine/show/Flights.h"
#include "slot/machine/show/MachinePopups.h"
#include "slot/machine/show/WinShow.h"

namespace ZaruDovido::Slot {

// Takes a machine from its entry through one turn after the other. Graphs know its scene object as "./ContentFSM".
class MachineFlow : public ChannelBehaviour {
    OBJECT(MachineFlow)

    Dictionary<std::string, std::string> texts;  // of the table Content
    Ref<ReelWindow> baseReels;
    Ref<WinShow> winShow;
    Ref<PopupAdmin> popups;
    Ref<FlightPool> flights;
    Ref<SceneObject> winSpot;  // where the bar shows the win
    Ref<Label> title;
    std::string music = "Music";

    MachineFlow();
    void OnCreate() override;
    void OnFirstFrame() override { Play(); }
    void OnDisable() override;

    // Whether it waits for the player.
    bool IsReady() const { return isReady; }
    ReelWindow& reels() const { return *shownReels; }
    // Shows these in place of the others, until the turn ends.
    void ShowReels(Ref<ReelWindow> window);
    // Lets the symbols that have won a feature win, then opens the banner.
    Routine Announce(SymbolAttribute trigger, int count, std::string caption, std::string detail);
    // Lets a credit fly from a symbol to the bar, and adds it to the node of the turn that is open.
    Routine Collect(Ref<SceneObject> from, int64_t credit);
    // A whole spin inside the open bonus, on an answer that came with it.
    Routine PlaySpin(Ref<Blackboard> response, int64_t multiplier);
    // Opens a result, has its feature play it, claims and closes it. A feature may call this for one inside its own.
    Routine PlayBonus(Ref<Blackboard> result);

private:
    using Hook = Routine (MachineFeature::*)();

    Routine Play();
    Routine Open();
    Routine WaitForPlayer();
    Routine PlayTurn();
    Routine BeginSpin();
    Task<bool> AskForSpin();
    Routine FinishSpin(int64_t multiplier);
    Routine Recover();
    Routine EndTurn();
    Routine Await(Hook hook);
    void UpdateJackpots(std::string_view path);
    void Refuse(std::string_view why);
    void Leave();

    std::vector<Ref<MachineFeature>> features;
    Ref<ReelWindow> shownReels;
    bool isOpen = false, isReady = false;
};

// A text of the open machine.
std::string MachineText(std::string_view key, std::initializer_list<Value> arguments = {});

}
