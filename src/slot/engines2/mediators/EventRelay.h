#pragma once

#include "core/Namespaces.h"
#include "engine/object/SceneEvent.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

// Hands the events of an asset on to those that content binds in a scene, while it is enabled.
class EventRelay : public Component {
    OBJECT(EventRelay)

    void OnDisable() override {
        for (const auto& disconnect : std::exchange(connections, {})) disconnect();
    }

protected:
    EventRelay() = default;

    // For OnEnable.
    template <class... A>
    void Relay(Object& asset, Callbacks<A...>& from, const SceneEvent<A...>& own) {
        Connect(asset, from, [&own](A... arguments) { own(arguments...); });
    }
    // The same with a function, which may hold `this`.
    template <class... A>
    void Connect(Object& asset, Callbacks<A...>& from, auto hear) {
        const Callback<void(A...)> raise = [self = Ref(this), hear](A... arguments) {
            if (self) hear(arguments...);
        };
        from.Add(raise);
        connections.push_back([asset = Ref(&asset), &from, raise] {
            if (asset) from.Remove(raise);
        });
    }

private:
    std::vector<std::function<void()>> connections;
};

}
