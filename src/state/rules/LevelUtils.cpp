/*
 * Answers what a level asks for and pays, and how much rewards are multiplied at it. Tables with
 * an entry per level are read through GetEntry; multipliers come from sections, each reaching from
 * its first level to the next section's. FindSections picks the section of a level and the one
 * before it, and the comparisons, texts and growth checks all build on that pair. Two device
 * preferences limit how long a grown multiplier is announced.
 */
#include "state/rules/LevelUtils.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/files/PlayerPrefsUtils.h"
#include "engine/base/Log.h"
#include "engine/files/Preferences.h"
#include "engine/text/Format.h"
#include "state/Lists.h"
#include "state/PlayerRecord.h"
#include "state/rules/NumberUtils.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Lobby.h"

namespace Korvane::LevelUtils {

using BlackboardQueryUtils::GetMyLevel;
using BlackboardQueryUtils::GetMyUserId;
using BlackboardQueryUtils::ReadValue;
using BlackboardUtils::FindValue;
using ClientModels::PromotionFormat;

namespace {

constexpr std::string_view SHOP_MULTIPLIER_LOGIN_COUNT = "SHOP_MULTIPLIER_LOGIN_COUNT";
constexpr std::string_view SHOP_MULTIPLIER_CHECK_TIME = "SHOP_MULTIPLIER_CHECK_TIME";

// The section of a level and the one before it, each none where there is none.
struct Sections {
    Blackboard* previous = nullptr;
    Blackboard* current = nullptr;
};

int GetFirstLevel(Blackboard* section) { return ReadValue<int>(section, "level"); }

// With sections that start at levels 1, 10 and 50, level 20 gives the one from 10 as current and
// the one from 1 as previous. Level 5 has no previous, and a level below the first section has
// neither.
Sections FindSections(int level) {
    Sections found;
    for (const auto& section : FindValue<BlackboardList>("/values/level/LEVEL_MULTIPLIER_NEW_NUMERATOR_TABLE")) {
        // Stopping at the first section that starts too high relies on the table being in rising
        // order of "level".
        if (level < GetFirstLevel(section.Get())) break;
        // The old current is read before the assignment, so it moves on to previous.
        found = {found.current, section.Get()};
    }
    return found;
}

int64_t GetNumerator(Blackboard* section, std::string_view typeValue) { return ReadValue<int64_t>(section, typeValue); }

int64_t GetEntry(const char* path, int level) {
    // The highest level gives 0 whatever the table holds. The level itself is the index, so entry
    // 0 belongs to level 0.
    return level == GetMaxLevel() ? 0 : BlackboardQueryUtils::ItemAt(FindValue<List<int64_t>>(path), level);
}

// The user's id in the key keeps players who share a device apart.
std::string GetKey(std::string_view prefix) { return std::string(prefix) + GetMyUserId(); }

}

int GetMaxLevel() { return FindValue<int>("/values/level/MAX_LEVEL"); }

int64_t GetRequiredExp(int level) { return GetEntry("/values/level/REQUIRED_EXP_TABLE", level); }

int64_t GetEarnExp(int64_t spentCredit) { return spentCredit * FindValue<int>("/values/level/EXP_PER_CREDIT"); }

int64_t GetAdditionalExp(int level) { return GetEntry("/values/level/EXP_PER_SPIN", level); }

int64_t GetMaxEarnExp(int level, int64_t earnExp, double eventMultiplier) {
    // The event raises the cap first, as a double; its fraction is cut off before the level's
    // multiplier is applied. The experience earned is returned unless it exceeds that cap.
    const auto cap = static_cast<double>(GetEntry("/values/level/MAX_EXP_CAP", level)) * eventMultiplier;
    const int64_t numerator = GetLevelMultiplierNumerator(level, "maxExpCap");
    return std::min(NumberUtils::GetMultiplierNumeratorValue(static_cast<int64_t>(cap), numerator), earnExp);
}

int64_t GetLevelCreditBonus(int level) { return GetEntry("/values/level/CREDIT_BONUS", level); }
int64_t GetLevelRpBonus(int level) { return GetEntry("/values/level/RP_BONUS", level); }
int64_t GetLevelGemBonus(int level) { return GetEntry("/values/level/GEM_BONUS", level); }

Blackboard* GetLevelMultiplierNumeratorInfoBB(int level) { return FindSections(level).current; }

int64_t GetLevelMultiplierNumerator(int level, std::string_view typeValue) {
    return GetNumerator(FindSections(level).current, typeValue);
}

int64_t GetLevelMultiplierNumerator(std::string_view typeValue) {
    return GetLevelMultiplierNumerator(GetMyLevel(), typeValue);
}

int64_t GetLevelMultiplierNumeratorValue(int64_t baseValue, std::string_view typeValue) {
    return NumberUtils::GetMultiplierNumeratorValue(baseValue, GetLevelMultiplierNumerator(typeValue));
}

int64_t GetPrevLevelMultiplierNumerator(std::string_view typeValue) {
    return GetNumerator(FindSections(GetMyLevel()).previous, typeValue);
}

int64_t GetPrevLevelMultiplierNumeratorValue(int64_t baseValue, std::string_view typeValue) {
    return NumberUtils::GetMultiplierNumeratorValue(baseValue, GetPrevLevelMultiplierNumerator(typeValue));
}

int64_t GetLevelMultiplierDailyBoostCoinNumeratorValue(int64_t baseValue, Blackboard* bb, std::string_view typeValue) {
    return ReadValue<bool>(bb, "applyLevelMultiplier") ? GetLevelMultiplierNumeratorValue(baseValue, typeValue)
                                                       : baseValue;
}

int64_t GetLevelMultiplierNumeratorFromPrevSection(std::string_view typeValue) {
    const auto [previous, current] = FindSections(GetMyLevel());
    const int64_t now = std::max<int64_t>(GetNumerator(current, typeValue), 0);
    // The growth from one section to the next, as a numerator again. In the first section there is
    // nothing to divide by, so its own numerator stands for the growth.
    return previous ? NumberUtils::GetDevideNumeratorValue(now, GetNumerator(previous, typeValue)) : now;
}

double GetLevelMultiplierFromPreviousSection(std::string_view typeValue) {
    return NumberUtils::GetMultiplierFromNumerator(GetLevelMultiplierNumeratorFromPrevSection(typeValue));
}

std::string GetLevelMultiplierStringFromPreviousSection(std::string_view typeValue) {
    return FormatValue(NumberUtils::SecondDecimalCutting(GetLevelMultiplierFromPreviousSection(typeValue)), "0.#");
}

std::string GetLevelMultiplierPromotionFormatStringFromPreviousSection(std::string_view typeValue) {
    const auto format = ReadValue(FindSections(GetMyLevel()).current, "promotionFormat", PromotionFormat::UNKNOWN);
    if (format == PromotionFormat::PERCENTAGE) {
        // The percentage is of the previous section's value, so 100 means no growth: 150 is shown
        // as "+50%", and a decline to 80 as "+0%".
        const int64_t percent =
            NumberUtils::GetPercentFromNumerator(GetLevelMultiplierNumeratorFromPrevSection(typeValue));
        return fmt::format("+{}%", std::max<int64_t>(percent - 100, 0));
    }
    // An unknown format is logged but still shown in the manner of NUM, such as "1.5X".
    if (format != PromotionFormat::NUM) Log::Error("UNKNOWN PROMOTION FORMAT");
    return GetLevelMultiplierStringFromPreviousSection(typeValue) + "X";
}

// Compares the blackboards themselves and not their values, so two sections with equal multipliers
// still count as different.
bool HasNewSectionSince(int level) { return FindSections(level).current != FindSections(GetMyLevel()).current; }

bool HasGrownSince(int level, std::string_view typeValue) {
    Blackboard* const before = FindSections(level).current;
    // A level below the first section has nothing to compare with and gives false.
    return before && GetNumerator(before, typeValue) < GetLevelMultiplierNumerator(typeValue);
}

// One level back lies in another section just when the player stands on a section's first level.
// With a section from 10, level 10 can give true, but level 11 compares the section with itself
// and gives false.
bool CheckLevelMultiplier(std::string_view typeValue) { return HasGrownSince(GetMyLevel() - 1, typeValue); }

void UpdatePrefsLevelMultiplier() {
    // Without an id the keys would be bare prefixes, the same for every player.
    if (GetMyUserId().empty()) return;
    Preferences::Current().SetInt(GetKey(SHOP_MULTIPLIER_LOGIN_COUNT), FindValue<int>("/me/loginCount"));
    PlayerPrefsUtils::SetInt64(GetKey(SHOP_MULTIPLIER_CHECK_TIME), TimeUtils::GetTimeStamp());
}

bool CheckPrefsLevelMultiplier() {
    const std::string logins = GetKey(SHOP_MULTIPLIER_LOGIN_COUNT), time = GetKey(SHOP_MULTIPLIER_CHECK_TIME);
    const Preferences& preferences = Preferences::Current();
    // Both marks must have been stored by UpdatePrefsLevelMultiplier, and both limits must hold:
    // stored at login 12, it lasts through login 16 and ends at 17, or earlier once three days
    // have passed.
    return !GetMyUserId().empty() && FindSections(GetMyLevel()).previous && preferences.Has(logins) &&
           preferences.Has(time) && FindValue<int>("/me/loginCount") - preferences.GetInt(logins) < 5 &&
           TimeUtils::GetTimeStamp() < PlayerPrefsUtils::GetInt64(time, 0) + 3 * TimeUtils::ONE_DAY_MS;
}

int64_t GetCurrentLevelMultiplierNumerator(std::string_view typeValue) {
    // 0 says that there is no growth to announce, either because this level brought none or
    // because the time for it is over.
    return CheckLevelMultiplier(typeValue) && CheckPrefsLevelMultiplier() ? GetLevelMultiplierNumerator(typeValue) : 0;
}

}
