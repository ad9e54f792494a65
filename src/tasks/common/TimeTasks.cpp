/*
 * Graph actions that read clocks, turn timestamps into dates and texts, and wait. Each action
 * works on its own arguments and stores its result in graph variables; none keeps state between
 * runs. Moments and the differences between them are 64-bit counts of milliseconds, and TimeUtils
 * does the calendar work.
 */
#include "core/graph/OperationUtils.h"
#include "core/host/MetaSystem.h"
#include "net/KorvaneHTTP.h"
#include "state/rules/TimeUtils.h"
#include "tasks/MetaTask.h"

namespace Korvane::MetaTasks {

enum class TimeZoneType { GetUTCTime, GetLocalTime };
enum class TimeStampType { GetTimeStamp, GetLocalTimeStamp, GetSessionPlayTime, GetTotalSessionPlayTime };
ENUM_NAMES(TimeZoneType, GetUTCTime, GetLocalTime)
ENUM_NAMES(TimeStampType, GetTimeStamp, GetLocalTimeStamp, GetSessionPlayTime, GetTotalSessionPlayTime)

ACTION(GetTimeStamp, "{1} as {0}", Out<int64_t> saveAs, TimeStampType timeStampType) {
    switch (timeStampType) {
    case TimeStampType::GetTimeStamp: saveAs = MetaSystem::GetTimeStamp(); break;
    case TimeStampType::GetLocalTimeStamp: saveAs = MetaSystem::GetLocalTimeStamp(); break;
    case TimeStampType::GetSessionPlayTime: saveAs = MetaSystem::GetSessionTimeStamp(); break;
    case TimeStampType::GetTotalSessionPlayTime: saveAs = MetaSystem::GetTotalSessionTimeStamp(); break;
    }
};

ACTION(GetDateTime, "Get DateTime of Time Stamp of {1:LocalTime|UTC} as {0}", Out<Date> saveAs,
       TimeZoneType timeZoneType, int64_t timestamp) {
    if (timeZoneType == TimeZoneType::GetUTCTime) saveAs = TimeUtils::ParseTimestampToDateTime(timestamp);
    if (timeZoneType == TimeZoneType::GetLocalTime) saveAs = TimeUtils::ParseTimestampToLocalDateTime(timestamp);
};

ACTION(GetNextDayTimeStamp, "Get Next Day Time Stamp", bool isLocal, int offsetHours, Out<int64_t> saveAs) {
    saveAs = TimeUtils::GetNextDayTimestamp(isLocal, offsetHours);
};

ACTION(GetTimeZoneOffset, "Get Time Zone Offset as {0}", Out<int> saveAs) { saveAs = TimeUtils::GetTimeZoneOffset(); };

ACTION(GetLastPacketResponseTime, "{0} = Get Last Packet Response Time", Out<int64_t> timestamp) {
    timestamp = KorvaneHTTP::GetLastPacketTime();
};

// A stretch without a length is over once it has begun.
ACTION(GetTimeRate, "{0} = Get Time Rate(0f~1f)", Out<float> saveAs, int64_t startTime, int64_t endTime,
       bool isInvert) {
    // Subtracted as integers before the conversion, so the difference of two large timestamps
    // stays exact.
    const auto passed = static_cast<double>(TimeUtils::GetTimeStamp() - startTime);
    // Equal ends would divide by zero, so the comparison gives 0 before the start and 1 from then
    // on. Otherwise a start of 1000, an end of 5000 and a present of 2000 give 0.25, or 0.75
    // inverted.
    const double rate = endTime == startTime ? passed >= 0 : passed / static_cast<double>(endTime - startTime);
    // Clamped after the inversion, so a moment outside the stretch gives exactly 0 or 1 either
    // way.
    saveAs = Clamp01(static_cast<float>(isInvert ? 1 - rate : rate));
};

// Each flag clears its own field and no other. For 13:45:30.250, woHours alone gives 00:45:30.250,
// and it takes all four to reach midnight.
ACTION(TimeStampCutter, "Time Cutter {0}", int64_t timestamp, bool woHours, bool woMinites, bool woSeconds,
       bool woMilliSeconds, Out<int64_t> saveAs) {
    Date date = TimeUtils::ParseTimestampToDateTime(timestamp);
    if (woHours) date.hour = 0;
    if (woMinites) date.minute = 0;
    if (woSeconds) date.second = 0;
    if (woMilliSeconds) date.millisecond = 0;
    saveAs = date.ToMoment();
};

ACTION(GetRemainningTime, "Get Remaining Time", int64_t targetTime, int64_t warningTime, Text key, Text outputFormatKey,
       Text warningFormatKey, bool useCommonTimer, StringTableType tableType, Out<int64_t> saveAs,
       Out<Text> saveStringAs, Out<bool> saveWarnning) {
    // Stored before any return, so saveAs is also set when the time is up, and is then zero or
    // negative.
    const int64_t now = TimeUtils::GetTimeStamp(), left = saveAs = targetTime - now;
    // warningTime is a moment, not a length: the warning begins once the clock has passed it. A
    // value below 1 turns it off, as does a missing key or warning format.
    const bool warns = saveWarnning =
        !key.empty() && left >= 1 && warningTime >= 1 && warningTime < now && !warningFormatKey.empty();
    // Once the time is up the text is built from zeros and isn't wrapped in the output format.
    // Without a key it is empty.
    if (key.empty() || left < 1) {
        saveStringAs = key.empty() ? "" : GetString(tableType, key, {0, 0, 0, 0, 0, 0});
        return;
    }
    const auto [days, hours, minutes, seconds] = TimeUtils::TimestampMSToDHMS(left);
    // The common timer shows just the days from one day up, and falls back to the caller's key
    // below that. That key gets the split parts first and then the total hours and total seconds:
    // 90061000 ms gives 1, 1, 1, 1, 25 and 90061.
    const Text time = useCommonTimer && days >= 1
                          ? GetString(tableType, "TIME_FORMAT_COMMON_TIME_LEFT", {days})
                          : GetString(tableType, key,
                                      {days, hours, minutes, seconds,
                                       static_cast<double>(left / TimeUtils::ONE_HOUR_MS), left / 1000});
    // The finished time becomes the single argument of the surrounding format; without a format it
    // stands alone.
    const Text& around = warns ? warningFormatKey : outputFormatKey;
    saveStringAs = around.empty() ? time : GetString(tableType, around, {time});
};

ACTION(WaitIf, "IF {0} {1} {2} THEN Wait {3} sec.", int valueA, CompareMethod checkType, int valueB, float waitTime = 1)
    ->Routine {
    // The values are compared once, before the wait. If the comparison fails, the action ends
    // without waiting a frame.
    if (OperationUtils::Compare(valueA, valueB, checkType)) co_await Seconds(waitTime);
};

}
