#include "state/metagames/Competitions.h"

#include "state/Lists.h"
#include "state/metagames/MetaGameInfo.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using BlackboardUtils::SetOrCreateValue;
using ClientModels::EventInfoType;

static void AddEnergy(Blackboard* info, int64_t amount) {
    SetOrCreateValue(info, "energy", ReadValue<int64_t>(info, "energy") + amount);
}

Blackboard* DidaRuvevozUtils::DidaRuvevozInfo() { return GetMetaGameEnterInfo(EventInfoType::BOSS_RAIDERS); }

void DidaRuvevozUtils::AddEnergys(int64_t addEnergy) { AddEnergy(DidaRuvevozInfo(), addEnergy); }

void DidaRuvevozUtils::RecheckEarnItemCount() {
    Blackboard* const info = DidaRuvevozInfo();
    if (ReadValue<int64_t>(info, "energy") != ReadValue<int64_t>(info, "prevCurrentEnergy"))
        SetOrCreateValue(info, "energyEarning", int64_t{1});
}

Blackboard* ClubArenaUtils::ClubArenaInfo() { return GetMetaGameEnterInfo(EventInfoType::CLUB_ARENA); }

void ClubArenaUtils::AddEnergys(int64_t addEnergy) { AddEnergy(ClubArenaInfo(), addEnergy); }

}
