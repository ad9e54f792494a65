/*
 * Holds the requests whose fields are worked out here and not by the caller. Each function keeps
 * its endpoint as a local constant, builds the request from its arguments or from the blackboard,
 * and passes both callbacks on. From there `ServerPath::Send` adds the common fields and sends it,
 * as for any other endpoint.
 */
#include "net/KorvaneClientAPI.h"

#include "blackboard/BlackboardUtils.h"
#include "wire/messages/Event.h"
#include "wire/messages/Lounge.h"
#include "wire/messages/Session.h"

namespace Korvane::KorvaneClientAPI {

using namespace ClientModels;

// Copies nine texts of the attribution data into a report, each under the same name. The data is
// read completely before the function returns, so the caller needn't keep `attribution` until the
// answer comes.
void Adjust(const Json& attribution, Callback<void(const SimpleResponse&)> responseCallback,
            HTTPErrorCallback errorCallback) {
    // With `Once` a failed report isn't sent again; the failure goes to `errorCallback` if there
    // is one.
    constexpr Endpoint<ReportAdjustRequestV2, SimpleResponse> ADJUST("/v2/report/adjust", ServerPath::Way::Once);
    // Captures by reference, which is enough because it is used only while the request is being
    // built below.
    const auto get = [&](const char* key) { return attribution[key].Text(); };
    // The designated initializers have to follow the order in which the request declares its
    // fields, or this won't compile. A new key needs a field in the message first and then its
    // line at the matching place.
    ADJUST({.adid = get("adid"),
            .trackerToken = get("trackerToken"),
            .trackerName = get("trackerName"),
            .network = get("network"),
            .campaign = get("campaign"),
            .adgroup = get("adgroup"),
            .creative = get("creative"),
            .clickLabel = get("clickLabel"),
            .fbInstallReferrer = get("fbInstallReferrer")},
           std::move(responseCallback), std::move(errorCallback));
}

// Callers choose the jackpot by its enum value, while the request carries it as text. The
// translation happens here, so no caller has to know the server's spelling.
void MetaJackpotInfo(MetaJackpotType type, Callback<void(const MetaJackpotResponseV1&)> responseCallback,
                     HTTPErrorCallback errorCallback) {
    // Sent once only: when it fails, the caller has to ask again if it still needs the figures.
    constexpr Endpoint<MetaJackpotRequest, MetaJackpotResponseV1> META_JACKPOT("/v1/main/meta_jackpot",
                                                                               ServerPath::Way::Once);
    // `Text` is given the address of the value along with its type, since the type's table works
    // on untyped data. The text therefore follows the names in the enum's table, and renaming a
    // value there changes what the server receives.
    META_JACKPOT({.jackpotType = TypeOf<MetaJackpotType>().Text(&type)}, std::move(responseCallback),
                 std::move(errorCallback));
}

// Asks for the ranking around the player. The user id is taken from the blackboard at the time of
// the call, so a change of account afterwards doesn't alter a request already made.
void RequestVizadDreamRivodRankingList(Callback<void(const BuildDreamRivodRankListResponse&)> responseCallback,
                                       HTTPErrorCallback errorCallback) {
    // No `Way` is given, so the default `Reliable` applies and a request that fails on its way is
    // sent again, unlike the two above.
    constexpr Endpoint<BuildDreamRivodRankListRequest, BuildDreamRivodRankListResponse> RANKING(
        "/v0/build_dream/rivod_rank_list");
    // The counts are fixed at 3 on each side, so callers can't ask for a wider range without a new
    // parameter here.
    RANKING({.referenceUserId = BlackboardUtils::FindValue<std::string>("/me/userId"),
             .aboveCount = 3,
             .belowCount = 3,
             .matchTotalCount = true},
            std::move(responseCallback), std::move(errorCallback));
}

}
