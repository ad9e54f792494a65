#include "state/UserSync.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/events/MessageDispatcher.h"
#include "state/Factors.h"
#include "state/PlayerRecord.h"
#include "state/rules/TierUtils.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

void UpdateUserSyncInfo(const ClientModels::Nested<ClientModels::UserSyncInfo>& userSyncInfo, int64_t serverTimestamp) {
    if (!userSyncInfo) return;
    Blackboard* const parked = GetOrCreateBlackboard(MainBlackboard::Get(), "userSyncInfo");
    if (const auto known = FindVariable<int64_t>(parked, "serverTime"); known && *known >= serverTimestamp) return;
    ClientAPI2Blackboard::Serialize(parked, userSyncInfo);
    SetOrCreateValue(parked, "serverTime", serverTimestamp);
    SetOrCreateValue(parked, "isApplied", false);
}

void ApplyUserSyncInfo(bool isApply) {
    const auto held = FindVariable<Ref<Blackboard>>("/userSyncInfo");
    if (!isApply || !held || !*held) return;
    Blackboard* const parked = held->Get();
    const bool wasApplied = FindVariable<bool>(parked, "isApplied").Or(false);
    SetOrCreateValue(parked, "isApplied", true);
    if (wasApplied) return;

    if (const int64_t serverTime = FindVariable<int64_t>(parked, "serverTime").Or(0); serverTime >= 1) {
        Blackboard* const me = GetOrCreateBlackboard(MainBlackboard::Get(), "me");
        const int level = GetMyLevel();
        for (const char* const name :
             {"credit", "requiredExp", "requiredExpMax", "level", "rp", "gem", "accRp", "piggyCredit"})
            CopyVariable(*FindVariable(parked, name), me, name);
        TierUtils::SetTier(TierUtils::GetTier(FindValue<int64_t>(parked, "accRp")));
        if (GetMyLevel() != level) Factors::TellChange();
        UpdateGlobalChatSpeaker(FindValue<int>(parked, "speaker"), serverTime);
    }
    MessageDispatcher::Dispatch("OnCreditEvent", {"UpdateNaviCredit", 0, true});
    MessageDispatcher::Dispatch("OnCreditEvent", {"UpdateNaviGem", 0, true});
}

void UpdateUserPurchase() {
    Blackboard* const me = GetOrCreateBlackboard(MainBlackboard::Get(), "me");
    SetOrCreateValue(me, "purchaseCount", FindValue<int>("/purchaseResponse/purchaseCount"));
    SetOrCreateValue(me, "lifetimeSpend", FindValue<double>("/purchaseResponse/lifetimeSpend"));
}

}
