#pragma once

#include "core/Namespaces.h"
#include "engine/describe/Describe.h"

namespace RedoDoror {

// What a symbol counts as, a bit each.
enum class SymbolAttribute : int {
    Wild = 1 << 0,
    Bar = 1 << 1,
    Seven = 1 << 2,
    Scatter1 = 1 << 3,
    Scatter2 = 1 << 4,
    Scatter3 = 1 << 5,
    Scatter4 = 1 << 6,
    Scatter5 = 1 << 7,
    Scatter6 = 1 << 8,
    Scatter7 = 1 << 9,
    Scatter8 = 1 << 10,
    Scatter9 = 1 << 11,
    Scatter10 = 1 << 12,
    Blank = 1 << 13,    // an empty place of a strip
    Overlay = 1 << 14,  // covers the symbol of the deck
    Reject = 1 << 15,   // takes no part in the play
};
ENUM_NAMES(SymbolAttribute, Wild, Bar, Seven, Scatter1, Scatter2, Scatter3, Scatter4, Scatter5, Scatter6, Scatter7,
           Scatter8, Scatter9, Scatter10, Blank, Overlay, Reject)

constexpr SymbolAttribute operator|(SymbolAttribute a, SymbolAttribute b) { return SymbolAttribute(int(a) | int(b)); }
constexpr SymbolAttribute operator&(SymbolAttribute a, SymbolAttribute b) { return SymbolAttribute(int(a) & int(b)); }

}
