/*
 * Finds operations by name and calls them on scene objects and components. Invoke goes through the
 * calls bound to an event and picks one receiver for each, while Send and Offer reach every
 * component that has the operation. Both ways end in CallFitting, which makes the arguments match
 * in number. Each call is guarded by itself, so a failure is logged and the next one still runs.
 */
#include "engine/object/SceneEvent.h"

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// The scene object itself, or its first component that has the operation.
Object* FindReceiver(SceneObject& target, std::string_view type, std::string_view operation) {
    if (type.empty() && target.GetClass().FindOperation(operation)) return &target;
    // Without a type any component will do; a type that isn't found leaves no kind, and so no
    // receiver.
    const Class* const kind = type.empty() ? &Component::StaticClass() : Class::Find(type);
    for (const auto& component : target.GetComponents())
        if (kind && component->GetClass().IsA(*kind) && component->GetClass().FindOperation(operation))
            return component.get();
    return nullptr;
}

void CallWith(Object& receiver, const Operation& operation, const Json& with) {
    if (with.IsNull() || operation.parameters.empty()) return void(CallFitting(receiver, operation, {}));
    // A Value of the parameter's type gives the content a place to be read into; parameters after
    // the first get defaults.
    Value argument(*operation.parameters[0]);
    Content content(receiver.Path());
    operation.parameters[0]->Read(argument.Data(), with, content);
    CallFitting(receiver, operation, {&argument, 1});
}

}

Value CallFitting(Object& receiver, const Operation& operation, std::span<const Value> arguments) {
    // What is over is cut off: an event with 2 arguments can call an operation that takes 1 or
    // none.
    if (arguments.size() >= operation.parameters.size())
        return operation.call(receiver, arguments.first(operation.parameters.size()));
    std::vector<Value> all(arguments.begin(), arguments.end());
    while (all.size() < operation.parameters.size()) all.emplace_back(*operation.parameters[all.size()]);
    return operation.call(receiver, all);
}

void Invoke(const std::vector<BoundCall>& calls, std::span<const Value> arguments) {
    for (const BoundCall& bound : calls) {
        SceneObject* const target = bound.target;
        if (!target) continue;
        const std::string_view call = bound.call;
        const size_t dot = call.rfind('.');
        // "Animator.Play" gives the type "Animator" and the name "Play". Without a dot, npos + 1
        // wraps to 0 and the whole text is the name.
        const std::string_view type = dot == call.npos ? "" : call.substr(0, dot), name = call.substr(dot + 1);
        Guarded(*target, [&] {
            Object* const receiver = FindReceiver(*target, type, name);
            if (!receiver) return Fault("unknown operation", "{}: nothing here can do {}", target->Path(), call);
            const Operation& operation = *receiver->GetClass().FindOperation(name);
            if (bound.with.IsNull()) CallFitting(*receiver, operation, arguments);
            else CallWith(*receiver, operation, bound.with);
        });
    }
}

int Send(SceneObject& target, std::string_view name, const Json& with) {
    const int receivers = Offer(target, name, with);
    if (receivers == 0) Fault("unknown operation", "{}: nothing here can do {}", target.Path(), name);
    return receivers;
}

int Offer(SceneObject& target, std::string_view name, const Json& with) {
    int receivers = 0;
    // By index: the call may add components.
    for (size_t i = 0; i < target.GetComponents().size(); ++i) {
        Component& component = *target.GetComponents()[i];
        const Operation* const operation = component.GetClass().FindOperation(name);
        if (!operation) continue;
        ++receivers;
        Guarded(component, [&] { CallWith(component, *operation, with); });
    }
    return receivers;
}

DESCRIBE_RECORD(BoundCall, FIELDS(target, call, with))

}
