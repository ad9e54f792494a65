#pragma once

#include <functional>
#include <optional>

#include "app/errors/GlobalErrorHandler.h"
#include "engine/describe/Class.h"
#include "graph/Blackboard.h"
#include "net/Endpoint.h"

// The tasks of graphs that ask the server for something, a row each:
//
//     const ServerTask SESSION_TASKS[] = {
//         {"GDPRConsent", "Request GDPR Consent", KorvaneClientAPI::Consent, {{"version",
//         "/values/misc/POLICY_VERSION"}},
//          {Into("/")}, TellAndFail},
//     };
//     const ServerTasks<SESSION_TASKS> SESSION_CLASSES;
//
// That is: its name in content, the line by which a graph shows it, what it calls, the fields of the request, and what
// is done with the answer, in order. Then it ends with success. An error is told to the player: a refusal ends the task
// with failure, and after any other the graph stays where it is, and the popup goes on from there. What differs stands
// in one more column.
//
// A task that departs from this is a function: see Serve.h.
namespace Korvane::Tasks::Actions::ClientAPI {

// A field of the request. Its value comes from the task's parameter of that name, or from another one, or from the
// state: a path that begins with '/' or '.', or a function. Without a value there, the task fails and asks for nothing.
struct Input {
    Input(const char* field) : Input(field, field) {}
    Input(const char* field, const char* source) : field(field), source(source) {}
    Input(const char* field, Value (*get)()) : field(field), get(get) {}

    bool IsParameter() const { return !get && source[0] != '/' && source[0] != '.'; }

    std::string_view field;
    std::string_view source;
    Value (*get)() = nullptr;
};

// What has come back. The task and its blackboard may be gone by then, with the scene that they were in; what the
// player has got counts all the same.
struct Answer {
    ClientModels::AnyMessage message;
    Ref<Blackboard> agent;
};

// One thing that is done with an answer: a function or a lambda. It takes nothing, or the Answer, or the message as its
// own class, which it may change before a later step copies it; behind that the task's blackboard, null once it is
// gone.
struct Step {
    Step(const char* output, const char* field) : output(output), field(field) {}
    Step(std::function<void(const Answer&)> run) : run(std::move(run)) {}
    template <class... A>
    Step(void (*step)(A...)) : Step(step, static_cast<void (*)(A...)>(nullptr)) {}
    template <class Lambda>
    requires requires { &Lambda::operator(); }
    Step(Lambda step) : Step(std::move(step), GetShape(&Lambda::operator())) {}

    std::function<void(const Answer&)> run;
    const ClientModels::MessageTable* response = nullptr;  // the class that the function takes
    std::string_view output;  // or: a parameter of the task takes this field, or says that all went well
    std::string_view field;
    bool checksAgent = false;  // or: nothing more is done when the task's blackboard is gone

private:
    template <class Lambda, class... A>
    static auto GetShape(void (Lambda::*)(A...) const) -> void (*)(A...) {
        return nullptr;
    }

    Step(auto step, void (*)()) : run([step](const Answer&) { step(); }) {}
    Step(auto step, void (*)(const Answer&)) : run(std::move(step)) {}
    template <class Response, class... Agent>
    requires requires { Response::TABLE; }
    Step(auto step, void (*)(Response&, Agent...))
        : run([step](const Answer& answer) {
              step(*answer.message.As<std::remove_const_t<Response>>(), Agent(answer.agent)...);
          }),
          response(&Response::TABLE) {}
};
inline const Step CheckAgent = [] {
    Step step("", "");
    step.checksAgent = true;
    return step;
}();

// Copies the answer, or one field of it, to where the path leads: "" is the task's own blackboard, "/" the main one,
// "./" that of the open game, and others are children of these, which are made when they are missing.
Step Into(std::string path, std::string field = "");
// The same, after everything that stood there is gone.
Step Anew(std::string path);
// Writes a parameter of the task: whether it has succeeded, or a field of the answer.
inline Step Success(const char* parameter) { return {parameter, ""}; }
inline Step Output(const char* parameter, const char* field) { return {parameter, field}; }

// Parks what the answer says of the player; see state/UserSync.h.
void SyncUser(const Answer& answer);
void ApplyUser();
// Gives the player the answer's `earnCredit`.
void EarnCoins(const Answer& answer);

// How a task ends when it doesn't simply wait for a success.
struct Otherwise {
    // Errors that are part of the game.
    struct Known {
        struct Codes : std::vector<ClientModels::Error> {
            Codes(ClientModels::Error code) : vector{code} {}
            Codes(std::initializer_list<ClientModels::Error> codes) : vector(codes) {}
        };

