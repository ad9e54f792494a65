/*
 * Turns rows of a table into task classes that the graph can create, and holds the steps and error
 * rules that rows and Serve share. MakeClass gives each row a class whose fields are the row's
 * parameters; the class creates a RowTask, which fills the request from parameters and state,
 * sends it, and runs the steps on the answer. Errors go through Otherwise::Handle, which decides
 * whether and how the task ends. Inputs come before outputs wherever parameters are listed, and
 * the code finds them by that order alone.
 */
#include "tasks/server/ServerTask.h"

#include <fmt/format.h>

#include "app/errors/GlobalErrorHandler.h"
#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "copiers/VariableTypes.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/ActionTask.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"

namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClientModels;
using ClientAPI2Blackboard::GetVariableType;

namespace {

// Refers to the row without owning it, so rows have to last as long as their classes.
struct RowClass : Class {
    explicit RowClass(const ServerTask& row) : row(row) {}
    const ServerTask& row;
};

// What a row needs of the messages that it speaks of.
const FieldTable& GetField(const ServerTask& row, const MessageTable& message, std::string_view field) {
    const FieldTable* const found = message.Find(field);
    if (!found) throw std::logic_error(fmt::format("{}: {} has no {}", row.name, message.name, field));
    return *found;
}

// All tasks that are rows.
class RowTask : public ActionOn<Blackboard> {
    OBJECT_GENERIC(RowTask)

    explicit RowTask(const ServerTask& row) : row(row) {
        for (const Input& input : row.inputs)
            if (input.IsParameter()) parameters.emplace_back(GetVariableType(GetField(row, row.request, input.field)));
        for (const Step& step : row.steps)
            if (!step.output.empty())
                parameters.emplace_back(step.field.empty() ? &TypeOf<bool>()
                                                           : GetVariableType(GetField(row, row.response, step.field)));
    }

    std::string info() const override {
        std::string text = row.caption;
        // A caption with "{0}" needs a row with at least one parameter.
        if (const size_t place = text.find("{0}"); place != text.npos) text.replace(place, 3, parameters[0].Text());
        return text;
    }

    // Lets a class field reach its parameter by index. The way back from `void*` leads through
    // Object, the type the pointer was made from. It points into the vector, which therefore
    // mustn't grow after construction.
    template <size_t PLACE>
    static void* ParameterAt(void* task) {
        return static_cast<AnyParameter*>(&static_cast<RowTask*>(static_cast<Object*>(task))->parameters[PLACE]);
    }

protected:
    void OnExecute() override {
        if (ApplicationSettings::LogTest()) Log::Info("{}", info());
        AnyMessage request(row.request);
        size_t place = 0;
        for (const Input& input : row.inputs) {
            const Value value = input.IsParameter() ? parameters[place++].Get() : GetState(input);
            // A value that is missing ends the task in failure before anything is sent.
            if (value.IsNone()) return EndAction(false);
            const FieldTable& field = *row.request.Find(input.field);
            GetVariableType(field)->Convert(field.In(request.Get()), value);
        }
        // `place` now stands at the first output. With two input parameters and one output it is
        // 2, and only the output is reset, so a failed request leaves no result of an earlier run.
        for (; place < parameters.size(); ++place) parameters[place].Set(Value(parameters[place].GetType()));

        // The reference to the task may be empty by the time the answer comes, so the row is
        // captured by itself; its steps can run without the task.
        const auto finish = [row = &row, task = Ref(this), agent = agent](const AnyMessage& message) {
            Finish(*row, task, {message, agent});
        };
        const auto fail = [row = &row, task = Ref(this)](const KorvaneHTTPError& error) {
            // Handled even if the task is gone, so the player still hears of the error.
            const std::optional<bool> success = row->otherwise.Handle(error);
            if (task && success) task->EndAction(*success);
        };
        row.endpoint.Send(std::move(request), row.response, finish, fail);
        if (!row.otherwise.waits) EndAction();
    }

private:
    struct RowParameter : AnyParameter {
        explicit RowParameter(const Type* type) : AnyParameter(type) {}
    };

