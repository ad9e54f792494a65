#pragma once

#include <string>
#include <string_view>

#include "core/Namespaces.h"

namespace RedoDoror {

// What a player has written (a name, a chat line, a club's notice), ready to be shown alone or inside a text of ours:
// it opens and closes no tag, is sound UTF-8 without control letters, and ends after a thousand letters.
// Only for showing: what is sent or compared stays as it was.
std::string AsLetters(std::string_view text);

}
