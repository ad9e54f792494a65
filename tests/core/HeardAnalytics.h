#pragma once

#include "core/host/Analytics.h"

namespace Test {

// The sink of the reports while it lives. Keeps the custom events as texts: "client_fps type=lobby average=60;".
class HeardAnalytics {
public:
    HeardAnalytics() { RedoDoror::Analytics::InitializeAnalytics(std::make_unique<Sink>(notes)); }
    ~HeardAnalytics() { RedoDoror::Analytics::InitializeAnalytics(nullptr); }
    HeardAnalytics(const HeardAnalytics&) = delete;
    HeardAnalytics& operator=(const HeardAnalytics&) = delete;

    // Those since the last call.
    std::string Take() { return std::exchange(notes, ""); }

private:
    struct Sink : RedoDoror::IAnalytics {
        explicit Sink(std::string& notes) : notes(notes) {}
        std::string& notes;
        void CustomEvent(const std::string& name, const Engine::Dictionary<std::string, Engine::Value>& data) override {
            notes += name;
            for (const auto& [key, value] : data) notes += " " + key + "=" + value.Text();
            notes += ";";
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

    std::string notes;
};

}
