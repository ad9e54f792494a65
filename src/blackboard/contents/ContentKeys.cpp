/*
 * Chooses the key by contents version: the last version of the first key still uses that one. Both
 * keys must be set, whichever is asked for.
 */
#include "blackboard/contents/ContentKeys.h"

#include "wire/Scramble.h"

namespace RedoDoror {

const std::string& ContentKeys::For(int contentsVersion) {
    const auto& keys = Instance();
    if (!keys || keys->first.empty() || keys->second.empty()) throw std::runtime_error("there are no content keys");
    return contentsVersion > Korvane::LAST_VERSION_OF_FIRST_KEY ? keys->second : keys->first;
}

DESCRIBE(ContentKeys, Asset, FIELDS(first, second))

}
