#pragma once

#include "slot/engines2/output/OverridenSymbolEntity.h"

namespace RedoDoror::Zerad {

// The band of one reel. It has no ends: every index is somewhere on it. To look into an empty one throws.
class SymbolStrip : public VariableListOf<OverridenSymbolEntity> {
    OBJECT(SymbolStrip)

    Ref<SymbolEntityList> symbols;

    void Load(std::string_view data, Content& content) override;

    int Count() const { return static_cast<int>(value.size()); }
    int GetCircleIndex(int index) const;
    const OverridenSymbolEntity& GetSymbol(int index) const { return value[GetCircleIndex(index)]; }
    int GetRandomIndex() const;
    const OverridenSymbolEntity& GetRandomSymbol() const { return GetSymbol(GetRandomIndex()); }

    // From the ids of its symbols, in which a tall one stands once for each of its rows.
    void SetStrip(std::span<const int> strip);
    void AssignIndices() const;
    void AdjustRowOffset() const;
};

class SymbolStrips : public VariableListOf<Ref<SymbolStrip>> {
    OBJECT(SymbolStrips)
};

// From where the bands of a machine come.
class SetStripsStrategy : public Asset {
    OBJECT(SetStripsStrategy)

    // For each group of strips, remap names the set that it takes.
    virtual void Set(const List<Ref<SymbolStrips>>& strips, const List<int>& remap) const = 0;
};

}
