#pragma once

#include "engine/base/Name.h"
#include "engine/object/Callback.h"

namespace Engine {

// A named value of a kind that never changes. Lives as long as its blackboard keeps it; a Ref tells.
class Variable final : public Object {
    OBJECT(Variable)

    Variable(Name name, const Type& type) : name(name), value(type) {}
    ~Variable() override;
    std::string Path() const override { return name.Text(); }

    const Name name;

    const Type& GetType() const { return *value.GetType(); }
    const Value& GetValue() const { return value; }
    bool IsNone() const { return GetType().IsNone(value.Data()); }
    // The value, for who knows its kind.
    template <class T>
    const T& Get() const {
        return *static_cast<const T*>(value.Data());
    }
    template <class T>
    bool Is() const {
        return value.GetType() == &TypeOf<T>();
    }

    // Takes a value of the variable's kind, or one that converts to it. Returns whether it did.
    bool Set(const Value& newValue);
    template <class T>
    void SetExact(const T& newValue) {
        if (!changed) value.Assign(newValue);
        else if (!(TypeOf<T>().Equal(&newValue, value.Data()))) value.Assign(newValue), (*changed)(*this);
    }

    // Called after each change to another value.
    void Listen(Callback<void(Variable&)> listener);
    void Unlisten(const Callback<void(Variable&)>& listener);

private:
    Value value;
    std::unique_ptr<Callbacks<Variable&>> changed;  // only where someone listens
};

}
