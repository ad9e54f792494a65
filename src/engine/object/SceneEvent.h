#pragma once

#include "engine/object/Callback.h"

namespace Engine {

class SceneObject;

// An operation that content binds to an event, on a scene object or one of its components.
struct BoundCall {
    RECORD(BoundCall)

    Ref<SceneObject> target;
    std::string call;  // the operation's name: "Play"; of one component of several: "Animator.Play"
    Json with;         // a fixed argument in place of the event's own
};

void Invoke(const std::vector<BoundCall>& calls, std::span<const Value> arguments);

// Calls an operation on each component of the scene object that has it, with an argument from content or none. Returns
// how many have it; none is a fault.
int Send(SceneObject& target, std::string_view operation, const Json& with = {});
// The same where nobody needs to have it.
int Offer(SceneObject& target, std::string_view operation, const Json& with = {});

// Calls it with as many arguments as it takes: those that aren't there have their kind's default.
Value CallFitting(Object& receiver, const Operation& operation, std::span<const Value> arguments);

// An event of a component whose listeners stand in content, and to which code can add its own.
//
//     "onClick": [{"target": "../Panel", "call": "SetActive", "with": true}]
template <class... A>
class SceneEvent {
public:
    void operator()(A... arguments) const {
        if (!calls.empty()) {
            const Value values[] = {Value(arguments)..., Value()};
            Invoke(calls, std::span(values).first(sizeof...(A)));
        }
        listeners(arguments...);
    }

    std::vector<BoundCall> calls;
    Callbacks<A...> listeners;
};

template <class... A>
struct Kind<SceneEvent<A...>> {
    using Calls = Kind<std::vector<BoundCall>>;
    static std::string Name() { return "SceneEvent"; }
    static void Read(SceneEvent<A...>& to, const Json& json, Content& content) { Calls::Read(to.calls, json, content); }
    static Json Write(const SceneEvent<A...>& value) { return Calls::Write(value.calls); }
    // A copy keeps what content bound, not who listens to the original.
    static void Detach(SceneEvent<A...>& value, const CloneMap& clones) {
        Calls::Detach(value.calls, clones);
        value.listeners.Clear();
    }
};

}
