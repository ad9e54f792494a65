#pragma once

#include "graph/Blackboard.h"
#include "graph/GraphElement.h"

namespace Engine {

// The part of a parameter that doesn't depend on its kind.
class ParameterBase {
public:
    ParameterBase() { Attach(Building::GetObject()); }
    ParameterBase(const ParameterBase&) = default;
    // It stays with its element.
    ParameterBase& operator=(const ParameterBase& other) {
        variable = other.variable;
        bound = other.bound;
        return *this;
    }

    bool IsBound() const { return bound; }
    const std::string& GetVariableName() const { return variable.Text(); }
    // The element whose blackboard it reads.
    void Attach(Object* owner) { element = owner ? owner->Cast<GraphElement>() : nullptr; }

protected:
    // In content a variable stands by its name: {"$": "credit"}. False for a constant.
    bool ReadBinding(const Json& json);
    Json WriteBinding() const;
    // "Board/name" is a variable of the global blackboard Board, every other name one of the element's blackboard.
    Variable* FindVariable() const;
    Variable* AddVariable(const Type& type) const;
    std::string BoundText() const { return "$" + variable.Text(); }

    Name variable;
    bool bound = false;
    GraphElement* element = nullptr;
};

// An input or output of a graph's task or node: a constant of its own, or a variable of the blackboard. In content a
// constant stands by itself, a variable by its name: {"$": "credit"}.
template <class T>
class Parameter : public ParameterBase {
public:
    Parameter() = default;
    Parameter(T value) : value(std::move(value)) {}

    // The constant, or the variable's value, converted where its kind differs; the kind's default when it is missing.
    T Get() const {
        if (!bound || variable == Name()) return value;
        const Variable* const found = FindVariable();
        if (!found) return T();
        return found->Is<T>() ? found->Get<T>() : found->GetValue().template To<T>();
    }
    operator T() const { return Get(); }

    // Writes the variable, which is made when it is missing; without one, the constant.
    void Set(const T& newValue) {
        if (!bound) {
            value = newValue;
        } else if (!(variable == Name())) {
            Variable* found = FindVariable();
            if (!found) found = AddVariable(TypeOf<T>());
            if (found && found->Is<T>()) found->SetExact(newValue);
            else if (found) found->Set(newValue);
        }
    }
    Parameter& operator=(const T& newValue) {
        Set(newValue);
        return *this;
    }

    // How the graph's editor and the task's description show it.
    std::string Text() const { return bound ? BoundText() : TypeOf<T>().Text(&value); }

private:
    friend struct Kind<Parameter>;
    T value{};
};

template <class T>
struct Kind<Parameter<T>> {
    static std::string Name() { return "Parameter<" + TypeOf<T>().Name() + ">"; }
    static std::string Text(const Parameter<T>& parameter) { return parameter.Text(); }
    static void Read(Parameter<T>& to, const Json& json, Content& content) {
        if (!to.ReadBinding(json)) TypeOf<T>().Read(&to.value, json, content);
    }
    static Json Write(const Parameter<T>& value) {
        return value.bound ? value.WriteBinding() : TypeOf<T>().Write(&value.value);
    }
    static void Detach(Parameter<T>& value, const CloneMap& clones) {
        value.Attach(Building::GetObject());
        TypeOf<T>().Detach(&value.value, clones);
    }
};

}
