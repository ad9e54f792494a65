/*
 * Plays through the club's news feed as a member: rewards, messages, requests for pieces and
 * finders, and the ways out of the feed. State is prepared on the local server through Prepare,
 * while taps and texts work on the screen, so a test has to let the program ask the server again
 * before it can see a change. Most tests therefore post entries or start events first and open the
 * club afterwards. What the player gained is compared with the server, and the pages of the list
 * are read row by row, as its cells are reused.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <map>

#include "club/ClubTour.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/content/BundleOpening.h"
#include "events/EventSender.h"
#include "local/features/Ends.h"
#include "local/features/Events.h"
#include "state/ServerValues.h"
#include "views/Element.h"
#include "views/list/RecyclingList.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane {

using namespace ClientModels;

class ClubFeedTour : public ClubTour {
protected:
    // Membership comes before any Start, so the program finds the club from its first answer on.
    ClubFeedTour() { BeMember(); }

    // Takes an entry in the form the wire uses, with its type and content, and adds it through the
    // server's own posting. The player must have a club, as the result of the search is used
    // without a check.
    void Post(std::string_view json) {
        Prepare([&](Local::Call& call) {
            const auto entry = Local::FromJson<ClubFeed>(Json::Parse(json));
            Local::PostToClub(call, *Local::FindMyClub(call), entry.type, entry.content);
        });
    }
    void OpenFeed() {
        Start();
        Tap("Button Club");
        Tap("Tab News Feed");
        // The notice is a row of the list, so the feed has been filled once it is there.
        WaitFor("Club News Feed Notice");
    }
    // Its templates by their names.
    static void AddBundle(const std::string& name, const std::map<std::string, std::string>& templates) {
        const auto folder = Files::GetFolders().data / name;
        std::filesystem::create_directories(folder);
        // The stream is a temporary: it is written and closed at the end of the statement, so the
        // files are complete before the bundle is opened.
        for (const auto& [file, json] : templates) std::ofstream(folder / (file + ".object.json")) << json;
        AssetBundleManager::SetLoadedAssetBundle(name, OpenBundle(folder));
    }
    // Starts a game that lasts a day and gives the player one piece of the four he needs. Call it
    // after Start if the screen is to learn of the event by a later answer.
    void RunCollectingGame() {
        Prepare([](Local::Call& call) {
            Local::StartEvent(call, {.type = EventInfoType::COLLECTING_GAME,
                                     .endTimestamp = call.now + Local::DAY,
                                     .constraints = EventDataCollectingGame{.collectingGameId = 1}});
            Local::SettleEnds(call);
            // Emptied first, so the piece below is the only one, whatever was there before.
            Local::GetSharedPieces(call) = {};
            Local::GetSharedPieces(call).push_back(
                {.pieceId = 1, .requirement = 4, .possessions = 1, .shareCapacity = 3});
        });
    }
    RecyclingList& Rows() { return *WaitFor("News Feed/List").Get<RecyclingList>(); }
};

TEST_F(ClubFeedTour, AClubDealGivesToAllAndRaisesTheLeaguePoints) {
    Start();
    Tap("Button Club");
    Tap("Button Club Deal");
    WaitForText("40,000");
    Stop("deal");
    // A copy from before the purchase, against which the gifts are measured.
    const auto before = Me();
    Tap("IAM Buy Button");
    Tap("Button Yes");  // the bucks
    WaitForText("THANK YOU");
    Tap("Purchase Result/Button Collect");
    WaitFor("Popup Common Reward");
    Stop("gifts");
    Tap("Popup Common Reward/Button Collect");
    WaitUntilGone("Popup Common Reward");
    Stop("afterwards");
    // At least this much, since the popup may give more coins than the two millions looked for
    // here.
    EXPECT_GE(Me().credit, before.credit + 2'000'000);
    // The deal also raises the league points to one and a half times; this is seen on the server
    // only.
    Prepare([](Local::Call& call) { EXPECT_EQ(Local::GetLeaguePointPercent(call), 150); });
}

TEST_F(ClubFeedTour, GivesEachRewardOnce) {
    Prepare([](Local::Call& call) { call.player.me.tier = 1; });
    Amend("campaigns", R"({"isOn": true})");
    OpenFeed();
    // The base of the sums below: 10,000 for the first reward, 40,000 for the rest together, and
    // later 5,000 from the leader's call.
    const int64_t coins = Me().credit;
    Fill("Input Field Enter", "Hello!");
    Tap("Button Post");
    WaitFor("Club News Feed Message");
    WaitUntil("his message", [&] { return Text("News Feed").find("Hello!") != std::string::npos; });
    Stop("news");

    Tap("Tab Rewards");
    Tap("Club News Feed Win Bonus/Button Like");
    WaitFor("Club News Feed Win Bonus/Liked");
    ExpectCoinsOfServer(coins + 10'000);
    // The button names what is still open. The 10,000 already taken aren't in it, and the sum
    // after the tap shows that they aren't paid twice.
    EXPECT_THAT(Text("Button Collect All"), testing::HasSubstr("40,000"));
    Tap("Button Collect All");
    WaitFor("Coin Shower");
    WaitFor("Club News Feed Offer/Liked");
    ExpectCoinsOfServer(coins + 50'000);

    Tap("Tab Members");
    Run(1);
    EXPECT_FALSE(Find("Tab News Feed/Badge")) << "a filter makes no news unread";

    Skip(Local::DAY);  // after which the leader calls
    ::Test::SetState(*MainBlackboard::Get(), "/userOptions/pushNotification", false);
    Tap("Tab News Feed");
    WaitFor("Club News Feed Leader Push");  // the newest
    EXPECT_THAT(Text("News Feed/List"), testing::HasSubstr("h ago")) << "what the others have posted meanwhile";
    // With notifications off, the first tap only asks to switch them on. After going back, the
    // same button leads on to the reward.
    Tap("Club News Feed Leader Push/Button Like");
    WaitForText("Switch notifications on");
    Stop("notifications");
    Back();
    Tap("Club News Feed Leader Push/Button Like");
    Tap("Button Open");
    Tap("Button Collect");
    ExpectCoinsOfServer(coins + 55'000);

    // A message is no reward, yet it has to be seen at once when posted from under this filter.
    Tap("Tab Rewards");
    Fill("Input Field Enter", "So rich!");
    Tap("Button Post");
    WaitUntil("his message", [&] { return Text("News Feed").find("So rich!") != std::string::npos; });
}

TEST_F(ClubFeedTour, ShowsEveryKindOfEntryPageByPage) {
    const char* const gems = R"({"type": "GEM", "value": {"gem": 12}})";
    // Each pair holds a text to look for and the entry without its opening, which is added when it
    // is posted. The ranks differ in kind: a league's rank 0 is shown as place 1, while a raid's
    // rank 3 is the 3rd, and an arena's rank 101 gives way to its 7 percent.
    const std::pair<const char*, std::string> kinds[] = {
        {"The club has come 2nd",
         fmt::format(R"("POKER_MASTERS_END_REWARD", "content": {{"rank": 2, "gemReward": {}}})", gems)},
        {"Rank: 7%",
         fmt::format(R"("CLUB_ARENA_END_REWARD", "content": {{"rank": 101, "percentile": 7, "reward": {}}})", gems)},
        {"Rank: 3rd", fmt::format(R"("BOSS_RAIDERS_END_REWARD", "content": {{"rank": 3, "reward": {}}})", gems)},
        {"beaten a boss", R"("BOSS_RAIDERS_ROUND_COMPLETE", "content": {"leaguePoint": 50})"},
        {"Ada was attacked", R"("CLUB_ARENA_HELP", "content": {"name": "Ada"})"},
        {"2 / 5", R"("HIDDEN_UNIVERSE_FINDER_REQUEST", "content": {"name": "Ada", "capacity": 5})"},
        {"Asks for a piece", R"("COLLECTING_GAME_REQUEST", "content": {"name": "Ada", "capacity": 5})"},
        {"in place 1.", R"("CLUB_LEAGUE_REWARD", "content": {"rank": 0})"},
        {"time is over", R"("CLUB_CHALLENGE_TIME_OVER", "content": {})"},
        {"week's cup! It earns 9",
         R"("CLUB_CHALLENGE_COMPLETE", "content": {"isStampAwarded": true, "isEvent": true, "leaguePoint": 9})"},
        {"Spin the reels",
         R"("CLUB_MISSION_COMPLETE", "content": {"mission": {"missionType": "SPIN_TARGETED", "info": {"gameId": 1}}})"},
        {"no longer a co-leader", R"("COLEADER_DEMOTE", "content": {"name": "Ada"})"}};
    for (const auto& [text, entry] : kinds) Post(R"({"type": )" + entry + "}");
    // The likes count as gifts here: 2 of a capacity of 5 make the "2 / 5" looked for above. The
    // entry is taken by its place, so a change in the table can move it.
    Prepare([](Local::Call& call) { Local::GetClubFeed(call, *Local::FindMyClub(call))[5].like = 2; });
    Post(R"({"type": "LOG", "content": {}})");
    // More than a page of newer entries, which pushes the kinds to later pages.
    for (int level = 0; level < 25; ++level) Post(R"({"type": "LEVEL_UP", "content": {"level": 2}})");
    OpenFeed();
    WaitForText("collect all at once");
    // The notice, a page of twenty and one row at the end.
    EXPECT_EQ(Rows().GetItemCount(), 1 + 20 + 1);
    // Reaching the last row asks for the next page, and the refresh comes while that is on its
    // way. Were it still added, the count would grow and entries could stand twice.
    Rows().ScrollTo(21);
    EventSender::SendGlobalMetaEvent({"OnClubFeedRefresh"});
    Run(1);
    EXPECT_EQ(Rows().GetItemCount(), 1 + 20 + 1) << "the page that was on its way is dropped";

    std::string seen;
    // The list keeps only the rows in view, so the text is gathered at each step. It ends when the
    // closing row shows; the limit of 60 stops a list that never ends, as 43 rows are expected.
    for (int row = 0; !Find("Club News Feed End/Text"); ++row) {
        ASSERT_LT(row, 60);
        Rows().ScrollTo(row);
        Run(0.1);
        seen += Text("News Feed/List");
        if (row >= 30 && row % 4 == 2) Stop("kinds");
    }
    for (const auto& [text, entry] : kinds) EXPECT_THAT(seen, testing::HasSubstr(text));
    EXPECT_THAT(seen, testing::HasSubstr("GOLDEN")) << "the machine of a mission";
    // The notice, 4 entries the club had already, 25 levels, 12 kinds and the closing row make 43.
    EXPECT_EQ(Rows().GetItemCount(), 1 + 4 + 25 + std::ssize(kinds) + 1) << "each once, and none for the old log";
}

// The finders' game isn't on the local server: the tour brings the least of it.
TEST_F(ClubFeedTour, SharesPiecesAndFinders) {
    // The finders are set on the server here and on the screen's side below, as no answer brings
    // them.
    Prepare([](Local::Call& call) { Local::GetFinders(call) = 2; });
    Start();
    Post(
        R"({"type": "HIDDEN_UNIVERSE_FINDER_REQUEST", "content": {"name": "Bruno", "capacity": 1, "requirement": 1}})");
    Post(R"({"type": "COLLECTING_GAME_REQUEST", "content": {"name": "Ada", "pieceId": 1, "capacity": 5}})");
    ::Test::SetState(*MainBlackboard::Get(), "/hiddenUniverseInfo/finder", 2);
    // Started after the program, so the screen learns of it only with its next answer.
    RunCollectingGame();
    Tap("Button Club");  // any answer tells of the event
    Back();
    Tap("Button Club");
    WaitFor("Gifts Sent");
    Tap("Tab News Feed");
    Tap("Tab Requests");
    Tap("Club News Feed Share Request/Button Gift");
    WaitForText("1 / 5");
    // One gift of five fills the gauge to 0.2. It is read before and after a short run, which
    // shows that it moves there and doesn't jump.
    const Element gauge = Element::Of(Find("Club News Feed Share Request/Gauge"));
    EXPECT_LT(gauge.GetFloat(), 0.1f) << "it runs there";
    Run(0.6);
    EXPECT_FLOAT_EQ(gauge.GetFloat(), 0.2f);
    EXPECT_FALSE(CanTap("Club News Feed Share Request/Button Gift")) << "it was his last";
    Tap("Club News Feed Finder Request/Button Gift");
    WaitFor("Text Received All");
    // One of the two finders is spent. The request needed just one, so it is complete.
    EXPECT_EQ(Get<int>("/hiddenUniverseInfo/finder"), 1);

    Tap("Post Input/Button Request");
    // His only piece went to Ada, so he has none of the four and can ask for it.
    WaitForText("You have 0 of 4");
    Stop("pieces");
    Tap("Club Request Share Cell/Button Request");
    EXPECT_TRUE(Find("Club Request Share Cell")) << "until the answer has come";
    WaitForText("Your request");
    WaitFor("Button Request/Inactive");
    Stop("requests");
    Tap("Tab Members");
    WaitUntil("his gift", [&] { return Text("Gifts Sent/Text Gifts Sent") == "1"; });
}

TEST_F(ClubFeedTour, AsksForNoPieceOnceTheGameIsOver) {
    Start();
    RunCollectingGame();
    Tap("Button Club");  // any answer tells of the event
    Back();
    Tap("Button Club");
    Tap("Tab News Feed");
    Tap("Post Input/Button Request");
    WaitForText("You have 1 of 4");
    Prepare([](Local::Call& call) {
        // Takes the first event of his own, whatever its type. The game ends on the server while
        // the popup is still open.
        Local::FindOwnEvent(call, [](const ClientModels::EventInfo&) { return true; })->endTimestamp = call.now;
    });
    // The screen still offers the piece, so it is the server's answer that closes the game. Back
    // in the feed, the button for requests must be gone as well.
    Tap("Club Request Share Cell/Button Request");
    WaitForText("no longer open");
    Tap("Button Yes");
    WaitFor("Post Input");
    WaitUntilGone("Post Input/Button Request");
}

TEST_F(ClubFeedTour, LeadsIntoTheArena) {
    int eventId = 0;
    Start();
    Prepare([&](Local::Call& call) {
        Local::StartEvent(call, {.type = EventInfoType::CLUB_ARENA, .endTimestamp = call.now + Local::DAY});
        // The entry has to name the event it calls to, and its id is known only once the server
        // has started it.
        eventId = Local::FindEvent(call, EventInfoType::CLUB_ARENA)->id;
    });
    Post(fmt::format(R"({{"type": "CLUB_ARENA_HELP", "content": {{"name": "Ada", "eventId": {}}}}})", eventId));
    Tap("Button Club");  // any answer tells of the event
    Back();
    Tap("Button Club");
    Tap("Tab News Feed");
    WaitFor("Button Help");
    Stop("arena");
    Tap("Button Help");
    WaitFor("Club Arena");
    WaitUntilGone("Bottom Tab");
}

TEST_F(ClubFeedTour, LeadsBackToTheClubsWhoIsPutOut) {
    OpenFeed();
    // Put out while the feed is open: the member, the club's own view of him and his club id all
    // have to go, or the server would still take him for a member.
    Prepare([](Local::Call& call) {
        Local::ClubRecord& club = *Local::FindMyClub(call);
        Local::RemoveMember(club, call.player.me.userId);
        club.myClubInfo = {};
        call.player.me.clubId = 0;
    });
    // The first request after that is refused, which leads to the list of clubs.
    Tap("Button Like");
    WaitForText("no longer a member");
    Tap("Button Yes");
    Tap("Button View");
    WaitFor("Club Visit/Button Area");
}

TEST_F(ClubFeedTour, TheLobbyTellsWhoIsPutOut) {
    BeMember();
    Start();
    EXPECT_EQ(Get("/me/clubId"), LUCKY_STARS);
    // The club's list of members stays; only what tells him of his club is cleared.
    Prepare([](Local::Call& call) {
        Local::FindMyClub(call)->myClubInfo = {};
        call.player.me.clubId = 0;
    });
    // A visit to a machine is enough: on the way back the lobby gets the new state.
    Enter("golden");
    Leave();
    EXPECT_EQ(Get("/me/clubId"), 0) << "by which the chat goes";
}

TEST_F(ClubFeedTour, ShowsWhatPlayersWriteAsLetters) {
    // A tag that would enlarge the text, bytes that are no UTF-8, a character beyond 16 bits,
    // Japanese, a placeholder of the formatter and a word too long for any line.
    const std::string hostile = "<size=300>\xff\xc3 😈 日本語 {0} " + std::string(3000, 'W');
    Prepare([&](Local::Call& call) {
        Local::ClubRecord& club = *Local::FindMyClub(call);
        club.clubInfo->name = club.clubInfo->motd = club.clubInfo->notice = hostile;
        // The name of a popup in place of a symbol. The header has to fall back on Club Symbol 01.
        club.clubInfo->symbol = "Popup Club FAQ Scene";
        Local::AddMember(club, {.userId = "troll", .name = hostile}, ClubAuthority::MEMBER);
    });
    Start();
    Prepare([&](Local::Call& call) {
        const Local::ClubRecord& club = *Local::FindMyClub(call);
        Local::PostToClub(call, club, ClubFeedType::JOIN, ClubFeedContentJoin{.name = hostile});
        // The picture's address is a file on the device, not one on the web.
        Local::PostToClub(
            call, club, ClubFeedType::MESSAGE,
            ClubFeedContentMessage{.name = hostile, .profileUrl = "file:///etc/passwd", .message = hostile});
    });
    Tap("Button Club");
    WaitFor("Header/Club Symbol 01");
    // The tag in one piece would mean that it had reached the text unchanged and taken effect
    // there.
    EXPECT_THAT(Text(), testing::Not(testing::HasSubstr("<size=300>")));
    Stop("hostile members");
    Tap("Tab News Feed");
    WaitFor("Club News Feed Log");
    EXPECT_THAT(Text(), testing::Not(testing::HasSubstr("<size=300>")));
    Stop("hostile news");
}

}
