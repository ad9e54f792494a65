#pragma once

#include "blackboard/BlackboardTree.h"

// What of the lobby is explained to the player as he rises, each once on this device.
namespace Korvane::BlackboardQueryUtils {

// Lists in "/tutorial" those of these steps, by their keys, that his level has opened and that he hasn't seen. One may
// name a number "unless" it is above 0.
void ListTutorials(const Blackboard& steps);
void RememberTutorial(const std::string& key);

}
