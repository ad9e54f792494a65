#pragma once

#include "engine/describe/FindClass.h"
#include "graph/tasks/ConditionTask.h"
#include "machines/MachineTour.h"
#include "machines/NamedTask.h"

namespace ZaruDovido::Slot {

// A tour that can also drive its game by the tasks of graphs, on the blackboard beside the flow.
class TableGameTour : public MachineTour {
protected:
    using MachineTour::MachineTour;

    static constexpr const char* RESULT = "result";

    // A parameter that the fields leave out takes the variable of its name, if there is one.
    struct Step {
        std::string task;
        std::string fields;    // a ? stands for the variable RESULT
        std::string expected;  // in JSON: of that variable, or the answer of a condition
    };

    Blackboard& Board() const { return *Blackboard::Of(*game().sceneObject); }

    template <class Task>
    Owned<Task> Read(Step step) const {
        if (const size_t mark = step.fields.find('?'); mark != step.fields.npos)
            step.fields.replace(mark, 1, Bound(RESULT).Write());
        Json json = Json::Parse('{' + step.fields + '}');
        const Class& type = *FindClass(step.task, Task::StaticClass());
        for (const auto& [name, variable] : Board().GetVariables())
            if (const std::string& field = name.Text(); type.FindField(field) && !json.Find(field))
                json.Set(field, Bound(field));
        json.Set("type", step.task);
        Content content(step.task);
        Owned<Task> task;
        TypeOf<Owned<Task>>().Read(&task, json, content);
        return task;
    }

    void Walk(std::initializer_list<Step> steps) const {
        for (const Step& step : steps) {
            SCOPED_TRACE(step.task + ' ' + step.fields);
            const Value result = Perform(step);
            if (step.expected.empty()) continue;
            ASSERT_FALSE(result.IsNone());
            EXPECT_EQ(result.GetType()->Write(result.Data()).Write(), Json::Parse(step.expected).Write());
        }
    }

private:
    Value Perform(const Step& step) const {
        if (FindClass(step.task, ConditionTask::StaticClass()))
            return Read<ConditionTask>(step)->CheckOnce(&game(), &Board());
        Board().RemoveVariable(RESULT);
        EXPECT_EQ(Read<ActionTask>(step)->Execute(&game(), &Board()), Status::Success);
        const Variable* const result = Board().GetVariable(RESULT);
        return result ? result->GetValue() : Value();
    }
};

}
