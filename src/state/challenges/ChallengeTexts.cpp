/*
 * Builds the texts that show a mission's progress and the rewards of missions and challenges. A
 * mission's reward goes through the RewardKind table, which names the text and the field that
 * holds the amount. Rewards of whole challenges are handled by a switch of their own, which knows
 * coins, gems and two sorts of card packs. Most functions only read the blackboard, but
 * GetChallengeMissionRewardResultText also writes the multiplied coins back into it.
 */
#include "state/challenges/ChallengeTexts.h"

#include "core/text/StringTableUtils.h"
#include "engine/text/Utf8.h"
#include "state/rewards/RewardKinds.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/NumberUtils.h"
#include "wire/enums/Event.h"
#include "wire/enums/Reward.h"
#include "wire/enums/Season.h"
#include "wire/messages/Forward.h"

namespace Korvane::BlackboardQueryUtils {

using ClientModels::ChallengeMissionType;
using ClientModels::MergeCardAlbumNormalCardPackType;
using ClientModels::MergeCardAlbumSelectCardPackType;
using ClientModels::RewardType;
using NumberUtils::GetMultiplierNumeratorValue;
using StringTableUtils::GetGlobalText;

namespace {

// A boost is told by what its first day brings.
std::string GetRewardText(Blackboard* reward, RewardType type, const char* RewardKind::Amount::* amount) {
    // The member pointer selects which field name of the kind to use, the one for a promised
    // reward or the one for a granted one, so both callers share the rest. A kind without a
    // mission text or without a field name gives an empty text, while a reward that merely lacks
    // the field shows 0.
    const RewardKind& kind = RewardKind::Of(type);
    const char* const key = type == RewardType::DAILY_BOOST ? "earnCredit" : kind.amount.*amount;
    if (!kind.texts.mission || !key) return "";
    const Variable* const variable = reward->GetVariable(key);
    return GetGlobalText(kind.texts.mission, {variable ? variable->GetValue() : Value(0)});
}

// "BRONZE" as "Bronze".
template <class T>
std::string GetCardPackName(Blackboard* pack) {
    const std::string name = Value(ReadValue(pack, "cardPackType", T::UNKNOWN)).Text();
    return name.substr(0, 1) + ToLower(name.substr(1));
}

}

std::string GetChallengeProgressText(Blackboard* missionInfo, float& progress, bool& isComplete) {
    const auto read = [missionInfo](const char* key) { return ReadValue<int64_t>(missionInfo, key); };
    const auto inCurrency = [](int64_t cents) { return static_cast<double>(cents) / 100; };
    // Both are counts for most missions, but coins or cents for those that add up amounts. The
    // share and the completeness are worked out the same way for all of them.
    const int64_t done = read("progress"), needed = read("completeCount");
    progress = NumberUtils::GetShare(done, needed);
    isComplete = done == needed;
    switch (ReadValue(missionInfo, "missionType", ChallengeMissionType::UNKNOWN)) {
        using enum ChallengeMissionType;
    case WIN_CREDIT_MORE_THAN_ANY:
    case WIN_CREDIT_MORE_THAN_TARGETED: {
        // Here "progress" only tells whether the win has happened, not how large it was, so the
        // amount comes from "targetCredit". With a target of 5000 the text gets 0 and 5000 before
        // the win, and 5000 twice after it.
        const int64_t target = read("targetCredit");
        return GetGlobalText("POPUP_CHALLENGE_MISSION_PROGRESS_COIN", {isComplete ? target : 0, target});
    }
    case ACHIEVE_TOTAL_WIN_CREDIT_ANY:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_ANY:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_ANY:
    case ACHIEVE_TOTAL_WAGER_CREDIT_ANY:
    case ACHIEVE_TOTAL_WIN_CREDIT_ANY_WITH_BET_LIMIT:
    case ACHIEVE_TOTAL_WAGER_CREDIT_ANY_WITH_BET_LIMIT:
    case ACHIEVE_TOTAL_WIN_CREDIT_TARGETED:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_BIG_WIN_TARGETED:
    case ACHIEVE_TOTAL_WIN_CREDIT_BY_FREE_SPIN_TARGETED:
        // These missions add up coins, so the two numbers are amounts already and need no target.
        return GetGlobalText("POPUP_CHALLENGE_MISSION_PROGRESS_COIN", {done, needed});
    case PURCHASE_PRICE_MORE_THAN: {
        // Prices are stored in cents, so 499 is shown as 4.99.
        const double target = inCurrency(read("targetPrice"));
        return GetGlobalText("POPUP_CHALLENGE_MISSION_PROGRESS_CURRENCY", {isComplete ? target : 0, target});
    }
    case ACHIEVE_TOTAL_PURCHASE_PRICE:
        return GetGlobalText("POPUP_CHALLENGE_MISSION_PROGRESS_CURRENCY", {inCurrency(done), inCurrency(needed)});
    // Takes every type not named above, so a new mission that is measured in coins or money needs
    // a case of its own or it will be shown as a plain count.
    default: return GetGlobalText("POPUP_CHALLENGE_MISSION_PROGRESS_DEFAULT", {done, needed});
    }
}

std::string GetChallengeMissionRewardText(Blackboard* missionInfo) {
    Blackboard* const reward = ReadValue<Ref<Blackboard>>(missionInfo, "reward");
    return GetRewardText(reward, ReadValue(reward, "type", RewardType::UNKNOWN), &RewardKind::Amount::promised);
}

std::string GetChallengeMissionRewardMultiplierText(Blackboard* missionInfo, int64_t clubRewardMultiplier) {
    // Only coins are multiplied. Any other reward gets the same text as without a multiplier.
    if (ReadValue(missionInfo, "reward/type", RewardType::UNKNOWN) != RewardType::CREDIT)
        return GetChallengeMissionRewardText(missionInfo);
    const auto credit = ReadValue<int64_t>(missionInfo, "reward/credit");
    return GetGlobalText("SIMPLE_COIN", {GetMultiplierNumeratorValue(credit, clubRewardMultiplier)});
}

std::string GetChallengeMissionRewardResultText(Blackboard* rewardResult) {
    const auto type = ReadValue(rewardResult, "rewardType", RewardType::UNKNOWN);
    // The product has to be stored before the text is built, as GetRewardText reads the amount
    // from the blackboard. With a multiplier of one and a half, 1000 becomes 1500, and a second
    // call would make it 2250.
    if (type == RewardType::CREDIT || type == RewardType::CREDIT_WITH_MULTIPLIER) {
        const auto credit = ReadValue<int64_t>(rewardResult, "credit");
        BlackboardUtils::SetOrCreateValue(
            rewardResult, "credit", GetMultiplierNumeratorValue(credit, ClubUtils::GetClubRewardMultiplierNumerator()));
    }
    return GetRewardText(rewardResult, type, &RewardKind::Amount::granted);
}

std::string GetChallengeInfoRewardResultText(const BlackboardList& rewardListBB, int64_t multiplierNumerator,
                                             bool isTotal) {
    // Only an empty list shows 0 coins. A list whose rewards all lack a text gives an empty string
    // instead.
    if (rewardListBB.empty())
        return GetGlobalText(isTotal ? "POPUP_CHALLENGE_TOTAL_REWARD_COIN" : "POPUP_CHALLENGE_REWARD_COIN", {0});
    std::string all;
    for (Blackboard* const reward : rewardListBB) {
        const std::string text = GetChallengeInfoRewardResultText(reward, multiplierNumerator, isTotal);
        // The separator is added only between two texts that aren't empty, so "A", "" and "B" give
        // "A + B".
        if (!all.empty() && !text.empty()) all += " + ";
        all += text;
    }
    return all;
}

std::string GetChallengeInfoRewardResultText(Blackboard* rewardBB, int64_t multiplierNumerator, bool isTotal) {
    // The multiplier takes effect only for a total; otherwise it is ignored and the plain amount
    // is shown.
    const auto multiply = [&](int64_t amount) {
        return isTotal ? GetMultiplierNumeratorValue(amount, multiplierNumerator) : amount;
    };
    const auto getAmountText = [&](const char* key, const char* text, const char* totalText) {
        const auto amount = ReadValue<int64_t>(rewardBB, key);
        // An amount below 1 yields no text at all, so in a list it leaves no stray "+ 0".
        return amount < 1 ? "" : GetGlobalText(isTotal ? totalText : text, {multiply(amount)});
    };
    const auto getPackText = [&](std::string (*getName)(Blackboard*)) {
        // The pack's fields are either in a nested "rewardInfo" or on the reward itself, and both
        // the name and the count must be read from the same place.
        Blackboard* const info = ReadValue<Ref<Blackboard>>(rewardBB, "rewardInfo");
        Blackboard* const pack = info ? info : rewardBB;
        const auto count = static_cast<int>(multiply(ReadValue<int>(pack, "count")));
        return GetGlobalText("MERGE_CARD_SPRITE_CARD_PACK", {getName(pack), count});
    };
    // "rewardType" is preferred and "type" is the fallback, so that granted rewards and those
    // listed with a challenge can both be passed in.
    switch (ReadValue(rewardBB, "rewardType", ReadValue(rewardBB, "type", RewardType::UNKNOWN))) {
        using enum RewardType;
    case CREDIT: return getAmountText("credit", "POPUP_CHALLENGE_REWARD_COIN", "POPUP_CHALLENGE_TOTAL_REWARD_COIN");
    case GEM: return getAmountText("gem", "POPUP_CHALLENGE_REWARD_GEM", "POPUP_CHALLENGE_TOTAL_REWARD_GEM");
    case MERGE_CARD_ALBUM_NORMAL_CARD_PACK: return getPackText(GetCardPackName<MergeCardAlbumNormalCardPackType>);
    case MERGE_CARD_ALBUM_SELECT_CARD_PACK: return getPackText(GetCardPackName<MergeCardAlbumSelectCardPackType>);
    default: return "";
    }
}

}
