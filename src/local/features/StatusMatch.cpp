#include "local/features/Wallet.h"
#include "wire/messages/Account.h"

// Nobody is here to check an application: each that names a player is granted the same points, at the next login.
namespace Korvane::Local {

namespace {

void ApplyForStatusMatch(Call& call, const StatusMatchRequestRequest& request, SimpleResponse&) {
    if (call.player.Number("statusMatch/granted")) return;
    const auto result = request.vipProgramUserId.empty() ? StatusMatchResult::FAIL_ID : StatusMatchResult::PASS;
    call.player.Number("statusMatch/result") = static_cast<int64_t>(result);
}

void TellStatusMatch(Call& call, LoginResponse& login) {
    int64_t& granted = call.player.Number("statusMatch/granted");
    login.statusMatchResult =
        static_cast<StatusMatchResult>(std::exchange(call.player.Number("statusMatch/result"), 0));
    if (login.statusMatchResult == StatusMatchResult::PASS) {
        granted = true;
        EarnPoints(call, Whole(call.catalogue["status_match"]["points"]));
    }
    login.showStatusMatchMenu = !granted;
}

const Feature STATUS_MATCH{{"/v0/status_match/request", ApplyForStatusMatch}, {TellStatusMatch}};

}

}
