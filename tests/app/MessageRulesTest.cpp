/*
 * Covers the rules that decide how long an in-app message lasts, which one is the current deal and
 * whom a restriction lets through. The messages are blackboards in the "inAppMessageList" of the
 * main board, while start times and the id of the deal live in the preferences. The clock is held
 * at NOW, so expected ends can be written as exact sums.
 */
#include <gtest/gtest.h>

#include "app/messages/DealOffers.h"
#include "app/messages/MessageRules.h"
#include "blackboard/Boards.h"
#include "engine/files/Preferences.h"
#include "engine/text/Date.h"
#include "wire/enums/Inbox.h"

using namespace Korvane;

namespace {

struct MessageRulesTest : testing::Test {
    // Preferences::Current() is shared between tests, so a deal or a timer left in it would show
    // up in the next one.
    ~MessageRulesTest() override { Preferences::Current().Clear(); }

    Blackboard* Add(int id) {
        Blackboard* const message = BlackboardUtils::CreateBlackboard("Message");
        BlackboardUtils::AddToBlackboardList(&boards.main, "inAppMessageList", message);
        message->SetValue("id", id);
        return message;
    }

    static constexpr int64_t NOW = 1'800'000'000'000, MINUTE = 60'000;
    Boards boards;
    const HeldClock clock{NOW};
};

}

TEST_F(MessageRulesTest, AMessageEndsWithTheServersTimeOrThePlayersOwn) {
    using enum ClientModels::InAppMessageType;
    // With a rest, a timer starts over: 30 minutes plus 60 of rest make a round of 90. Exactly 90
    // minutes after the start the message still rests, hence -1; at 91 a new run of 30 full
    // minutes is given. An expected 0 means no end, which the last type gets even though its
    // server time has passed.
    const struct {
        ClientModels::InAppMessageType type;
        int64_t end;
        int minutes, rest;
        int64_t started, expected;
    } cases[] = {{POPUP, 0, 0, 0, 0, 0},
                 {POPUP, NOW - 1, 0, 0, 0, -1},
                 {POPUP, -5, 0, 0, 0, -1},
                 {POPUP, 0, 30, 0, NOW - MINUTE, NOW + 29 * MINUTE},
                 {POPUP, NOW + 5, 30, 0, NOW, NOW + 5},
                 {POPUP, NOW + 5, 30, 0, 0, -1},
                 {POPUP, 0, 30, 60, NOW - 90 * MINUTE, -1},
                 {POPUP, 0, 30, 60, NOW - 91 * MINUTE, NOW + 30 * MINUTE},
                 {SUPER_BONUS_PURCHASE_POPUP, NOW - 1, 0, 0, 0, 0}};
    Blackboard* const message = Add(7);
    for (const auto& [type, end, minutes, rest, started, expected] : cases) {
        message->SetValue("type", type);
        message->SetValue("endTimestamp", end);
        message->SetValue("useUserTimer", minutes > 0);
        message->SetValue("userTimerMin", minutes);
        message->SetValue("userTimerRegenMin", rest);
        Preferences::Current().SetText("IAMTimer:7", std::to_string(started));
        EXPECT_EQ(IAMUtils::GetEndTimestamp(message), expected);
        // The deal variant agrees for POPUP; for the other type in the table it gives -1, where
        // the general rule says 0.
        EXPECT_EQ(MetaPopupUtils::GetDealIamEndTimestamp(message), type == POPUP ? expected : -1);
    }
}

TEST_F(MessageRulesTest, ADealLastsUntilItIsUsedUpOrFollowed) {
    Blackboard *const deal = Add(7), *const next = Add(8);
    deal->SetValue("useDeal", true);
    deal->SetValue("endTimestamp", NOW + MINUTE);
    deal->SetValue("nextSequentialIamId", 8);
    deal->SetValue("cooltimeSec", 60);
    deal->SetValue("maxExposureCount", 1);

    IAMUtils::MakeDeal(deal);
    IAMRules::SetCoolTime(deal);
    // Message 9 has no "useDeal", so handing it to MakeDeal leaves the current deal in place. The
    // cool time makes the deal invalid as an ordinary message but does not end it.
    IAMUtils::MakeDeal(Add(9));
    EXPECT_FALSE(IAMRules::IsValidIAM(deal));
    EXPECT_EQ(IAMUtils::FindDeal(), deal) << "a deal doesn't rest";
    // Message 8 is the one named by nextSequentialIamId. Its arrival ends the deal, and as it has
    // no "useDeal" itself, none is left.
    IAMUtils::MakeDeal(next);
    EXPECT_FALSE(IAMUtils::FindDeal());

    IAMUtils::MakeDeal(deal);
    // One exposure reaches the maxExposureCount of 1, so the deal is used up and its stored id is
    // removed too.
    IAMRules::SetExposureCount(deal);
    EXPECT_FALSE(IAMUtils::FindDeal());
    EXPECT_FALSE(Preferences::Current().Has("IAMDeal_ID"));

    // A stored id that can't be read as a number counts as no deal instead of throwing.
    Preferences::Current().SetText("IAMDeal_ID", "no number");
    EXPECT_FALSE(IAMUtils::FindDeal());
}

TEST_F(MessageRulesTest, ARestrictionComparesInTheKindOfThePlayersValue) {
    BlackboardUtils::GetOrCreateBlackboard(&boards.main, "me")->SetValue("level", 9);
    Blackboard* const restriction = BlackboardUtils::CreateBlackboard("Restriction");
    // The level is the number 9 and the restriction's value is text. Compared as texts, "9" < "10"
    // would be false; the expected true needs numbers. A value that is no number, or a property
    // the player lacks, does not hold.
    for (const auto& [property, value, holds] :
         {std::tuple{"level", "10", true}, {"level", "9", false}, {"level", "ten", false}, {"age", "10", false}}) {
        restriction->SetValue("userProperty", property);
        restriction->SetValue("operation", "<");
        restriction->SetValue("value", value);
        EXPECT_EQ(IAMRules::CheckRestriction(restriction), holds) << property << " < " << value;
    }
}
