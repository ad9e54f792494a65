/*
 * Keeps first-time marks as integers and 64-bit numbers as decimal text in the current
 * preferences.
 */
#include "core/files/PlayerPrefsUtils.h"

#include <stdexcept>

#include "engine/base/Integer.h"
#include "engine/files/Preferences.h"

namespace RedoDoror {

bool PlayerPrefsUtils::IsFirstTime(std::string_view key, int untouched) {
    Preferences& kept = Preferences::Current();
    // A missing key reads as untouched. With 0, the first call finds 0, stores 1 and returns true;
    // the next finds 1 and returns false.
    if (kept.GetInt(key, untouched) != untouched) return false;
    kept.SetInt(key, 1 - untouched);
    return true;
}

void PlayerPrefsUtils::SetInt64(std::string_view key, int64_t value) {
    Preferences::Current().SetText(key, std::to_string(value));
}

int64_t PlayerPrefsUtils::GetInt64(std::string_view key, int64_t defaultValue) {
    // Only a missing key gives the default; text that doesn't parse throws.
    if (!Preferences::Current().Has(key)) return defaultValue;
    const std::string text = Preferences::Current().GetText(key);
    if (const auto number = ParseInteger<int64_t>(text)) return *number;
    throw std::runtime_error("the preference " + std::string(key) + " is no whole number: " + text);
}

int64_t PlayerPrefsUtils::GetOrCreateInt64(std::string_view key, int64_t defaultValue) {
    // Stores only when the key is missing, so a broken entry is not overwritten but throws in
    // GetInt64.
    if (!Preferences::Current().Has(key)) SetInt64(key, defaultValue);
    return GetInt64(key, defaultValue);
}

}
