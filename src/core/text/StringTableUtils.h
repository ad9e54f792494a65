#pragma once

#include <functional>

#include "core/text/StringTable.h"
#include "graph/VariableOf.h"

namespace RedoDoror::StringTableUtils {

// Shows an argument as the pattern of its placeholder says: "{0:SimpleNumber}". The app sets its own at start-up.
extern std::function<std::string(const Value& value, std::string_view pattern)> customProvider;

// A missing key or table is an error that is always logged.
VariableOf<std::string> GetVariable(StringTableType tableType, std::string_view key);

// The text as it is stored. A missing one shows its key in red; it is a fault unless the caller asks by the flag.
std::string GetString(StringTableType tableType, std::string_view key, bool* error = nullptr);
// The text with the arguments in place of {0}, {1} and so on. Throws FormatError when they don't fit the text.
//
//     GetString(StringTableType::Global, "WIN_TEXT", {credit, name})
std::string GetString(StringTableType tableType, std::string_view key, std::span<const Value> arguments,
                      bool* error = nullptr);
std::string GetString(StringTableType tableType, std::string_view key, std::initializer_list<Value> arguments,
                      bool* error = nullptr);

// Both of the global table, where most texts stand.
inline std::string GetGlobalText(std::string_view key) { return GetString(StringTableType::Global, key); }
inline std::string GetGlobalText(std::string_view key, std::span<const Value> arguments) {
    return GetString(StringTableType::Global, key, arguments);
}
inline std::string GetGlobalText(std::string_view key, std::initializer_list<Value> arguments) {
    return GetString(StringTableType::Global, key, arguments);
}

// Sets texts by their keys.
void UpdateString(StringTableType tableType, const Dictionary<std::string, std::string>& stringDict);

}
