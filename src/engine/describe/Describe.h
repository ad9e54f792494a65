/*
 * Builds the run-time descriptions of classes, records and enumerations from lists of member
 * names. DESCRIBE defines StaticClass, which calls Described at its first use and keeps the
 * result, and a static registration that lets content find the class. FIELDS and OPERATIONS expand
 * through ENGINE_EACH into FieldOf and OperationOf, which wrap member pointers in plain functions
 * over untyped addresses and Values. The lists expand inside a member function of the class, so
 * they can use its Self and name its private members.
 */
#pragma once

#include <coroutine>

#include "engine/describe/Class.h"

// Inside a class of objects. What follows it is public.
#define OBJECT(Self_)                            \
public:                                          \
    using Self = Self_;                          \
    static const ::Engine::Class& StaticClass(); \
    const ::Engine::Class& GetClass() const override { return Self::StaticClass(); }

// At the end of its .cpp: the class, its base, and what content may set and call.
#define DESCRIBE(Self_, Base_, ...)                                                                          \
    const ::Engine::Class& Self_::StaticClass() {                                                            \
        static const ::Engine::Class description = ::Engine::Detail::Described<Self_, Base_>({__VA_ARGS__}); \
        return description;                                                                                  \
    }                                                                                                        \
    static const ::Engine::Class::Registration ENGINE_JOIN(registration, __COUNTER__)(&Self_::StaticClass);

// In place of OBJECT, for a generic class: one that exists for every kind of value. Its fields of that kind are Any...
// ones.
#define OBJECT_GENERIC(Self_)                                                                         \
public:                                                                                               \
    using Self = Self_;                                                                               \
    static const ::Engine::Class& StaticClass();                                                      \
    const ::Engine::Class& GetClass() const override { return itsClass ? *itsClass : StaticClass(); } \
                                                                                                      \
private:                                                                                              \
    const ::Engine::Class* const itsClass = ::Engine::Class::InMaking();                              \
                                                                                                      \
public:

// The same for a class template, whose instances are bases of described classes.
#define OBJECT_TEMPLATE(Self_, Base_, ...)                                                                  \
public:                                                                                                     \
    using Self = Self_;                                                                                     \
    static const ::Engine::Class& StaticClass() {                                                           \
        static const ::Engine::Class description = ::Engine::Detail::Described<Self, Base_>({__VA_ARGS__}); \
        return description;                                                                                 \
    }                                                                                                       \
    const ::Engine::Class& GetClass() const override { return Self::StaticClass(); }

// Inside a plain struct that content writes out, with its fields.
#define RECORD(Self_)   \
    using Self = Self_; \
    static const ::Engine::Fields& GetFields();
// Takes one FIELDS list and keeps it from the first call on. Its order matters: a bare number or
// text in content is read into the first field.
#define DESCRIBE_RECORD(Self_, ...)                         \
    const ::Engine::Fields& Self_::GetFields() {            \
        static const ::Engine::Fields fields = __VA_ARGS__; \
        return fields;                                      \
    }

// Beside an enumeration: the names that stand for its values in content.
#define ENUM_NAMES(Enum_, ...)                                                                                \
    [[maybe_unused]] constexpr auto EnumNames(Enum_) {                                                        \
        using enum Enum_;                                                                                     \
        return std::to_array<std::pair<std::string_view, int64_t>>({ENGINE_EACH(ENGINE_NAMED, __VA_ARGS__)}); \
    }                                                                                                         \
    static_assert(::Engine::Detail::Register<Enum_>());
// The comma after each entry, the last too, is allowed in a braced list; the field and operation
// entries below rely on the same.
#define ENGINE_NAMED(name_) {#name_, static_cast<int64_t>(name_)},

// Needs Self in scope, which OBJECT and its variants or RECORD provide.
#define FIELDS(...) \
    ::Engine::Fields { ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__) }
#define ENGINE_FIELD(name_) ::Engine::Detail::FieldOf<Self, &Self::name_>(#name_),
#define OPERATIONS(...) \
    ::Engine::Operations { ENGINE_EACH(ENGINE_OPERATION, __VA_ARGS__) }
#define ENGINE_OPERATION(name_) ::Engine::Detail::OperationOf<Self, &Self::name_>(#name_),

