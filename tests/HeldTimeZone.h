#pragma once

#include <stdlib.h>
#include <time.h>

#include <optional>
#include <string>

// Puts the device into a time zone for as long as it lives. "XXX-5:30" is five and a half hours ahead of UTC.
class HeldTimeZone {
public:
    explicit HeldTimeZone(const char* zone) {
        if (const char* const its = getenv("TZ")) before = its;
        setenv("TZ", zone, 1);
        tzset();
    }
    ~HeldTimeZone() {
        if (before) setenv("TZ", before->c_str(), 1);
        else unsetenv("TZ");
        tzset();
    }
    HeldTimeZone(const HeldTimeZone&) = delete;
    HeldTimeZone& operator=(const HeldTimeZone&) = delete;

private:
    std::optional<std::string> before;
};
