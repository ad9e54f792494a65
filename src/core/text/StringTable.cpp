/*
 * Finds the blackboards of the string table and replaces bad words in what players write.
 * BadWordFilter takes its words from the Badword table through Get and their patterns from
 * WholeWord, which builds each one once.
 */
#include "core/text/StringTable.h"

#include <unordered_map>

#include "engine/text/Pattern.h"

namespace RedoDoror {

namespace {

const Pattern& WholeWord(const std::string& word) {
    // Kept for as long as the program runs. References into an unordered_map stay valid while it
    // grows, so the one returned does too. A word whose pattern throws isn't stored and is tried
    // again at the next call.
    static std::unordered_map<std::string, Pattern> patterns;
    const auto found = patterns.find(word);
    if (found != patterns.end()) return found->second;
    return patterns.emplace(word, Pattern("\\b" + word + "\\b", Pattern::Ignored)).first->second;
}

}

Blackboard* StringTable::Get(StringTableType type) {
    // In the order of StringTableType, whose value is the index.
    static constexpr Ref<BlackboardHolder> StringTable::* TABLES[] = {
        &StringTable::globalBlackboard, &StringTable::contentBlackboard, &StringTable::badwordBlackboard};
    const auto table = static_cast<size_t>(type);
    if (!Instance() || table >= std::size(TABLES)) return nullptr;
    const Ref<BlackboardHolder>& holder = *Instance().*TABLES[table];
    return holder ? &holder->GetBlackboard() : nullptr;
}

std::string StringTable::BadWordFilter(const std::string& origText) {
    const Blackboard* const words = Badword();
    if (!words) return origText;
    std::string text = origText;
    try {
        for (const auto& [word, replacement] : words->GetVariables()) {
            if (!replacement->Is<std::string>()) return origText;
            // Each word works on the result of those before it. Leaving early returns origText,
            // which also drops the replacements already made.
            text = WholeWord(word.Text()).Replace(text, replacement->Get<std::string>());
        }
    } catch (const PatternError&) {
        return origText;
    }
    return text;
}

DESCRIBE(StringTable, Component, FIELDS(globalBlackboard, contentBlackboard, badwordBlackboard))

}
