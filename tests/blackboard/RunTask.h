#pragma once

#include "Boards.h"
#include "TestFolders.h"
#include "engine/files/Preferences.h"
#include "graph/GraphOwner.h"

// Runs tasks as graphs do, on the main blackboard.
struct RunTask {
    template <class Task>
    std::shared_ptr<Task> Read(std::string_view type, std::string_view fields) {
        using namespace Engine;
        Content content("graph.json");
        Owned<Task> task;
        const std::string kind =
            fmt::format("{}.Tasks.{}.", space, std::is_same_v<Task, ActionTask> ? "Actions" : "Conditions");
        const std::string json = fmt::format(R"({{"type": "{}{}", {}}})", kind, type, fields);
        TypeOf<Owned<Task>>().Read(&task, Json::Parse(json), content);
        return task;
    }
    // One step of an action.
    Engine::Status Do(std::string_view type, std::string_view fields = R"("//": "")") {
        const auto task = Read<Engine::ActionTask>(type, fields);
        return task ? task->Execute(&owner, &main) : Engine::Status::Error;
    }
    // The answer of a condition, or none when there is no such.
    std::optional<bool> Check(std::string_view type, std::string_view fields = R"("//": "")") {
        const auto task = Read<Engine::ConditionTask>(type, fields);
        return task ? std::optional(task->CheckOnce(&owner, &main)) : std::nullopt;
    }
    std::string At(std::string_view path) { return RedoDoror::BlackboardUtils::FindValue(&main, path).Text(); }

    const char* space = "RedoDoror";  // where the tasks are
    TestFolders folders;
    Boards boards;
    Engine::Blackboard& main = boards.main;
    Engine::GraphOwner& owner = main.sceneObject->Add<Engine::GraphOwner>();
};
