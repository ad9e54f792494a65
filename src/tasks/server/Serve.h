#pragma once

#include "app/errors/GlobalErrorHandler.h"
#include "app/requests/Ending.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "tasks/MetaTask.h"
#include "tasks/server/ServerTask.h"

// A server task that makes its request itself, or whose steps need its parameters, is a function that ends in what a
// row would say:
//
//     ACTION(UserLike, "Like {0}", Text userId, Out<int> like) {
//         return Serve(self, KorvaneClientAPI::UserLike, {.targetUserId = userId}, {[=] { like = like.Get() + 1; }},
//         Fail);
//     };
namespace Korvane::Tasks::Actions::ClientAPI {

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions.ClientAPI";

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using namespace ClientModels;
using ClientAPI2Blackboard::Serialize;
using GlobalErrorHandler::OpenAlertPopup;
using MetaTasks::Board;
using MetaTasks::SetMain;
using MetaTasks::Text;
using StringTableUtils::GetGlobalText;

// For a way out before the request.
Task<bool> EndNow(bool success);
// The same with failure, and an error such as "No ItemId found." before the name of the agent.
Task<bool> EndWithout(const TaskCall& task, std::string_view what);

Task<bool> Serve(const TaskCall& task, const ServerPath& endpoint, AnyMessage request, const MessageTable& response,
                 std::vector<Step> steps, Otherwise otherwise);
template <class Request, class Response>
Task<bool> Serve(const TaskCall& task, const Endpoint<Request, Response>& endpoint,
                 std::type_identity_t<Request> request, std::vector<Step> steps = {}, Otherwise otherwise = {}) {
    return Serve(task, endpoint, AnyMessage(std::move(request)), Response::TABLE, std::move(steps),
                 std::move(otherwise));
}

// Writes a parameter later: as a step, or after an error.
template <class T>
auto Assign(Out<T> parameter, std::type_identity_t<T> value) {
    return [=] { parameter = value; };
}
// Leaves the code of any error in a parameter.
inline auto AssignCode(Out<Error> parameter) {
    return [=](const KorvaneHTTPError& error) { parameter = error.errorCode; };
}

}
