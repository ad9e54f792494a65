/*
 * Checks the list of in-app messages: how full and partial updates change it, when timers show or
 * hide a message, which bonus a game offers, and the server's switches. Messages are built by
 * small helpers, passed to an update function and read back from the blackboard. The timer test
 * moves the inherited clock relative to a fixed now, and its steps depend on the timers started
 * before them.
 */
#include "state/inbox/InAppMessages.h"

#include <gtest/gtest.h>

#include "engine/files/Preferences.h"
#include "state/ServerValues.h"
#include "state/Switches.h"
#include "state/TimedEvents.h"
#include "wire/enums/Play.h"
#include "wire/messages/Inbox.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct InAppMessagesTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    // Preferences outlive a single test, so they are emptied before each one.
    InAppMessagesTest() { Preferences::Current().Clear(); }

    static InAppMessageInfo MakeMessage(int id, InAppMessageType type = InAppMessageType::POPUP) {
        InAppMessageInfo message;
        message.id = id;
        message.type = type;
        return message;
    }
    // A bonus on sale for game 12.
    template <class Data>
    static InAppMessageInfo MakeOffer(int id, InAppMessageType type, Data data) {
        InAppMessageInfo message = MakeMessage(id, type);
        data.gameId = 12;
        message.data = data;
        return message;
    }
};

}

TEST_F(InAppMessagesTest, AnUpdateKeepsTheOthers) {
    MessageList<InAppMessageInfo> first, update;
    first.push_back(MakeMessage(9));
    first.push_back(MakeMessage(8));
    UpdateInAppMessageList(first);
    update.push_back(MakeMessage(7));
    update.push_back(MakeMessage(9, InAppMessageType::SURVEY_POPUP));
    // A partial update replaces 9 where it stands and adds 7 behind the existing messages. 8 isn't
    // mentioned and would stay, so it is removed by id, which leaves 9 and 7.
    UpdatePartialInAppMessageList(update);
    RemoveIAMBlackboardById(8);
    const auto messages = GetInAppMessageList();
    ASSERT_EQ(messages.size(), 2u);
    EXPECT_EQ(GetIAMListFromType(InAppMessageType::SURVEY_POPUP)[0], messages[0]);
    EXPECT_EQ(messages[1]->sceneObject->name, "inAppMessageInfo");
}

TEST_F(InAppMessagesTest, WhatIsSentAgainAsItWasStaysInItsPlace) {
    // The component gives the message a nested object, so the test can tell whether children
    // survive an update as well.
    const auto makeWithButton = [](int id) {
        InAppMessageInfo message = MakeMessage(id);
        message.componentList.push_back({});
        return message;
    };
    MessageList<InAppMessageInfo> first, second;
    for (const int id : {9, 8, 7}) first.push_back(makeWithButton(id));
    UpdateInAppMessageList(first);
    const Ref offer = GetIAMBlackboard(8);
    const Ref button = ReadValue<BlackboardList>(offer, "componentList")[0];
    for (const int id : {6, 7, 8}) second.push_back(makeWithButton(id));
    // A full update drops 9, which is absent, and takes the new order. 7 and 8 are unchanged and
    // must keep their blackboards, because references to them, such as offer and button, would
    // otherwise break.
    UpdateInAppMessageList(second);
    EXPECT_EQ(GetIAMBlackboard(8), offer);
    EXPECT_TRUE(button);
    std::vector<int> ids;
    for (Blackboard* const message : GetInAppMessageList()) ids.push_back(ReadValue<int>(message, "id"));
    EXPECT_EQ(ids, (std::vector{6, 7, 8}));
}

