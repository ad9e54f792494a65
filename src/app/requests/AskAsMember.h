#pragma once

#include "app/popup/Ask.h"
#include "core/events/MessageDispatcher.h"
#include "state/PlayerRecord.h"
#include "wire/enums/Session.h"

namespace Korvane {

// Asks for something of the player's club, out of which he may have been put meanwhile: he is told, and his club's
// screens close.
template <class Request, class Response>
Task<ServerAnswer<Response>> AskAsMember(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                         Asking<std::type_identity_t<Response>> how = {}) {
    using namespace BlackboardQueryUtils;
    using ClientModels::Error;
    how.refusals.push_back({Error::NOT_IN_CLUB_ERROR, GetMyClubId() > 0 ? "POPUP_CLUB_REMOVED_ALERT" : ""});
    how.refusals.push_back({Error::SOMEONE_UPDATING_CLUB_ERROR, "ERROR_SOMETHING_WRONG"});
    const auto answer = co_await Ask(endpoint, request, how);
    if (answer.error.errorCode == Error::NOT_IN_CLUB_ERROR) {
        SetMyClubId(0);
        MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnRemovedClub"});
    }
    co_return answer;
}

}
