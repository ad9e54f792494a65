#pragma once

#include <cstring>
#include <utility>

#include "engine/describe/Type.h"

namespace Engine {

// One value of any kind, or none. Kinds of up to 32 bytes, texts and references among them, need no memory of their
// own.
class Value {
public:
    Value() = default;
    // Objects go in as references: Value(Ref(popup)).
    template <class T>
    requires(!std::is_same_v<std::remove_cvref_t<T>, Value> && !std::is_pointer_v<std::decay_t<T>>)
    Value(T&& value) : Value(TypeOf<T>(), &value) {}
    Value(const char* text) : Value(std::string(text)) {}
    // A copy of the value at the address; of another Value, what it holds.
    Value(const Type& type, const void* value);
    // The kind's default value.
    explicit Value(const Type& type) : type(&type) { type.Make(Room()); }

    Value(const Value& other) : type(other.type) {
        if (type) type->Copy(Room(), other.Data());
    }
    Value(Value&& other) noexcept { Take(other); }
    Value& operator=(Value other) noexcept {
        Clear();
        Take(other);
        return *this;
    }
    ~Value() { Clear(); }

    bool IsNone() const { return !type; }
    const Type* GetType() const { return type; }
    const void* Data() const { return InPlace() ? static_cast<const void*>(room) : heap; }
    void* Data() { return InPlace() ? static_cast<void*>(room) : heap; }

    // The value if it is exactly of that kind, else null.
    template <class T>
    const T* As() const {
        return type == &TypeOf<T>() ? static_cast<const T*>(Data()) : nullptr;
    }
    // The value converted to that kind; the kind's default where it has no such meaning.
    template <class T>
    T To() const {
        T result{};
        if (type) TypeOf<T>().Convert(&result, *this);
        return result;
    }

    // Another value of the same kind.
    template <class T>
    void Assign(const T& value) {
        *static_cast<T*>(Data()) = value;
    }

    std::string Text() const { return type ? type->Text(Data()) : "none"; }
    void Clear() noexcept {
        if (!type) return;
        type->Drop(Data());
        if (!InPlace()) ::operator delete(heap);
        type = nullptr;
    }

    friend bool operator==(const Value& a, const Value& b) {
        return a.type == b.type && (!a.type || a.type->Equal(a.Data(), b.Data()));
    }

private:
    static constexpr size_t ROOM = 32;

    bool InPlace() const { return !type || type->size <= ROOM; }
    void* Room() { return InPlace() ? static_cast<void*>(room) : heap = ::operator new(type->size); }
    void Take(Value& other) noexcept {
        if (!other.type) return;
        type = other.type;
        if (InPlace()) {
            type->Move(room, other.room);
            type->Drop(other.room);
        } else {
            heap = other.heap;
        }
        other.type = nullptr;
    }

    const Type* type = nullptr;
    union {
        alignas(8) std::byte room[ROOM];
        void* heap;
    };
};

// In content under the name of its type, {"long": 5}, or by itself where that tells its type: a text, a flag, a number.
template <>
struct Kind<Value> {
    static std::string Name() { return "any"; }
    static std::string Text(const Value& value) { return value.Text(); }
    static void Read(Value& to, const Json& json, Content& content);
    static Json Write(const Value& value);
    static bool Convert(Value& to, const Value& from) { return to = from, true; }
    static void Detach(Value& value, const CloneMap& clones) {
        if (!value.IsNone()) value.GetType()->Detach(value.Data(), clones);
    }
};

inline Value::Value(const Type& type, const void* value) {
    if (&type == &TypeOf<Value>()) {
        *this = *static_cast<const Value*>(value);
    } else {
        this->type = &type;
        type.Copy(Room(), value);
    }
}

}
