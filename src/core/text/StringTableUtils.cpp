/*
 * Looks up texts by key and puts arguments into them. Lookups and updates go through FindTable,
 * which may exchange the global table for the one that a TextsFrom has set. That choice is a
 * single variable shared by all callers, so it holds for everyone until the TextsFrom is gone.
 */
#include "core/text/StringTableUtils.h"

#include "core/text/TextsFrom.h"
#include "engine/base/Log.h"
#include "engine/text/Format.h"

namespace RedoDoror::StringTableUtils {

namespace {

StringTableType globalTexts = StringTableType::Global;  // the table that stands in for the global one

Blackboard* FindTable(StringTableType tableType) {
    // Only requests for the global table are led elsewhere; Content and Badword are taken as
    // asked.
    if (tableType == StringTableType::Global) tableType = globalTexts;
    Blackboard* const table = StringTable::Get(tableType);
    if (!table) Log::Error("[StringTable] Could not be found table {}", TypeOf<StringTableType>().Text(&tableType));
    return table;
}

}

// Remembers the choice before it, so that they can be nested: one for Badword inside one for
// Content puts Content back, and the outer one then Global. They must end in the reverse order of
// their beginning.
TextsFrom::TextsFrom(StringTableType table) : before(std::exchange(globalTexts, table)) {}
TextsFrom::~TextsFrom() { globalTexts = before; }

std::function<std::string(const Value&, std::string_view)> customProvider = FormatValue;

VariableOf<std::string> GetVariable(StringTableType tableType, std::string_view key) {
    const Blackboard* const table = FindTable(tableType);
    Variable* const found = table ? table->GetVariable(key) : nullptr;
    // A variable that holds something other than text counts as missing.
    return VariableOf<std::string>(found && found->Is<std::string>() ? found : nullptr);
}

std::string GetString(StringTableType tableType, std::string_view key, bool* error) {
    const auto found = GetVariable(tableType, key);
    if (error) *error = !found;
    if (found) return *found;
    const std::string line =
        fmt::format("[StringTable] Could not be found ({}) ${}", TypeOf<StringTableType>().Text(&tableType), key);
    if (error) Log::Error("{}", line);
    else Fault("missing text", "{}", line);
    return "<color=red>$" + std::string(key) + "</color>";
}

std::string GetString(StringTableType tableType, std::string_view key, std::span<const Value> arguments, bool* error) {
    const auto found = GetVariable(tableType, key);
    // Leaves a missing text to the overload without arguments, so that the flag, the log and the
    // red key are dealt with in one place.
    if (!found) return GetString(tableType, key, error);
    if (error) *error = false;
    return FormatText(*found, arguments, customProvider);
}

std::string GetString(StringTableType tableType, std::string_view key, std::initializer_list<Value> arguments,
                      bool* error) {
    return GetString(tableType, key, std::span(arguments.begin(), arguments.size()), error);
}

void UpdateString(StringTableType tableType, const Dictionary<std::string, std::string>& stringDict) {
    Blackboard* const table = FindTable(tableType);
    if (!table) return;
    // Adds the keys that the table doesn't have yet, and passes over one for which GetOrAdd gives
    // null.
    for (const auto& [key, text] : stringDict)
        if (Variable* const variable = table->GetOrAdd<std::string>(Name(key))) variable->SetExact(text);
}

}
