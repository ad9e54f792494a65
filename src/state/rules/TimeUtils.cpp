/*
 * Turns timestamps in milliseconds into dates, spans and texts, and keeps count of the play time.
 * The total is what earlier sessions have brought plus the running one, measured from
 * UpdateSessionBeginTime. AccmulateSessionPlayTime adds the running session without restarting it,
 * so UpdateSessionBeginTime has to follow before the total is read again, or that time counts
 * twice.
 */
#include "state/rules/TimeUtils.h"

#include <algorithm>

#include "core/text/StringTableUtils.h"
#include "engine/object/World.h"

namespace Korvane::TimeUtils {

using StringTableUtils::GetGlobalText;

namespace {

int64_t totalSessionPlayTime = 0;
double sessionStartTime = 0;  // on the real clock

int64_t GetSunday(int year, int month, int which, int hour) {
    const int weekday = Date{year, month, 1}.GetWeekday();
    // If the month begins on a Friday, weekday 5, the first Sunday is 1 + 2, the 3rd, and the
    // second is the 10th. The outer remainder keeps a month that begins on a Sunday at the 1st
    // instead of the 8th.
    return Date{year, month, 1 + (7 - weekday) % 7 + 7 * (which - 1), hour}.ToMoment();
}

}

int64_t GetDeltaTimestamp() { return static_cast<int64_t>(World::Current().clock.delta * 1000); }

Date ParseTimestampToDateTime(int64_t timestamp) {
    static const int64_t last = Date{9999, 12, 31, 23, 59, 59, 999}.ToMoment();
    // Negative timestamps become the start of 1970, and those beyond the year 9999 its last
    // millisecond.
    return Date::Utc(std::clamp<int64_t>(timestamp, 0, last));
}

Date ParseTimestampToLocalDateTime(int64_t timestamp) {
    const int64_t moment = ParseTimestampToDateTime(timestamp).ToMoment();
    // The offset is that of the moment itself, and the sum is limited again because it may pass
    // either end. The date's fields show local time, so its ToMoment is shifted as well.
    return ParseTimestampToDateTime(moment + LocalOffset(moment));
}

int64_t ApplyTimeZoneOffset(int64_t timestamp) {
    // 0 stays 0 instead of turning into a moment some hours away.
    return timestamp == 0 ? 0 : ParseTimestampToDateTime(timestamp).ToMoment() - GetTimeZoneOffset() * ONE_HOUR_MS;
}

int64_t GetNextDayTimestamp(bool isLocal, int hourOffset) {
    // Counts 24 hours from now, not from midnight: at 15:00, an hourOffset of 2 gives 17:00
    // tomorrow.
    const int64_t next = Now() + ONE_DAY_MS + hourOffset * ONE_HOUR_MS;
    return isLocal ? ApplyTimeZoneOffset(next) : next;
}

bool IsAvailableTimestamp(int64_t startTimestamp, int64_t endTimestamp) {
    return startTimestamp <= Now() && Now() <= endTimestamp;
}

int64_t CalcElapsedDate(int64_t startTimestamp, int64_t endTimestamp) {
    // Full spans of 24 hours, not dates: from 23:00 to 01:00 is 0, and 47 hours are 1. An end
    // before the start gives 0.
    return std::max<int64_t>((endTimestamp - startTimestamp) / ONE_DAY_MS, 0);
}

int64_t GetLastLoginTimeOffset(int64_t lastLoginTimestamp) {
    return GetLocalDateTime().ToMoment() - ParseTimestampToLocalDateTime(lastLoginTimestamp).ToMoment();
}

TimeSpan TimestampMSToHMS(int64_t timestampMS) {
    const int64_t seconds = timestampMS / 1000;
    // Hours aren't carried into days here: 90,061,000 ms are 25 hours, 1 minute and 1 second.
    // TimestampMSToDHMS makes that 1 day and 1 hour.
    return {.hour = static_cast<int>(std::min<int64_t>(seconds / 3600, INT32_MAX)),
            .min = static_cast<int>(seconds % 3600 / 60),
            .sec = static_cast<int>(seconds % 60)};
}

TimeSpan TimestampMSToDHMS(int64_t timestampMS) {
    TimeSpan span = TimestampMSToHMS(timestampMS);
    span.day = span.hour / 24;
    span.hour %= 24;
    return span;
}

void UpdateSessionBeginTime() { sessionStartTime = World::Current().clock.realTime; }

void UpdateTotalSessionTime(int64_t totalSessionTime) { totalSessionPlayTime = totalSessionTime; }

int64_t GetSessionPlayTime() {
    return static_cast<int64_t>((World::Current().clock.realTime - sessionStartTime) * 1000);
}

int64_t GetTotalSessionPlayTime() { return totalSessionPlayTime + GetSessionPlayTime(); }

void AccmulateSessionPlayTime() { totalSessionPlayTime += GetSessionPlayTime(); }

std::string GetTimeTextDDHHMM(int64_t days, int64_t hours, int64_t minutes) {
    return GetGlobalText("TIME_FORMAT_DDHHMM", {days, hours, minutes});
}

std::string GetTimeTextHHMMSS(int64_t hours, int64_t minutes, int64_t seconds) {
    // The zeros keep every unit in the same place of the list, with days first, as
    // TIME_FORMAT_DDHHMM has them.
    return GetGlobalText("TIME_FORMAT_HHMMSS", {0, hours, minutes, seconds});
}

std::string GetTimeTextHHMM(int64_t hours, int64_t minutes) {
    return GetGlobalText("TIME_FORMAT_HHMM", {0, hours, minutes});
}

std::string GetTimeTextMMSS(int64_t minutes, int64_t seconds) {
    return GetGlobalText("TIME_FORMAT_MMSS", {0, 0, minutes, seconds});
}

std::string GetPSTDateString(int64_t timestamp, std::string_view dateFormat) {
    int64_t moment = std::max<int64_t>(timestamp, 0) - 8 * ONE_HOUR_MS;
    const int year = Date::Utc(moment).year;
    // Both limits are in standard time, like the moment. Daylight saving ends at 2:00 by its own
    // clock, which is 1:00 here.
    if (moment >= GetSunday(year, 3, 2, 2) && moment < GetSunday(year, 11, 1, 1)) moment += ONE_HOUR_MS;
    return Date::Utc(moment).Text(dateFormat);
}

std::string GetRemainingTimeText(int64_t endTimestamp, const RemainingTimeFormat& format) {
    const std::string_view textKey = format.textKey;
    if (textKey.empty()) return "";
    const int64_t now = Now();
    const int64_t left = endTimestamp - now;
    // Once the time is up, the plain text with zeros comes back, without the warning or textFormat
    // around it.
    if (left < 1) return GetGlobalText(textKey, {0, 0, 0, 0, 0});
    const TimeSpan span = TimestampMSToDHMS(left);
    // With 90,061,000 ms left, the common timer gets 1 day, while textKey gets 1, 1, 1, 1 and, as
    // its fifth value, all 25 whole hours.
    const std::string text = format.useCommonTimer && left >= ONE_DAY_MS
                                 ? GetGlobalText("TIME_FORMAT_COMMON_TIME_LEFT", {static_cast<int>(left / ONE_DAY_MS)})
                                 : GetGlobalText(textKey, {span.day, span.hour, span.min, span.sec,
                                                           static_cast<double>(left / ONE_HOUR_MS)});
    // A warningTimestamp below 1 means no warning. Once it has passed, the warning's format takes
    // the place of textFormat.
    if (1 <= format.warningTimestamp && format.warningTimestamp < now && !format.warningTextFormat.empty())
        return GetGlobalText(format.warningTextFormat, {text});
    return format.textFormat.empty() ? text : GetGlobalText(format.textFormat, {text});
}

}
