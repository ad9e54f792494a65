/*
 * Converts between moments, calendar dates and text, and supplies the current time. Utc turns a
 * moment into a Date and ToMoment turns it back; GetWeekday and Parse rely on that. Now asks the
 * newest TimeSource, or the device's clock where there is none. Each source remembers the one
 * before it and puts it back at its end, so sources must be destroyed in the reverse order of
 * their creation.
 */
#include "engine/text/Date.h"

#include <fmt/core.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <ctime>
#include <utility>

#include "engine/text/Pattern.h"

namespace Engine {

namespace {

std::atomic<const TimeSource*> source = nullptr;

constexpr std::string_view MONTHS[] = {"January", "February", "March",     "April",   "May",      "June",
                                       "July",    "August",   "September", "October", "November", "December"};
constexpr std::string_view DAYS[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};

// The width is a minimum: 7 in two places is "07", but 2026 in three stays whole.
std::string Padded(int number, size_t width) { return fmt::format("{:0{}}", number, width); }

std::string Named(std::string_view name, size_t letters) { return std::string(letters > 3 ? name : name.substr(0, 3)); }

std::string Offset(int64_t offset, size_t letters) {
    // The sign is kept apart, so half past three hours behind UTC is 210 minutes and gives "-3",
    // "-03" or "-03:30" by the number of letters.
    const int64_t minutes = std::abs(offset) / 60000;
    const char sign = offset < 0 ? '-' : '+';
    if (letters == 1) return fmt::format("{}{}", sign, minutes / 60);
    if (letters == 2) return fmt::format("{}{:02}", sign, minutes / 60);
    return fmt::format("{}{:02}:{:02}", sign, minutes / 60, minutes % 60);
}

// What a run of one letter in a pattern stands for; none for a letter without a meaning.
std::optional<std::string> Part(const Date& date, char letter, size_t count, int64_t offset) {
    switch (letter) {
    case 'y': return Padded(count <= 2 ? date.year % 100 : date.year, count);
    // The month must be from 1 to 12, as it picks the name.
    case 'M': return count > 2 ? Named(MONTHS[date.month - 1], count) : Padded(date.month, count);
    case 'd': return count > 2 ? Named(DAYS[date.GetWeekday()], count) : Padded(date.day, count);
    case 'H': return Padded(date.hour, count);
    // Hours 0 and 12 both give 12, and 13 gives 1.
    case 'h': return Padded((date.hour + 11) % 12 + 1, count);
    case 'm': return Padded(date.minute, count);
    case 's': return Padded(date.second, count);
    // Digits are cut, not rounded: 45 milliseconds are "045", of which "ff" shows "04". The zeros
    // allow for up to seven letters.
    case 'f': return (Padded(date.millisecond, 3) + "0000").substr(0, count);
    case 't': return std::string(date.hour < 12 ? "AM" : "PM").substr(0, count);
    case 'z': return Offset(offset, count);
    default: return std::nullopt;
    }
}

}

int64_t Now() {
    // Read once, so that the test and the call see the same source.
    const TimeSource* const chosen = source;
    return chosen ? chosen->read() : ReadDeviceClock();
}

int64_t ReadDeviceClock() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

int64_t LocalOffset(int64_t moment) {
    const auto seconds = static_cast<time_t>(moment / 1000);
    tm local{};
    // The system gives seconds, with daylight saving time as it holds at that moment. Where it
    // can't convert, local time counts as UTC.
    return localtime_r(&seconds, &local) ? int64_t{local.tm_gmtoff} * 1000 : 0;
}

Date Date::Utc(int64_t moment) {
    using namespace std::chrono;
    const sys_time<milliseconds> time{milliseconds(moment)};
    // Rounds down even before 1970: moment -1 falls on 1969-12-31, at 23:59:59.999.
    const auto midnight = floor<days>(time);
    const year_month_day calendar(midnight);
    const hh_mm_ss clock(time - midnight);
    return {static_cast<int>(calendar.year()),
            static_cast<int>(static_cast<unsigned>(calendar.month())),
            static_cast<int>(static_cast<unsigned>(calendar.day())),
            static_cast<int>(clock.hours().count()),
            static_cast<int>(clock.minutes().count()),
            static_cast<int>(clock.seconds().count()),
            static_cast<int>(clock.subseconds().count())};
}

int64_t Date::ToMoment() const {
    using namespace std::chrono;
    // A day past the end of its month runs on into the next: February 30, 2026 becomes March 2.
    // The month itself must be valid.
    const sys_days midnight = std::chrono::year(year) / month / day;
    return midnight.time_since_epoch().count() * int64_t{86400000} + hour * int64_t{3600000} + minute * int64_t{60000} +
           second * int64_t{1000} + millisecond;
}

int Date::GetWeekday() const {
    const int64_t days = Date{year, month, day}.ToMoment() / 86400000;
    // Day 0 was a Thursday, hence the 4. Adding 7 keeps earlier days from going negative: day -5
    // gives -1, then 6, a Saturday.
    return static_cast<int>(((days + 4) % 7 + 7) % 7);
}

std::string Date::Text(std::string_view pattern, int64_t offset) const {
    std::string text;
    for (size_t at = 0; at < pattern.size();) {
        const char letter = pattern[at];
        if (letter == '\\' && at + 1 < pattern.size()) {
            text += pattern[at + 1];
            at += 2;
        } else if (letter == '\'' || letter == '"') {
            // A quote that is never closed runs to the end of the pattern.
            const size_t end = std::min(pattern.find(letter, at + 1), pattern.size());
            text += pattern.substr(at + 1, end - at - 1);
            at = end + 1;
        } else {
            // The whole run counts as one part, since its length chooses the form. A "\" at the
            // very end also lands here and stands for itself.
            const size_t end = std::min(pattern.find_first_not_of(letter, at), pattern.size());
            text += Part(*this, letter, end - at, offset).value_or(std::string(pattern.substr(at, end - at)));
            at = end;
        }
    }
    return text;
}

// The result must come through ToMoment and Utc unchanged, which rules out February 30, hour 24
// and minute 60. Fractions of a second are accepted but dropped, and a missing time reads as
// midnight.
std::optional<Date> Date::Parse(std::string_view text) {
    static const Pattern ISO(R"(^\s*(\d{4})-(\d\d?)-(\d\d?)(?:[T ](\d\d?):(\d\d)(?::(\d\d)(?:\.\d+)?)?)?\s*$)");
    static const Pattern AMERICAN(R"(^\s*(\d\d?)/(\d\d?)/(\d{4})(?: (\d\d?):(\d\d)(?::(\d\d))?(?: ?([AP])M)?)?\s*$)",
                                  Pattern::Ignored);
    const auto iso = ISO.Find(text), american = AMERICAN.Find(text);
    if (!iso && !american) return std::nullopt;
    const auto& groups = (iso ? iso : american)->groups;
    const auto number = [&](int group) { return groups[group].empty() ? 0 : std::stoi(groups[group]); };
    Date date{number(1), number(2), number(3), number(4), number(5), number(6)};
    if (american) {
        date = {number(3), number(1), number(2), number(4), number(5), number(6)};
        if (!groups[7].empty()) {
            if (date.hour < 1 || date.hour > 12) return std::nullopt;
            // 12 AM becomes 0, 12 PM stays 12 and 9 PM becomes 21.
            date.hour = date.hour % 12 + (groups[7] == "P" || groups[7] == "p" ? 12 : 0);
        }
    }
    // A date that the calendar doesn't have would come back as another one.
    if (date.month < 1 || date.month > 12 || Utc(date.ToMoment()) != date) return std::nullopt;
    return date;
}

// The function is declared before the link to the earlier source, so it is in place when the
// exchange shows this source to other threads.
TimeSource::TimeSource(std::function<int64_t()> read) : read(std::move(read)), before(source.exchange(this)) {}
TimeSource::~TimeSource() { source = before; }

}
