/*
 * Drives the friends popup, club invitations, profiles, rankings and the wall of great wins
 * through the user interface against a local game server. A test first shapes the server's data
 * with Amend, Prepare or BeMember, then calls Start, taps its way through the screens and waits
 * for the texts that prove the result. FriendsTour adds the shared steps, and CountFriends ties
 * the two sides together by comparing the server's friends with the list that the client holds.
 * Tests that change a login answer or the starting data do so before Start, since the client reads
 * them while it starts.
 */
#include "club/ClubTour.h"
#include "core/text/FormatUtility.h"
#include "events/EventSender.h"
#include "local/features/social/Friends.h"
#include "local/features/social/Residents.h"
#include "state/Changes.h"
#include "state/social/Friends.h"
#include "state/social/IgnoredUsers.h"
#include "views/Profiles.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Account.h"

namespace Korvane {

namespace {

struct FriendsTour : ClubTour {
    // Prepare runs the lambda on the server's data, so the number returned is the server's. The
    // client's list is checked against it on the way, which means that calling this also tests
    // that both sides agree at that moment.
    size_t CountFriends() {
        size_t count = 0;
        Prepare([&](Local::Call& call) { count = Local::GetFriends(call).size(); });
        EXPECT_EQ(BlackboardQueryUtils::GetFriendList(true).size(), count);
        return count;
    }
    // Rows share one object name, so the row is picked by a text within it. The short run
    // afterwards gives the list time to react before the next step looks at it.
    void TapOf(std::string_view part, std::string_view button, std::string_view cell = "Friend Cell") {
        TapInRow(cell, part, button);
        Run(0.3);
    }
    // Leaves the popup open on its requests tab; a caller who needs the lobby has to go back
    // himself.
    void AcceptAllRequests() {
        Tap("Button Lobby Friend");
        Tap("Tab Requests");
        Tap("Button Accept All");
        WaitForText("Nobody is waiting");
    }
};

}

TEST_F(FriendsTour, MakesFriendsAndTradesGifts) {
    Start();
    EXPECT_EQ(Text("Button Lobby Friend/Badge"), "3");
    Tap("Button Lobby Friend");
    Stop("no friends");
    TapOf("Dev", "Button X");
    EXPECT_EQ(Text("Friends Popup").find("Dev"), std::string::npos);
    EXPECT_EQ(Get<BlackboardList>("/friendEncourageList").size(), 4);
    TapOf("Emi", "Button Bottom");
    EXPECT_EQ(Get<BlackboardList>("/friendEncourageList").size(), 3) << "she is no longer one whom he could win";
    Tap("Tab Requests");
    Stop("requests");
    TapOf("Bruno", "Button X");
    TapOf("Ada", "Button Bottom");
    Tap("Button Accept All");
    WaitForText("Nobody is waiting");
    EXPECT_EQ(CountFriends(), 3u);

    Tap("Tab Friends");
    // The row for adding by code is further down, and the list has to be moved there before the
    // row can be tapped.
    Find("Friends/List")->Get<RecyclingList>()->MoveToIndex(2);
    TapOf("Add by code", "Button Player");
    Tap("Popup Add Friend Code/Input Field");
    Type("24681");
    Tap("Button Add");
    WaitForText("Nobody has this friend code");
    Stop("code");
    Tap("Popup Add Friend Code/Input Field");
    // The refused code is still in the field. End puts the cursor behind it, so typing 0 turns
    // 24681 into 246810, which is accepted.
    Press(Key::End);
    Type("0");
    Tap("Button Add");
    WaitUntilGone("Popup Add Friend Code");
    WaitForText("Friends: 4 of 100");
    Stop("friends");

    const int64_t before = Me().credit;
    Tap("Tab Collect");
    Stop("collect");
    // Read before the tap, because the label has to be compared with what was really paid: it must
    // end with the difference between the balances after and before.
    const std::string promise = Text("Button Collect Gifts");
    Tap("Button Collect Gifts");
    WaitFor("Coin Shower");
    WaitForText("No gifts are waiting");
    EXPECT_TRUE(promise.ends_with(FormatUtility::CommaNumberFormat(Me().credit - before))) << promise;
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    Tap("Tab Send");
    Tap("Button Send Gifts");
    WaitForText("Nobody is left");
    Stop("sent");

    Tap("Tab Friends");
    // Far more than the four friends there are, so this asks for the end of the list, where the
    // long absent are grouped under their own heading.
    Find("Friends/List")->Get<RecyclingList>()->MoveToIndex(99);
    WaitForText("10 DAYS OR MORE");
    TapOf("Farid", "Button X");
    // Sent while the question about Farid is still open: the answer given next must still remove
    // him, and the count falls from 4 to 3.
    Changes::Tell();
    Tap("Button Yes");
    WaitForText("Friends: 3 of 100");
    // Farid was the last one under that heading, so the heading has to go with him.
    EXPECT_EQ(Text("Friends Popup").find("10 DAYS"), std::string::npos);
    EXPECT_EQ(CountFriends(), 3u);

    Tap("Tab Celebrities");
    Stop("celebrities");
    TapOf("Hugo", "Button Player");
    WaitForText("777777");
}

// Names come from other people, so markup, excessive length, format braces, line breaks and mixed
// scripts must be shown as plain text and not act on the layout.
TEST_F(FriendsTour, NamesStayInTheirCells) {
    const auto person = [](int number, std::string name) {
        return Json::Object{{"userId", fmt::format("odd-{}", number)}, {"name", name}};
    };
    server->Amend("residents", Json::Object{{"others", Json::List{person(1, "<size=90><color=red>Big"),
                                                                  person(2, std::string(3000, 'W')),
                                                                  person(3, "🦊🦊 {0} 猫 مرحبا\n\n\nx")}}});
    Amend("friends", R"({"requests": ["odd-1", "odd-2", "odd-3"]})");
    Start();
    Tap("Button Lobby Friend");
    Tap("Tab Requests");
    // The tag's words stay readable, but the complete tag must not turn up in the popup's text, as
    // the next check demands.
    WaitForText("color=red>Big");
    EXPECT_EQ(Text("Friends Popup").find("<size=90>"), std::string::npos);
    Stop("names");
}

TEST_F(FriendsTour, InvitesAFriendToHisMachine) {
    Amend("friends", R"({"requests": ["resident-hugo"]})");
    BeMember();
    Start();
    AcceptAllRequests();
    Back();
    Enter("golden");
    Tap("Seat 4/Button Empty");
    WaitForText("Here already");
    EXPECT_FALSE(CanTap("Button Invite"));
    // Selecting all and then tapping Farid's toggle takes him out again, so the invitation goes to
    // the others only.
    Tap("Button Select All");
    TapOf("Farid", "Toggle", "Invite Friend Row");
    Stop("invite");
    Tap("Button Invite");
    WaitUntilGone("Popup Invite Friends");

    Tap("Seat 4/Button Empty");
    WaitForText("Invited");
    // A row keeps its toggle only while its friend can still be asked, so one toggle is left after
    // the others were invited.
    EXPECT_EQ(FindAll("Invite Friend Row/Toggle").size(), 1u) << "only Farid wasn't asked";
    Tap("Tab Club");
    WaitForText("Bruno");
    EXPECT_EQ(FindAll("Invite Friend Row").size(), 2u);
    Stop("club");
    Back();
    // The guest takes the seat some time after the invitation, hence a wait instead of a direct
    // check.
    WaitUntil("the guest", [&] { return Text("Seat 4/Text Name") == "Hugo"; });
}

TEST_F(FriendsTour, InvitesAMemberOfHisClub) {
    Prepare([](Local::Call& call) {
        // Jun has to leave his old club first: FindClubOf looks up the club he is in now, and the
        // result is dereferenced, so he must belong to one when this runs.
        Local::RemoveMember(*Local::FindClubOf(call, "resident-jun"), "resident-jun");
        Local::AddMember(*Local::FindClub(call, LUCKY_STARS), {.userId = "resident-jun", .name = "Jun"},
                         ClientModels::ClubAuthority::MEMBER);
    });
    BeMember();
    Start();
    Enter("golden");
    Tap("Seat 4/Button Empty");
    // He has no friends here, so the first tab has nothing to select and Jun can only be reached
    // through the club tab.
    WaitForText("nobody to invite");
    EXPECT_FALSE(CanTap("Button Select All"));
    Tap("Tab Club");
    TapOf("Jun", "Toggle", "Invite Friend Row");
    EXPECT_EQ(FindAll("Invite Friend Row").size(), 3u);
    Stop("club");
    Tap("Button Invite");
    WaitUntil("the guest", [&] { return Text("Seat 4/Text Name") == "Jun"; });
}

TEST_F(FriendsTour, AsksWhomHeMeetsToBeAFriendToJoinTheClubAndToPlay) {
    BeMember();
    Start();
    OpenProfile("resident-farid");
    WaitFor("Button Invite Club");
    EXPECT_FALSE(Find("Button Nudge")) << "he is a stranger yet";
    Stop("stranger");
    Tap("Button Add Friend");
    WaitUntilGone("Button Add Friend");
    Tap("Button Invite Club");
    WaitForText("Invitation sent");
    Tap("Button Yes");
    Stop("friend");
    Tap("Button Nudge");
    WaitForText("reminder is on its way");
    Tap("Button Yes");
    // One reminder is all he may send for now; the button goes once it is on its way.
    EXPECT_FALSE(Find("Button Nudge"));
    Stop("asked");
    EXPECT_EQ(CountFriends(), 1u);
    // Checks on the server that both requests had their effect: Farid is in the player's own club
    // and has come online.
    Prepare([](Local::Call& call) {
        EXPECT_EQ(Local::FindClubOf(call, "resident-farid"), Local::FindMyClub(call));
        EXPECT_TRUE(Local::IsOnline(call, "resident-farid"));
    });
}

TEST_F(FriendsTour, IsPaidOnceForNewFriends) {
    Start();
    Tap("Button Lobby Friend");
    Tap("Button Encourage");
    // Flips Dev's toggle before confirming, and three friends are made. The payment is 25,000 in
    // all, and the button that led here is gone afterwards, so it can't be claimed twice.
    TapOf("Dev", "Toggle", "Friend Suggest Choose Cell");
    Stop("suggested");
    const int64_t before = Me().credit;
    Tap("Button Get");
    WaitUntilGone("Popup Friend Encourage");
    EXPECT_EQ(Me().credit, before + 25'000);
    EXPECT_EQ(Get("/me/credit"), Me().credit);
    EXPECT_EQ(CountFriends(), 3u);
    EXPECT_FALSE(Find("Button Encourage"));
    Stop("friends");
}

TEST_F(FriendsTour, AFullListTakesNobody) {
    // A limit of 0 makes the list full from the start, so the first request already meets the
    // refusal.
    Amend("friends", R"({"answers": {"LoginResponse": {"values": {"misc": {"FRIEND_COUNT_MAX": 0}}}}})");
    Start();
    Tap("Button Lobby Friend");
    TapOf("Emi", "Button Bottom");
    WaitForText("Your list of friends is full");
    Stop("full");
    EXPECT_EQ(CountFriends(), 0u);
}

TEST_F(FriendsTour, PutsAGreatWinOnTheWallUnlessTheSettingsSayNo) {
    // Picks spots 1 to 4 and fixes the drawn balls to the same four, so every pick hits. The round
    // must be fixed before the spin that uses it.
    const auto winAtKeno = [&] {
        Enter("keno");
        for (const char* const spot : {"Spot 1", "Spot 2", "Spot 3", "Spot 4"}) Tap(spot);
        NextRound(R"({"balls": [1, 2, 3, 4]})");
        Spin();
        Leave();
    };
    BeMember();
    Start();
    winAtKeno();
    Tap("Button Menu");
    Tap("Button Settings");
    // Switches sharing off between two equal wins, so only the first may reach the wall.
    Tap("Settings Cell WOE/Base");
    Back();
    winAtKeno();

    Tap("Button Menu");
    Tap("Button WOE");
    WaitFor("Wall Of Epic Cell");
    Stop("own win");
    const std::string wall = Text("Wall Of Epic");
    EXPECT_NE(wall.find("Guest"), std::string::npos);
    // First and last occurrence are the same, so the name stands there exactly once. The check
    // before it is needed because two failed searches would be equal as well.
    EXPECT_EQ(wall.find("Guest"), wall.rfind("Guest"));
    Back();
    Tap("Button Club");
    Tap("Tab News Feed");
    WaitForText("You have shared your great win");
    Stop("club");
}

TEST_F(FriendsTour, ShowsWhoIsOnlineAndWhoIsBest) {
    Start();
    const auto openFromMenu = [&](const char* entry) {
        Tap("Button Menu");
        Tap(entry);
    };
    openFromMenu("Button Online");
    WaitForText("Kaya");
    Stop("online");
    // Blocks her while the list is open; she has to vanish from it without its being opened again.
    BlackboardQueryUtils::AppendBlockedUserID("resident-kaya");
    Run(0.1);
    EXPECT_EQ(Text("Online Players").find("Kaya"), std::string::npos);
    Back();
    WaitUntilGone("Online Players");

    openFromMenu("Button Ranking");
    Tap("Tab Coins");
    WaitForText("96,800,000");
    EXPECT_TRUE(Text("Leaderboard Own Row").starts_with("10\nGuest\n<style=coin>1,000,000"));
    Stop("leaderboard");
    Back();
    WaitUntilGone("Leaderboard");

    // The first pass sees 77 likes and adds one; the second opens the wall anew and must find 78.
    for (const int likes : {77, 78}) {
        openFromMenu("Button WOE");
        WaitForText(fmt::format("❤️ {}", likes));
        if (likes == 77) TapOf("Jun", "Button Like", "Wall Of Epic Cell");
        Stop("wall");
        Back();
        WaitUntilGone("Wall Of Epic");
    }
}

TEST_F(FriendsTour, ANoticeAboveTheFriendsOpensAnother) {
    // Notice 8 points to notice 9 by its id, and 9 in turn opens the settings, so the test can
    // follow the whole chain.
    Amend("lobby", R"({"answers": {"LobbyResponseV8": {"noticeList": [
        {"id": 8, "type": "FRIEND_BANNER", "constraints": {}, "action": {"type": "OPEN_NOTICE_ACTION_POPUP", "data": {"id": 9}},
         "commonComponentList": [{"type": "TEXT", "posX": 320, "posY": 60, "data": {"text": "Read more"}}]},
        {"id": 9, "type": "ACTION_POPUP", "constraints": {}, "action": {"type": "OPEN_POPUP", "data": {"popupType": "SETTINGS"}},
         "commonComponentList": [{"type": "TEXT", "posX": 350, "posY": 220, "data": {"text": "All that there is to say"}}]}]}}})");
    Start();
    for (const char* const words : {"share gifts with friends", "Read more"}) {
        Tap("Button Lobby Friend");
        WaitForText(words);
        Stop("notice");
        // Wrapped in a string_view so that the characters are compared and not the two pointers.
        if (words == std::string_view("Read more")) break;
        Tap("Notice Banner");
        Tap("Account Join/Button Close");
        Tap("Friends Popup/Button Close");
        // The first pass meets the notice about linking an account. With an email kept in the
        // account's links, the new start lets the amended notice take its place.
        Prepare([](Local::Call& call) {
            call.player.Kept<ClientModels::SsoAccountInfo>("account/links").email = "who@example.org";
        });
        Start();
    }
    Tap("Tab Celebrities");
    EXPECT_FALSE(Find("Notice Banner")) << "it would lie over them";
    Tap("Tab Friends");
    Tap("Notice Banner");
    WaitForText("All that there is to say");
    Stop("popup");
    Tap("Notice Action/Notice Item");
    WaitUntilGone("Notice Action");
    WaitFor("Settings");
}

}
