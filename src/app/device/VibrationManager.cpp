/*
 * Plays vibrations given directly or by the key of a server pattern. The keyed form checks how
 * often the pattern has been played, then hands its times and strengths to the direct form, which
 * limits the strengths and calls the device.
 */
#include "app/device/VibrationManager.h"

#include "analytics/BiEventUtils.h"
#include "core/host/Analytics.h"
#include "device/NativeHelper.h"
#include "engine/files/Preferences.h"
#include "state/Lists.h"
#include "state/Screens.h"

namespace Korvane::VibrationManager {

using BlackboardQueryUtils::ReadValue;

namespace {

constexpr int MAX_VIBRATION_INTENSITY = 255;

bool IsOn() {
    // A player who has never chosen counts as having it on.
    return Preferences::Current().GetInt("WIN_VIBRATION", 1) >= 1 && BlackboardQueryUtils::IsVibrationDataValid();
}

}

void Vibrate(const List<int64_t>& timePattern, const List<int>& intensity) {
    if (!IsOn()) return;
    auto strengths = List<int>::Empty();
    for (const int each : intensity) strengths.push_back(std::clamp(each, 0, MAX_VIBRATION_INTENSITY));
    NativeHelper::GenerateVibration(timePattern, strengths);
}

void Vibrate(const std::string& key) {
    Blackboard* const entry = IsOn() ? BlackboardQueryUtils::GetVibrationData(key) : nullptr;
    if (!entry) return;
    const int limit = ReadValue<int>(entry, "repeatCount"), played = Preferences::Current().GetInt(key);
    // A limit of 0 means no limit. With a limit of 2 the stored count goes from 0 to 1 to 2, and
    // the third call ends here.
    if (limit != 0 && played >= limit) return;
    Preferences::Current().SetInt(key, limit != 0 ? played + 1 : 0);
    Vibrate(ReadValue<List<int64_t>>(entry, "timePattern"), ReadValue<List<int>>(entry, "intensity"));
    if (key != "coin_loop")
        Analytics::CustomEvent("client_vibration",
                               {{"slot_enter_context_id", BiEventUtils::GetSlotEnterContextID()}, {"boom_type", key}});
}

void Stop() { NativeHelper::CancelVibration(); }

}
