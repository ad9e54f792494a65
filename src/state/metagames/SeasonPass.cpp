/*
 * Holds the state of two season passes on the blackboard and reads it back as SeasonPassInfo. A
 * full answer is copied in, its unclaimed rewards are counted, and then BackUpInfo copies the
 * current level and points to the "prev" keys, so both states are equal. A point update is backed
 * up before it is copied, so that the difference between "before" and "now" is what the views can
 * play. The claim functions work on the same "rewardInfoList", whose rows stand in the order of
 * the levels.
 */
#include "state/metagames/SeasonPass.h"

#include <algorithm>

#include "blackboard/MainBlackboard.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "state/PassiveEventManager.h"
#include "state/PlayerRecord.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/rules/TierUtils.h"
#include "state/shop/Shops.h"
#include "wire/enums/Event.h"
#include "wire/enums/Shop.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace BlackboardUtils;
using namespace ClientModels;

namespace {

// In an update, a negative count is one that hasn't changed.
void KeepUnclaimedCount(Blackboard* info, int32_t& unclaimedRewardCount) {
    // Changes the argument itself, so that a message which is copied into the info afterwards
    // carries the held count instead of the negative one.
    if (unclaimedRewardCount < 0) unclaimedRewardCount = ReadValue<int>(info, "unclaimedRewardCount");
}

void SetPaid(Blackboard* info, int unclaimedRewardCount) {
    KeepUnclaimedCount(info, unclaimedRewardCount);
    SetOrCreateValue(info, "isPaid", true);
    SetOrCreateValue(info, "unclaimedRewardCount", unclaimedRewardCount);
    SetOrCreateValue(info, "collectAllEnabled", true);
}

// A side of one level, which each pass has under another name.
Blackboard* FindSide(Blackboard* level, bool isPaid) {
    // The short names are tried first, and the longer ones only when those give nothing. The other
    // functions come through here and needn't know which pass they have.
    const auto side = ReadValue<Ref<Blackboard>>(level, isPaid ? "paid" : "free");
    return side ? side : ReadValue<Ref<Blackboard>>(level, isPaid ? "paidReward" : "freeReward");
}

void SetClaimed(Blackboard* level, bool isPaid, bool isClaimed = true) {
    // A level without that side stays as it is.
    if (Blackboard* const side = FindSide(level, isPaid)) SetOrCreateValue(side, "isClaimed", isClaimed);
}

// The answer with all rewards has no count of its own.
void CountUnclaimed(Blackboard* info) {
    const SeasonPassInfo pass(info);
    const auto levels = ReadValue<BlackboardList>(info, "rewardInfoList");
    int count = 0;
    // Row i belongs to level i + 1. At level 3 the rows 0, 1 and 2 are counted, and a list that is
    // shorter than the level ends the loop earlier.
    for (int i = 0; i < std::min<int>(pass.now.number, std::ssize(levels)); ++i)
        for (const bool isPaid : {false, true}) {
            const SeasonPassReward reward(levels[i], isPaid);
            // Rewards of the paid side count only once the pass is bought. A side without rewards
            // has nothing to claim, though it isn't marked as claimed.
            count += (!isPaid || pass.isPaid) && !reward.isClaimed && !reward.rewards.empty();
        }
    SetOrCreateValue(info, "unclaimedRewardCount", count);
}

// The member pointers let one loop serve both kinds of rows, whose sides have different names.
// Rows and levels are matched by position alone, so both lists must start at the same level.
template <class Row, class Side>
void UpdateClaims(Blackboard* info, const MessageList<Row>& rows, Side Row::* free, Side Row::* paid) {
    const auto levels = ReadValue<BlackboardList>(info, "rewardInfoList");
    for (size_t i = 0; i < std::min(levels.size(), rows.size()); ++i) {
        // A side that the row leaves out keeps the claim it had. One that is there can also take a
        // claim back.
        if (const auto& side = rows[i].*free) SetClaimed(levels[i], false, side->isClaimed);
        if (const auto& side = rows[i].*paid) SetClaimed(levels[i], true, side->isClaimed);
    }
}

}

