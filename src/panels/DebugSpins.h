#pragma once

#include "core/Namespaces.h"
#include "engine/time/Routine.h"

// The server can be made to bring what a tester wants to see next: at a machine, which is named by its title, or in a
// meta-game, by the name of its event.
namespace Korvane {

struct DebugSpin {
    int code = 0;
    std::string title, description;
};
Task<std::vector<DebugSpin>> GetMetaGameDebugSpin(std::string tag);
// One after the other. False, and the tester knows why, when the server refuses.
Task<bool> SetMetaGameDebugSpin(std::string tag, std::vector<int> codes);

// Lets him choose one. That of a machine leads there from the lobby.
Routine ShowDebugSpins(std::string tag);
// The machines, or in one of them what that can bring.
void ShowMachines();
void ShowMetaGames();

}
