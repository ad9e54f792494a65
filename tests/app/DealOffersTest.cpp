/*
 * Checks when a deal message ends and when it may be opened again. With the clock held, one test
 * puts message 7 on the main board and keeps the player's own start time as text under
 * "IAMTimer:7". A table of end times goes through GetDealIamEndTimestamp first. Then "IAMDeal_ID"
 * names the message as the current deal and OpenDealIam is tried against a router double. The
 * second half builds on the values that the last row of the table leaves behind.
 */
#include <gtest/gtest.h>

#include "app/popup/DealOffers.h"
#include "blackboard/Boards.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"

using namespace Korvane;
using namespace Korvane::MetaPopupUtils;

namespace Test {

// Answers for the router: isValid is what it says about a deal, and shown keeps the last id asked
// for. There -1 means nothing was asked and 0 that the request came by trigger type.
class MessageRouterDouble : public InAppMessageRouter {
    OBJECT(MessageRouterDouble)

    bool IsValidIAMasDeal(Blackboard&) override { return isValid; }
    bool TriggerIAMByID(int id, SceneObject*) override { return shown = id, true; }
    bool TriggerIAM(ClientModels::InAppMessageTriggerType, SceneObject*) override { return shown = 0, false; }

    bool isValid = true;
    int shown = -1;
};
DESCRIBE(MessageRouterDouble, InAppMessageRouter)

}

using namespace Test;

TEST(DealOffersTest, ADealIsShownAgainWhileItLasts) {
    Boards boards;
    const HeldClock clock(1'800'000'000'000);
    const int64_t now = Now();
    Blackboard& message = *BlackboardUtils::CreateBlackboard("Message");
    BlackboardUtils::AddToBlackboardList(&boards.main, "inAppMessageList", &message);
    BlackboardUtils::SetOrCreateValue(&message, "id", 7);
    struct Case {
        int64_t end;
        int minutes;
        int64_t started, expected;
    };
    // An expected 0 is no end and -1 is over. Thirty minutes begun one minute ago leave 29. With
    // both limits the earlier one wins, so now + 5 beats now + 30 minutes. In the last row the
    // start is 0, so the timer ran out long ago although the server's end is still ahead.
    const Case cases[] = {{0, 0, 0, 0},
                          {now - 1, 0, 0, -1},
                          {-5, 0, 0, -1},
                          {0, 30, now - 60'000, now + 29 * 60'000},
                          {now + 5, 30, now, now + 5},
                          {now + 5, 30, 0, -1}};
    for (const auto& [end, minutes, started, expected] : cases) {
        BlackboardUtils::SetOrCreateValue(&message, "endTimestamp", end);
        BlackboardUtils::SetOrCreateValue(&message, "useUserTimer", minutes > 0);
        BlackboardUtils::SetOrCreateValue(&message, "userTimerMin", minutes);
        Preferences::Current().SetText("IAMTimer:7", std::to_string(started));
        EXPECT_EQ(GetDealIamEndTimestamp(&message), expected);
    }

    const auto trigger = ClientModels::InAppMessageTriggerType::ANY_PURCHASE_CLICK_GET_BUTTON;
    auto& router = SceneObject::Create("Router").Add<MessageRouterDouble>();
    Preferences::Current().SetText("IAMDeal_ID", "7");
    EXPECT_FALSE(OpenDealIam(nullptr, trigger, true)) << "it is over";
    Preferences::Current().SetText("IAMTimer:7", std::to_string(now));
    // The timer is fresh now, and this call differs from the next in its last argument alone:
    // false opens nothing, true shows message 7.
    EXPECT_FALSE(OpenDealIam(nullptr, trigger, false));
    EXPECT_TRUE(OpenDealIam(nullptr, trigger, true));
    EXPECT_EQ(router.shown, 7);
    router.isValid = false;
    // A deal the router turns down is also forgotten: its stored id is gone afterwards.
    EXPECT_FALSE(OpenDealIam(nullptr, trigger, true));
    EXPECT_FALSE(Preferences::Current().Has("IAMDeal_ID"));
    Preferences::Current().Clear();
}
