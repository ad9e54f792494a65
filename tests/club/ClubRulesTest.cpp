/*
 * Checks three club rules against hand-set values: which join button a player is offered, which
 * events the manager raises as the player's club changes, and where the donation counter starts.
 * The constructor lays down the common values and each test adds its own. Within a test the steps
 * build on one another, so moving a Set call changes what the later expectations mean.
 */
#include <gtest/gtest.h>

#include "TestFolders.h"
#include "club/ClubManager.h"
#include "club/screen/ClubJoinButton.h"
#include "core/events/MessageDispatcher.h"
#include "engine/text/Date.h"
#include "state/ServerValues.h"
#include "tasks/PerformTask.h"
#include "wire/messages/Club.h"
#include "wire/messages/Play.h"
#include "wire/messages/Social.h"

namespace Korvane {

using namespace ClientModels;

struct ClubRulesTest : testing::Test, ::Test::ServerValues {
    static constexpr int64_t NOW = 1'780'000'000'000;

    ClubRulesTest() {
        Set("/values/club/LEVEL/MAX_LEVEL", 1);
        // Seats are looked up by club level, so a club of level 1 holds one member and a single
        // entry in the member list fills it.
        Set("/values/club/MAX_MEMBERS", List<int>{0, 1});
        Set("/values/misc/CLUB_REJOIN_COOLTIME_MS", int64_t{120'000});
        Set("/me/level", 5);
        Set("/me/clubId", int64_t{0});
    }

    TestFolders folders;
    HeldClock calendar{NOW};
};

TEST_F(ClubRulesTest, TheJoinButtonFollowsThePlayerAndTheClub) {
    const auto offer = [&](bool isInvited = false) {
        const ClubJoinOffer made = ClubJoinOffer::For(Get<Ref<Blackboard>>("/answer"), isInvited);
        return fmt::format("{} {} {}", made.textKey, made.argument, made.uiJoinType);
    };
    Set("/answer/clubInfo/id", int64_t{9});
    Set("/answer/clubInfo/level", 1);
    EXPECT_EQ(offer(), "BUTTON_JOIN 0 default");
    Set("/answer/clubMemberList", BlackboardList{BlackboardUtils::CreateBlackboard("Member")});
    EXPECT_EQ(offer(), "BUTTON_REQUEST_TO_JOIN 0 request") << "it is full";
    // The club is still full here, so this also shows that the level limit (6 against his 5) goes
    // before fullness.
    Set("/answer/clubInfo/minPlayerLevel", 6);
    EXPECT_EQ(offer(), "CLUB_INFO_LEVEL_RESTRICTION 6 ");
    // Of the 120'000 ms only 999 are left, less than a whole second, and the offer treats the wait
    // as over.
    Set("/lastClubLeaveTimestamp", NOW - 119'001);
    EXPECT_EQ(offer(true), "BUTTON_ACCEPT 0 invite") << "whatever his level, and with less than a second to wait";
    Set("/userClubStateInfo/userClubState", UserClubState::REQUESTED);
    Set("/userClubStateInfo/requestedClubId", int64_t{9});
    EXPECT_EQ(offer(true), "CLUB_INFO_REQUESTED 0 ");
    // 120'000 - 90'000 leaves 30 seconds. The wait goes before the pending request, and an
    // invitation changes only the wording.
    Set("/lastClubLeaveTimestamp", NOW - 90'000);
    EXPECT_EQ(offer(), "BUTTON_JOIN_COOL_TIME 30 ");
    EXPECT_EQ(offer(true), "BUTTON_ACCEPT_COOL_TIME 30 ");
    Set("/clubId", int64_t{2});
    EXPECT_EQ(offer(), " 0 ");
}

TEST_F(ClubRulesTest, TheManagerTellsOfEachChangeOnce) {
    ClubManager& manager = *ClubManager::Instance();
    std::string heard;
    manager.OnClubJoined.Add([&](int64_t id) { heard += fmt::format("joined {}, ", id); });
    manager.OnClubLeaved.Add([&](int64_t id) { heard += fmt::format("left {}, ", id); });
    manager.OnClubCreated.Add([&](int64_t id) { heard += fmt::format("created {}", id); });
    manager.OnClubChanged.Add([&](int64_t from, int64_t to) { heard += fmt::format("{} to {}, ", from, to); });
    // Logging in twice must not make the manager report every change twice.
    for (int login = 0; login < 2; ++login) MessageDispatcher::Dispatch("OnSystemEvent", {"FinishedLogin"});
    // From 0 to 1 is a plain join, the repeated 1 is silent, 1 to 2 is a change and a join but no
    // leaving, 2 to 0 is a leaving, and 0 to 3 is a join again.
    for (const int64_t id : {1, 1, 2, 0, 3}) Set("/me/clubId", id);
    MessageDispatcher::Dispatch("OnMetaUIEvent", {"OnCreateClubSuccess", 0, int64_t{3}});
    EXPECT_EQ(heard, "joined 1, 1 to 2, joined 2, left 2, joined 3, created 3");
}

TEST_F(ClubRulesTest, ADonationBeginsAtWhatThePlayerCanPay) {
    Set("/values/club/DAILY_MAX_DONATION_COUNT", 3);
    Set("/values/club/DONATE_UNIT_CREDIT_LIST", List<int64_t>{0, 1000});
    Set("/club/level", 4);
    View& view = SceneObject::Create("Popup").Add<View>();
    // One donation of three is already made and a unit costs 1000. So 1500 coins pay for one more
    // (1 + 1 = 2) and 2000 for two (1 + 2 = 3), while 500 pay for none and the counter starts at
    // the full 3.
    for (const auto [coins, start] : {std::pair(1500, 2), {2000, 3}, {500, 3}}) {
        Set("/me/credit", int64_t{coins});
        ::Test::Perform(view, "GetDonateInitValue",
                        {{"clubInfo", Get<Ref<Blackboard>>("/club")}, {"dailyDonationCount", 1}});
        EXPECT_EQ(view.Board().GetValue<int>("saveDonateValue"), start) << coins;
    }
}

}
