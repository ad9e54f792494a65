#pragma once

#include <stdexcept>

#include "engine/object/Object.h"

namespace Engine {

// Tells all references to an object whether it still is. Made with the first reference.
class Life {
public:
    POOLED

    static Life* Of(Object* object);
    static void End(Object& object);

    bool Lasts() const { return lasts; }
    bool IsTaken() const { return references > 0; }
    void Take() { ++references; }
    void Release() {
        if (--references == 0 && !lasts) delete this;
    }

private:
    Life() = default;

    bool lasts = true;
    int references = 0;
};

// What a missing object throws when it is used. The frame logs it and goes on.
struct MissingObject : std::runtime_error {
    explicit MissingObject(std::string_view type) : runtime_error("used a missing " + std::string(type)) {}
};

// Points to an object without owning it, and reads as empty once the object is gone.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : life(Life::Of(object)), object(object) { Take(); }
    template <class U>
    requires std::convertible_to<U*, T*>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref(const Ref& other) : life(other.life), object(other.object) { Take(); }
    Ref(Ref&& other) noexcept : life(std::exchange(other.life, nullptr)), object(other.object) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(life, other.life);
        std::swap(object, other.object);
        return *this;
    }
    ~Ref() {
        if (life) life->Release();
    }

    T* Get() const { return life && life->Lasts() ? object : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const {
        if (T* found = Get()) return found;
        throw MissingObject(FullName<T>());
    }
    T& operator*() const { return *operator->(); }

private:
    void Take() {
        if (life) life->Take();
    }

    Life* life = nullptr;
    T* object = nullptr;
};

template <class T>
Ref(T*) -> Ref<T>;

namespace Detail {
// Finds what content refers to once all of it is built, and hands it over with the place of the reference.
void ReadReference(void* reference, void (*set)(void* reference, Object* found), const Class* wanted, const Json& json,
                   Content& content);
Object* CloneOf(Object* original, const CloneMap& clones);
Object* ObjectOf(const Value& value);
bool IsReference(const Value& value);
std::string PathOf(Object* object);
}

template <class T>
struct Kind<Ref<T>> {
    static std::string Name() { return std::string(FullName<T>()); }
    static std::string Text(const Ref<T>& value) { return Detail::PathOf(Plain(value)); }
    static void Read(Ref<T>& to, const Json& json, Content& content) {
        Detail::ReadReference(
            &to, [](void* at, Object* found) { *static_cast<Ref<T>*>(at) = found ? found->Cast<T>() : nullptr; },
            Referred(), json, content);
    }
    static bool Convert(Ref<T>& to, const Value& from) {
        Object* object = Detail::ObjectOf(from);
        T* cast = object ? object->Cast<T>() : nullptr;
        if (!cast && (object || !Detail::IsReference(from))) return false;
        to = cast;
        return true;
    }
    static void Detach(Ref<T>& value, const CloneMap& clones) {
        if (Object* clone = Detail::CloneOf(Plain(value), clones)) value = clone->Cast<T>();
    }
    static const Class* Referred() {
        if constexpr (std::derived_from<T, Object>) return &T::StaticClass();
        else return nullptr;
    }
    // Any reference as the object it points to, for conversions.
    static Object* Plain(const Ref<T>& value) {
        if constexpr (std::derived_from<T, Object>) return value.Get();
        else return dynamic_cast<Object*>(value.Get());
    }
};

}
