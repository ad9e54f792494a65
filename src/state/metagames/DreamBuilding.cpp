/*
 * Keeps the dream building state under "buildDreamInfo" on the main blackboard, and works out from
 * its timestamps what is still open. Answers come in through the update functions, which write
 * them there and, where asked, announce the change with a global meta event. The typed message and
 * the blackboard overload differ in more than their source: only the first asks Recency whether
 * the news may be taken.
 */
#include "state/metagames/DreamBuilding.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "events/EventSender.h"
#include "state/Lists.h"
#include "state/Recency.h"
#include "state/Screens.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/TimeUtils.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardUtils;
using BlackboardQueryUtils::ReadValue;

Blackboard* DorodOvuzuz::Utils::DorodOvuzuzInfo() {
    return GetOrCreateBlackboard(MainBlackboard::Get(), "buildDreamInfo");
}

// Without an active lounge the season ends earlier by the offset: an end of 1000 with an offset of
// 200 gives 800. IsBenefitEnded uses the plain 1000 for everyone.
int64_t DorodOvuzuz::Utils::SeasonEndTimestamp() {
    Blackboard* const info = DorodOvuzuzInfo();
    const bool isActive = VipLounge::Utils::Mode() == ClientModels::VipLoungeMode::ACTIVE;
    return ReadValue<int64_t>(info, "seasonEndTimestamp") -
           (isActive ? 0 : ReadValue<int64_t>(info, "endTimestampOffset"));
}

bool DorodOvuzuz::Utils::IsSeasonEnded() { return SeasonEndTimestamp() < TimeUtils::GetTimeStamp(); }
bool DorodOvuzuz::Utils::IsBenefitEnded() {
    return ReadValue<int64_t>(DorodOvuzuzInfo(), "seasonEndTimestamp") < TimeUtils::GetTimeStamp();
}

// With a total of 12 and 3 just earned, a machine tells 9. A negative count is taken as 0, or the
// told number would exceed the total.
int DorodOvuzuz::Utils::GetToldDepotCount() {
    return TotalDepotCount() - (BlackboardQueryUtils::IsIngame() ? std::max(EarnedDepotCount(), 0) : 0);
}

namespace BlackboardQueryUtils {

using namespace DorodOvuzuz::Utils;
using ClientModels::BuildDreamInfo;
using ClientModels::Nested;

static void SendUpdate() { EventSender::SendGlobalMetaEvent({"OnUpdateDorodOvuzuzInfo"}); }

void SetDorodOvuzuzActive(bool state) {
    SetOrCreateValue(DorodOvuzuzInfo(), "active", state);
    SendUpdate();
}

bool IsDorodOvuzuzValidGracePeriod() {
    return IsDorodOvuzuzIsGracePeriod() && TimeUtils::GetTimeStamp() < VipLoungeBenefitEndTimestamp();
}

// The later of the two ends decides, so the event outlasts the season while benefits run.
bool IsDorodOvuzuzEventActive() {
    return TimeUtils::GetTimeStamp() < std::max(VipLoungeBenefitEndTimestamp(), SeasonEndTimestamp());
}

void UpdateDorodOvuzuzInfo(const Nested<BuildDreamInfo>& dorodOvuzuzInfo, bool sendEvent) {
    if (!dorodOvuzuzInfo || !Recency::IsNews(DorodOvuzuzInfo())) return;
    ClientAPI2Blackboard::Serialize(DorodOvuzuzInfo(), dorodOvuzuzInfo);
    if (sendEvent) SendUpdate();
}

void UpdateDorodOvuzuzInfo(Blackboard* updateInfoBB, bool sendEvent) {
    if (!updateInfoBB) return;
    ClientAPI2Blackboard::CopyFields(BuildDreamInfo::TABLE, updateInfoBB, DorodOvuzuzInfo());
    if (sendEvent) SendUpdate();
}

void UpdateRequestVizadDreamInfo(const Nested<ClientModels::BuildDreamInfoResponse>& response) {
    if (!response) return;
    Blackboard* const lounge = VipLounge::Utils::VipLoungeInfo();
    // The lounge and the dream info are each checked for news on their own, so one can be taken
    // without the other.
    if (Recency::IsNews(lounge)) ClientAPI2Blackboard::Serialize(lounge, response->vipLoungeInfo);
    UpdateDorodOvuzuzInfo(response->buildDreamInfo, false);
}

void UpdateDorodOvuzuzTotalDepotCount(const Nested<BuildDreamInfo>& dorodOvuzuzInfo, int64_t serverTimestamp) {
    Blackboard* const info = DorodOvuzuzInfo();
    // Has to be read before the update below overwrites the old total: going from 10 to 13 gives
    // 3. Without info it is 0, which also clears what the spin before had earned.
    const int earned = dorodOvuzuzInfo ? dorodOvuzuzInfo->totalDepotCount - ReadValue<int>(info, "totalDepotCount") : 0;
    if (earned > 0) UpdateOtherGamesLastServerTimestamp(serverTimestamp);
    EarnedDepotCount.Set(earned);
    UpdateDorodOvuzuzInfo(dorodOvuzuzInfo, false);
}

}

}
