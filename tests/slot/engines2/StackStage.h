/*
 * Gives tests thirty symbol entities and a blackboard on which to run tasks written as JSON. The
 * constructor writes the entities into the asset source of StageTest, so tasks can refer to them
 * by name. Read makes a task and Perform runs it on the one blackboard of the fixture, so what one
 * task stores there is seen by the next.
 */
#pragma once

#include "engine/content/Owned.h"
#include "graph/BlackboardHolder.h"
#include "graph/tasks/ActionTask.h"
#include "slot/engines2/Stage.h"
#include "slot/engines2/output/SymbolStrip.h"

namespace RedoDoror::Zerad {

// Has the symbols of a machine, and runs tasks on a blackboard.
struct StackStage : StageTest {
    static constexpr int TALL = 5, SYMBOLS = 30;

    // 0 is wild, 1 a scatter, 4 doubles wins, 5 is three rows tall.
    StackStage() {
        const std::map<int, std::string> traits{{0, R"(, "overridenAttribute": "Wild")"},
                                                {1, R"(, "overridenAttribute": "Scatter1")"},
                                                {4, R"(, "overridenMultiplier": 2)"},
                                                {TALL, R"(, "overridenRowCount": 3)"}};
        // The place in the list equals the symbol's value. Symbol 4 is written as
        // {"overridenValue": 4, "overridenMultiplier": 2}, and one without traits has its value
        // only.
        for (int id = 0; id < SYMBOLS; ++id)
            entities.value.push_back(&assets.Add<SymbolEntity>(
                fmt::format("S{}", id),
                fmt::format(R"({{"overridenValue": {}{}}})", id, traits.contains(id) ? traits.at(id) : "")));
    }

    Owned<ActionTask> Read(std::string_view json) {
        Content content("task", &assets);
        Owned<ActionTask> task;
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(json), content);
        return task;
    }
    // A failed assertion leaves only this method, and the test that called it goes on.
    void Perform(std::string_view json) { ASSERT_EQ(Read(json)->Execute(&holder, &board), Status::Success) << json; }

    SymbolEntityList& entities = assets.Add<SymbolEntityList>("Entities", "{}");
    // Must stay above board, which is a reference taken from it while the members are initialised.
    BlackboardHolder& holder = SceneObject::Create("Graph").Add<BlackboardHolder>();
    Blackboard& board = holder.GetBlackboard();
};

}
