#pragma once

#include "net/CallRequestContainer.h"

namespace Korvane {

// What one path of the servers takes and answers. Calling it sends a request; those who wait for the answer are told
// later, one of them at most, and either may be missing:
//
//     KorvaneClientAPI::FriendAdd({.targetUserId = id}, Bind(this, &FriendList::OnAdded),
//     GlobalErrorHandler::GlobalError);
//
// A caller sets what is its own. What every request says of itself, of the time and of the device is filled in.
class ServerPath {
public:
    // How it gets there. Polls and all that is only sent once leave a failure to their caller.
    enum class Way { Reliable, Once, LongPoll, ChatServer, ChatAction, ChatPoll };

    // For a request and an answer of which only the tables are known.
    uint32_t Send(ClientModels::AnyMessage request, const ClientModels::MessageTable& response,
                  Callback<void(const ClientModels::AnyMessage&)> responseCallback,
                  HTTPErrorCallback errorCallback) const;

    // Hears the errors of calls whose error callback has lost its receiver meanwhile. The app sets it.
    inline static HTTPErrorCallback onOrphanedError;

protected:
    explicit constexpr ServerPath(const char* path, Way way) : path(path), way(way) {}

    const char* path;
    Way way;
};

template <class Request, class Response>
class Endpoint : public ServerPath {
public:
    explicit constexpr Endpoint(const char* path, Way way = Way::Reliable) : ServerPath(path, way) {}

    // The same path for a call that isn't worth to be sent again.
    constexpr Endpoint Once() const { return Endpoint(path, Way::Once); }

    // Returns the number of the request, which the answer repeats in its common part; 0 for one that has none.
    uint32_t operator()(Request request, Callback<void(const Response&)> responseCallback = nullptr,
                        HTTPErrorCallback errorCallback = nullptr) const {
        return Send(
            std::move(request), Response::TABLE,
            [responseCallback](const ClientModels::AnyMessage& answer) {
                responseCallback(*static_cast<const Response*>(answer.Get()));
            },
            std::move(errorCallback));
    }
};

}
