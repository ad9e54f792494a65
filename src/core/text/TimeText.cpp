/*
 * Splits a duration into hours, minutes and seconds and takes the word for each from the global
 * table, with a form of its own for 1.
 */
#include "core/text/TimeText.h"

#include "core/text/StringTableUtils.h"

namespace RedoDoror {

std::string MsToTimeText(int64_t ms) {
    const int64_t seconds = ms / 1000;
    struct Part {
        int64_t number;
        const char *one, *several;
    };
    // 3,725,000 ms are 3,725 seconds: 1 hour, 62 % 60 = 2 minutes and 5 seconds. Hours aren't
    // wrapped into days.
    const Part parts[] = {{seconds / 3600, "HOUR_TEXT", "HOURS_TEXT"},
                          {seconds / 60 % 60, "MINUTE_TEXT", "MINUTES_TEXT"},
                          {seconds % 60, "SECOND_TEXT", "SECONDS_TEXT"}};
    std::string text;
    for (const auto& [number, one, several] : parts)
        if (number > 0)
            text += std::to_string(number) + " " + StringTableUtils::GetGlobalText(number == 1 ? one : several);
    return text;
}

}
