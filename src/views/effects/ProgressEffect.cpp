/*
 * Fills a gauge over time, through several laps if need be. RunProgress does the timing for both
 * versions of IncreaseProgressEffect, one of which sets the fill on an element while the other
 * passes on the way.
 */
#include "views/effects/ProgressEffect.h"

#include "engine/object/World.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane::MetaContextElementUtils {

namespace {

// Each step is told as what the gauge shows, and as the way that it has come, if that is news.
Routine RunProgress(ProgressEffect effect, std::function<void(float fill, std::optional<float> way)> show) {
    // From 0.8 to 0.3 with an overflow of 1 the way is 0.5, and the position runs from 0.8 to 1.3.
    const float total = effect.toDelta - effect.fromDelta + static_cast<float>(effect.overflow);
    show(effect.fromDelta, effect.fromDelta);
    int laps = 0;
    for (float elapsed = 0; total > 0 && elapsed < effect.increaseEffectTime;) {
        elapsed += World::Current().clock.delta;
        const float way = total * std::min(elapsed / effect.increaseEffectTime, 1.0f);
        const float position = effect.fromDelta + way;
        // A long frame can complete several laps, and each gets its own full gauge, callback and
        // pause. The pause isn't added to elapsed.
        while (effect.resetCallback && laps < static_cast<int>(position)) {
            show(1, std::nullopt);
            effect.resetCallback(++laps);
            co_await Seconds(effect.resetDelay);
        }
        show(way < total ? std::fmod(position, 1.0f) : effect.toDelta, way);  // a full gauge isn't an empty one
        co_await NextFrame();
    }
    show(effect.toDelta, total);
}

}

Routine IncreaseProgressEffect(Ref<ContextElement> element, ProgressEffect effect) {
    return RunProgress(std::move(effect), [=](float fill, auto) { SetFloatProperty(element, fill); });
}

Routine IncreaseProgressEffect(ProgressEffect effect, Callback<void(float)> updateCallback) {
    return RunProgress(std::move(effect), [=](float, std::optional<float> way) {
        if (way) updateCallback(*way);
    });
}

}
