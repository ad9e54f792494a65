#include "state/metagames/DreamBuilding.h"

#include "blackboard/MainBlackboard.h"
#include "state/Lists.h"
#include "state/Screens.h"
#include "wire/copiers/ClientAPI2Blackboard.h"
#include "wire/messages/Lounge.h"

namespace Korvane {

using namespace BlackboardUtils;

Blackboard* DorodOvuzuz::Utils::DorodOvuzuzInfo() {
    return GetOrCreateBlackboard(MainBlackboard::Get(), "buildDreamInfo");
}

void BlackboardQueryUtils::UpdateDorodOvuzuzTotalDepotCount(
    const ClientModels::Nested<ClientModels::BuildDreamInfo>& dorodOvuzuzInfo, int64_t serverTimestamp) {
    Blackboard* const info = DorodOvuzuz::Utils::DorodOvuzuzInfo();
    const int earned = dorodOvuzuzInfo ? dorodOvuzuzInfo->totalDepotCount - ReadValue<int>(info, "totalDepotCount") : 0;
    if (earned > 0) UpdateOtherGamesLastServerTimestamp(serverTimestamp);
    DorodOvuzuz::Utils::EarnedDepotCount.Set(earned);
    ClientAPI2Blackboard::Serialize(info, dorodOvuzuzInfo);
}

}
