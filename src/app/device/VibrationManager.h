#pragma once

#include "core/Namespaces.h"
#include "engine/base/List.h"

// Shakes the device, unless the player has turned that off or the server has no patterns.
namespace Korvane::VibrationManager {

void Vibrate(const List<int64_t>& timePattern, const List<int>& intensity);
// One of the server's patterns. Some are played only so many times on a device.
void Vibrate(const std::string& key);
void Stop();

}
