#include "local/features/Wallet.h"
#include "wire/messages/Account.h"

// Nobody is here to check an application: each that says what the form asks for brings the tier that matches the
// status, at the next login.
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
    const Json::List& tiers = call.catalogue["account"]["statusMatchTiers"].Items();
    const auto status = static_cast<size_t>(request.vipProgramStatus);
    call.player.Number("statusMatch/tier") = Whole(tiers.at(status < tiers.size() ? status : 0));
}

void TellStatusMatch(Call& call, LoginResponse& login) {
    const Json& tiers = call.catalogue.GetAnswer("LoginResponse")["values"]["tier"];
    const int64_t given = std::max<int64_t>(call.player.Number("statusMatch/tier"), 1);
    const int64_t most = Whole(tiers["MAX_TIER"]) / 2;
    int64_t& granted = call.player.Number("statusMatch/granted");
    login.statusMatchResult =
        static_cast<StatusMatchResult>(std::exchange(call.player.Number("statusMatch/result"), 0));
    if (login.statusMatchResult == StatusMatchResult::PASS) {
        granted = true;
        const int64_t points = Whole(tiers["RP_TABLE"].Items().at(given));
        if (call.player.me.accRp < points) EarnPoints(call, points - call.player.me.accRp);
    }
    login.showStatusMatchMenu = !granted && call.player.me.tier < most;
}

const Feature STATUS_MATCH{{"/v0/status_match/request", ApplyForStatusMatch}, {TellStatusMatch}};

}

}
