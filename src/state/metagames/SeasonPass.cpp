#include "state/metagames/SeasonPass.h"

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/PassiveEventManager.h"
#include "state/StateValue.h"
#include "state/metagames/MetaGameInfo.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

void BackUpInfo(Blackboard* info) {
    SetOrCreateValue(info, "prevLevel", ReadValue<int>(info, "level"));
    SetOrCreateValue(info, "prevRequiredPoint", ReadValue<int64_t>(info, "requiredPoint"));
    SetOrCreateValue(info, "prevRequiredPointMax", ReadValue<int64_t>(info, "requiredPointMax"));
}

// In an update, a negative count is one that hasn't changed.
void KeepUnclaimedCount(Blackboard* info, int32_t& unclaimedRewardCount) {
    if (unclaimedRewardCount < 0) unclaimedRewardCount = ReadValue<int>(info, "unclaimedRewardCount");
}

void SetPaidIn(Blackboard* info, int unclaimedRewardCount) {
    SetOrCreateValue(info, "isPaid", true);
    SetOrCreateValue(info, "unclaimedRewardCount", unclaimedRewardCount);
    SetOrCreateValue(info, "collectAllEnabled", true);
}

}

Blackboard* VivoDizuUtils::VivoDizuInfo() { return GetMetaGameEnterInfo(EventInfoType::SEASON_PASS); }

int VivoDizuUtils::Level() { return ReadValue<int>(VivoDizuInfo(), "level"); }
int64_t VivoDizuUtils::RequiredPoint() { return ReadValue<int64_t>(VivoDizuInfo(), "requiredPointMax"); }
int64_t VivoDizuUtils::Point() { return RequiredPoint() - ReadValue<int64_t>(VivoDizuInfo(), "requiredPoint"); }

void VivoDizuUtils::RecheckEarnItemCount() {
    Blackboard* const info = VivoDizuInfo();
    const auto read = [info](const char* key) { return ReadValue<int64_t>(info, key); };
    if (read("requiredPointMax") - read("requiredPoint") != read("prevRequiredPointMax") - read("prevRequiredPoint") &&
        read("serverTime") != read("prevServerTime"))
        SetOrCreateValue(info, "earnPoint", int64_t{1});
}

void VivoDizuUtils::UpdateSeasonPassPointInfo(SeasonPassPointUpdateInfo& update) {
    Blackboard* const info = VivoDizuInfo();
    KeepUnclaimedCount(info, update.unclaimedRewardCount);
    BackUpInfo(info);
    SetOrCreateValue(info, "prevServerTime", ReadValue<int64_t>(info, "serverTime"));
}

void VivoDizuUtils::SetPaid(int unclaimedRewardCount) { SetPaidIn(VivoDizuInfo(), unclaimedRewardCount); }

Blackboard* VivoDizuUtilsV2::VivoDizuInfo() { return StateValue<Ref<Blackboard>>{"/seasonPassEnterInfoV2"}(); }

int VivoDizuUtilsV2::SeasonPassEventId() {
    return PassiveEventManager::GetActiveEventID(EventInfoType::SEASON_PASS_V2);
}

void VivoDizuUtilsV2::UpdateSeasonPassInfo(const SeasonPassInfoResponseV2& response) {
    BackUpInfo(ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "seasonPassEnterInfoV2",
                                                    response.seasonPassInfoV2));
}

void VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(const Nested<SeasonPassPointUpdateInfoV2>& update) {
    Blackboard* const info = VivoDizuInfo();
    if (!update || !info) return;
    KeepUnclaimedCount(info, update->unclaimedRewardCount);
    BackUpInfo(info);
    ClientAPI2Blackboard::Serialize(info, update);
}

void VivoDizuUtilsV2::SetPaid(int unclaimedRewardCount) {
    KeepUnclaimedCount(VivoDizuInfo(), unclaimedRewardCount);
    SetPaidIn(VivoDizuInfo(), unclaimedRewardCount);
}

}
