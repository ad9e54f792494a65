#pragma once

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <utility>

// Prints a line a figure, with what it has to be, and remembers whether one fell short.
class Figures {
public:
    void AtMost(const char* what, double measured, double bound) {
        Print(what, measured, "at most", bound, measured <= bound);
    }
    void AtLeast(const char* what, double measured, double bound) {
        Print(what, measured, "at least", bound, measured >= bound);
    }
    int GetExitCode() const { return missed ? 1 : 0; }

private:
    void Print(const char* what, double measured, const char* side, double bound, bool met) {
        std::printf("%-72s %9.2f  (%s %g)%s\n", what, measured, side, bound, met ? "" : "  MISSED");
        missed = missed || !met;
    }
    bool missed = false;
};

// The seconds that the quickest of many runs takes: what else the machine does can only slow one down.
template <class F>
double Quickest(int runs, F&& run) {
    using Clock = std::chrono::steady_clock;
    double best = 1e9;
    for (int i = 0; i < runs; ++i) {
        const auto start = Clock::now();
        run();
        best = std::min(best, std::chrono::duration<double>(Clock::now() - start).count());
    }
    return best;
}

// The same for two that are compared. They take turns, so that both meet the same conditions.
template <class A, class B>
std::pair<double, double> QuickestOfTwo(int runs, A&& a, B&& b) {
    std::pair<double, double> best{1e9, 1e9};
    for (int i = 0; i < runs; ++i) {
        best.first = std::min(best.first, Quickest(1, a));
        best.second = std::min(best.second, Quickest(1, b));
    }
    return best;
}
