/*
 * Finds a class by its name or ending among those of one kind, falling back to a table of all
 * endings when the general lookup gives none or one of another kind.
 */
#include "engine/describe/FindClass.h"

#include <unordered_map>

namespace Engine {

const Class* FindClass(std::string_view name, const Class& kind) {
    if (const Class* const only = Class::Find(name); only && only->IsA(kind)) return only;
    static const auto byEnding = [] {
        std::unordered_multimap<std::string_view, const Class*> classes;
        for (const Class* each : Class::All()) {
            const std::string_view full = each->name;
            for (size_t dot = full.find('.'); dot < full.find('<'); dot = full.find('.', dot + 1))
                classes.emplace(full.substr(dot + 1), each);
        }
        return classes;
    }();
    const Class* found = nullptr;
    // The exchange returns the match before this one, so a second match of the kind makes the name
    // ambiguous and gives null.
    for (auto [each, end] = byEnding.equal_range(name); each != end; ++each)
        if (each->second->IsA(kind) && std::exchange(found, each->second)) return nullptr;
    return found;
}

}
