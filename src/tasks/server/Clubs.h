#pragma once

#include "app/requests/ClubRequests.h"
#include "tasks/server/Serve.h"

// How the tasks of clubs take the server's refusals.
namespace Korvane::Tasks::Actions::ClientAPI {

using namespace ClubRequests;

inline const Otherwise::Known CLUB_IS_BUSY{Error::SOMEONE_UPDATING_CLUB_ERROR, SOMETHING_WRONG};

// Without an end the task stays where it is, until its screen has closed.
inline Otherwise AsMember(const char* buttonKey = "BUTTON_OKAY", std::optional<bool> success = std::nullopt) {
    return {.known = {CLUB_IS_BUSY, {Error::NOT_IN_CLUB_ERROR, "", success, [=] { LoseClub(buttonKey); }}}};
}
// The same for the pages of a club that may be gone altogether.
Otherwise AsVisitorOf(int64_t clubId);

}
