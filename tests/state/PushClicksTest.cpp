/*
 * Checks that a clicked push notice is kept on the blackboard until a user id is known, and is
 * then reported and removed.
 */
#include <gtest/gtest.h>

#include "core/NotingAnalytics.h"
#include "engine/text/Date.h"
#include "state/PushClicks.h"
#include "state/ServerValues.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;

TEST(PushClicks, WaitForTheLogin) {
    ::Test::ServerValues server;
    std::string told;
    Analytics::InitializeAnalytics(std::make_unique<::Test::NotingAnalytics>(told));
    const HeldClock clock(10'000);
    SetPushNoticeData({.type = "old"});
    // Takes the place of the older notice. What is stored is the distance, 10000 - 4000 = 6000,
    // not the time itself.
    SetPushNoticeData({.type = "coupon", .comment = "hi", .ts = 4'000, .templateId = "t", .couponCode = "c"});
    EXPECT_EQ(told, "");
    EXPECT_EQ(server.Get<std::string>("/pushInfo/type"), "coupon");
    EXPECT_EQ(server.Get<int64_t>("/pushInfo/ts"), 6'000);

    server.Set("/me/userId", std::string("me"));
    server.Set("/lastNotificationId", std::string("n7"));
    SetPushNoticeData({.type = "coupon"});
    EXPECT_EQ(told,
              "client_click_pn message_type=coupon comment= distance_from_receiving_pn=0 template_id= "
              "pn_id=n7 onesignal_id= coupon_code=");
    EXPECT_FALSE(server.main.GetVariable("pushInfo"));
    // The analytics write into the local string, so they must go before it does.
    Analytics::InitializeAnalytics(nullptr);
}
