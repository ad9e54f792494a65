#include "engine/object/SceneEvent.h"

#include "engine/content/Content.h"
#include "engine/object/Guard.h"
#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

// The scene object itself, or its first component that has the operation.
Object* FindReceiver(SceneObject& target, std::string_view type, std::string_view operation) {
    if (type.empty() && target.GetClass().FindOperation(operation)) return &target;
    for (const auto& component : target.GetComponents())
        if ((type.empty() || component->GetClass().name == type) && component->GetClass().FindOperation(operation))
            return component.get();
    return nullptr;
}

}

void Invoke(const std::vector<BoundCall>& calls, std::span<const Value> arguments) {
    for (const BoundCall& bound : calls) {
        SceneObject* const target = bound.target;
        if (!target) continue;
        const std::string_view call = bound.call;
        const size_t dot = call.rfind('.');
        const std::string_view type = dot == call.npos ? "" : call.substr(0, dot), name = call.substr(dot + 1);
        Guarded(*target, [&] {
            Object* const receiver = FindReceiver(*target, type, name);
            if (!receiver) throw std::runtime_error("nothing here can do " + bound.call);
            const Operation& operation = *receiver->GetClass().FindOperation(name);
            if (bound.with.IsNull()) {
                operation.call(*receiver, arguments.first(std::min(arguments.size(), operation.parameters.size())));
                return;
            }
            Value fixed(*operation.parameters.at(0));
            Content content(target->Path());
            operation.parameters[0]->Read(fixed.Data(), bound.with, content);
            operation.call(*receiver, {&fixed, 1});
        });
    }
}

DESCRIBE_RECORD(BoundCall, FIELDS(target, call, with))

}
