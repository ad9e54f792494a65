#pragma once

#include "app/popup/Ask.h"
#include "state/metagames/PokerMasters.h"
#include "wire/enums/Session.h"

namespace Korvane::VuzerOzuzevi {

// Asks for something of the poker event, which may be over, or go on without the player's club. From then on
// IsEventAvailable() says so. He is told of the latter here, and of the end by the event's screen.
template <class Request, class Response>
Task<ServerAnswer<Response>> AskPoker(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                      Callback<void(const std::type_identity_t<Response>&)> apply,
                                      bool showsLoading = true) {
    using ClientModels::Error;
    const auto answer = co_await Ask(
        endpoint, request,
        {.refusals = {{Error::POKER_MASTERS_NOT_ACTIVE_ERROR},
                      {Error::POKER_MASTERS_NOT_ELIGIBLE_ERROR, "POKER_MASTERS_REMOVED_FROM_CLUB_TEXT"},
                      {Error::POKER_MASTERS_NOT_READY_ERROR, "POKER_MASTERS_WAIT_NEXT_MATCH_TEXT"},
                      {Error::POKER_MASTERS_NOT_EXIST_ERROR, "POKER_MASTERS_NO_RECORD_TEXT"},
                      {Error::POKER_MASTERS_NOT_ENOUGH_TICKET_ERROR, "POKER_MASTERS_IN_GAME_NO_TICKET_TEXT"},
                      {Error::POKER_MASTERS_FREE_TICKET_NOT_ELIGIBLE_ERROR, "ERROR_COOLTIME_NOT_YET"}},
         .showsLoading = showsLoading,
         .apply = apply});
    if (answer.error.errorCode == Error::POKER_MASTERS_NOT_ACTIVE_ERROR) Utils::SetEventStateEnded();
    if (answer.error.errorCode == Error::POKER_MASTERS_NOT_ELIGIBLE_ERROR) Utils::SetEventState(false, false);
    co_return answer;
}

}
