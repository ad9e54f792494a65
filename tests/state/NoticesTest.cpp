/*
 * Checks which notices are offered as popups or in the full list, and when they end. The tests
 * feed notices in one at a time, move a held clock and switch a fake phone's notifications, then
 * compare the ids as text, so order counts too. Fetching the popups changes state: what is
 * returned counts as shown and begins its rest, so the number and order of those calls matter.
 */
#include <gtest/gtest.h>

#include "core/files/PlayerPrefsUtils.h"
#include "engine/device/NativeSide.h"
#include "engine/text/Date.h"
#include "state/ServerValues.h"
#include "state/inbox/Notices.h"
#include "wire/messages/Notice.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

// A phone that shows notifications, or not.
struct Phone : NativeSide {
    // The phone puts itself in place as the native side for as long as it lives and withdraws on
    // destruction, so no call reaches a dead object.
    Phone() { Use(this); }
    ~Phone() override { Use(nullptr); }
    Value Call(std::string_view, std::string_view method, std::span<const Value>) override {
        return method == "areNotificationsEnabled" ? Value(areNotificationsEnabled) : Value();
    }
    bool areNotificationsEnabled = true;
};

struct NoticesTest : testing::Test, Test::ServerValues {
    static void Add(int id, NoticeTypes type, int cooltimeSec = 0) {
        Notice notice;
        notice.id = id;
        notice.type = type;
        // The constraints are optional and must exist before a field of theirs is written.
        notice.constraints = NoticeConstraints();
        notice.constraints->cooltimeSec = cooltimeSec;
        Tell(notice);
    }
    // Sends a list of one as a partial update, so notices told earlier stay, and one with a known
    // id is replaced.
    static void Tell(const Notice& notice) {
        MessageList<Notice> notices;
        notices.push_back(notice);
        UpdatePartialNoticeList(notices);
    }
    static std::string GetIds(const BlackboardList& notices) {
        std::string ids;
        for (Blackboard* const notice : notices) ids += std::to_string(notice->GetValue<int>("id")) + " ";
        return ids;
    }

    // Must stay above clock: members are initialised in the order of declaration, and clock starts
    // from this value.
    const int64_t now = 1'800'000'000'000;
    HeldClock clock{now};
    Phone phone;
};

}

TEST_F(NoticesTest, RestOnceTheyWereShown) {
    Set("/userOptions/pushNotification", true);
    EXPECT_EQ(GetIds(GetPopupNoticeList()), "");
    Add(1, NoticeTypes::POPUP, 60);
    Add(2, NoticeTypes::INBOX, 60);
    Add(3, NoticeTypes::TEXT_POPUP, 60);
    Add(4, NoticeTypes::POPUP);
    Set("/values/misc/MAX_NOTICE_EXPOSURE_COUNT", 2);
    EXPECT_EQ(GetIds(GetPopupNoticeList()), "1 3 ");
    // A rest of 60 seconds still holds at exactly 60,000 ms, so just 4 is left to show. One
    // millisecond later 1 and 3 are back, and with a limit of 2 they crowd out 4.
    clock.Set(now + 60'000);
    EXPECT_EQ(GetIds(GetPopupNoticeList()), "4 ");
    EXPECT_EQ(GetIds(GetAllNoticeList(true, false)), "1 2 3 4 ");
    clock.Set(now + 60'001);
    EXPECT_EQ(GetIds(GetPopupNoticeList()), "1 3 ");

    RemoveNoticeItem(GetNoticeFromID(3));
    // The second removal gets whatever the lookup gives for an id already gone, and must do no
    // harm.
    RemoveNoticeItem(GetNoticeFromID(3));
    Add(4, NoticeTypes::INBOX);
    EXPECT_EQ(GetIds(Get<BlackboardList>("/noticeList")), "1 2 4 ");
    EXPECT_EQ(GetIds(GetNoticeListFromType({NoticeTypes::INBOX})), "2 4 ");
}

TEST_F(NoticesTest, RemindOfWhatKeepsNotificationsAway) {
    Add(1, NoticeTypes::POPUP);
    Add(11, NoticeTypes::POPUP_PUSH_OFF);
    Add(12, NoticeTypes::POPUP_PUSH_DEVICE_OFF);
    Add(13, NoticeTypes::POPUP_PUSH_SETTING_OFF);
    Notice pin;
    pin.id = 2;
    pin.type = NoticeTypes::POPUP;
    pin.action = Action();
    pin.action->type = ActionType::PIN_TO_TASKBAR;
    Tell(pin);
    const struct {
        bool isWanted, isAllowed;
        // Each reminder fits one cause: 11 when the player and the device both say no, 12 when
        // only the device does, 13 when only the player does. Reminders lead the popups but keep
        // their place in the full list, and the pin notice shows in neither.
        const char *popups, *all;
    } cases[] = {{false, false, "11 1 ", "1 11 "},
                 {true, false, "12 1 ", "1 12 "},
                 {false, true, "13 1 ", "1 13 "},
                 {true, true, "1 ", "1 "}};
    for (const auto& [isWanted, isAllowed, popups, all] : cases) {
        Set("/userOptions/pushNotification", isWanted);
        phone.areNotificationsEnabled = isAllowed;
        EXPECT_EQ(GetIds(GetPopupNoticeList()), popups);
        EXPECT_EQ(GetIds(GetAllNoticeList(false, false)), all);
    }
    EXPECT_EQ(GetIds(GetAllNoticeList(false, true)), "1 11 12 13 ");
}

TEST_F(NoticesTest, EndByThePlayersOwnTimer) {
    Notice notice;
    notice.id = 1;
    notice.constraints = NoticeConstraints();
    notice.constraints->useUserTimer = true;
    notice.constraints->userTimer = 30;
    Tell(notice);
    EXPECT_EQ(GetNoticeEndTimestamp(GetNoticeFromID(1)), 0);
    SetNoticeUserTimer(GetNoticeFromID(1));
    clock.Set(now + 5);
    SetNoticeUserTimer(GetNoticeFromID(1));
    // The timer is in minutes: 30 × 60,000 = 1,800,000 ms. It runs from the first call, so setting
    // it again 5 ms later doesn't move the end.
    EXPECT_EQ(GetNoticeEndTimestamp(GetNoticeFromID(1)), now + 1'800'000);
    notice.endTimestamp = now + 100;
    Tell(notice);
    EXPECT_EQ(GetNoticeEndTimestamp(GetNoticeFromID(1)), now + 100);
}