        Known(Codes errors, const char* text = "", std::optional<bool> success = true,
              std::function<void()> then = nullptr);
        Known(Codes errors, std::function<void()> then) : Known(std::move(errors), "", true, std::move(then)) {}

        Codes errors;
        const char* text;             // for the player, by its key
        std::optional<bool> success;  // how the task ends then, if it does
        std::function<void()> then;
    };

    // The same with more of them, which go before its own.
    Otherwise With(std::vector<Known> more) const;
    // Does what all this says. Returns how the task ends, if it does.
    std::optional<bool> Handle(const KorvaneHTTPError& error) const;

    std::vector<Known> known;
    std::vector<GlobalErrorHandler::Refusal> refusals;  // more of them, which the views share
    bool tells = true;                                  // the player, of any other error
    std::optional<bool> success;                        // how the task ends after that; without it, by refusals alone
    bool waits = true;  // for the answer; if not, it ends with success once it has asked
    std::function<void(const KorvaneHTTPError&)> first;  // is called with every error before all this
};
void LogCode(const KorvaneHTTPError& error);
// For who can't do without the answer: the game begins anew.
inline const Otherwise BeginAnew{.tells = false, .first = GlobalErrorHandler::EndSession};
inline const Otherwise Succeed{.tells = false, .success = true};
inline const Otherwise Fail{.tells = false, .success = false};
inline const Otherwise TellAndSucceed{.success = true};
inline const Otherwise TellAndFail{.success = false};
inline const Otherwise DontWait{.tells = false, .waits = false};

struct ServerTask {
    template <class Request, class Response>
    ServerTask(const char* name, const char* caption, const Endpoint<Request, Response>& endpoint,
               std::vector<Input> inputs, std::vector<Step> steps, Otherwise otherwise = {})
        : ServerTask(name, caption, endpoint, Request::TABLE, Response::TABLE, std::move(inputs), std::move(steps),
                     std::move(otherwise)) {}
    ServerTask(const char* name, const char* caption, const ServerPath& endpoint,
               const ClientModels::MessageTable& request, const ClientModels::MessageTable& response,
               std::vector<Input> inputs, std::vector<Step> steps, Otherwise otherwise);

    const Class& MakeClass() const;

    const char* name;
    const char* caption;  // "{0}" stands for the first parameter
    const ServerPath& endpoint;
    const ClientModels::MessageTable& request;
    const ClientModels::MessageTable& response;
    std::vector<Input> inputs;
    std::vector<Step> steps;
    Otherwise otherwise;
};

// Puts the tasks of a table among those that content can name.
template <const auto& TABLE>
class ServerTasks {
public:
    ServerTasks() : ServerTasks(std::make_index_sequence<std::extent_v<std::remove_reference_t<decltype(TABLE)>>>()) {}

private:
    template <size_t... ROWS>
    explicit ServerTasks(std::index_sequence<ROWS...>) : registrations{Class::Registration(&GetClass<ROWS>)...} {}

    template <size_t ROW>
    static const Class& GetClass() {
        static const Class& made = TABLE[ROW].MakeClass();
        return made;
    }

    Class::Registration registrations[std::extent_v<std::remove_reference_t<decltype(TABLE)>>];
};

}
