#pragma once

#include "slot/engines2/output/SymbolEntity.h"

namespace RedoDoror::Zerad {

// A property that follows another one until it is given a value of its own. Content gives it one by naming it.
template <class T>
struct Overridable {
    T own{};
    bool isOverriden = false;
};

// A symbol at one place of a strip or in one cell: that of its master, but for what it overrides. It is a small value,
// so reels scroll through copies of it without any allocation.
struct OverridenSymbolEntity : WithAttribute<OverridenSymbolEntity> {
    RECORD(OverridenSymbolEntity)

    // What an empty cell holds.
    static OverridenSymbolEntity Zero() { return {.isNull = true}; }

    int GetValue() const { return Get(value, &SymbolEntity::value); }
    EntityAttribute GetAttribute() const { return Get(attribute, &SymbolEntity::attribute); }
    int64_t GetMultiplier() const { return Get(multiplier, &SymbolEntity::multiplier); }
    int GetColumnCount() const { return Get(columnCount, &SymbolEntity::columnCount); }
    int GetRowCount() const { return Get(rowCount, &SymbolEntity::rowCount); }
    // How many rows of a tall symbol lie below this one.
    int GetRowsBelow() const { return std::max(GetRowCount() - 1 - rowOffset, 0); }

    // Given its master's own value, a property follows the master again.
    void SetValue(int to) { Set(value, &SymbolEntity::value, to); }
    void SetAttribute(EntityAttribute to) { Set(attribute, &SymbolEntity::attribute, to); }
    void SetMultiplier(int64_t to) { Set(multiplier, &SymbolEntity::multiplier, to); }
    void SetColumnCount(int to) { Set(columnCount, &SymbolEntity::columnCount, to); }
    void SetRowCount(int to) { Set(rowCount, &SymbolEntity::rowCount, to); }
    // All but the multiplier stay as they are now, whatever becomes of the master; and follow it again.
    void MarkOverriden();
    void ClearOverriden();

    bool Equals(const OverridenSymbolEntity& other) const { return GetValue() == other.GetValue(); }

    Ref<SymbolEntity> master;
    bool isNull = false;
    int index = 0;                        // on its strip
    int columnOffset = 0, rowOffset = 0;  // which cell of a large symbol it is, from the upper left
    Overridable<int> value;
    Overridable<EntityAttribute> attribute;
    Overridable<int64_t> multiplier{1};
    Overridable<int> columnCount{1}, rowCount{1};

private:
    template <class T, class Member>
    T Get(const Overridable<T>& property, Member inMaster) const {
        return master && !property.isOverriden ? *master.*inMaster : property.own;
    }
    template <class T, class Member>
    void Set(Overridable<T>& property, Member inMaster, T to) const {
        property = {to, !master || *master.*inMaster != to};
    }
};

}

template <class T>
struct Engine::Kind<RedoDoror::Zerad::Overridable<T>> {
    using Property = RedoDoror::Zerad::Overridable<T>;
    static std::string Name() { return TypeOf<T>().Name(); }
    static void Read(Property& to, const Json& json, Content& content) {
        to.isOverriden = !json.IsNull();
        if (to.isOverriden) TypeOf<T>().Read(&to.own, json, content);
    }
    static Json Write(const Property& value) { return value.isOverriden ? TypeOf<T>().Write(&value.own) : Json(); }
};