    static Value GetState(const Input& input) {
        // A function for the input goes before its path. A variable that is missing or None gives
        // an empty Value, at which OnExecute fails the task.
        if (input.get) return input.get();
        const Variable* const variable = BlackboardUtils::FindVariable(nullptr, input.source);
        return variable && !variable->IsNone() ? variable->GetValue() : Value();
    }

    static void Finish(const ServerTask& row, Ref<RowTask> task, const Answer& answer) {
        try {
            size_t place = 0;
            // Skips the input parameters, so that `place` is at the first output.
            for (const Input& input : row.inputs) place += input.IsParameter();
            for (const Step& step : row.steps) {
                // Stops this step and all after it, but the task still ends in success.
                if (step.checksAgent && !answer.agent) break;
                if (step.run) step.run(answer);
                else if (task && !step.output.empty())
                    task->parameters[place++].Set(GetOutput(row, step, answer.message));
            }
            if (task) task->EndAction();
        } catch (...) {
            if (!task) throw;
            LogFailure(*task);
            task->EndAction(false);
        }
    }
    static Value GetOutput(const ServerTask& row, const Step& step, const AnyMessage& message) {
        // An output that names no field only says that an answer has come.
        if (step.field.empty()) return true;
        const FieldTable& field = *row.response.Find(step.field);
        return {*GetVariableType(field), field.In(message.Get())};
    }

    const ServerTask& row;
    std::vector<RowParameter> parameters;  // first those for the request, then the outputs
};
DESCRIBE(RowTask, ActionTask)

template <size_t... PLACES>
constexpr std::array<void* (*)(void*), sizeof...(PLACES)> GetPlaces(std::index_sequence<PLACES...>) {
    return {&RowTask::ParameterAt<PLACES>...};
}

// The blackboard at the end of a path, for the answer to a task. None below one that is gone.
Blackboard* Find(const std::string& path, const Answer& answer) {
    // "" is the agent's board, "/" the main one and "./" the content's. For any longer path
    // FindBlackboard gives the parent and leaves the last name in `key`, and that child is created
    // if need be.
    if (path.empty()) return answer.agent;
    if (path == "/") return MainBlackboard::Get();
    if (path == "./") return ContentBlackboard::Get();
    // Such a path starts at the agent, so without one there is nowhere to write, and Into skips
    // the copy.
    if (path[0] != '/' && path[0] != '.' && !answer.agent) return nullptr;
    std::string_view key = path;
    Blackboard* const parent = BlackboardUtils::FindBlackboard(answer.agent, path, key);
    return BlackboardUtils::GetOrCreateBlackboard(parent, key);
}

}

Otherwise::Known::Known(Codes errors, const char* text, std::optional<bool> success, std::function<void()> then)
    : errors(std::move(errors)), text(text), success(success), then(std::move(then)) {}

// Puts the new rules in front, as Handle takes the first that matches: they win over older ones
// for the same code. The original isn't changed.
Otherwise Otherwise::With(std::vector<Known> more) const {
    Otherwise all = *this;
    all.known.insert(all.known.begin(), more.begin(), more.end());
    return all;
}

// Gives the result with which the task should end, or none if the caller isn't to end it. `first`
// sees every error; after that the first matching rule decides alone, and the general handling is
// reached only if none matches.
std::optional<bool> Otherwise::Handle(const KorvaneHTTPError& error) const {
    if (first) first(error);
    for (const Known& each : known) {
        if (std::ranges::count(each.errors, error.errorCode) == 0) continue;
        // An empty text means no popup; the pointer itself must not be null.
        if (*each.text) GlobalErrorHandler::OpenAlertPopup(each.text);
        if (each.then) each.then();
        return each.success;
    }
    // A refusal dealt with here ends the task in success, whatever `success` says.
    if (GlobalErrorHandler::TellRefusal(error, refusals)) return true;
    if (tells) GlobalErrorHandler::GlobalError(error);
    // With `tells`, a refusal always gives a result, false unless `success` is set. In other cases
    // `success` is passed on as it is: true stays true, and unset stays without a result.
    return tells && GlobalErrorHandler::IsRefusal(error) ? success.value_or(false) : success;
}

