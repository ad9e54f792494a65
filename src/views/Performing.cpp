/*
 * Makes a graph task from its name, ties its fields to given values or to blackboard variables,
 * and executes it with the view as agent on the view's blackboard. Each run starts in
 * MakeBoundTask, which throws for an unknown name before anything executes. Perform executes once
 * and counts Running as no success, while Await repeats the call each frame until another status
 * comes.
 */
#include "views/Performing.h"

#include "engine/base/Log.h"
#include "engine/content/Content.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ActionTask.h"

namespace Korvane {

namespace {

Owned<ActionTask> MakeBoundTask(std::string_view name, const PopupValues& given) {
    const Class* const type = Class::Find(name);
    if (!type) throw std::logic_error(fmt::format("there is no task {}", name));
    Json::Object fields{{"type", name}};
    // A field "isSuccess" that isn't given becomes {"$": "isSuccess"}, the variable of that name;
    // a given one is left out here and set on the finished task below.
    for (const Field& field : type->fields)
        if (!std::ranges::count(given, field.name, &PopupValues::value_type::first))
            fields.emplace_back(field.name, Json::Object{{"$", field.name}});
    Content content(std::string{name});
    Owned<ActionTask> task;
    TypeOf<Owned<ActionTask>>().Read(&task, std::move(fields), content);

    for (const auto& [parameter, value] : given) {
        const Field* const field = type->FindField(parameter);
        // The type is compared first because the cast behind it is unchecked.
        const bool takesIt = field && field->type == &TypeOf<AnyParameter>() &&
                             static_cast<AnyParameter*>(field->at(static_cast<Object*>(&*task)))->Set(value);
        if (!takesIt) Fault("wrong parameter", "{} can't take {} as {}", name, value.Text(), parameter);
    }
    return task;
}

}

bool Perform(View& view, std::string_view task, const PopupValues& given) {
    return MakeBoundTask(task, given)->Execute(&view, &view.Board()) == Status::Success;
}

Task<bool> Await(Ref<View> view, std::string task, PopupValues given) {
    const struct Running {
        Owned<ActionTask> task;
        // Also runs when the coroutine is destroyed in the middle of a wait, so a task that is cut
        // off still gets its Stop.
        ~Running() { task->Stop(); }
    } running{MakeBoundTask(task, given)};
    Status status;
    while ((status = running.task->Execute(view, &view->Board())) == Status::Running) co_await NextFrame();
    co_return status == Status::Success;
}

Task<bool> Request(Ref<View> view, std::string task, PopupValues given) {
    const MetaPopupUtils::LoadingCover cover;
    co_return co_await Await(view, std::move(task), std::move(given));
}

void ShowVariables(const View& view) { Send(*view.sceneObject, "Show"); }

}
