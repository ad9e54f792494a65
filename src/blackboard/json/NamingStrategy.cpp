/*
 * Turns camel case names into snake case ones, letter by letter, in a buffer that each strategy
 * object reuses.
 */
#include "blackboard/json/NamingStrategy.h"

#include "engine/text/Utf8.h"

namespace RedoDoror {

std::string_view SnakeToCamelCaseNamingStrategy::ToJsonPropertyName(std::string_view propertyName) const {
    std::string& json = cachedStringBuilder;
    json.clear();
    bool afterCapital = false;
    for (size_t at = 0; at < propertyName.size();) {
        // Taken before ReadUtf8 moves the position on. A leading capital returns the caller's own
        // text, not the buffer.
        const bool first = at == 0;
        const char32_t letter = Engine::ReadUtf8(propertyName, at), small = Engine::ToLower(letter);
        const bool capital = letter != small;
        if (capital && first) return propertyName;
        if (capital && !afterCapital) json += UNDER_SCORE;
        Engine::AppendUtf8(json, small);
        afterCapital = capital;
    }
    return json;
}

}