void LogCode(const KorvaneHTTPError& error) { Log::Info("Error : {}", Value(error.errorCode).Text()); }

ServerTask::ServerTask(const char* name, const char* caption, const ServerPath& endpoint, const MessageTable& request,
                       const MessageTable& response, std::vector<Input> inputs, std::vector<Step> steps,
                       Otherwise otherwise)
    : name(name),
      caption(caption),
      endpoint(endpoint),
      request(request),
      response(response),
      inputs(std::move(inputs)),
      steps(std::move(steps)),
      otherwise(std::move(otherwise)) {}

const Class& ServerTask::MakeClass() const {
    // Sixteen accessors are made in advance, since the index is a template argument. A row with
    // more parameters makes `at` throw.
    static constexpr auto PLACES = GetPlaces(std::make_index_sequence<16>());
    auto* const made = new RowClass(*this);  // lasts as long as the program
    made->name = std::string("Korvane.Tasks.Actions.ClientAPI.") + name;
    made->base = &RowTask::StaticClass();
    made->reference = made->base->reference;
    // Captures nothing, and finds its row through the class that is being created at that moment.
    made->create = []() -> std::unique_ptr<Object> {
        return std::make_unique<RowTask>(static_cast<const RowClass*>(Class::InMaking())->row);
    };
    const auto add = [&](std::string_view parameter) {
        made->fields.push_back({parameter, &TypeOf<AnyParameter>(), PLACES.at(made->fields.size())});
    };
    for (const Input& input : inputs)
        if (input.IsParameter()) add(input.source);
    for (const Step& step : steps) {
        // Checked once, when the class is made, so a step written for another message can't meet
        // the wrong answer later.
        if (step.response && step.response != &response)
            throw std::logic_error(fmt::format("{}: a step takes a {}", name, step.response->name));
        if (!step.output.empty()) add(step.output);
    }
    return *made;
}

Step Into(std::string path, std::string field) {
    return Step([=](const Answer& answer) {
        const MessageTable* table = answer.message.GetTable();
        const void* message = answer.message.Get();
        // With a field, only the message nested there is copied. If it is absent or empty, the
        // board stays as it was and no error is raised.
        if (!field.empty()) {
            const auto* const nested = FindField<AnyMessage>(answer.message, field);
            if (!nested || !*nested) return;
            table = nested->GetTable();
            message = nested->Get();
        }
        if (Blackboard* const bb = Find(path, answer)) ClientAPI2Blackboard::Serialize(bb, *table, message);
    });
}

// Clears the board first, so values that the new answer lacks don't survive from an older one.
// Into alone would leave them. It empties the whole board at the path, which for "/" is the main
// one.
Step Anew(std::string path) {
    return Step([=, copy = Into(path).run](const Answer& answer) {
        BlackboardUtils::ClearBlackboard(Find(path, answer));
        copy(answer);
    });
}

namespace {

// A step that needs a field throws if the message has none, unlike Into, so a wrong pairing of
// step and response doesn't pass unnoticed.
template <class T>
const T& Get(const Answer& answer, std::string_view field) {
    if (const T* const found = FindField<T>(answer.message, field)) return *found;
    throw std::logic_error(fmt::format("{} has no {}", answer.message.GetTable()->name, field));
}

}

// Fits only responses with `userSyncInfo` and `serverTime`. It is apart from ApplyUser so that a
// task can choose whether and when the data is applied.
void SyncUser(const Answer& answer) {
    BlackboardQueryUtils::UpdateUserSyncInfo(Get<Nested<UserSyncInfo>>(answer, "userSyncInfo"),
                                             Get<int64_t>(answer, "serverTime"));
}

void ApplyUser() { BlackboardQueryUtils::ApplyUserSyncInfo(true); }

// Needs `earnCredit` and `serverTime` in the response.
void EarnCoins(const Answer& answer) {
    BlackboardQueryUtils::EarnCoins(Get<int64_t>(answer, "earnCredit"), Get<int64_t>(answer, "serverTime"));
}

}
