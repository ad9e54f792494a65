#pragma once

#include "engine/base/Flags.h"
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

// The attributes of each symbol of a slot, and the questions that are asked of a symbol. A rejected symbol has no
// attribute but that.
struct SymbolMask {
    RECORD(SymbolMask)

    List<SymbolAttribute> mask;

    SymbolAttribute GetMask(int symbolIndex) const {
        return symbolIndex >= 0 && symbolIndex < static_cast<int>(mask.size()) ? mask[symbolIndex] : SymbolAttribute();
    }

    static bool HasReject(const SymbolInfo& symbol) { return HasFlags(symbol.mask, SymbolAttribute::Reject); }
    static bool HasAttribute(const SymbolInfo& symbol, SymbolAttribute attribute) {
        return HasFlags(symbol.mask, attribute) && !HasReject(symbol);
    }
    // HasWild(symbol) and so on.
#define SYMBOL_TEST(name_) \
    static bool Has##name_(const SymbolInfo& symbol) { return HasAttribute(symbol, SymbolAttribute::name_); }
    ENGINE_EACH(SYMBOL_TEST, Wild, Bar, Seven, Scatter1, Scatter2, Scatter3, Scatter4, Scatter5, Scatter6, Scatter7,
                Scatter8, Scatter9, Scatter10, Blank, Overlay)
#undef SYMBOL_TEST

    // Of attributes by themselves, rejected or not.
    static bool HasAttribute(SymbolAttribute source, SymbolAttribute mask) { return HasFlags(source, mask); }
    static bool HasAnyAttribute(SymbolAttribute source, SymbolAttribute mask) { return int(source & mask) != 0; }
};

}
