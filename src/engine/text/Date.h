#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Moments are milliseconds since 1970-01-01 00:00:00 UTC.
int64_t Now();
// For a device whose clock is behind: from now on it shows that moment at least, and what passes from there.
void BeginClockAt(int64_t moment);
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

// Holds the device's clock at a moment while it lives, so that a test can choose what time it is.
class HeldClock {
public:
    explicit HeldClock(int64_t moment);
    ~HeldClock();
    HeldClock(const HeldClock&) = delete;
    HeldClock& operator=(const HeldClock&) = delete;

    void Set(int64_t moment);

private:
    std::optional<int64_t> before;
};

}
