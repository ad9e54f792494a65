#pragma once

#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/Ref.h"

namespace Engine {

template <class Signature>
class Callback;

// What is called later: an operation of a receiver, which does nothing once the receiver is gone. Two callbacks are
// equal when they bind the same operation of the same receiver, so that a fresh one finds what an earlier one
// registered.
//
//     dispatcher.Register("OnSlotEvent", Bind(this, &Reel::OnSlotEvent));
//
// Any other callable becomes a callback too, equal only to its copies. It must not hold what can go before it.
template <class R, class... A>
class Callback<R(A...)> {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, Callback> && std::is_invocable_r_v<R, F&, A...>)
    Callback(F callable)
        : function(std::make_shared<F>(std::move(callable))), invoke([](const Callback& self, A... arguments) -> R {
              return (*static_cast<F*>(self.function.get()))(std::forward<A>(arguments)...);
          }) {}

    template <class T, class Member>
    Callback(T* bound, Member operation) : receiver(bound), hasReceiver(true) {
        static_assert(sizeof(Member) <= sizeof(this->operation));
        std::memcpy(&this->operation, &operation, sizeof operation);
        invoke = [](const Callback& self, A... arguments) -> R {
            Member member;
            std::memcpy(&member, &self.operation, sizeof member);
            return std::invoke(member, static_cast<T*>(self.receiver.Get()), std::forward<A>(arguments)...);
        };
    }

    // Nothing, or the result's default, when there is none to call.
    R operator()(A... arguments) const {
        if (!*this) return R();
        return invoke(*this, std::forward<A>(arguments)...);
    }
    // Whether a call reaches anyone.
    explicit operator bool() const { return invoke && (!hasReceiver || receiver); }

    friend bool operator==(const Callback& a, const Callback& b) {
        return a.invoke == b.invoke && a.receiver.Get() == b.receiver.Get() && a.function == b.function &&
               std::memcmp(&a.operation, &b.operation, sizeof a.operation) == 0;
    }

private:
    Ref<Object> receiver;
    std::shared_ptr<void> function;
    std::byte operation[2 * sizeof(void*)]{};
    R (*invoke)(const Callback&, A...) = nullptr;
    bool hasReceiver = false;
};

template <class T, class Owner, class R, class... A>
Callback<R(A...)> Bind(T* receiver, R (Owner::*operation)(A...)) {
    return {receiver, operation};
}
template <class T, class Owner, class R, class... A>
Callback<R(A...)> Bind(T* receiver, R (Owner::*operation)(A...) const) {
    return {receiver, operation};
}

// Callbacks that are called together, in the order in which they came. Those who join or leave during a call count from
// the next one. A call allocates nothing.
template <class... A>
class Callbacks {
public:
    using Each = Callback<void(A...)>;

    void Add(Each callback) { Own().push_back(std::move(callback)); }
    // Takes out the last one that is equal.
    bool Remove(const Each& callback) {
        if (!list) return false;
        const auto found = std::find(list->rbegin(), list->rend(), callback);
        if (found == list->rend()) return false;
        const auto place = list->rend() - found - 1;
        auto& own = Own();
        own.erase(own.begin() + place);
        return true;
    }
    void Clear() { list.reset(); }
    bool IsEmpty() const { return !list || list->empty(); }
    size_t GetCount() const { return list ? list->size() : 0; }

    void operator()(A... arguments) const {
        if (!list) return;
        const auto called = list;  // a change during the call makes a list of its own
        for (const Each& each : *called) each(arguments...);
    }

private:
    std::vector<Each>& Own() {
        if (!list) list = std::make_shared<std::vector<Each>>();
        else if (list.use_count() > 1) list = std::make_shared<std::vector<Each>>(*list);
        return *list;
    }

    std::shared_ptr<std::vector<Each>> list;
};

}