// The extra step has __COUNTER__ replaced by its number before ## joins the words; joined
// directly, they would give registration__COUNTER__ each time and clash within a file.
#define ENGINE_JOIN(a_, b_) ENGINE_JOIN_(a_, b_)
#define ENGINE_JOIN_(a_, b_) a_##b_
// Kept apart from ENGINE_EACH_AGAIN so that the two become a call only at the next scan.
#define ENGINE_PARENS ()
// Scans its arguments again and again, four times over at three levels. Each scan lets
// ENGINE_EACH_ handle one more name, which is enough for at least 64. A much longer list would
// leave an unexpanded ENGINE_EACH_AGAIN behind and fail to compile.
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__
// An empty list expands to nothing.
#define ENGINE_EACH(macro_, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_EACH_(macro_, __VA_ARGS__)))
// Handles the first name and leaves a delayed call for the rest, as a macro can't expand within
// itself. With a and b it gives macro_(a) ENGINE_EACH_AGAIN ENGINE_PARENS(macro_, b); the next
// scan makes that ENGINE_EACH_(macro_, b), and so macro_(b).
#define ENGINE_EACH_(macro_, first_, ...) \
    macro_(first_) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(macro_, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_

namespace Engine {
// Declared ahead so that the templates below can name Ref and Task without including their
// headers.
template <class T>
class Ref;
template <class T>
class Task;
}

namespace Engine::Detail {

// The member is a template argument, not a captured value, so the lambda converts to the plain
// function pointer that Field holds. An object comes as the address of its Object part, which need
// not be that of Self, hence the cast in two steps; a record comes as its own address.
template <class Self, auto Member>
Field FieldOf(std::string_view name) {
    return {name, &TypeOf<decltype(std::declval<Self&>().*Member)>(), [](void* owner) -> void* {
                if constexpr (std::derived_from<Self, Object>)
                    return &(static_cast<Self*>(static_cast<Object*>(owner))->*Member);
                else return &(static_cast<Self*>(owner)->*Member);
            }};
}

// What an operation returns. Routines with results are all of one kind, so that callers by name can wait for any.
template <class T>
Value ResultOf(const T& result) {
    return result;
}
// Preferred to the overload above for tasks, being more specialized. Task<void> is left to that
// one, for there is no result to turn into a Value. Any is a parameter so that Task<Any> depends
// on the template and isn't needed in full before it is used.
template <class T, class Any = Value>
requires(!std::is_void_v<T>)
Value ResultOf(const Task<T>& task) {
    // The task is passed by value, so the coroutine holds its own copy and doesn't depend on the
    // reference after this function returns.
    return [](Task<T> awaited) -> Task<Any> { co_return co_await awaited; }(task);
}

// Makes the function that unpacks Values into real parameters. For (int, const std::string&) it
// passes arguments[0] as int and arguments[1] as std::string, a temporary that lives until the
// call is over. It doesn't check the number of arguments: Call does so before it gets here.
template <class Self, auto Member, class R, class... A>
Operation OperationFor(std::string_view name) {
    return {name, {&TypeOf<A>()...}, [](Object& object, std::span<const Value> arguments) -> Value {
                return [&]<size_t... I>(std::index_sequence<I...>) -> Value {
                    auto& self = static_cast<Self&>(object);
                    // The comma runs the operation and then yields an empty Value, as there is no
                    // result.
                    if constexpr (std::is_void_v<R>)
                        return (self.*Member)(arguments[I].template To<std::remove_cvref_t<A>>()...), Value();
                    else return ResultOf((self.*Member)(arguments[I].template To<std::remove_cvref_t<A>>()...));
                }(std::index_sequence_for<A...>());
            }};
}

// Owner is deduced apart from Self because a pointer to an inherited method has the type of the
// base that declares it.
template <class Self, auto Member, class Owner, class R, class... A>
Operation OperationOf(std::string_view name, R (Owner::*)(A...)) {
    return OperationFor<Self, Member, R, A...>(name);
}
// The same for const methods, whose pointers are of another type.
template <class Self, auto Member, class Owner, class R, class... A>
Operation OperationOf(std::string_view name, R (Owner::*)(A...) const) {
    return OperationFor<Self, Member, R, A...>(name);
}
// Hands the member over twice: as a template argument for the call itself, and as a value from
// whose type the result and the parameters are deduced.
template <class Self, auto Member>
Operation OperationOf(std::string_view name) {
    return OperationOf<Self, Member>(name, Member);
}

// What stands in the braces of DESCRIBE. The constructors accept nothing, fields, operations, or
// both with the fields first.
struct Contents {
    Fields fields;
    Operations operations;

    Contents() = default;
    Contents(Fields fields, Operations operations = {})
        : fields(std::move(fields)), operations(std::move(operations)) {}
    Contents(Operations operations) : operations(std::move(operations)) {}
};

// Instances of a template are named by the kinds that they are made for: Korvane.SetValue<int>.
template <class T>
struct ClassName {
    static std::string Of() { return std::string(FullName<T>()); }
};
template <template <class...> class Template, class... A>
struct ClassName<Template<A...>> {
    static std::string Of() {
        std::string name(FullName<Template<A...>>());
        // Cuts the name at its bracket and writes the arguments anew with the names that content
        // uses for them. For int and float the separator is first "<" and then ",", which gives
        // "<int,float>".
        name.resize(name.find('<'));
        std::string separator = "<";
        ((name += separator + TypeOf<A>().Name(), separator = ","), ...);
        return name + ">";
    }
};

// Asking the base for its StaticClass describes it first, whatever order the files are initialized
// in. Naming a base that Self doesn't derive from fails to compile.
template <class Self, class Base>
Class Described(Contents contents) {
    static_assert(std::derived_from<Self, Base>);
    Class result;
    result.name = ClassName<Self>::Of();
    result.base = &Base::StaticClass();
    result.reference = &TypeOf<Ref<Self>>();
    result.fields = std::move(contents.fields);
    result.operations = std::move(contents.operations);
    // A class without HooksOf keeps 0.
    if constexpr (requires { Self::template HooksOf<Self>(); }) result.hooks = Self::template HooksOf<Self>();
    // Abstract classes and those without a public default constructor keep a null create, which
    // callers must check before Make.
    if constexpr (std::is_default_constructible_v<Self>)
        result.create = [] { return std::unique_ptr<Object>(new Self()); };  // not one of its own for each class
    return result;
}

}
