#pragma once

#include <string>

#include "core/Namespaces.h"
#include "graph/Blackboard.h"

// What the player's level brings: experience, rewards, and ever larger multipliers.
//
// The multipliers come in sections. Each begins at a level and has a numerator for every kind of reward, such as "coin"
// or "dailyBoost". Where a section begins, some rewards grow: a promotion, which is announced for a few days.
namespace Korvane::LevelUtils {

int GetMaxLevel();
int64_t GetRequiredExp(int level);
int64_t GetEarnExp(int64_t spentCredit);
int64_t GetAdditionalExp(int level);  // for every spin
// The experience, as far as the level allows to earn so much at once.
int64_t GetMaxEarnExp(int level, int64_t earnExp, double eventMultiplier);

int64_t GetLevelCreditBonus(int level);
int64_t GetLevelRpBonus(int level);
int64_t GetLevelGemBonus(int level);

// None below the first section.
Blackboard* GetLevelMultiplierNumeratorInfoBB(int level);
// 0 where there is none. Without a level, that of the player.
int64_t GetLevelMultiplierNumerator(int level, std::string_view typeValue);
int64_t GetLevelMultiplierNumerator(std::string_view typeValue);
int64_t GetLevelMultiplierNumeratorValue(int64_t baseValue, std::string_view typeValue);
int64_t GetPrevLevelMultiplierNumerator(std::string_view typeValue);
int64_t GetPrevLevelMultiplierNumeratorValue(int64_t baseValue, std::string_view typeValue);
// Only for a reward that says that it grows with the level.
int64_t GetLevelMultiplierDailyBoostCoinNumeratorValue(int64_t baseValue, Blackboard* bb, std::string_view typeValue);

// How much a reward has grown from the section before to this one.
int64_t GetLevelMultiplierNumeratorFromPrevSection(std::string_view typeValue);
double GetLevelMultiplierFromPreviousSection(std::string_view typeValue);
std::string GetLevelMultiplierStringFromPreviousSection(std::string_view typeValue);                 // "1.5"
std::string GetLevelMultiplierPromotionFormatStringFromPreviousSection(std::string_view typeValue);  // "1.5X", "+50%"

// Whether the player has come to another section since he had that level, and whether that reward has grown there. A
// turn may bring several levels.
bool HasNewSectionSince(int level);
bool HasGrownSince(int level, std::string_view typeValue);
// Whether he has just reached a level where it grows.
bool CheckLevelMultiplier(std::string_view typeValue);
// Remembers that, for less than three days and five logins.
void UpdatePrefsLevelMultiplier();
bool CheckPrefsLevelMultiplier();
// The numerator while a promotion is announced, else 0.
int64_t GetCurrentLevelMultiplierNumerator(std::string_view typeValue);

}
