#pragma once

#include "app/errors/GlobalErrorHandler.h"
#include "net/Endpoint.h"

namespace Korvane {

// What has become of a call: the server's response, or else an error.
template <class Response>
struct ServerAnswer {
    explicit operator bool() const { return bool(message); }
    const Response& operator*() const { return *message.As<Response>(); }
    const Response* operator->() const { return message.As<Response>(); }

    ClientModels::AnyMessage message;
    KorvaneHTTPError error;
};

// What follows an error that the caller doesn't list, unless it ends the session.
enum class Unlisted {
    BeginAnew,  // a refusal is told; after all else nobody knows how the game stands, and it begins anew
    Tell,       // the same, but all else only went wrong, and the game goes on
    GoOn        // the caller tells it himself, or nobody waits for the answer
};

template <class Response>
struct Asking {
    std::vector<GlobalErrorHandler::Refusal> refusals;  // the errors that are part of the game
    Unlisted unlisted = Unlisted::BeginAnew;
    bool showsLoading = true;
    // What the response changes of the state: done when it comes, even if nobody waits for it any more.
    Callback<void(const Response&)> apply;
};

namespace Detail {
Task<ServerAnswer<ClientModels::AnyMessage>> Ask(ServerPath path, ClientModels::AnyMessage request,
                                                 const ClientModels::MessageTable* response,
                                                 Asking<ClientModels::AnyMessage> how);
}

// Calls the server under the loading popup, once it is awaited:
//
//     const auto answer = co_await Ask(KorvaneClientAPI::FriendAdd, {.targetUserId = id},
//                                      {.refusals = {{Error::FRIEND_LIMIT_ERROR, "ERROR_FRIEND_LIMIT"}}});
//     if (answer) Show(answer->friendInfo);
//
// By the time an error comes back, the player has been told of it, unless it is listed without a text. That, and the
// end of the loading popup, don't depend on the routine that has asked.
template <class Request, class Response>
Task<ServerAnswer<Response>> Ask(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request = {},
                                 Asking<std::type_identity_t<Response>> how = {}) {
    using ClientModels::AnyMessage;
    const auto apply = [apply = how.apply](const AnyMessage& message) { apply(*message.As<Response>()); };
    auto [message, error] = co_await Detail::Ask(endpoint, std::move(request), &Response::TABLE,
                                                 {how.refusals, how.unlisted, how.showsLoading, apply});
    co_return ServerAnswer<Response>{std::move(message), std::move(error)};
}

}
