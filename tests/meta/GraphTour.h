/*
 * Lets a test run a single graph task by its name and look at what the task leaves behind. A test
 * first puts an event on the server, then starts the game with an agent, then has tasks built from
 * JSON and executed on the agent's blackboard. Do and Out both go through the agent, so neither
 * works before StartWithAgent.
 */
#pragma once

#include "club/ClubTour.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/ActionTask.h"

namespace Korvane {

// Plays meta-games as a graph would, by the names of its tasks, against the game's own server.
class GraphTour : public ClubTour {
protected:
    // The constraints go in without quotes, so they have to be JSON themselves; the type is quoted
    // here.
    void Begin(const char* file, std::string_view type, std::string_view constraints = "{}") {
        Amend(file,
              fmt::format(R"({{"events": [{{"hours": 24, "info": {{"id": 303, "type": "{}", "constraints": {}}}}}]}})",
                          type, constraints));
    }
    void StartWithAgent() {
        Start();
        agent = &SceneObject::Create("Agent").Add<BlackboardHolder>();
    }
    // The parameters in the list are variables of the agent.
    Status Do(std::string_view name, std::string_view fields = "", std::initializer_list<const char*> variables = {}) {
        Json json = Json::Parse('{' + std::string(fields) + '}');
        json.Set("type", name);
        // Ties the field to the variable of the same name: "isFirstEnter" becomes {"$":
        // "isFirstEnter"}, which Out can read afterwards.
        for (const char* const variable : variables) json.Set(variable, Json::Object{{"$", variable}});
        Owned<ActionTask> task;
        Content content("test");
        TypeOf<Owned<ActionTask>>().Read(&task, json, content);
        Status status = Status::Running;
        // 600 rounds of 0.02 give a task 12 in all. One that hasn't ended by then comes back as
        // Running, which is neither Success nor Failure, so the checks notice it.
        for (int i = 0; i < 600 && status == Status::Running; ++i) {
            status = task->Execute(agent, &agent->GetBlackboard());
            Run(0.02);
        }
        return status;
    }
    template <class T>
    T Out(const char* variable) const {
        return agent->GetBlackboard().GetValue<T>(variable);
    }

    Ref<BlackboardHolder> agent;
};

}
