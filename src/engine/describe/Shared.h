#pragma once

#include <stdexcept>

#include "engine/base/MemoryPool.h"
#include "engine/describe/Describe.h"

namespace Engine {

// A record that copies share, as a List shares its items: a change by one holder shows to all. A new Shared is none.
//
//     Shared symbol(SymbolInfo{.symbol = 3});
template <class T>
class Shared {
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    explicit Shared(T record) : holder(new Holder{std::move(record)}) {}
    Shared(const Shared& other) : holder(other.holder) {
        if (holder) ++holder->count;
    }
    Shared(Shared&& other) noexcept : holder(std::exchange(other.holder, nullptr)) {}
    Shared& operator=(Shared other) noexcept {
        std::swap(holder, other.holder);
        return *this;
    }
    ~Shared() {
        if (holder && --holder->count == 0) delete holder;
    }

    bool IsNone() const { return !holder; }
    explicit operator bool() const { return holder != nullptr; }
    T& operator*() const {
        if (!holder) throw std::logic_error("used a missing " + std::string(FullName<T>()));
        return holder->record;
    }
    T* operator->() const { return &**this; }

    // Two are the same when changes to one show in the other.
    friend bool operator==(const Shared& a, const Shared& b) { return a.holder == b.holder; }

private:
    struct Holder {
        POOLED
        T record;
        int count = 1;
    };
    Holder* holder = nullptr;
};

template <Record T>
struct Kind<Shared<T>> {
    static std::string Name() { return Kind<T>::Name(); }
    static std::string Text(const Shared<T>& value) { return value ? Kind<T>::Text(*value) : "none"; }
    static void Read(Shared<T>& to, const Json& json, Content& content) {
        to = json.IsNull() ? Shared<T>() : Shared<T>(T());
        if (to) Kind<T>::Read(*to, json, content);
    }
    static Json Write(const Shared<T>& value) { return value ? Kind<T>::Write(*value) : Json(); }
    static void Detach(Shared<T>& value, const CloneMap& clones) {
        if (!value) return;
        value = Shared<T>(T(*value));
        Kind<T>::Detach(*value, clones);
    }
};

}
