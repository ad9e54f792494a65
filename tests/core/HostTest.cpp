#include <gtest/gtest.h>

#include "HeldTimeZone.h"
#include "core/NotingAnalytics.h"
#include "core/TestHost.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"

using namespace RedoDoror;
using namespace Test;

namespace {

struct Host : TestHost {
    explicit Host(std::string& notes) : notes(notes) {}
    std::string& notes;

    void SelectGame(int gameId) override { notes += "select " + std::to_string(gameId) + ";"; }
    void SlotSpin(int64_t bet, int64_t extra, const Value& data, Done success, Done error) override {
        notes += "spin " + std::to_string(bet + extra) + data.Text() + ";";
        success();
        error();
    }
    bool IsIgnoredUser(const std::string& userId, int) override { return userId == "pest"; }
    void SubscribeBackButton(int id, Callback<void()>) override { notes += "back " + std::to_string(id) + ";"; }
};

}

TEST(MetaSystem, ForwardsToTheHostThatWasInstalledLast) {
    World world;
    CapturedLog log;
    std::string first, second;
    EXPECT_THROW(MetaSystem::SelectGame(1), std::logic_error);
    MetaSystem::SubscribeBackButton(1, nullptr);
    MetaSystem::InitializeMetaSystem(std::make_unique<Host>(first));
    MetaSystem::InitializeMetaSystem(std::make_unique<Host>(second));
    MetaSystem::SelectGame(5);
    MetaSystem::SlotSpin(2, 3, "x", [&] { second += "done;"; }, nullptr);
    MetaSystem::SubscribeBackButton(7, nullptr);
    EXPECT_EQ(first, "");
    EXPECT_EQ(second, "select 5;spin 5x;done;back 7;");
    EXPECT_TRUE(MetaSystem::IsIgnoredUser("pest", 0));
    MetaSystem::AddUserCredit(1LL << 40);
    EXPECT_EQ(MetaSystem::GetUserCredit(), 1LL << 40);

    Destroy(*MetaSystem::Instance()->sceneObject);
    world.Frame(0.01);
    MetaSystem::SubscribeBackButton(8, nullptr);
    MetaSystem::UnSubscribeBackButton(8);
    EXPECT_THROW(MetaSystem::SelectGame(6), MissingObject);
}

TEST(MetaSystem, TellsTheTimeOfTheDevice) {
    const HeldClock clock(999);
    const auto inZone = [](const char* zone) {
        const HeldTimeZone held(zone);
        return std::pair(MetaSystem::GetTimeZoneOffset(), MetaSystem::GetLocalTimeStamp() - MetaSystem::GetTimeStamp());
    };
    EXPECT_EQ(MetaSystem::GetTimeStamp(), 999);
    EXPECT_EQ(inZone("AAA+03:30"), std::pair(-3, int64_t{-12'600'000}));
    EXPECT_EQ(inZone("AAA-05:45"), std::pair(5, int64_t{20'700'000}));
}

TEST(Analytics, ForwardToTheSink) {
    std::string notes;
    Analytics::InitializeAnalytics(std::make_unique<NotingAnalytics>(notes));
    Analytics::CustomEvent("client_fps", {{"type", "slot_enter"}, {"average", 60}});
    EXPECT_EQ(notes, "client_fps type=slot_enter average=60");
    Analytics::InitializeAnalytics(nullptr);
    EXPECT_THROW(Analytics::spin_funnel(1), std::logic_error);
}
