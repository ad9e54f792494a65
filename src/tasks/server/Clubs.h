#pragma once

#include "tasks/server/Serve.h"

// How the tasks of clubs take the server's refusals.
namespace Korvane::Tasks::Actions::ClientAPI {

inline constexpr const char* SOMETHING_WRONG = "ERROR_SOMETHING_WRONG";
inline const Otherwise::Known CLUB_IS_BUSY{Error::SOMEONE_UPDATING_CLUB_ERROR, SOMETHING_WRONG};

// The player has been put out of his club meanwhile. He is told, and so are the screens, which close.
void LoseClub(const char* buttonKey);
// Without an end the task stays where it is, until its screen has closed.
inline Otherwise AsMember(const char* buttonKey = "BUTTON_OKAY", std::optional<bool> success = std::nullopt) {
    return {.known = {CLUB_IS_BUSY, {Error::NOT_IN_CLUB_ERROR, "", success, [=] { LoseClub(buttonKey); }}}};
}
// The same for the pages of a club that may be gone altogether.
Otherwise AsVisitorOf(int64_t clubId);

}
