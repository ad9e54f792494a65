/*
 * Plays through the club screens as a player would, with a local server behind the client. A test
 * first arranges server state with BeMember, Amend or Prepare, then calls Start, and from there
 * taps, types and waits for what the screen shows. Skip moves the time on where a rule depends on
 * a wait. Coin checks compare with a balance read earlier in the same test, so that reading has to
 * stay ahead of the steps that pay or cost something.
 */
#include "club/ClubTour.h"

#include "events/EventSender.h"
#include "local/features/Rewards.h"
#include "views/Element.h"

namespace Korvane {

using namespace ClientModels;

TEST_F(ClubTour, FindsJoinsAndLeavesAClub) {
    Start();
    const int64_t coins = Me().credit;
    Tap("Button Club");
    WaitForText("High Rollers");
    Stop("clubs");
    Tap("Club Finder/Button FAQ");
    Tap("Question 2");
    WaitForText("100,000");
    Stop("questions");
    Back();

    Fill("Search/Input Field", "owl");
    Tap("Button Search");
    // Waits for the count and not for a name, since the wanted club may already be listed before
    // the search is answered.
    WaitUntil("only the owls", [&] { return FindAll("Club List Cell").size() == 1; });
    Tap("Button View");
    WaitForText("Reach level 10 to join");
    Back();
    Tap("Tab Invites");
    Tap("Button View");
    WaitForText("ACCEPT");
    Back();

    Tap("Tab Join");
    Tap("Button Filter");
    Tap("Toggle Available");
    Stop("filter");
    Tap("Club Search/Button OK");
    WaitUntil("those that are open to him", [&] { return FindAll("Club List Cell").size() == 2; });
    TapInRow("Club List Cell", "Lucky Stars", "Button View");
    WaitForText("Bruno");
    Stop("visit");
    Tap("Button Join");
    Tap("Button Collect");
    WaitFor("Club/Bottom Tab");
    // Joining brings a gift of 25'000, which arrives with Button Collect.
    ExpectCoinsOfServer(coins + 25'000);
    Tap("Club Information Area");
    WaitForText("Members: 3 of 25");
    Stop("members");

    Tap("Button Leave");
    WaitForText("comes to your inbox");
    Stop("leaving");
    Tap("Button Yes");
    TapInRow("Club List Cell", "High Rollers", "Button View");
    // He has just left a club, so the button counts down first. The skipped minute ends that wait,
    // and only then does the tap send a request.
    WaitForText("REQUEST IN");
    Skip(Local::MINUTE);
    Tap("Button Join");
    WaitForText("You have asked to join");
    Back();
    Back();
    // The second minute gives the server time to decline the request. He hears of it when he opens
    // the club again, which is why he leaves the screen before the skip.
    Skip(Local::MINUTE);
    Tap("Button Club");
    WaitForText("Your request to join was declined");
    Stop("declined");
}

TEST_F(ClubTour, FoundsAndLeadsAClub) {
    Start();
    const int64_t coins = Me().credit;
    Tap("Button Club");
    Tap("Button Create");
    // Differs from the existing Lucky Stars only in its capitals, and is still refused below as
    // taken.
    Fill("Input Name", "lucky stars");
    Fill("Input Message", "Ours");
    // The missing symbol is reported first. The name is refused only at the second attempt, once a
    // symbol is chosen.
    Tap("Club Create/Button OK");
    WaitForText("Please choose a symbol.");
    Tap("Button Yes");
    Tap("Club Symbol Cell");
    Tap("Join Type");
    Stop("create");
    Tap("On request");
    Tap("Club Create/Button OK");
    WaitForText("Another club has this name.");
    Tap("Button Yes");
    // Fill adds to what the field holds, so the name becomes "lucky stars2", which is free.
    Fill("Input Name", "2");
    Tap("Club Create/Button OK");
    Tap("Button Collect");
    // Founding costs 100'000 and the joining gift gives 25'000 back, so he is 75'000 down from
    // here on.
    ExpectCoinsOfServer(coins - 100'000 + 25'000);
    Prepare([](Local::Call& call) { EXPECT_EQ(Local::FindMyClub(call)->clubInfo->joinType, ClubJoinType::PRIVATE); });

    Tap("Button Requests");
    WaitForText("Dev");
    Stop("requests");
    TapInRow("Club Request Cell", "Dev", "Button Accept");
    // Dev must be off the list before the rest are declined, or Decline All could still include
    // him.
    WaitUntil("the answer", [&] { return Text("Club Requests").find("Dev") == std::string::npos; });
    Tap("Button Decline All");
    WaitForText("Nobody is waiting.");
    Back();
    Tap("Button Leader Only");
    Stop("menu");
    Tap("Button Promote Area");
    WaitForText("Co-leader");
    Tap("Button Leader Only");
    Tap("Button Remove");
    // Refreshes the club while the question about the removal is open. Yes must still remove the
    // member that was chosen before the refresh.
    EventSender::SendGlobalMetaEvent({"OnRefreshClubInfo"});
    Run(1);
    Tap("Button Yes");
    WaitForText("1 / 10");
    EXPECT_EQ(FindAll("Club Member Cell").size(), 1u);

    Tap("Button Edit");
    Fill("Input Message", " alone");
    Tap("Club Edit/Button OK");
    WaitUntilGone("Club Edit");
    WaitForText("Ours alone");

    Tap("Bottom Tab/Button Donate");
    WaitForText("10 of 10");
    Stop("donate");
    Tap("Club Donate/Button Donate");
    WaitFor("Club Level Up");
    // The donation lifts the club a level, and its limit goes from the 10 seen above to 15.
    WaitUntil("the new limit", [&] { return Text("Club Member Base").find("15") != std::string::npos; });
    Stop("level up");
    Tap("Button Ok");
    // The 75'000 from the founding and another 100'000 for the ten donations made at once.
    ExpectCoinsOfServer(coins - 175'000);
    Tap("Bottom Tab/Button Donate");
    WaitForText("That was all for today.");
}

TEST_F(ClubTour, AMemberIsCalledByHisNewName) {
    // Membership is written on the server before the start, so the client learns of it with its
    // login.
    BeMember();
    Start();
    Tap("Button Club");
    Tap("Tab Members");
    WaitForText("Guest");
    for (SceneObject* const row : FindAll("Club Member Cell"))
        if (Element::Of(row).Find("Text Name").GetText().find("Guest") != std::string::npos) Element::Of(row).Click();
    Tap("Profile/Button Edit");
    Fill("Name/Input Field", "ling");
    Tap("Button Save");
    WaitUntilGone("Profile Edit");
    Back();
    // The profile has to be closed first, so that the name is looked for in the club's own list,
    // which must show it without being opened anew.
    WaitUntilGone("Profile/Button Edit");
    EXPECT_NE(Text("Club Contents").find("Guestling"), std::string::npos);
}

TEST_F(ClubTour, GreetsTheLeaderOfAClubThatGrows) {
    // Sets the club's level on the server, with exp counted from the base of that level and not
    // from zero.
    const auto raise = [&](int level, int64_t exp) {
        Prepare([=](Local::Call& call) {
            ClubInfo& club = *Local::FindMyClub(call)->clubInfo;
            club.level = level;
            club.exp = club.baseExp + exp;
        });
    };
    BeMember(ClubAuthority::LEADER);
    Amend("campaigns", R"({"isOn": true})");
    const auto setSeats = [&](const char* seats) {
        Amend("clubs",
              fmt::format(R"({{"answers": {{"LoginResponse": {{"values": {{"club": {{"MAX_MEMBERS": {}}}}}}}}}}})",
                          seats));
    };
    setSeats("null");
    // The index is the club level: level 8 has 45 seats, and levels 9 and 10 both have 50. The
    // step to level 10 therefore brings none, which the last part of the test relies on.
    setSeats("[0, 10, 15, 20, 25, 30, 35, 40, 45, 50, 50]");
    // The client has to see the club at level 3 first. The later jump to 9 then counts as growth,
    // and it passes level 4, from which a leader can call his members.
    raise(3, 0);
    Start();
    Tap("Button Club");
    WaitFor("Club/Bottom Tab");
    Back();

    // Brings the club so close to level 10 that the donation below is enough to reach it.
    raise(9, 3'599'999);
    Tap("Button Club");
    WaitFor("Club Level Up/Club Member Base");
    Back();
    WaitForText("CALL YOUR MEMBERS");
    Stop("unlocked");
    Tap("IAM Button Primary");
    Tap("Leader Push Popup/Button Send");
    WaitFor("Leader Push/Button Send Cool Time");
    Tap("Bottom Tab/Button Donate");
    Tap("Club Donate/Button Donate");
    WaitFor("Club Level Up");
    EXPECT_FALSE(Find("Club Member Base")) << "the last level brings no seats";
    Stop("last level");
    Tap("Button Ok");
    EXPECT_FALSE(Find("Bottom Tab/Button Donate"));
}

TEST_F(ClubTour, TellsInTheLobbyOfTheLeaguesLastDay) {
    BeMember();
    Start();
    EXPECT_FALSE(Find("League Timer Area"));
    // Lands 23 hours before the league ends. If it ended 50 hours after the beginning, this would
    // skip 27 hours.
    Skip(Get("/clubBadgeInfo/leagueEndTimestamp") - BEGINNING - 23 * Local::HOUR);
    Tap("Button Club");
    WaitFor("Club/Bottom Tab");
    Back();
    WaitFor("League Timer Area");
    Stop("last day");
}

TEST_F(ClubTour, CallsTheMembersAndWorksOnTheChallenge) {
    BeMember(ClubAuthority::LEADER);
    // Only three spins complete this mission, and the others in the club spin along, so his single
    // spin below finishes it. The odd reward of 777 makes its entry easy to find in the news feed.
    Amend("clubs", R"({"challenge": {"residentsPlayAlong": 1, "info": {"missionList": [
        {"missionId": "two", "missionType": "SPIN_ANY", "info": {}, "completeCount": 3,
         "reward": {"type": "CREDIT", "value": {"credit": 777}}}]}}})");
    Prepare([](Local::Call& call) {
        // A multiplier of 150 in the hundred is shown as the extra part alone, "+50".
        Local::Grant(call, Json::Parse(R"({"LP_BOOST": {"multiplierNumerator": 150, "minutes": 5}})"));
    });
    Start();
    Tap("Button Club");
    Tap("League Point Area");
    WaitForText("+50");
    Stop("boost");
    Tap("Leader Push/Button Send");
    Tap("Button Question");
    WaitForText("From club level 4 on");
    Back();
    Tap("Push Text Area 3/Button Push");
    Stop("call");
    Tap("Leader Push Popup/Button Send");
    WaitFor("Leader Push/Button Send Cool Time");
    Tap("Tab News Feed");
    WaitForText("We miss you.");
    // It is his own call, and he gets no button to like it.
    EXPECT_FALSE(Find("Club News Feed Leader Push/Button Like"));
    Tap("Button Edit Area");
    // The notice already ends in "together!", and the two marks typed behind it make the three
    // awaited below.
    Fill("Club Notice/Input Field", "!!");
    Tap("Club Notice/Button OK");
    WaitUntilGone("Club Notice");
    WaitForText("together!!!");
    // After six hours the cool time of the call is over and the button to send is back.
    Skip(6 * Local::HOUR);
    WaitFor("Button Layout 2/Button Send");

    Tap("Tab Challenge");
    Tap("Mission 4/Button Play");
    WaitFor("Main Canvas/In Game");
    WaitUntilGone("Game Loading");
    Spin();
    Leave();
    Tap("Button Club");
    Tap("Tab Challenge");
    // One spin is his and one comes from each of the other two members, who also appear among the
    // three helpers below.
    WaitForText("3 / 60");
    Stop("challenge");
    Tap("Mission 1/Button Leaders");
    WaitUntil("all who have helped", [&] { return FindAll("Club Challenge Leader Cell").size() == 3; });
    Stop("helpers");
    Back();
    Tap("Tab News Feed");
    // Read only now, because the spin has changed his coins since the start.
    const int64_t coins = Me().credit;
    TapInRow("Club News Feed Mission", "777", "Button Like");
    WaitFor("Club News Feed Mission/Liked");
    ExpectCoinsOfServer(coins + 777);
}

}
