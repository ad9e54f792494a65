#pragma once

#include <cstddef>
#include <memory>
#include <new>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/base/Json.h"
#include "engine/describe/Name.h"

namespace Engine {

class Class;
class CloneMap;
class Content;
class Object;
class Value;
struct DictionaryAccess;
struct Fields;
struct ListAccess;

// What a value kind can do besides being copied. The general form holds for any C++ type that needs nothing of this;
// Kinds.h says it for the kinds that stand in content.
template <class T>
struct Kind {
    static std::string Name() { return std::string(FullName<T>()); }
};

// A kind of value at run time: one for each C++ type, reached by TypeOf<T>() and compared by address.
class Type {
public:
    const size_t size;

    virtual std::string Name() const = 0;

    // Values at an address: Make and Copy build one there, the others work on one that is there.
    virtual void Make(void* at) const = 0;
    virtual void Copy(void* at, const void* from) const = 0;
    virtual void Move(void* at, void* from) const = 0;
    virtual void Drop(void* at) const = 0;
    virtual void Assign(void* to, const void* from) const = 0;
    virtual bool Equal(const void* a, const void* b) const = 0;
    // Whether the value stands for nothing: an empty reference or text, a list or dictionary that is none.
    virtual bool IsNone(const void* value) const = 0;

    virtual std::string Text(const void* value) const = 0;
    // Reads a value from content. A fault is reported to the content and leaves the value as it was.
    virtual void Read(void* to, const Json& json, Content& content) const = 0;
    virtual Json Write(const void* value) const = 0;
    // Takes a value of another kind where that has a meaning: numbers, texts, references to a base.
    virtual bool Convert(void* to, const Value& from) const = 0;
    // The object that a reference points to; null for every other kind.
    virtual Object* Referred(const void* value) const = 0;
    // The class of objects that a reference can point to; null for every other kind.
    virtual const Class* ReferredClass() const = 0;
    // The number of an enumeration's value; null for every other kind.
    virtual std::optional<int64_t> EnumNumber(const void* value) const = 0;
    // How to walk and change a list without knowing the kind of its items; null for every other kind.
    virtual const ListAccess* AsList() const = 0;
    // The same for a dictionary.
    virtual const DictionaryAccess* AsDictionary() const = 0;
    // The fields of a record; null for every other kind.
    virtual const Fields* AsRecord() const = 0;
    // The kind of a list of these; null where that isn't registered.
    const Type* ListOf() const;
    // Gives a copied value lists of its own, and references into the copied objects.
    virtual void Detach(void* value, const CloneMap& clones) const = 0;

    // By its name in content; null for one that isn't named in REGISTER_TYPE or ENUM_NAMES. A class stands for
    // references to it.
    static const Type* Find(std::string_view name);

    bool operator==(const Type& other) const { return this == &other; }

protected:
    explicit constexpr Type(size_t size) : size(size) {}
    constexpr ~Type() = default;
};

namespace Detail {

void ReadNothing(const Type& type, Content& content);
bool TakeSame(const Type& type, void* to, const Value& from);

// A vector claims to compare whatever is in it.
template <class T>
inline constexpr bool COMPARES = requires(const T& x) { bool(x == x); };
template <class T>
inline constexpr bool COMPARES<std::vector<T>> = COMPARES<T>;

template <class T>
class TypeFor final : public Type {
public:
    constexpr TypeFor() : Type(sizeof(T)) {}

    std::string Name() const override { return Kind<T>::Name(); }

    void Make(void* at) const override { new (at) T(); }
    void Copy(void* at, const void* from) const override { new (at) T(Of(from)); }
    void Move(void* at, void* from) const override { new (at) T(std::move(Of(from))); }
    void Drop(void* at) const override { Of(at).~T(); }
    void Assign(void* to, const void* from) const override { Of(to) = Of(from); }
    bool Equal(const void* a, const void* b) const override {
        if constexpr (COMPARES<T>) return Of(a) == Of(b);
        else return false;
    }
    bool IsNone(const void* value) const override {
        if constexpr (std::is_same_v<T, std::string>) return Of(value).empty();
        else if constexpr (requires(const T& x) { bool(x.IsNone()); }) return Of(value).IsNone();
        else if constexpr (requires(const T& x) { Kind<T>::Plain(x); }) return !Kind<T>::Plain(Of(value));
        else return false;
    }

    std::string Text(const void* value) const override {
        if constexpr (requires(const T& x) { Kind<T>::Text(x); }) return Kind<T>::Text(Of(value));
        else return Name();
    }
    void Read(void* to, const Json& json, Content& content) const override {
        if constexpr (requires(T& x) { Kind<T>::Read(x, json, content); }) Kind<T>::Read(Of(to), json, content);
        else Detail::ReadNothing(*this, content);
    }
    Json Write(const void* value) const override {
        if constexpr (requires(const T& x) { Kind<T>::Write(x); }) return Kind<T>::Write(Of(value));
        else return nullptr;
    }
    bool Convert(void* to, const Value& from) const override {
        if (TakeSame(*this, to, from)) return true;
        if constexpr (requires(T& x) { Kind<T>::Convert(x, from); }) return Kind<T>::Convert(Of(to), from);
        else return false;
    }
    Object* Referred(const void* value) const override {
        if constexpr (requires(const T& x) { Kind<T>::Plain(x); }) return Kind<T>::Plain(Of(value));
        else return nullptr;
    }
    const Class* ReferredClass() const override {
        if constexpr (requires { Kind<T>::Referred(); }) return Kind<T>::Referred();
        else return nullptr;
    }
    const ListAccess* AsList() const override {
        if constexpr (requires { Kind<T>::ACCESS; }) return &Kind<T>::ACCESS;
        else return nullptr;
    }
    const Fields* AsRecord() const override {
        if constexpr (requires { T::GetFields(); }) return &T::GetFields();
        else return nullptr;
    }
    const DictionaryAccess* AsDictionary() const override {
        if constexpr (requires { Kind<T>::ENTRIES; }) return &Kind<T>::ENTRIES;
        else return nullptr;
    }
    std::optional<int64_t> EnumNumber(const void*) const override { return std::nullopt; }
    void Detach(void* value, const CloneMap& clones) const override {
        if constexpr (requires(T& x) { Kind<T>::Detach(x, clones); }) Kind<T>::Detach(Of(value), clones);
    }

private:
    static T& Of(void* value) { return *static_cast<T*>(value); }
    static const T& Of(const void* value) { return *static_cast<const T*>(value); }
};

template <class T>
inline constexpr TypeFor<T> TYPE;

}

template <class T>
constexpr const Type& TypeOf() {
    return Detail::TYPE<std::remove_cvref_t<T>>;
}

// Puts a value kind, and lists of it, among those that content can name.
struct TypeRegistration {
    explicit TypeRegistration(const Type& type);
    const Type& type;
    TypeRegistration* next;
};
namespace Detail {
// One for the whole program, however many files ask for it.
template <class T>
inline const TypeRegistration REGISTRATION(TypeOf<T>());
template <class T>
constexpr bool Register() {
    [[maybe_unused]] const TypeRegistration* const used = &REGISTRATION<T>;
    return true;
}
}
#define REGISTER_TYPE(...)                                                                                           \
    static const ::Engine::TypeRegistration ENGINE_JOIN(registration, __COUNTER__)(::Engine::TypeOf<__VA_ARGS__>()); \
    static const ::Engine::TypeRegistration ENGINE_JOIN(registration,                                                \
                                                        __COUNTER__)(::Engine::TypeOf<::Engine::List<__VA_ARGS__>>());

}

#include "engine/describe/Kinds.h"
