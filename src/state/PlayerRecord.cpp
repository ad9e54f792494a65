/*
 * Changes the player's own values on the blackboard, such as coins, gems, experience, level, tier
 * and club. A bet goes through SpentCredit, which takes the coins, remembers the experience in
 * experienceBefore and calls AddExp; that turns the bet into experience and calls LevelUp for each
 * level gained. RefundCredit goes back to experienceBefore, so it fits only the latest bet.
 * SettleLevel sets beforeLevel to the present level; after a level-up the two differ until it is
 * called again, and BackUpMe saves the earlier one. AppendBackUpMeInfo writes that backup, or the
 * live record without one, into named columns.
 */
#include "state/PlayerRecord.h"

#include <algorithm>
#include <cmath>

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "engine/base/Saturating.h"
#include "state/Changes.h"
#include "state/Lists.h"
#include "state/PassiveEventManager.h"
#include "state/metagames/LevelUpDash.h"
#include "state/metagames/VipLounge.h"
#include "state/rules/ClubUtils.h"
#include "state/rules/LevelUtils.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TierUtils.h"
#include "state/rules/TimeUtils.h"
#include "state/social/ClubMembership.h"
#include "wire/enums/Event.h"
#include "wire/messages/Social.h"

namespace Korvane::BlackboardQueryUtils {

using namespace BlackboardUtils;
using ClientModels::EventInfoType;
using ClientModels::Nested;
using ClientModels::UserProfile;

namespace {

constexpr float MIN_EXP_RATIO = 0.03f;

constexpr StateValue<int64_t> SPEAKER_TIME{"/speakerUpdateTimestamp"};  // of the last count that was taken

// Holds one bet only: each SpentCredit overwrites it, and RefundCredit reads it.
struct {
    int level;
    int64_t required, requiredMax;
} experienceBefore;  // before the last bet

constexpr StateValue<int64_t> REQUIRED_EXP{"/me/requiredExp"}, REQUIRED_EXP_MAX{"/me/requiredExpMax"};
constexpr StateValue<int64_t> PIGGY_CREDIT{"/me/piggyCredit"};

template <class T>
T Read(const char* path) {
    return StateValue<T>{path}();
}

void Add(StateValue<int64_t> value, int64_t amount) {
    // Zero and negative amounts change nothing, and a sum too large for the type stops at its
    // limit instead of wrapping around.
    if (amount > 0) value.Set(Saturating::Sum(value(), amount));
}

constexpr StateValue<int64_t> LOUNGE_EXP_NUMERATOR{
    "/values/misc/VIP_LOUNGE_MISC/VIP_LOUNGE_EXP_BOOST_MULTIPLIER_NUMERATOR"};

// What multiplies experience now. All that is above one time adds up, but of the extendable events only the largest.
int64_t GetExpNumerator() {
    // Only the part above 100 counts, and a numerator below 100 takes nothing away. Two plain
    // events of 150 and 200 give 100 + 50 + 100 = 250; extendable ones of 120 and 130 add just the
    // larger 30, which makes 280.
    const auto getBonus = [](int64_t numerator) { return std::max<int64_t>(numerator - 100, 0); };
    const auto getEventBonus = [&](const EventRef& event) {
        return getBonus(PassiveEventManager::GetEventInfoMultiplierNumerator(event));
    };
    int64_t numerator = 100, extended = 0;
    for (const auto& event : PassiveEventManager::GetActiveEventInfoList(EventInfoType::EXP_MULTIPLY))
        numerator += getEventBonus(event);
    for (const auto& event : PassiveEventManager::GetActiveEventInfoList(EventInfoType::EXP_MULTIPLY_EXTENDABLE))
        extended = std::max(extended, getEventBonus(event));
    if (IsVipLoungeEnabled() && HasVipLoungeBadge()) numerator += getBonus(LOUNGE_EXP_NUMERATOR());
    if (TimeUtils::GetTimeStamp() < LevelUpDash::Utils::PurchaseBoosterEndTimestamp())
        numerator += getBonus(LevelUpDash::Utils::PurchaseBoosterMultiplierNumerator());
    return numerator + extended;
}

}

void SetMyClubId(int64_t clubId) {
    constexpr StateValue<int64_t> CLUB_OF_ME{"/me/clubId"};
    // Compared before the paths are written, since afterwards both would always match. A
    // difference in either one counts as a new club.
    const bool isNew = GetMyClubId() != clubId || CLUB_OF_ME() != clubId;
    for (const char* const path : {GetMyClubId.path, CLUB_OF_ME.path}) SetIfThere(path, clubId);
    if (!isNew) return;
    ClubUtils::SetIsClubber(clubId > 0);
    BeginMembership(clubId);
    Changes::Tell();
}

Nested<UserProfile> GetMyProfile() {
    UserProfile profile;
    profile.userId = GetMyUserId();
    profile.name = Read<std::string>("/me/name");
    profile.level = GetMyLevel();
    profile.clubId = Read<int64_t>("/me/clubId");
    profile.profileUrl = Read<std::string>("/me/profileUrl");
    profile.profileHighResolutionUrl = Read<std::string>("/me/profileHighResolutionUrl");
    profile.reportCount = Read<int>("/me/reportCount");
    profile.tier = GetMyTier();
    return profile;
}

void AddCoins(int64_t earnCoins) { Add(GetMyCoin, earnCoins); }
void AddGems(int64_t earnGems) { Add(GetMyGem, earnGems); }
void AddRP(int64_t earnRP) {
    Add({"/me/rp"}, earnRP);
    Add({"/me/accRp"}, earnRP);
    // The tier follows the accumulated points but never falls here: the larger of the computed and
    // the present tier is kept.
    TierUtils::SetTier(std::max(TierUtils::GetTier(Read<int64_t>("/me/accRp")), GetMyTier()));
}
void SpentGems(int64_t spentGems) {
    if (spentGems > 0) GetMyGem.Set(GetMyGem() - spentGems);
}
void SpentCredit(int64_t spentCredit) {
    GetMyCoin.Set(GetMyCoin() - spentCredit);
    // Must be taken before AddExp, which changes all three values.
    experienceBefore = {GetMyLevel(), REQUIRED_EXP(), REQUIRED_EXP_MAX()};
    AddExp(spentCredit);
}
void RefundCredit(int64_t spentCredit) {
    GetMyCoin.Set(GetMyCoin() + spentCredit);
    const auto [level, required, requiredMax] = experienceBefore;
    // Compared before the level is put back. Only a bet that had brought a level needs to be told
    // of.
    if (GetMyLevel() != level) Changes::Tell();
    StateValue<int>{"/me/level"}.Set(level);
    REQUIRED_EXP.Set(required);
    REQUIRED_EXP_MAX.Set(requiredMax);
    // Otherwise beforeLevel would keep differing from the restored level.
    SettleLevel();
}
void UpdatePotOfGold(int64_t updateCoin) { PIGGY_CREDIT.Set(updateCoin); }
void UpdatePiggyBankCoin(int64_t piggyCoin) { PIGGY_CREDIT.Set(piggyCoin); }
void UpdatePurchaseErrorCode(const std::string& errorCode) {
    StateValue<std::string>{"/me/purchaseErrorCode"}.Set(errorCode);
}

void SettleLevel() { StateValue<int>{"/me/beforeLevel"}.Set(GetMyLevel()); }

void AddExp(int64_t spentCredit) {
    const int before = GetMyLevel();
    // Done before any level is added, so that beforeLevel keeps the level from before this bet. It
    // happens at the highest level too, where no experience is earned.
    SettleLevel();
    const int maxLevel = LevelUtils::GetMaxLevel();
    if (before >= maxLevel) return;

    const double factor = NumberUtils::GetMultiplierFromNumerator(GetExpNumerator());
    const int64_t base = LevelUtils::GetEarnExp(spentCredit) + LevelUtils::GetAdditionalExp(before);
    int64_t earned = LevelUtils::GetMaxEarnExp(before, std::llrint(factor * static_cast<double>(base)), factor);
    if (earned <= 0) return;
    int64_t required = REQUIRED_EXP();
    int level = before;
    // With 100 required and 250 earned, the first level leaves 150. If the next needs 120, it is
    // gained too and leaves 30; if the one after needs 200, the loop ends with 170 still required.
    // This holds where GetMaxEarnExp leaves the amounts unchanged. The check for more than 0 stops
    // the loop when nothing is left, even if the next requirement is 0.
    while (earned >= required && earned > 0 && level < maxLevel) {
        LevelUp(1);
        earned = LevelUtils::GetMaxEarnExp(++level, earned - required, factor);
        required = LevelUtils::GetRequiredExp(level);
    }
    // At the highest level nothing more is required, and what is left of the experience is
    // dropped.
    REQUIRED_EXP.Set(level == maxLevel ? 0 : required - earned);
    if (level > before) REQUIRED_EXP_MAX.Set(LevelUtils::GetRequiredExp(level));
}

void LevelUp(int value) {
    const auto level = FindVariable<int>("/me/level");
    // Without a level on the blackboard, or with a value below 1, nothing changes and nothing is
    // told.
    if (!level || value < 1) return;
    level.Set(*level + value);
    Changes::Tell();
}

int64_t GetRequiredExp(int level) { return ItemAt(GetRequiredExpTable(), level); }

int64_t GetRequiredExp(int fromLevel, int toLevel) {
    int64_t sum = 0;
    // The last level isn't counted: from 3 to 5 adds what levels 3 and 4 require. The sum is 0
    // when toLevel isn't above fromLevel.
    for (int level = fromLevel; level < toLevel; ++level) sum += GetRequiredExp(level);
    return sum;
}

int64_t GetCurrentExp() { return REQUIRED_EXP_MAX() - REQUIRED_EXP(); }

float GetCurrentExpRatio() {
    const auto all = static_cast<float>(REQUIRED_EXP_MAX());
    // The bar never shows less than 3 percent: 10 of 1000 would be 0.01 and gives 0.03. Without a
    // requirement it is full, which also avoids dividing by 0.
    return all > 0 ? std::max(static_cast<float>(GetCurrentExp()) / all, MIN_EXP_RATIO) : 1;
}

void UpdateGlobalChatSpeaker(int speakerCount, int64_t serverTimestamp) {
    if (serverTimestamp <= SPEAKER_TIME()) return;
    GetGlobalChatSpeakerCount.Set(speakerCount);
    SPEAKER_TIME.Set(serverTimestamp);
}

// Spending 1 of 5 speakers at time 1000 leaves 4 and sets the time to 999, so an answer of time
// 1000 passes the check in UpdateGlobalChatSpeaker.
void SpendGlobalChatSpeaker(int count) {
    GetGlobalChatSpeakerCount.Set(GetGlobalChatSpeakerCount() - count);
    SPEAKER_TIME.Set(SPEAKER_TIME() - 1);  // the count that the server gives for this time is welcome again
}

void BackUpMe() {
    const auto me = FindVariable<Ref<Blackboard>>("/me");
    Blackboard* const backup = GetOrCreateBlackboard(MainBlackboard::Get(), "backupMe");
    if (!me || !backup) return;
    for (const char* const name : {"userId", "registerTimestamp", "loginCount", "credit", "gem", "tier",
                                   "purchaseCount", "lifetimeSpend", "level"})
        if (const Variable* const variable = FindVariable(me->Get(), name)) CopyVariable(*variable, backup, name);
    // Must follow the loop, as it replaces the level copied there with the one from before the
    // last bet.
    if (const auto before = FindVariable<int>("/me/beforeLevel")) SetOrCreateValue(backup, "level", *before);
}

bool AppendBackUpMeInfo(Dictionary<std::string, Value>& dict) {
    auto source = FindVariable<Ref<Blackboard>>("/backupMe");
    // An empty reference counts like a missing backup. When the live record is missing too, the
    // dictionary stays as it was.
    if (!source || !*source) source = FindVariable<Ref<Blackboard>>("/me");
    if (!source || !*source) return false;
    // The third argument only gives the type to read; a value that is missing is written as 0 or
    // an empty string, so each column is filled.
    const auto add = [&]<class T>(const char* column, const char* name, T) {
        dict[column] = FindVariable<T>(source->Get(), name).Or(T());
    };
    add("user_id", "userId", std::string());
    add("reg_ts", "registerTimestamp", int64_t());
    add("login_ct", "loginCount", int());
    add("coin", "credit", int64_t());
    add("gem", "gem", int64_t());
    add("level", "level", int());
    add("tier", "tier", int());
    add("purchase_ct", "purchaseCount", int());
    const double spent = FindVariable<double>(source->Get(), "lifetimeSpend").Or(0);
    // Rounded, not cut off: 0.29 times 100 is slightly below 29 as a double, and a plain cast
    // would give 28.
    dict["ltv"] = static_cast<int>(std::lrint(spent * 100));
    return true;
}

}
