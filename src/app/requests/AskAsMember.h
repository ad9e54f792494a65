#pragma once

#include "app/popup/Ask.h"
#include "core/events/MessageDispatcher.h"
#include "state/PlayerRecord.h"

namespace Korvane {

// Asks without a loading popup for something of the player's club, out of which he may have been put meanwhile.
template <class Request, class Response>
Task<ServerAnswer<Response>> AskAsMember(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                         Callback<void(const std::type_identity_t<Response>&)> apply = {}) {
    using namespace BlackboardQueryUtils;
    using ClientModels::Error;
    const auto answer =
        co_await Ask(endpoint, request,
                     {.refusals = {{Error::NOT_IN_CLUB_ERROR, GetMyClubId() > 0 ? "POPUP_CLUB_REMOVED_ALERT" : ""},
                                   {Error::SOMEONE_UPDATING_CLUB_ERROR, "ERROR_SOMETHING_WRONG"}},
                      .showsLoading = false,
                      .apply = apply});
    if (answer.error.errorCode == Error::NOT_IN_CLUB_ERROR) {
        SetMyClubId(0);
        MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnRemovedClub"});
    }
    co_return answer;
}

}