TEST_F(InAppMessagesTest, ATimerRunsAndRests) {
    constexpr int64_t minute = 60'000;
    InAppMessageInfo message = MakeMessage(1);
    const auto isThere = [&](int64_t time) {
        clock.Set(now + time);
        return GetIAMListFromType(InAppMessageType::POPUP).size() == 1;
    };
    // Sends the message in its present form and starts its user timer at now, whatever time the
    // last check had moved the clock to.
    const auto show = [&] {
        MessageList<InAppMessageInfo> messages;
        messages.push_back(message);
        UpdateInAppMessageList(messages);
        clock.Set(now);
        SetIAMUserTimer(GetIAMBlackboard(message.id));
    };
    show();
    EXPECT_TRUE(isThere(0));
    message.endTimestamp = now + 5;
    show();
    // The end is exclusive: the message is there at now + 4 and gone at now + 5.
    EXPECT_TRUE(isThere(4));
    EXPECT_FALSE(isThere(5));

    message.endTimestamp = 0;
    message.useUserTimer = true;
    message.userTimerMin = 30;
    show();
    EXPECT_TRUE(isThere(30 * minute - 1));
    EXPECT_FALSE(isThere(30 * minute));
    // The clock stands at the end of the 30 minutes here. With no regeneration time set, starting
    // the timer again must not give the message a second run.
    SetIAMUserTimer(GetIAMBlackboard(1));
    EXPECT_FALSE(isThere(500 * minute)) << "it has had its time";

    // A new id, because the timer of message 1 is used up.
    message.id = 2;
    message.userTimerRegenMin = 60;
    show();
    // The 30 minutes are followed by 60 of rest, and at exactly 90 the rest still holds. The
    // second run begins 1 ms later, so it also ends 1 ms after minute 120.
    EXPECT_FALSE(isThere(90 * minute));
    EXPECT_TRUE(isThere(90 * minute + 1));
    EXPECT_TRUE(isThere(120 * minute));
    EXPECT_FALSE(isThere(120 * minute + 1));
}

TEST_F(InAppMessagesTest, AGameOffersItsGreatestBonus) {
    using enum InAppMessageType;
    MessageList<InAppMessageInfo> messages;
    messages.push_back(MakeOffer(1, BUY_A_BONUS_PURCHASE_POPUP, InAppMessageBuyBonusPurchasePopup()));
    messages.push_back(MakeOffer(2, SUPER_BONUS_PURCHASE_POPUP, InAppMessageSuperBonusPurchasePopup()));
    messages.push_back(MakeOffer(3, SUPER_BONUS_PURCHASE_POPUP, InAppMessageSuperBonusPurchasePopup()));
    messages.push_back(MakeOffer(4, COIN_BONUS_POPUP, InAppMessageCoinBonusPopup()));
    UpdateInAppMessageList(messages);
    const auto getOffer = [] { return ReadValue<int>(GetBonusIAMDict()[12], "id"); };
    // The coin bonus is left out until its switch is on. A super bonus beats the plain one, and of
    // the equal offers 2 and 3 the first wins.
    EXPECT_EQ(getOffer(), 2);
    Set("/values/misc/ENABLE_COIN_BONUS", true);
    EXPECT_EQ(getOffer(), 4);

    Set("/winxNumeratorDict", Dictionary<int, int64_t>{{5, 300}});
    EXPECT_EQ(GetWinXNumeratorFromTicketedBonusID(5), 300);
    // A bonus id without an entry falls back to 100.
    EXPECT_EQ(GetWinXNumeratorFromTicketedBonusID(6), 100);
}

TEST_F(InAppMessagesTest, SwitchesOfTheServer) {
    // A switch that the server didn't send counts as on.
    EXPECT_TRUE(IsABEnabled("NEW"));
    Set("/values/misc/NEW", false);
    EXPECT_FALSE(IsABEnabled("NEW"));
    EXPECT_TRUE(IsAvailableVerticalUI(""));
    // Here a missing switch counts as off, unlike above, and is logged.
    EXPECT_FALSE(IsAvailableVerticalUI("SHOP"));
    EXPECT_TRUE(log.Has("abTypeName:\"SHOP\" is invalid variable name."));
    Set("/values/misc/ENABLE_VERTICAL_MODE/SHOP", true);
    // The switch alone isn't enough; the screen must also be in portrait.
    EXPECT_FALSE(IsEnableVerticalUI("SHOP"));
    Set("/currentOrientation", Orientation::PORTRAIT);
    EXPECT_TRUE(IsEnableVerticalUI("SHOP"));
}
