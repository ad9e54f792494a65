#include "local/features/Wallet.h"
#include "wire/messages/Account.h"

// Nobody is here to check an application: each that says what the form asks for brings the middle tier, at the next
// login.
namespace Korvane::Local {

namespace {

// Of which the form wants a picture, as they have no player IDs that it knows.
bool NeedsPicture(StatusMatchVipProgramApp app) {
    return app == StatusMatchVipProgramApp::OTHER || app == StatusMatchVipProgramApp::SLOTOMANIA;
}

void ApplyForStatusMatch(Call& call, const StatusMatchRequestRequest& request, SimpleResponse&) {
    if (call.player.Number("statusMatch/granted")) return;
    const bool needsPicture = NeedsPicture(request.vipProgramApp);
    const auto result = needsPicture && request.proofImage.empty()          ? StatusMatchResult::FAIL_IMAGE
                        : !needsPicture && request.vipProgramUserId.empty() ? StatusMatchResult::FAIL_ID
                                                                            : StatusMatchResult::PASS;
    call.player.Number("statusMatch/result") = static_cast<int64_t>(result);
}

void TellStatusMatch(Call& call, LoginResponse& login) {
    const Json& tiers = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"];
    const int64_t given = Whole(tiers["MAX_TIER"]) / 2;
    int64_t& granted = call.player.Number("statusMatch/granted");
    login.statusMatchResult =
        static_cast<StatusMatchResult>(std::exchange(call.player.Number("statusMatch/result"), 0));
    if (login.statusMatchResult == StatusMatchResult::PASS) {
        granted = true;
        const int64_t points = Whole(tiers["RP_TABLE"].Items().at(given));
        if (call.player.me.accRp < points) EarnPoints(call, points - call.player.me.accRp);
    }
    login.showStatusMatchMenu = !granted && call.player.me.tier < given;
}

const Feature STATUS_MATCH{{"/v0/status_match/request", ApplyForStatusMatch}, {TellStatusMatch}};

}

}
