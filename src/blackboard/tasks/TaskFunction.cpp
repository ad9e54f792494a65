/*
 * Turns a TaskFunction, a plain function with a head of texts, into a class of graph tasks at run
 * time. GetClass builds that class once: it reads names and defaults out of the source text of the
 * parameter list, adds a field for each name and sets how a task is created. A new FunctionTask
 * then makes one AnyParameter for each name, in the order of the function's kinds. When the graph
 * runs it, FindAgent fills the TaskCall and Call hands that to the function; FunctionAction also
 * waits for a result that lasts.
 */
#include "blackboard/tasks/TaskFunction.h"

#include "engine/object/Guard.h"
#include "engine/text/Trim.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
#include "graph/tasks/ConditionTask.h"

namespace RedoDoror {

namespace {

struct FunctionClass : Class {
    const TaskFunction* function;
    std::vector<std::string> names;
    std::vector<Json> firstValues;  // null for the kind's own
};

// Reads the names and defaults off the list as the code has it: `Out<int> saveAs, bool isTableText = true`.
void ReadParameterList(std::string_view list, FunctionClass& to) {
    int depth = 0;
    // end runs one past the list to close the last parameter, and commas inside <> don't split. In
    // the example above the first comma that counts is at 15, which gives saveAs with null; the
    // rest gives isTableText with true.
    for (size_t start = 0, end = 0; start < list.size(); ++end) {
        if (end < list.size()) depth += (list[end] == '<') - (list[end] == '>');
        if (end < list.size() && (depth > 0 || list[end] != ',')) continue;
        const std::string_view parameter = list.substr(start, end - start);
        const size_t sign = parameter.find('=');
        const std::string declared = Trim(std::string(parameter.substr(0, sign)));
        to.names.push_back(declared.substr(declared.rfind(' ') + 1));
        const std::string value = sign == list.npos ? "null" : Trim(std::string(parameter.substr(sign + 1)));
        const size_t colons = value.rfind("::");
        // An enum default keeps only its last part, as a string: Mode::Fast becomes "Fast".
        to.firstValues.push_back(colons == list.npos ? Json::Parse(value) : Json(value.substr(colons + 2)));
        start = end + 1;
    }
}

struct ParameterOfKind : AnyParameter {
    explicit ParameterOfKind(const Type& kind) : AnyParameter(&kind) {}
};

template <class Base>
class FunctionTask : public Base {
public:
    FunctionTask() {
        call.task = this;
        // AddFields and OutBase hand out addresses of these elements, so the list must not grow
        // after the constructor.
        call.parameters.reserve(made.names.size());
        Content content(made.name);
        for (size_t i = 0; i < made.names.size(); ++i) {
            AnyParameter& parameter = call.parameters.emplace_back(ParameterOfKind(made.function->kinds[i]()));
            if (!made.firstValues[i].IsNull()) TypeOf<AnyParameter>().Read(&parameter, made.firstValues[i], content);
        }
    }

    const Class& GetClass() const override { return made; }

    // A place may have words of its own for a parameter that is set, and others for one that isn't: "{2:(Global)}",
    // "{1:Previous|Current}". There "$" is its value, and places before it may stand there too.
    std::string info() const override {
        std::string text(made.function->head.caption);
        for (size_t i = 0; i < call.parameters.size(); ++i) {
            const std::string place = '{' + std::to_string(i), value = call.parameters[i].Text();
            // Set means that the text differs from that of a fresh parameter of the kind, so a
            // value equal to the kind's own counts as not set.
            const bool isSet = value != ParameterOfKind(made.function->kinds[i]()).Text() && value != "UNKNOWN";
            for (size_t start = 0;
                 (start = std::min(text.find(place + '}', start), text.find(place + ':', start))) != text.npos;) {
                // The place ends at the first }, so its words may hold only places already filled
                // in: {1:at {0}} works because 0 comes first.
                const size_t words = start + place.size(), end = text.find('}', words);
                const std::string own = text.substr(words, end - words);
                const size_t other = std::min(own.find('|'), own.size());
                std::string shown = own.empty()          ? value
                                    : isSet              ? own.substr(1, other - 1)
                                    : other < own.size() ? own.substr(other + 1)
                                                         : "";
                if (const size_t sign = own.empty() ? own.npos : shown.find('$'); sign != shown.npos)
                    shown.replace(sign, 1, value);
                text.replace(start, end + 1 - start, shown);
                start += shown.size();
            }
        }
        return text.empty() ? made.name : text;
    }

