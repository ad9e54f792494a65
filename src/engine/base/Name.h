#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Dictionary.h"

namespace Engine {

// A text that is kept once for the whole program, so that equal names are the same and compare at once. For names that
// are looked up often: variables, fields, events.
class Name {
public:
    Name() = default;
    explicit Name(std::string_view text);

    const std::string& Text() const { return entry->text; }
    size_t Hash() const { return entry->hash; }

    friend bool operator==(Name a, Name b) { return a.entry == b.entry; }
    friend bool operator==(Name a, std::string_view b) { return a.entry->text == b; }

private:
    struct Entry {
        std::string text;
        size_t hash;
    };
    static const Entry NONE;
    const Entry* entry = &NONE;
};

template <>
struct KeyHash<Name> {
    size_t operator()(Name name) const { return name.Hash(); }
    size_t operator()(std::string_view text) const { return HashText(text); }
};

}
