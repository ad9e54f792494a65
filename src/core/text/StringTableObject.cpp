/*
 * Keeps texts as a plain list of pairs that is searched from the front, so a lookup takes longer
 * as the list grows. ExistsSource, AddSource and SetString all rest on GetString and thus mean the
 * same entry.
 */
#include "core/text/StringTableObject.h"

namespace RedoDoror {

std::vector<std::string> StringTableObject::GetNames() const {
    std::vector<std::string> names;
    for (const auto& [key, value] : stringTable) names.push_back(key);
    return names;
}

void StringTableObject::AddSource(std::string_view name) {
    const std::string* const text = GetString(name);
    if (!text || text->empty()) stringTable.push_back({std::string(name), ""});
}

void StringTableObject::RemoveSource(std::string_view name) {
    // Removes every entry of that name, not just the one that GetString finds.
    std::erase_if(stringTable, [&](const auto& entry) { return entry.key == name; });
}

const std::string* StringTableObject::GetString(std::string_view name) const {
    for (const auto& [key, value] : stringTable)
        if (key == name) return &value;
    return nullptr;
}

void StringTableObject::SetString(std::string_view name, std::string_view value) {
    // The const comes only from GetString's signature: the list belongs to this object, which
    // isn't const here, so writing through the pointer is allowed.
    if (const std::string* const text = GetString(name)) *const_cast<std::string*>(text) = value;
}

DESCRIBE_RECORD(StringStringPairVariable, FIELDS(key, value))
DESCRIBE(StringSources, Asset)
DESCRIBE(StringTableObject, StringSources, FIELDS(stringTable))

}
