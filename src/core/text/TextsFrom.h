#pragma once

#include "core/text/StringTable.h"

namespace RedoDoror::StringTableUtils {

// While it lives, the texts of the global table come from another one: for whoever lets content choose the table. Never
// over a wait, as then others would read them too.
class TextsFrom {
public:
    explicit TextsFrom(StringTableType table);
    TextsFrom(const TextsFrom&) = delete;
    ~TextsFrom();

private:
    StringTableType before;
};

}
