/*
 * Checks which events the trackers pass on to the phone and what they report to the server. Start
 * gives both managers the same table of tokens and discards the calls made meanwhile, so a test
 * reads just those that its own steps cause. Pass then runs game time for whatever depends on it.
 */
#include "TestFolders.h"
#include "analytics/Columns.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "analytics/trackers/AdjustManager.h"
#include "analytics/trackers/FIREventManager.h"
#include "analytics/trackers/ThridPartyTimeTrackingAdjust.h"
#include "device/Phone.h"
#include "engine/app/Input.h"
#include "engine/files/Preferences.h"
#include "engine/web/WebTransfer.h"
#include "net/ServerFixture.h"
#include "wire/messages/Account.h"
#include "wire/messages/Session.h"

using namespace Korvane;

namespace {

struct TrackersTest : TestFolders, Test::ServerTest {
    TrackersTest() {
        settings.clientVersion = "1.0.0";
        ThirdPartyAnalyticsManager::UpdateRevenueSection({1, 3, 5, 6, 7, 8});
    }
    void Start(const Dictionary<std::string, std::string>& tokens) {
        adjust.Initialize(tokens);
        trackers.GetOrAdd<FIREventManager>()->Initialize(tokens);
        phone.TakeCalls();
    }
    void Pass(int seconds) {
        for (int i = 0; i < 4 * seconds; ++i) {
            FinishTransfers();
            world.Frame(0.25);
            // Cleared after a frame, so that a touch pushed by a test counts in one frame and not
            // in those that follow.
            Input::Clear();
        }
    }

    Phone phone;
    SceneObject& trackers = SceneObject::Create("Trackers");
    AdjustManager& adjust = trackers.Add<AdjustManager>();
};

TEST_F(TrackersTest, TheyHearOnlyTheNamesThatHaveTokens) {
    Start({{"tier_up:05", "a"}, {"aos_tier_up:05", "b"}});
    // Without a token login is dropped. The other name goes out plainly and with aos_ before it,
    // as both have tokens, and its colon becomes an underscore for FIR.
    ThirdPartyAnalyticsManager::SendEvent("login");
    ThirdPartyAnalyticsManager::SendEvent("tier_up:05");
    EXPECT_EQ(phone.TakeCalls(),
              "sendAdjustEvent a;sendFIREvent tier_up_05;sendAdjustEvent b;sendFIREvent aos_tier_up_05;");
}

TEST_F(TrackersTest, APurchaseIsToldWhenItReachesAnotherSection) {
    Start({{"purchase_1", "1"}, {"purchase_2", "2"}, {"purchase_3", "3"}, {"purchase_6", "6"}});
    // The sum before a purchase is spent minus price. From 2 to 3 a section is reached, from 1 to
    // 2 none. From 8 to 58 nothing is told although purchase_6 has a token, because 8 already lies
    // at the last limit.
    for (const auto& [price, spent, told] :
         {std::tuple{4.99, 4.99, "3"}, {0.3, 0.3, "1"}, {1, 3, "2"}, {1, 2, ""}, {50, 58, ""}}) {
        ThirdPartyAnalyticsManager::SendConversionValueEvent(price, spent);
        EXPECT_EQ(phone.TakeCalls(), *told ? fmt::format("sendAdjustEvent {0};sendFIREvent purchase_{0};", told) : "");
    }
}

TEST_F(TrackersTest, AnAttributionIsReportedUntilTheServerAcceptsIt) {
    Answer("/api/v2/report/adjust", {500});
    Preferences::Current().SetText("PREV_ADJUST_DATA", R"({"trackerName": "ad", "campaign": "spring"})");
    Start({});
    // The refused report is not repeated within 59 seconds, and until one is accepted the tracker
    // name stays out of the state.
    Pass(59);
    EXPECT_EQ(server.GetRequests().size(), 1u);
    EXPECT_FALSE(BiEventUtils::STATE.Has("/trackerName"));

    Pass(200);
    const auto requests = server.GetRequests();
    ASSERT_EQ(requests.size(), 3u);
    EXPECT_EQ(ClientModels::ReportAdjustRequestV2::Deserialize(requests[1].body).trackerName, "ad");
    EXPECT_EQ(ClientModels::UaFeaturedSlotRequestV1::Deserialize(requests[2].body).campaign, "spring");
    EXPECT_EQ(BiEventUtils::STATE.TextOrEmpty("/trackerName"), "ad");
    EXPECT_FALSE(Preferences::Current().Has("PREV_ADJUST_DATA") || Preferences::Current().Has("AdjustCampaignKey"));
}

TEST_F(TrackersTest, PlayTimeCountsOnlyWhileThePlayerIsThere) {
    Start({{"playtime", "t"}});
    trackers.Add<ThridPartyTimeTrackingAdjust>().Initialize();
    Pass(310);
    EXPECT_EQ(phone.TakeCalls(), "");

    ThridPartyTimeTrackingAdjust::EnableTracking("mistplay_install");
    Pass(310);
    EXPECT_TRUE(phone.TakeCalls().starts_with("sendAdjustEventWithParameter t"));
    // These idle seconds do not add up to an event. After the touch 290 seconds are still too few,
    // and 20 more suffice.
    Pass(1000);
    Input::Push({.kind = InputEvent::Kind::PointerDown});
    Pass(290);
    EXPECT_EQ(phone.TakeCalls(), "");
    Pass(20);
    EXPECT_NE(phone.TakeCalls(), "");
}

}
