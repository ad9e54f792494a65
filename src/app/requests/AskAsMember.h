#pragma once

#include "app/popup/Ask.h"
#include "core/events/MessageDispatcher.h"
#include "state/PlayerRecord.h"
#include "wire/enums/Session.h"

namespace Korvane {

// Asks about a club that may be gone by now, or for something of the player's own, out of which he may have been put
// meanwhile: he is told, and the club's screens close.
template <class Request, class Response>
Task<ServerAnswer<Response>> AskAboutClub(int64_t clubId, Endpoint<Request, Response> endpoint,
                                          std::type_identity_t<Request> request,
                                          Asking<std::type_identity_t<Response>> how = {}) {
    using namespace BlackboardQueryUtils;
    using ClientModels::Error;
    how.refusals.push_back({Error::NOT_IN_CLUB_ERROR, GetMyClubId() > 0 ? "POPUP_CLUB_REMOVED_ALERT" : ""});
    const auto answer = co_await Ask(endpoint, request, how);
    const Error error = answer.error.errorCode;
    if (error == Error::NOT_IN_CLUB_ERROR || error == Error::CLUB_NOT_EXIST_ERROR) {
        if (error == Error::NOT_IN_CLUB_ERROR || clubId == GetMyClubId()) SetMyClubId(0);
        MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnRemovedClub"});
    }
    co_return answer;
}

template <class Request, class Response>
Task<ServerAnswer<Response>> AskAsMember(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                         Asking<std::type_identity_t<Response>> how = {}) {
    return AskAboutClub(BlackboardQueryUtils::GetMyClubId(), endpoint, std::move(request), std::move(how));
}

}
