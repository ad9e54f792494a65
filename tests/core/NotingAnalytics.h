/*
 * Turns reported custom events into text in a string that the test owns, so that a test can
 * compare it whole, and drops the other game events of the interface.
 */
#pragma once

#include "core/host/Analytics.h"

namespace Test {

using namespace RedoDoror;

// Notes the custom events that are reported, each with its data.
struct NotingAnalytics : IAnalytics {
    explicit NotingAnalytics(std::string& notes) : notes(notes) {}
    // A reference, so the string must outlive this object.
    std::string& notes;

    void CustomEvent(const std::string& name, const Dictionary<std::string, Value>& data) override {
        // Nothing parts two events: a second name follows the last value directly unless the test
        // empties the string between them.
        notes += name;
        for (const auto& [key, value] : data) notes += " " + key + "=" + value.Text();
    }
    void buyin(int, const std::string&) override {}
    void spin(int, int64_t, int64_t, bool, bool) override {}
    void spin_funnel(int) override {}
    void bonus(int, int64_t, int, int64_t) override {}
    void freespin_trigger(int, int64_t, int, int, int, int) override {}
    void jackpot(int, int64_t, int64_t, int) override {}
    void big_win(int, int64_t, int64_t, int, bool) override {}
    void big_win_gamble(int, int64_t, int64_t, int, bool) override {}
    void keno_pick(int, int64_t, int64_t, int, int, const std::string&, int) override {}
    void keno_click_auto_change(int, int64_t, int64_t, int, bool) override {}
};

}
