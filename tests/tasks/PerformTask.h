#pragma once

#include "engine/content/Content.h"
#include "graph/tasks/ActionTask.h"
#include "views/View.h"

namespace Test {

// Runs a task that ends at once, with the view as its agent. Each parameter stands for the variable of its own name in
// the view's blackboard, so that is where the task leaves its results.
inline void Perform(Korvane::View& view, std::string_view name, const Korvane::PopupValues& given) {
    using namespace Engine;
    for (const auto& [parameter, value] : given) view.Board().SetValue(parameter, value);
    Json::Object fields{{"type", name}};
    for (const Field& field : Class::Find(name)->fields)
        fields.emplace_back(field.name, Json::Object{{"$", field.name}});
    Content content(std::string{name});
    Owned<ActionTask> task;
    TypeOf<Owned<ActionTask>>().Read(&task, std::move(fields), content);
    task->Execute(&view, &view.Board());
}

}
