#pragma once

#include <string>

#include "wire/messages/Forward.h"

namespace Korvane::PopupScratcherUtils {

// The popup in which a scratcher is played; several share one. Empty, with a warning, for one that is unknown.
std::string GetScratcherSceneName(ClientModels::ScratcherName scratcherName);

}
