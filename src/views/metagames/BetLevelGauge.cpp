/*
 * Moves the gauge to a level, holds it there and hides it again; shown remembers how far it came,
 * so that a new run starts from there even after Hide has stopped the last one.
 */
#include "views/metagames/BetLevelGauge.h"

#include <cmath>

#include "engine/object/World.h"

namespace Korvane {

void BetLevelGauge::Show(float level, const std::string& hint) {
    if (!sceneObject->IsActiveInScene()) return;  // the bet's change may have hidden the button beside it
    InitProperty();
    SetText("Text", hint);
    for (int i = 0; const Element& icon : Find("Levels").GetChildren()) {
        // i counts from 1 here. Level 2.5 lights the first two icons and scales the second to 0.8
        // + 0.4 * 0.5 = 1; the others stay at 0.8.
        const float progress = static_cast<int>(level) == ++i ? level - std::floor(level) : 0;
        const float scale = 0.8f + 0.4f * progress;
        icon.GetObject()->transform.scale = {scale, scale, 1};
        icon.SetColor(level >= static_cast<float>(i) ? Color(1, 1, 1) : Color(0.39f, 0.39f, 0.39f));
    }
    displaying = Display(level);
}

void BetLevelGauge::Hide() {
    displaying.Stop();
    Root().SetBool(false);
}

Routine BetLevelGauge::Display(float level) {
    Root().SetBool(true);
    const float from = shown;
    const auto count = static_cast<float>(GetLevelCount());
    for (float passed = 0; passed < MOVING_TIME; passed += World::Current().clock.delta) {
        Find("Gauge").SetFloat((shown = std::lerp(from, level, passed / MOVING_TIME)) / count);
        co_await NextFrame();
    }
    Find("Gauge").SetFloat((shown = level) / count);
    co_await Seconds(DISPLAY_TIME);
    Root().SetBool(false);
}

DESCRIBE(BetLevelGauge, View)

}
