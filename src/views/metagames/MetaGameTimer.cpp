/*
 * Fills a timer area with the countdown to an event's end, or hides the area if that end is far
 * off.
 */
#include "views/metagames/MetaGameTimer.h"

#include "app/objects/MetaStringDefine.h"
#include "core/text/StringTableUtils.h"
#include "views/MetaContextElementUtils.h"

namespace Korvane {

bool MetaGameUtils::UpdateMetaGameRemainingTimer(ContextElement* areaElement, ContextElement* timerElement,
                                                 int64_t targetTime) {
    if (!areaElement || !timerElement) return false;
    // The bound is strict: an end 99 days ahead shows, one exactly 100 days ahead doesn't. An end
    // already past also counts as near, so the area stays and expireText applies.
    const bool shows = targetTime < TimeUtils::GetTimeStamp() + 100 * TimeUtils::ONE_DAY_MS;
    MetaContextElementUtils::SetActive(areaElement, shows);
    if (!shows) return false;
    MetaContextElementUtils::SetCommonRemainingTimer(timerElement,
                                                     {.targetTimestamp = targetTime,
                                                      .textFormatKey = MetaStringDefine::TIME_FORMAT_HHMMSS_TOTALHOUR,
                                                      .expireText = StringTableUtils::GetGlobalText("META_GAME_ENDED"),
                                                      .useCommonTimer = true});
    return true;
}

}
