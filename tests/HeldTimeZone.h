#pragma once

#include <stdlib.h>
#include <time.h>

// Puts the device into a time zone for as long as it lives. "XXX-5:30" is five and a half hours ahead of UTC.
class HeldTimeZone {
public:
    explicit HeldTimeZone(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
    ~HeldTimeZone() {
        unsetenv("TZ");
        tzset();
    }
    HeldTimeZone(const HeldTimeZone&) = delete;
    HeldTimeZone& operator=(const HeldTimeZone&) = delete;
};
