#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Moments are milliseconds since 1970-01-01 00:00:00 UTC.
int64_t Now();
// What the device's clock shows. It may be set at any time.
int64_t ReadDeviceClock();
// How far the local time is ahead of UTC at a moment, in milliseconds.
int64_t LocalOffset(int64_t moment);

// What calendar and clock show.
struct Date {
    int year = 1970, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0, millisecond = 0;

    static Date Utc(int64_t moment);
    static Date Local(int64_t moment) { return Utc(moment + LocalOffset(moment)); }
    // The moment at which UTC clocks show it.
    int64_t ToMoment() const;
    int GetWeekday() const;  // 0 is Sunday

    // In a pattern such as "yyyyMMddTHHmmssZ" or "MMM d, yyyy h:mm tt". Letters without a meaning stand for themselves,
    // as does what is quoted or follows a "\"; "zzz" is the given offset from UTC.
    std::string Text(std::string_view pattern, int64_t offset = 0) const;
    // Reads "2026-12-18 09:30:15", with "T" and fractions too, and "12/18/2026 9:30:15 AM"; the time may be missing.
    static std::optional<Date> Parse(std::string_view text);

    bool operator==(const Date&) const = default;
};

// What Now() returns while it lives, in place of the device's clock. Any thread may ask.
class TimeSource {
public:
    explicit TimeSource(std::function<int64_t()> read);
    ~TimeSource();
    TimeSource(const TimeSource&) = delete;

private:
    friend int64_t Now();

    const std::function<int64_t()> read;
    const TimeSource* const before;
};

// Holds the time at a moment while it lives, so that a test can choose it.
class HeldClock {
public:
    explicit HeldClock(int64_t moment) : moment(moment) {}
    void Set(int64_t another) { moment = another; }

private:
    int64_t moment;
    const TimeSource source{[this] { return moment; }};
};

}
