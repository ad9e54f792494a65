/*
 * Brings what the server says of the player into "/me" in two steps. An answer is first parked in
 * "/userSyncInfo" with isApplied false, and applying it copies its fields over and sets the mark.
 * HoldTurnResult notes how far the parked balances differ from those in "/me", and an apply within
 * the turn leaves that difference out until ReleaseTurnResult sets it to zero. Hold therefore has
 * to come after the turn's answer is parked and before it is applied, or there is no difference
 * left to note.
 */
#include "state/UserSync.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/events/MessageDispatcher.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/Recency.h"
#include "state/rules/TierUtils.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;

namespace {

// The names of the player's balances, and of what the turn has won of each.
constexpr std::pair<const char*, const char*> BALANCES[] = {{"credit", "turnCredit"}, {"gem", "turnGem"}};

}

void UpdateUserSyncInfo(const ClientModels::Nested<ClientModels::UserSyncInfo>& userSyncInfo, int64_t serverTimestamp) {
    if (!userSyncInfo) return;
    Blackboard* const parked = GetOrCreateBlackboard(MainBlackboard::Get(), "userSyncInfo");
    if (!Recency::IsNews(parked, serverTimestamp)) return;
    ClientAPI2Blackboard::Serialize(parked, userSyncInfo);
    // A new answer must clear the mark, or ApplyUserSyncInfo would take it for one that it has
    // copied already.
    SetOrCreateValue(parked, "isApplied", false);
}

void ApplyUserSyncInfo(bool isApply) {
    const auto held = FindVariable<Ref<Blackboard>>("/userSyncInfo");
    if (!isApply || !held || !*held) return;
    Blackboard* const parked = held->Get();
    if (FindVariable<bool>(parked, "isApplied").Or(false)) return;
    SetOrCreateValue(parked, "isApplied", true);

    if (const int64_t serverTime = FindVariable<int64_t>(parked, "serverTime").Or(0); serverTime >= 1) {
        Blackboard* const me = GetOrCreateBlackboard(MainBlackboard::Get(), "me");
        // Read before the copy, so that the check after it can tell whether the level has changed.
        const int level = GetMyLevel();
        for (const char* const name :
             {"credit", "requiredExp", "requiredExpMax", "level", "rp", "gem", "accRp", "piggyCredit"})
            CopyVariable(*FindVariable(parked, name), me, name);
        // Parked credit of 1500 with a turnCredit of 500 gives 1000 for now. The mark goes back to
        // false so that the next apply doesn't stop at it: once the turn is released, that one
        // brings the full 1500.
        for (const auto& [balance, ofTurn] : BALANCES) {
            const auto won = ContentBlackboard::IsInTurn() ? ReadValue<int64_t>(parked, ofTurn) : 0;
            if (won == 0) continue;
            SetOrCreateValue(me, balance, ReadValue<int64_t>(parked, balance) - won);
            SetOrCreateValue(parked, "isApplied", false);
        }
        TierUtils::SetTier(TierUtils::GetTier(FindValue<int64_t>(parked, "accRp")));
        if (GetMyLevel() != level) Changes::Tell();
        UpdateGlobalChatSpeaker(FindValue<int>(parked, "speaker"), serverTime);
    }
    // These go out even if the parked answer had no serverTime and nothing was copied.
    MessageDispatcher::Dispatch("OnCreditEvent", {"UpdateNaviCredit", 0, true});
    MessageDispatcher::Dispatch("OnCreditEvent", {"UpdateNaviGem", 0, true});
}

void HoldTurnResult() {
    Blackboard* const parked = GetOrCreateBlackboard(MainBlackboard::Get(), "userSyncInfo");
    Blackboard* const me = GetOrCreateBlackboard(MainBlackboard::Get(), "me");
    for (const auto& [balance, ofTurn] : BALANCES)
        SetOrCreateValue(parked, ofTurn, ReadValue<int64_t>(parked, balance) - ReadValue<int64_t>(me, balance));
}

void ReleaseTurnResult() {
    Blackboard* const parked = GetOrCreateBlackboard(MainBlackboard::Get(), "userSyncInfo");
    for (const auto& [_, ofTurn] : BALANCES) SetOrCreateValue(parked, ofTurn, int64_t{0});
}

void EarnCoins(int64_t coins, int64_t serverTime) {
    Blackboard* const parked = GetOrCreateBlackboard(MainBlackboard::Get(), "userSyncInfo");
    // With a sync of time 200 applied, an answer of time 150 adds nothing, while one of time 200
    // still adds its coins.
    if (!ReadValue<bool>(parked, "isApplied") || ReadValue<int64_t>(parked, "serverTime") <= serverTime)
        AddCoins(coins);
}

void UpdateUserPurchase() {
    Blackboard* const me = GetOrCreateBlackboard(MainBlackboard::Get(), "me");
    SetOrCreateValue(me, "purchaseCount", FindValue<int>("/purchaseResponse/purchaseCount"));
    SetOrCreateValue(me, "lifetimeSpend", FindValue<double>("/purchaseResponse/lifetimeSpend"));
}

}