SeasonPassInfo::SeasonPassInfo(Blackboard* info) {
    const auto read = [info](const char* key) { return ReadValue<int64_t>(info, key); };
    maxLevel = ReadValue(info, "maxLevel", 1);
    // "requiredPoint" is what is still missing, so the earned points are the rest: with a maximum
    // of 100 and 30 missing, 70 are earned.
    now = {ReadValue(info, "level", 1), read("requiredPointMax") - read("requiredPoint"), read("requiredPointMax")};
    // Without a backup the level before is the present one, so that no rise in level is shown.
    before = {ReadValue(info, "prevLevel", now.number), read("prevRequiredPointMax") - read("prevRequiredPoint"),
              read("prevRequiredPointMax")};
    unclaimedRewardCount = ReadValue<int>(info, "unclaimedRewardCount");
    isPaid = ReadValue<bool>(info, "isPaid");
    if (IsMaxLevel()) return;
    nextRewards = ReadValue<BlackboardList>(info, "nextRewardList");
    // A single "nextReward" takes the place of the list.
    if (const auto next = ReadValue<Ref<Blackboard>>(info, "nextReward")) nextRewards = {next};
    if (!nextRewards.empty()) return;
    const auto levels = ReadValue<BlackboardList>(info, "rewardInfoList");  // which came without the next ones
    // The list counts from 0 and levels from 1, so the index now.number is already the next level:
    // at level 3, item 3 is level 4.
    nextRewards = SeasonPassReward(ItemAt(levels, now.number), false).rewards;
}

float SeasonPassInfo::GetFill(const Level& level) const {
    // Tested first, because the last level is full whatever its points are.
    if (level.number >= maxLevel) return 1;
    // Keeps the division below from having zero as its divisor.
    if (level.requiredPoint <= 0) return 0;
    return std::clamp(static_cast<float>(level.point) / static_cast<float>(level.requiredPoint), 0.0f, 1.0f);
}

// From level 3 to 5 of 10 the gauge fills twice. If 5 is the last level, it counts once, as the
// final fill stays. With no rise at the last level the sum is -1, which becomes 0.
int SeasonPassInfo::CountFills() const { return std::max(now.number - before.number - (IsMaxLevel() ? 1 : 0), 0); }

SeasonPassReward::SeasonPassReward(Blackboard* level, bool isPaid) {
    Blackboard* const side = FindSide(level, isPaid);
    rewards = ReadValue<BlackboardList>(side, "rewardList");
    // As with the next rewards, a single reward replaces the list.
    if (const auto reward = ReadValue<Ref<Blackboard>>(side, "reward")) rewards = {reward};
    isClaimed = ReadValue<bool>(side, "isClaimed");
}

void SeasonPassUtils::BackUpInfo(Blackboard* info) {
    if (!info) return;
    SetOrCreateValue(info, "prevLevel", ReadValue(info, "level", 1));
    SetOrCreateValue(info, "prevRequiredPoint", ReadValue<int64_t>(info, "requiredPoint"));
    SetOrCreateValue(info, "prevRequiredPointMax", ReadValue<int64_t>(info, "requiredPointMax"));
    // The time goes along with the points, so that RecheckEarnItemCount can tell whether a newer
    // answer has come since.
    SetOrCreateValue(info, "prevServerTime", ReadValue<int64_t>(info, "serverTime"));
}

void SeasonPassUtils::SetUnclaimedRewardCount(Blackboard* info, int count) {
    // A negative count means no change here too, so the held one stays.
    if (info && count >= 0) SetOrCreateValue(info, "unclaimedRewardCount", count);
}

void SeasonPassUtils::CollectAll(Blackboard* info) {
    SetUnclaimedRewardCount(info, 0);
    const SeasonPassInfo pass(info);
    const auto levels = ReadValue<BlackboardList>(info, "rewardInfoList");
    // Only levels that are reached are marked, as in CountUnclaimed.
    for (int i = 0; i < std::min<int>(pass.now.number, std::ssize(levels)); ++i) {
        SetClaimed(levels[i], false);
        // Without the bought pass the paid sides stay unclaimed, and SetPaid can make them count
        // later.
        if (pass.isPaid) SetClaimed(levels[i], true);
    }
}

void SeasonPassUtils::UpdateVivoDizuRewards(Blackboard* info, const MessageList<SeasonPassRewardInfo>& rows) {
    UpdateClaims(info, rows, &SeasonPassRewardInfo::freeReward, &SeasonPassRewardInfo::paidReward);
}
void SeasonPassUtils::UpdateVivoDizuRewards(Blackboard* info, const MessageList<SeasonPassRewardInfoV2>& rows) {
    UpdateClaims(info, rows, &SeasonPassRewardInfoV2::free, &SeasonPassRewardInfoV2::paid);
}

