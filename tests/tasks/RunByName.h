/*
 * Makes tasks from the names and fields that content would hold, runs them on an agent with a
 * blackboard and turns the outcome into a short text. Run builds a task and keeps it, so that
 * RunAgain and Finish can step the same one later, while Check uses its condition once and drops
 * it. Outputs are bound to variables of their own names, which is where Show finds them.
 */
#pragma once

#include <gtest/gtest.h>

#include "blackboard/BlackboardUtils.h"
#include "engine/object/World.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/ConditionTask.h"

// Runs tasks as content names them, on an agent with a blackboard.
template <class Base>
struct RunByNameIn : Base {
    using Status = Engine::Status;

    template <class T>
    Engine::Owned<T> Make(std::string_view name, std::string_view fields, std::initializer_list<const char*> outputs) {
        // The fields are the inside of a JSON object, without its braces.
        Engine::Json json = Engine::Json::Parse('{' + std::string(fields) + '}');
        json.Set("type", name);
        for (const char* const output : outputs) json.Set(output, Engine::Json::Object{{"$", output}});
        Engine::Owned<T> made;
        Engine::Content content("test");
        Engine::TypeOf<Engine::Owned<T>>().Read(&made, json, content);
        return made;
    }

    // The values of the outputs with blanks between them, or "failed" or "running".
    std::string Run(std::string_view name, std::string_view fields = "",
                    std::initializer_list<const char*> outputs = {}) {
        task = Make<Engine::ActionTask>(name, fields, outputs);
        return task ? RunAgain(outputs) : "no such task";
    }
    // Needs the task of an earlier Run. The outputs are just read here, not bound, so paths of
    // other variables work too.
    std::string RunAgain(std::initializer_list<const char*> outputs = {}) {
        const Status status = task->Execute(&holder, &board);
        return status == Status::Success ? Show(outputs) : status == Status::Running ? "running" : "failed";
    }
    Status Finish() {
        Status status = Status::Running;
        // At most 1000 frames of 0.02 are run, 20 in world time. A task that takes longer comes
        // back as Running.
        for (int i = 0; i < 1000 && status == Status::Running; ++i) {
            Engine::World::Current().Frame(0.02);
            status = task->Execute(&holder, &board);
        }
        return status;
    }
    bool Check(std::string_view name, std::string_view fields = "", std::initializer_list<const char*> outputs = {}) {
        const auto condition = Make<Engine::ConditionTask>(name, fields, outputs);
        return condition && condition->CheckOnce(&holder, &board);
    }
    std::string Show(std::initializer_list<const char*> paths) const {
        std::string text;
        for (const char* const path : paths) {
            const Engine::Variable* const variable = RedoDoror::BlackboardUtils::FindVariable(&board, path);
            // A variable that isn't there shows as "-", so a missing second output gives "true -".
            text += (text.empty() ? "" : " ") + (variable ? variable->GetValue().Text() : "-");
        }
        return text;
    }

    // Base is built before the members, so its world exists when the agent is created in it.
    Engine::SceneObject& agent = Engine::SceneObject::Create("Agent");
    Engine::BlackboardHolder& holder = agent.Add<Engine::BlackboardHolder>();
    Engine::Blackboard& board = holder.GetBlackboard();
    Engine::Owned<Engine::ActionTask> task;
};

struct InEmptyWorld : testing::Test {
    Engine::World world;
};
using RunByName = RunByNameIn<InEmptyWorld>;
