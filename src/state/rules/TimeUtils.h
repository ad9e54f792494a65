#pragma once

#include <string>

#include "core/Namespaces.h"
#include "engine/text/Date.h"

// The client's time. Timestamps are milliseconds since 1970-01-01 00:00 UTC by the device's clock.
namespace Korvane::TimeUtils {

constexpr int64_t ONE_MIN_MS = 60'000;
constexpr int64_t ONE_HOUR_MS = 3'600'000;
constexpr int64_t ONE_DAY_MS = 86'400'000;

inline int64_t GetTimeStamp() { return Now(); }
inline int64_t GetCurrentTime() { return Now() / 1000; }  // in seconds
// What the device's clock shows, taken as UTC.
inline int64_t GetCurrentLocalTime() { return Now() + LocalOffset(Now()); }
int64_t GetDeltaTimestamp();  // of this frame
// Whether so many milliseconds have passed since a moment that the device remembers. One that lies ahead, as the clock
// has been set back, counts as long ago.
inline bool HasPassed(int64_t time, int64_t since) { return since > Now() || Now() - since >= time; }
// Whole hours ahead of UTC.
inline int GetTimeZoneOffset() { return static_cast<int>(LocalOffset(Now()) / ONE_HOUR_MS); }

// What is before 1970 becomes its beginning, what is behind the year 9999 its end.
Date ParseTimestampToDateTime(int64_t timestamp);
Date ParseTimestampToLocalDateTime(int64_t timestamp);
inline Date GetCurrentDateTime() { return ParseTimestampToDateTime(Now()); }
inline Date GetLocalDateTime() { return ParseTimestampToLocalDateTime(Now()); }
// 0 stays 0.
int64_t ApplyTimeZoneOffset(int64_t timestamp);
// A day and so many hours from now, not midnight.
int64_t GetNextDayTimestamp(bool isLocal, int hourOffset);
bool IsAvailableTimestamp(int64_t startTimestamp, int64_t endTimestamp);
// Whole days, 0 at least.
int64_t CalcElapsedDate(int64_t startTimestamp, int64_t endTimestamp);
int64_t GetLastLoginTimeOffset(int64_t lastLoginTimestamp);  // in milliseconds
inline int GetLastLoginDayCount(int64_t lastLoginTimestamp) {
    return static_cast<int>(GetLastLoginTimeOffset(lastLoginTimestamp) / ONE_DAY_MS);
}
inline int TimestampToDays(int64_t timestamp) { return static_cast<int>(timestamp / ONE_DAY_MS); }
inline int SecondsToDays(int seconds) { return seconds / 86'400; }
inline int64_t HourToSeconds(float hours) { return static_cast<int64_t>(hours * 3600); }

struct TimeSpan {
    int day = 0, hour = 0, min = 0, sec = 0;
};
TimeSpan TimestampMSToDHMS(int64_t timestampMS);
TimeSpan TimestampMSToHMS(int64_t timestampMS);  // without days

// How long the player has played: since the login, and in all.
void UpdateSessionBeginTime();
void UpdateTotalSessionTime(int64_t totalSessionTime);
int64_t GetSessionPlayTime();
int64_t GetTotalSessionPlayTime();
void AccmulateSessionPlayTime();

// Texts of the global string table. Their places are {0} days, {1} hours, {2} minutes, {3} seconds and {4} hours in
// all.
std::string GetTimeTextDDHHMM(int64_t days, int64_t hours, int64_t minutes);
std::string GetTimeTextHHMMSS(int64_t hours, int64_t minutes, int64_t seconds);
std::string GetTimeTextHHMM(int64_t hours, int64_t minutes);
std::string GetTimeTextMMSS(int64_t minutes, int64_t seconds);
// The date on the west coast of the United States, by which the reports count days.
std::string GetPSTDateString(int64_t timestamp, std::string_view dateFormat);

// How long something still lasts.
struct RemainingTimeFormat {
    std::string_view textKey;
    std::string_view textFormat = {};         // what the time is put into, if anything
    std::string_view warningTextFormat = {};  // the same from the warning on
    int64_t warningTimestamp = 0;             // a warning at 0 never comes
    bool useCommonTimer = false;              // whole days only, as long as there are any
};
std::string GetRemainingTimeText(int64_t endTimestamp, const RemainingTimeFormat& format);

}
