#pragma once

#include <string>

#include "core/Namespaces.h"
#include "wire/messages/Forward.h"

namespace Korvane {

// The popup in which all scratch cards are played.
inline constexpr const char* SCRATCHER_SCENE = "Popup Scratcher Game Scene";
// Whether this client has a card of that name; a warning tells of one that it doesn't.
bool IsKnownScratcher(ClientModels::ScratcherName name);

// The card that the server has paid last, until the player has seen its end. If he doesn't, he is told of it once, at
// the next start.
void KeepUnfinishedScratcher(ClientModels::ScratcherName name, int64_t credit);
void ForgetUnfinishedScratcher();
std::string TakeUnfinishedScratcher();  // what to tell him, or nothing

}
