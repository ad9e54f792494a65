/*
 * Reads, writes, adds up and words the amount of a reward, whatever variable its kind keeps it in.
 * GetAmountKey picks that variable from the kind, from whether the reward is promised or granted,
 * and from the scene. GetRewardAmount and SetRewardAmount both rely on it, so they agree on the
 * place. The merging of lists and the short texts build on these two.
 */
#include "state/rewards/RewardAmounts.h"

#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/MultiplierUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/text/TextDecoUtils.h"

namespace Korvane::MetaCommonRewardUtils {

using ClientModels::RewardType;
using enum RewardCheckScene;
using StringTableUtils::GetGlobalText;

namespace {

bool IsExpBoost(RewardType type) {
    return type == RewardType::EXP_MULTIPLY || type == RewardType::EXP_MULTIPLY_EXTENDABLE;
}

// The variable that holds the amount, as RewardKind names it. Warns of a kind without any.
const char* GetAmountKey(const ShownReward& shown, std::string_view operation) {
    const RewardKind& kind = RewardKind::Of(shown.GetType());
    // A reward in the inbox is only promised, and its amount can have another name than that of a
    // granted one.
    const char* const key = shown.isInbox ? kind.amount.promised : kind.amount.granted;
    if (!key) Log::Warning("MetaCommonReward.{} failure. {} is undefined type.", operation, Value(kind.type).Text());
    // Outside the default scene a boost is either shown by its duration or has no amount. The
    // empty key says so: it reads as 1 and is never written.
    if (IsExpBoost(kind.type) && shown.checkScene != DEFAULT)
        return shown.checkScene == LEVEL_UP_DASH ? "durationSec" : "";
    // The test for null comes first, as a string_view must not be made from a null pointer.
    return key && std::string_view(key) == "baseBet" && shown.checkScene == EPIC_PASS_V2 ? "ticketCount" : key;
}

ShownReward GetDescription(Blackboard* reward, RewardCheckScene checkScene) {
    const ShownReward whole{reward};
    // The type is taken from the whole reward and passed on, while the amounts are read from its
    // description as promised ones.
    return {whole.GetDescription(), true, whole.GetType(), checkScene};
}

bool AreAlike(const ShownReward& added, const ShownReward& listed) {
    const auto agree = [&](const char* key) { return added.Get<Value>(key) == listed.Get<Value>(key); };
    // Equal types aren't enough: depots or card packs of different kinds stay apart, and so do
    // bonus tickets with different tags.
    return added.type == listed.type && agree("depotType") && agree("cardPackType") &&
           (added.type != RewardType::TICKETED_BONUS_TICKET || agree("tag"));
}

}

int64_t GetRewardAmount(const ShownReward& shown, bool applyMultiplier) {
    const char* const found = GetAmountKey(shown, "GetRewardAmount");
    // A kind without an amount counts as one piece, whether the key is null or empty.
    if (!found || !*found) return 1;
    const std::string_view key = found;
    // A missing ticket count means one ticket, any other missing amount means 0.
    int64_t amount = shown.Get(key, key == "ticketCount" ? 1 : 0);
    if (key == "baseBet") {
        // The extra bet joins before the multiplier, which so applies to both: 100 and 20 are
        // multiplied as 120.
        amount += shown.Get("extraBet");
        if (applyMultiplier)
            amount = MultiplierUtils::GetRewardMultiplierValue(amount, shown.reward, {"ticketedBonus"});
    } else if (applyMultiplier && shown.isInbox && shown.GetType() == RewardType::CREDIT) {
        // Only promised credits are raised here, each factor by its own flag. The level's factor
        // works on what the tier's has given, so the order can matter for rounding.
        if (shown.Get<bool>("applyTierMultiplier"))
            amount = TierUtils::GetTierFractionCoin(amount, TierUtils::GetMeTier());
        if (shown.Get<bool>("applyLevelMultiplier"))
            amount = LevelUtils::GetLevelMultiplierNumeratorValue(amount, "coin");
    }
    return amount;
}

void SetRewardAmount(const ShownReward& shown, int64_t amount) {
    const char* const key = GetAmountKey(shown, "SetRewardAmount");
    // Nothing is written where there is no variable for the amount or no reward, nor for a tier
    // upgrade.
    if (!key || !*key || !shown.reward || shown.GetType() == RewardType::TIER_UPGRADE) return;
    Variable* const found = shown.Find(key);
    // An existing variable keeps its type. A missing one is created as an int.
    Variable& variable = found ? *found : *shown.reward->GetOrAdd<int>(Name(key));
    if (variable.Is<int64_t>()) variable.SetExact(amount);
    else variable.SetExact(static_cast<int>(amount));
}

BlackboardList CreateSimpleRewardResultOrInfoList(Blackboard* bb, std::string_view key,
                                                  const BlackboardList& rewardList, RewardCheckScene rewardCheckScene) {
    // Returns the empty list before anything is created under the key.
    if (rewardList.empty()) return rewardList;
    BlackboardList merged = BlackboardUtils::GetOrCreateBlackboardList(bb, key);
    for (Blackboard* const reward : rewardList) {
        const ShownReward added = GetDescription(reward, rewardCheckScene);
        const auto alike = std::ranges::find_if(
            merged, [&](Blackboard* listed) { return AreAlike(added, GetDescription(listed, rewardCheckScene)); });
        if (alike == merged.end()) {
            // The list gets a copy, so that later sums don't change the caller's reward.
            Blackboard* const copy = BlackboardUtils::CreateBlackboard(reward->GetName());
            BlackboardUtils::CopyBlackboard(reward, copy);
            // The list is taken anew, so that the next rewards can merge with this one. Credits of
            // 500 and 300 for an empty list end as one entry of 800.
            merged = BlackboardUtils::AddToBlackboardList(bb, key, copy);
            continue;
        }
        const auto add = [](const ShownReward& to, const ShownReward& more) {
            // Adds the bare amounts. With multipliers applied they would be stored in the sum and
            // applied again when it is read.
            SetRewardAmount(to, GetRewardAmount(to, false) + GetRewardAmount(more, false));
        };
        const ShownReward listed = GetDescription(*alike, rewardCheckScene);
        // Where a result has its amount beside that of its description, both grow.
        const char* const ownKey = RewardKind::Of(added.type).amount.granted;
        // Skipped when the description is the result itself, or the same amount could be added
        // twice.
        if (listed.reward != *alike && ownKey && (*alike)->GetVariable(ownKey))
            add({*alike, false, added.type, rewardCheckScene}, {reward, false, added.type, rewardCheckScene});
        add(listed, added);
    }
    return merged;
}

std::string GetCommonRewardAmountSimpleText(const ShownReward& shown) {
    const RewardKind& kind = RewardKind::Of(shown.GetType());
    // For a boost this is a multiplier's numerator in the default scene and a duration in the
    // dash, hence the two texts below.
    const int64_t amount = GetRewardAmount(shown);
    if (IsExpBoost(kind.type) && shown.checkScene == DEFAULT)
        return TextDecoUtils::RatioToPercentage(static_cast<float>(NumberUtils::GetMultiplierFromNumerator(amount)));
    if (IsExpBoost(kind.type) && shown.checkScene == LEVEL_UP_DASH)
        return GetGlobalText("LEVEL_UP_DASH_SIMPLE_REWARD_BOOSTER_TIME_TEXT", {amount});
    // A kind without a short text shows the plain number.
    return kind.texts.brief ? GetGlobalText(kind.texts.brief, {amount}) : std::to_string(amount);
}

std::string GetRewardText(Blackboard* rewardInfo) {
    // Read as a promised reward. The texts take the raw gems or credits, without the multipliers
    // of GetRewardAmount, and other kinds give an empty text and a warning.
    const ShownReward shown{rewardInfo, true};
    const RewardType type = shown.GetType();
    if (type == RewardType::GEM) return GetGlobalText("POPUP_CHALLENGE_TOTAL_REWARD_GEM", {shown.Get("gem")});
    if (type == RewardType::CREDIT) return GetGlobalText("POPUP_CHALLENGE_TOTAL_REWARD_COIN", {shown.Get("credit")});
    Log::Warning("GetRewardText failure. The type is undefined: {}", Value(type).Text());
    return {};
}

const char* GetRewardSoundName(RewardType rewardType) {
    // Both kinds of credit share the coin sound, and whatever is neither credit nor gem sounds
    // like a gift.
    if (rewardType == RewardType::CREDIT || rewardType == RewardType::CREDIT_WITH_MULTIPLIER)
        return "UI_Coin_Add_Independent";
    return rewardType == RewardType::GEM ? "UI_Gem_Add" : "UI_Gift_Item";
}

}
