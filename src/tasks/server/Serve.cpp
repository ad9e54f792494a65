/*
 * Carries out a request for tasks written as functions. Serve checks the steps, sends the request
 * and ties both callbacks to one Ending: the answer runs the steps and then ends the task, an
 * error ends it as Otherwise decides. EndNow and EndWithout are the ways out before a request.
 */
#include "tasks/server/Serve.h"

#include "engine/base/Log.h"
#include "engine/object/Guard.h"
#include "graph/tasks/ActionTask.h"

namespace Korvane::Tasks::Actions::ClientAPI {

Task<bool> EndNow(bool success) { co_return success; }

Task<bool> EndWithout(const TaskCall& task, std::string_view what) {
    Log::Error("No {} found.{}", what, task.sceneObject ? task.sceneObject->name : "");
    return EndNow(false);
}

Task<bool> Serve(const TaskCall& task, const ServerPath& endpoint, AnyMessage request, const MessageTable& response,
                 std::vector<Step> steps, Otherwise otherwise) {
    // Checked before sending, so a mistake shows at the first call. A step that only names an
    // output has no `run` and works in rows alone.
    for (const Step& step : steps)
        if (!step.run || (step.response && step.response != &response))
            throw std::logic_error(fmt::format("a step can't take a {}", response.name));
    const Ending end;
    const auto finish = [=, agent = task.board, running = Ref(task.task)](const AnyMessage& message) {
        try {
            for (const Step& step : steps) step.run({message, agent});
            end();
        } catch (...) {
            // With the task gone there is nothing left to fail, so the exception goes on to the
            // caller.
            if (!running) throw;
            LogFailure(*running);
            end(false);
        }
    };
    endpoint.Send(std::move(request), response, finish, [=](const KorvaneHTTPError& error) {
        // Without a value the Ending isn't called here.
        if (const std::optional<bool> success = otherwise.Handle(error)) end(*success);
    });
    // If it doesn't wait, success is reported at once, but the steps still run when the answer
    // comes.
    return otherwise.waits ? end.Wait() : EndNow(true);
}

}