Blackboard* SeasonPassUtils::GetResetProduct(Blackboard* info) {
    for (Blackboard* const product : ReadValue<BlackboardList>(info, "recommendedGemProductList")) {
        const auto gems = ReadValue<int64_t>(GetItemFromProduct(product, ItemType::GEM), "gem");
        // The gems of the pack are first raised by the player's tier, then added to those he has.
        if (GetMyGem() + TierUtils::GetTierFractionCoin(gems, TierUtils::GetMeTier()) >
            ReadValue<int64_t>(info, "resetGemPrice"))
            return product;
    }
    return nullptr;
}

// The order of the list decides, since a later match replaces an earlier one. With tiers of 100,
// 500 and 1000 in that order, a bet of 600 gives the one of 500.
Blackboard* SeasonPassUtils::GetBetTier(const BlackboardList& tiers, int64_t totalBet) {
    Blackboard* reached = nullptr;
    for (Blackboard* const tier : tiers)
        if (ReadValue<int64_t>(tier, "totalBet") <= totalBet) reached = tier;
    return reached;
}

Blackboard* VivoDizuUtils::VivoDizuInfo() { return GetMetaGameEnterInfo(EventInfoType::SEASON_PASS); }

void VivoDizuUtils::RecheckEarnItemCount() {
    Blackboard* const info = VivoDizuInfo();
    const SeasonPassInfo pass(info);
    // Works only after an update has been copied over a backup. Right after a full answer both
    // states are equal and nothing is set.
    if (pass.now.point != pass.before.point &&
        ReadValue<int64_t>(info, "serverTime") != ReadValue<int64_t>(info, "prevServerTime"))
        SetOrCreateValue(info, "earnPoint", int64_t{1});
}

void VivoDizuUtils::UpdateSeasonPassInfo(const SeasonPassInfoResponse& response) {
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "metaGameEnterInfo");
    // Must come before the new values are written, or the other game's keys would remain among
    // them.
    if (!VivoDizuInfo()) ClearBlackboard(info);  // it was another game's
    SetOrCreateValue(info, "type", EventInfoType::SEASON_PASS);
    SetOrCreateValue(info, "eventId", PassiveEventManager::GetActiveEventID(EventInfoType::SEASON_PASS));
    ClientAPI2Blackboard::Serialize(info, response);
    // Needs the copied levels, so it follows Serialize. The backup comes last and takes the new
    // state.
    CountUnclaimed(info);
    SeasonPassUtils::BackUpInfo(info);
}

void VivoDizuUtils::UpdateSeasonPassPointInfo(SeasonPassPointUpdateInfo& update) {
    // The caller's message is changed here, which is why it isn't const.
    KeepUnclaimedCount(VivoDizuInfo(), update.unclaimedRewardCount);
    SeasonPassUtils::BackUpInfo(VivoDizuInfo());
}

// The qualified name reaches the shared helper above. The plain name would find this function
// itself.
void VivoDizuUtils::SetPaid(int unclaimedRewardCount) { Korvane::SetPaid(VivoDizuInfo(), unclaimedRewardCount); }

Blackboard* VivoDizuUtilsV2::VivoDizuInfo() { return StateValue<Ref<Blackboard>>{"/seasonPassEnterInfoV2"}(); }

int VivoDizuUtilsV2::SeasonPassEventId() {
    return PassiveEventManager::GetActiveEventID(EventInfoType::SEASON_PASS_V2);
}

void VivoDizuUtilsV2::UpdateSeasonPassInfo(const SeasonPassInfoResponseV2& response) {
    Blackboard* const info =
        ClientAPI2Blackboard::SerializeChild(MainBlackboard::Get(), "seasonPassEnterInfoV2", response.seasonPassInfoV2);
    SetOrCreateValue(info, "eventId", SeasonPassEventId());
    CountUnclaimed(info);
    SeasonPassUtils::BackUpInfo(info);
}

void VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(const Nested<SeasonPassPointUpdateInfoV2>& update) {
    Blackboard* const info = VivoDizuInfo();
    if (!update || !info) return;
    // Both steps must precede Serialize: afterwards the held count and the old points would be
    // overwritten.
    KeepUnclaimedCount(info, update->unclaimedRewardCount);
    SeasonPassUtils::BackUpInfo(info);
    ClientAPI2Blackboard::Serialize(info, update);
}

void VivoDizuUtilsV2::SetPaid(int unclaimedRewardCount) { Korvane::SetPaid(VivoDizuInfo(), unclaimedRewardCount); }

}
