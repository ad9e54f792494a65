#pragma once

#include "graph/Variable.h"

namespace Engine {

class SceneObject;

// The variable if it is of exactly that type. None for none; one of another type is a fault. Who doesn't know the type
// asks the variable with Is.
Variable* ReportWrongType(const Variable& found, const Type& wanted);
template <class T>
Variable* OfType(Variable* found) {
    return !found || found->Is<T>() ? found : ReportWrongType(*found, TypeOf<T>());
}

// A store of named, typed variables. Variables can hold other blackboards, so that they form a tree.
class Blackboard final : public Object {
    OBJECT(Blackboard)

    explicit Blackboard(SceneObject* sceneObject = nullptr) : sceneObject(sceneObject) {}
    std::string Path() const override;

    // The scene object that carries it; none for one that is kept in an asset.
    SceneObject* const sceneObject;

    const std::string& GetName() const;
    void SetName(std::string newName) { name = std::move(newName); }

    // The variable of that name; with a type, only if its type is that or converts to it.
    Variable* GetVariable(std::string_view variable) const { return Find(variable); }
    Variable* GetVariable(Name variable) const { return Find(variable); }
    Variable* GetVariable(std::string_view variable, const Type& type) const;
    // A new variable. When the name is taken: the variable there, if it converts to the type, else none.
    Variable* AddVariable(Name variable, const Type& type);
    // The variable of exactly that type, added when the name is free; none when another type has the name.
    template <class T>
    Variable* GetOrAdd(Name variable) {
        Variable* const found = Find(variable);
        if (found && found->Is<T>()) return found;
        return found ? Clash(*found, TypeOf<T>()) : Add(variable, TypeOf<T>());
    }
    std::unique_ptr<Variable> RemoveVariable(std::string_view variable);
    void Clear() { variables.clear(); }

    // Sets the variable, added with the value's own type when the name is free.
    Variable* SetValue(std::string_view variable, const Value& value);
    // The value of exactly that type, else the type's default.
    template <class T>
    T GetValue(std::string_view variable) const {
        const Variable* const found = OfType<T>(Find(variable));
        return found ? found->Get<T>() : T();
    }

    // All (name, variable) pairs, in the order in which they came.
    const auto& GetVariables() const { return variables; }

    // The one on a scene object, on the nearest at or above it, and a global one by its name.
    static Blackboard* Of(const SceneObject& object);
    static Blackboard* Above(const SceneObject& object);
    static Blackboard* FindGlobal(std::string_view name);

private:
    template <class K>
    Variable* Find(const K& variable) const {
        const auto* found = variables.Find(variable);
        return found ? found->get() : nullptr;
    }
    Variable* Add(Name variable, const Type& type);
    Variable* Clash(Variable& taken, const Type& type) const;

    std::string name;
    OrderedMap<Name, std::unique_ptr<Variable>> variables;
};

// Whether a value of one kind can stand where the other is declared: the same kind, or a reference to a derived class.
bool IsKindOf(const Type& type, const Type& declared);

}
