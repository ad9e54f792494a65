/*
 * Lets graph tasks read and write named values in a symbol's customData. Both getters go through
 * Read, which checks the kind of the entry before it saves, but they differ when it fails: one
 * logs an error and fails, the other ends with false and logs nothing. The cell tasks work on the
 * pivot symbol that covers the cell, so the cells of a large symbol lead to the same data.
 */
#include <fmt/format.h>

#include "engine/base/Log.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/tasks/CellTask.h"

// What the features of a machine keep with its symbols.
namespace RedoDoror::Tasks::Actions {

namespace {

bool IsEnum(const Value& value) { return value.GetType()->EnumNumber(value.Data()).has_value(); }

// Hands over an entry of exactly the parameter's kind; an enumeration and its whole number count as one kind.
bool Read(const BaseSymbol& symbol, const std::string& key, AnyParameter& saveAs) {
    const auto& data = symbol.symbolInfo->customData;
    const Value* const found = data.IsNone() ? nullptr : data.Find(key);
    if (!found) return false;
    const Type& wanted = saveAs.GetType();
    // A parameter for a Value of its own takes the entry whatever its kind.
    if (&wanted == &TypeOf<Value>()) return saveAs.Set(Value(TypeOf<Value>(), found));
    if (found->GetType() == &wanted) return saveAs.Set(*found);
    const Value other(wanted);
    // Exactly one side must be an enumeration, so two different enumerations don't match even at
    // the same size. None is ruled out first, as IsEnum looks into the data of the entry.
    const bool isSameNumber = !found->IsNone() && IsEnum(*found) != IsEnum(other) &&
                              found->GetType()->size == wanted.size && (found->As<int>() || other.As<int>());
    return isSameNumber && saveAs.Set(*found);
}

class SymbolGetCustomData : public InstantOn<BaseSymbol> {
    OBJECT_GENERIC(SymbolGetCustomData)

    Parameter<std::string> key;
    AnyParameter saveAs;

    std::string info() const override {
        return fmt::format("{0} = Symbol Get CustomData({1})", saveAs.Text(), key.Text());
    }

protected:
    void Perform() override {
        // An entry of the wrong kind ends here as well, so the message doesn't prove that the key
        // is absent.
        if (Read(*agent, key, saveAs)) return;
        Log::Error("[Symbol]({0}) symbol customData dosen't have the key: \"{1}\"", agent->sceneObject->name,
                   key.Get());
        Fail();
    }
};
DESCRIBE(SymbolGetCustomData, InstantTask, FIELDS(key, saveAs))

// The same of the symbol that covers a cell.
class GetSlotSymbolCustomData : public Contents::CellTask {
    OBJECT_GENERIC(GetSlotSymbolCustomData)

    Parameter<std::string> key;
    AnyParameter saveAs;

    std::string info() const override {
        return fmt::format("Get Slot Symbol CustomData({0}, {1})", cell.Text(), key.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        const Cell at = cell;
        EndAction(Read(*machine.GetPivotSymbol(at.column, at.row), key, saveAs));
    }
};
DESCRIBE(GetSlotSymbolCustomData, Contents::CellTask, FIELDS(key, saveAs))

class SetSlotSymbolCustomData : public Contents::CellTask {
    OBJECT_GENERIC(SetSlotSymbolCustomData)

    Parameter<std::string> key;
    AnyParameter valueA;

    std::string info() const override {
        return fmt::format("Set Slot Symbol CustomData({0}, {1}, {2})", cell.Text(), key.Text(), valueA.Text());
    }

protected:
    void Run(BaseSlotMachine& machine) override {
        const Cell at = cell;
        // A reference, so that a dictionary made below stays with the symbol's info and not in a
        // local copy.
        auto& data = machine.GetPivotSymbol(at.column, at.row)->symbolInfo->customData;
        // While this is None, Read finds no key at all; the first write has to make the
        // dictionary.
        if (data.IsNone()) data = Dictionary<std::string, Value>::Empty();
        data[key.Get()] = valueA.Get();
    }
};
DESCRIBE(SetSlotSymbolCustomData, Contents::CellTask, FIELDS(key, valueA))

}

}
