#pragma once

#include <cstdint>
#include <utility>

namespace Korvane {

// When the server gave the answer that is being applied, by its own clock. It never gives two the same time.
class AnswerTime {
public:
    // Until this goes. KorvaneHTTP has one around each answer; who applies an answer later makes his own.
    explicit AnswerTime(int64_t time) : before(std::exchange(current, time)) {}
    AnswerTime(const AnswerTime&) = delete;
    ~AnswerTime() { current = before; }

    // 0 while none is applied, and for one that doesn't say it.
    static int64_t Get() { return current; }

private:
    inline static int64_t current = 0;
    const int64_t before;
};

}
