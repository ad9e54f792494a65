#pragma once

#include <string>

#include "core/Namespaces.h"

// How free rewards grow with the player's level.
namespace Korvane::FreebieLevelUtils {

enum class FreebieType {
    TIME_BONUS,
    LUCKY_SPIN,
    DAILY_BONUS_SPIN,
    VIP_BONUS,
    EPIC_WIN_SHARE,
    WELCOME_BACK_BONUS,
    FRIENDS_BONUS,
    FRIENDS_DEAL_BONUS,
    CLUB_DEAL_BONUS
};

// The name by which the sections of LevelUtils know it.
std::string GetFreebieTypeToString(FreebieType type);
int64_t GetLevelMultiplierNumerator(int level, std::string_view typeValue);
int64_t GetLevelMultiplierNumerator(int level, FreebieType type);
int64_t GetLevelMultiplierNumerator(FreebieType type);
int64_t GetLevelMultiplierNumeratorValue(int64_t baseValue, FreebieType type);

}
