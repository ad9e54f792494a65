#pragma once

#include "core/variables/VariableAsset.h"
#include "engine/base/Flags.h"

namespace RedoDoror::Zerad {

// What a symbol counts as, a bit each. They aren't the bits of the classic engine.
enum class EntityAttribute {
    Wild = 1 << 0,
    Bar = 1 << 1,
    Seven = 1 << 2,
    Blank = 1 << 3,
    Scatter1 = 1 << 4,
    Scatter2 = 1 << 5,
    Scatter3 = 1 << 6,
    Scatter4 = 1 << 7,
    Scatter5 = 1 << 8,
    Scatter6 = 1 << 9,
    Scatter7 = 1 << 10,
    Scatter8 = 1 << 11,
    Scatter9 = 1 << 12,
    Scatter10 = 1 << 13,
    Scatter11 = 1 << 14,
    Scatter12 = 1 << 15,
};
ENUM_NAMES(EntityAttribute, Wild, Bar, Seven, Blank, Scatter1, Scatter2, Scatter3, Scatter4, Scatter5, Scatter6,
           Scatter7, Scatter8, Scatter9, Scatter10, Scatter11, Scatter12)

template <class E>
constexpr bool HasAnyFlag(E value, E flags) {
    return (static_cast<int>(value) & static_cast<int>(flags)) != 0;
}

// The questions to whatever has a GetAttribute.
template <class T>
struct WithAttribute {
    bool HasAttribute(EntityAttribute mask) const { return HasFlags(Attribute(), mask); }
    bool HasAnyAttribute(EntityAttribute mask) const { return HasAnyFlag(Attribute(), mask); }
    bool IsWild() const { return HasAttribute(EntityAttribute::Wild); }
    bool IsBar() const { return HasAttribute(EntityAttribute::Bar); }
    bool IsSeven() const { return HasAttribute(EntityAttribute::Seven); }
    bool IsBlank() const { return HasAttribute(EntityAttribute::Blank); }

private:
    EntityAttribute Attribute() const { return static_cast<const T*>(this)->GetAttribute(); }
};

// One symbol of a machine. Its value is its id. While it is protected, the setters leave it as it is.
class SymbolEntity : public VariableInt, public WithAttribute<SymbolEntity> {
    OBJECT(SymbolEntity)

    EntityAttribute attribute{};
    int64_t multiplier = 1;  // of the wins that it takes part in
    int columnCount = 1, rowCount = 1;
    Callbacks<SymbolEntity&> onAttributeChanged, onMultiplierChanged;

    EntityAttribute GetAttribute() const { return attribute; }
    int volume() const { return columnCount * rowCount; }

    void SetAttribute(EntityAttribute newAttribute);
    void SetMultiplier(int64_t newMultiplier);
    void SetSize(int columns, int rows);
    // Becomes that symbol, id and all.
    void Copy(const SymbolEntity& entity);
};

// The symbols of a machine by their ids.
class SymbolEntityList : public VariableListOf<Ref<SymbolEntity>> {
    OBJECT(SymbolEntityList)
};

// Turns symbols into others, wherever they stand.
class SymbolRemap : public Asset {
    OBJECT(SymbolRemap)

    Ref<SymbolEntityList> symbolList;
    Dictionary<int, int> remap;

    void Remap() const;
};

}
