#include "engine/base/Name.h"

#include <unordered_map>

namespace Engine {

const Name::Entry Name::NONE{"", HashText("")};

Name::Name(std::string_view text) {
    // Keyed by the text that each entry holds, which never moves. Never destroyed: names last as long as the program.
    static auto& entries = *new std::unordered_map<std::string_view, const Entry*>;
    if (text.empty()) return;
    const auto found = entries.find(text);
    if (found != entries.end()) {
        entry = found->second;
        return;
    }
    entry = new Entry{std::string(text), HashText(text)};
    entries.emplace(entry->text, entry);
}

}
