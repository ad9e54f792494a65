#include <gmock/gmock.h>

#include "club/ClubTour.h"
#include "views/list/RecyclingList.h"

namespace Korvane {

using namespace ClientModels;

class ClubFeedTour : public ClubTour {
protected:
    ClubFeedTour() { BeMember(); }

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
        WaitFor("Club News Feed Notice");
    }
    RecyclingList& Rows() { return *WaitFor("News Feed/List").Get<RecyclingList>(); }
};

TEST_F(ClubFeedTour, GivesEachRewardOnce) {
    Prepare([](Local::Call& call) { call.player.me.tier = 1; });
    OpenFeed();
    const int64_t coins = Me().credit;
    Fill("Input Field Enter", "Hello!");
    Tap("Button Post");
    WaitFor("Club News Feed Message");
    WaitUntil("his message", [&] { return Text("News Feed").find("Hello!") != std::string::npos; });
    Stop("news");

    Tap("Tab Rewards");
    Tap("Club News Feed Win Bonus/Button Like");
    WaitFor("Club News Feed Win Bonus/Liked");
    ExpectCoinsOfServer(coins + 2500);
    EXPECT_THAT(Text("Button Collect All"), testing::HasSubstr("4,000"));
    Tap("Button Collect All");
    WaitFor("Club News Feed Offer/Liked");
    ExpectCoinsOfServer(coins + 6500);

    Post(R"({"type": "LEADER_PUSH", "content": {"message": "Come!"}})");
    Tap("Tab All");
    Tap("Club News Feed Leader Push/Button Like");
    Tap("Button Open");
    Tap("Button Collect");
    ExpectCoinsOfServer(coins + 11'500);
}

TEST_F(ClubFeedTour, ShowsEveryKindOfEntryPageByPage) {
    const char* const gems = R"({"type": "GEM", "value": {"gem": 12}})";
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
    Prepare([](Local::Call& call) { Local::GetClubFeed(call, *Local::FindMyClub(call))[5].like = 2; });
    Post(R"({"type": "LOG", "content": {}})");
    for (int level = 0; level < 25; ++level) Post(R"({"type": "LEVEL_UP", "content": {"level": 2}})");
    OpenFeed();
    WaitForText("collect all at once");
    EXPECT_EQ(Rows().GetItemCount(), 1 + 20 + 1);

    std::string seen;
    for (int row = 0; !Find("Club News Feed End/Text"); ++row) {
        ASSERT_LT(row, 60);
        Rows().ScrollTo(row);
        Run(0.1);
        seen += Text("News Feed/List");
        if (row >= 30 && row % 4 == 2) Stop("kinds");
    }
    for (const auto& [text, entry] : kinds) EXPECT_THAT(seen, testing::HasSubstr(text));
    EXPECT_EQ(Rows().GetItemCount(), 1 + 4 + 25 + std::ssize(kinds) + 1) << "each once, and none for the old log";
}

TEST_F(ClubFeedTour, ShowsWhatPlayersWriteAsLetters) {
    const std::string hostile = "<size=300>\xff\xc3 😈 日本語 {0} " + std::string(3000, 'W');
    Prepare([&](Local::Call& call) {
        Local::ClubRecord& club = *Local::FindMyClub(call);
        club.clubInfo->name = club.clubInfo->motd = club.clubInfo->notice = hostile;
        club.clubInfo->symbol = "Popup Club FAQ Scene";
        Local::AddMember(club, {.userId = "troll", .name = hostile}, ClubAuthority::MEMBER);
    });
    Start();
    Prepare([&](Local::Call& call) {
        const Local::ClubRecord& club = *Local::FindMyClub(call);
        Local::PostToClub(call, club, ClubFeedType::JOIN, ClubFeedContentJoin{.name = hostile});
        Local::PostToClub(
            call, club, ClubFeedType::MESSAGE,
            ClubFeedContentMessage{.name = hostile, .profileUrl = "file:///etc/passwd", .message = hostile});
    });
    Tap("Button Club");
    WaitFor("Header/Club Symbol 01");
    EXPECT_THAT(Text(), testing::Not(testing::HasSubstr("<size=300>")));
    Stop("hostile members");
    Tap("Tab News Feed");
    WaitFor("Club News Feed Log");
    EXPECT_THAT(Text(), testing::Not(testing::HasSubstr("<size=300>")));
    Stop("hostile news");
}

}
