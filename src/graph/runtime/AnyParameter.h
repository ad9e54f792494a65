#pragma once

#include "graph/runtime/Parameter.h"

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
    AnyListParameter() : AnyParameter(Class::InMaking()->argument->ListOf()) {}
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