    template <size_t... PLACES>
    static void AddFields(FunctionClass& to, std::index_sequence<PLACES...>) {
        const std::array<void* (*)(void*), sizeof...(PLACES)> places{[](void* task) -> void* {
            return &static_cast<FunctionTask*>(static_cast<Object*>(task))->call.parameters[PLACES];
        }...};
        // Accessor N returns parameter N. Describe has 48 of them made, and at() throws for a 49th
        // name.
        for (const std::string& name : to.names)
            to.fields.push_back({name, &TypeOf<AnyParameter>(), places.at(to.fields.size())});
    }

protected:
    bool FindAgent(SceneObject* object) override {
        call.sceneObject = object;
        call.board = !this->IsElsewhere() ? this->GetBlackboard() : object ? Blackboard::Of(*object) : nullptr;
        return true;
    }
    Value Call() { return made.function->call(made.function->function, call); }

private:
    // The constructor reads this, so a task must be constructed while its own class is the one in
    // making.
    const FunctionClass& made = static_cast<const FunctionClass&>(*Class::InMaking());
    TaskCall call;
};

class FunctionCondition : public FunctionTask<ConditionTask> {
    bool OnCheck() override { return Call().To<bool>(); }
};

class FunctionAction : public FunctionTask<ActionTask> {
public:
    // Await uses this object, so it has to stop before the members go.
    ~FunctionAction() override { OnStop(true); }

private:
    void OnExecute() override {
        const Value result = Call();
        if (const bool* const success = result.As<bool>()) return EndAction(*success);
        if (const Routine* const lasting = result.As<Routine>()) routine = *lasting;
        else answering = *result.As<Task<bool>>();
        // Held before it starts, so that OnStop can stop it even during its first steps.
        waiting = Await(result.As<Routine>() == nullptr);
        waiting.Start();
    }

    Routine Await(bool isAnswering) {
        bool success = true;
        try {
            if (isAnswering) success = co_await answering;
            else co_await routine;
        } catch (const Cancelled&) {
            success = false;
        } catch (...) {
            LogFailure(*this);
            success = false;
        }
        EndAction(success);
    }

    void OnStop(bool) override {
        // The waiter goes first, so that stopping what it awaits can't wake it to end the action.
        waiting.Stop();
        routine.Stop();
        answering.Stop();
    }

    SoleRoutine routine;
    Task<bool> answering;
    SoleRoutine waiting;
};

template <class Made, class Base>
void Describe(FunctionClass& to) {
    to.base = &Base::StaticClass();
    to.reference = to.base->reference;
    to.create = [] { return std::unique_ptr<Object>(new Made); };
    Made::AddFields(to, std::make_index_sequence<48>());
}

}

const Class& TaskFunction::GetClass() const {
    static auto& classes = *new std::unordered_map<const TaskFunction*, FunctionClass>;  // outlive every task
    // Keyed by address. References into an unordered_map stay good as it grows, so tasks may hold
    // on to their class.
    const auto [found, isNew] = classes.try_emplace(this);
    FunctionClass& made = found->second;
    if (!isNew) return made;
    made.function = this;
    made.name = std::string(head.space) + '.' + std::string(head.name);
    ReadParameterList(head.parameters, made);
    if (head.isCondition) Describe<FunctionCondition, ConditionTask>(made);
    else Describe<FunctionAction, ActionTask>(made);
    return made;
}

void TaskCall::SendEvent(const std::string& name) const {
    MessageRouter::On(*sceneObject).Dispatch(GraphOwner::ON_CUSTOM_EVENT, {name});
}

// The pointer leads into the task's own list, so it may be used only while the task is still
// there.
TaskDetail::OutBase::OutBase(TaskCall& call, size_t place) : task(call.task), parameter(&call.parameters[place]) {}

}
