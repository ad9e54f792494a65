#pragma once

#include "core/text/StringTable.h"

namespace Korvane {

// On the daily spin's button: the event that multiplies its wheel, if there is one.
void ShowDailySpinEvent(SceneObject& button, StringTableType table = StringTableType::Global, float changeDelay = 0,
                        float changeSpeed = 0);

}
