#pragma once

#include "graph/Parameter.h"

namespace Engine {

// A parameter of the kind that its generic class is made for: the T of a SetListIndex<T>, without a class for each T.
class AnyParameter : public ParameterBase {
public:
    AnyParameter() : AnyParameter(Class::InMaking() ? Class::InMaking()->argument : nullptr) {}

    const Type& GetType() const { return *value.GetType(); }
    Value Get() const;
    // Writes a value of the parameter's kind. One of another kind is converted, or refused.
    bool Set(const Value& newValue);
    std::string Text() const { return bound ? BoundText() : value.Text(); }

protected:
    explicit AnyParameter(const Type* type);

private:
    friend struct Kind<AnyParameter>;
    Value value;  // the constant, and always of the parameter's kind
};

// The same for a list of that kind.
class AnyListParameter : public AnyParameter {
public:
    AnyListParameter() : AnyParameter(GetListType()) {}

private:
    static const Type* GetListType() {
        const Type* const item = Class::InMaking() ? Class::InMaking()->argument : nullptr;
        return item ? item->ListOf() : nullptr;
    }
};

// A parameter that takes a value of whatever kind: a constant stands under the name of its type, {"int": 5}.
class FreeParameter : public ParameterBase {
public:
    // None where the variable is missing.
    Value Get() const;
    // Writes the variable, which is made with the value's kind when it is missing; without one, the constant.
    void Set(const Value& newValue);
    std::string Text() const { return bound ? BoundText() : value.Text(); }

private:
    friend struct Kind<FreeParameter>;
    Value value;
};

template <>
struct Kind<FreeParameter> {
    static std::string Name() { return "FreeParameter"; }
    static std::string Text(const FreeParameter& parameter) { return parameter.Text(); }
    static void Read(FreeParameter& to, const Json& json, Content& content);
    static Json Write(const FreeParameter& value);
    static void Detach(FreeParameter& value, const CloneMap& clones);
};

template <>
struct Kind<AnyParameter> {
    static std::string Name() { return "AnyParameter"; }
    static std::string Text(const AnyParameter& parameter) { return parameter.Text(); }
    static void Read(AnyParameter& to, const Json& json, Content& content);
    static Json Write(const AnyParameter& value);
    static void Detach(AnyParameter& value, const CloneMap& clones);
};
template <>
struct Kind<AnyListParameter> : Kind<AnyParameter> {};

}
