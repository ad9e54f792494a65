/*
 * Runs social tasks (clubs, friends, inbox, offers, leaderboard) against a fake server and checks
 * what each leaves behind. A test usually sets a reply for an endpoint path with Grant or Refuse,
 * runs a task by name with Do, then compares its outputs and the blackboard state as one string.
 * The reply has to be in place before the task starts. Player-wide state such as the club and
 * credit sits in main and carries over between the steps of a test, so later expectations build on
 * earlier ones.
 */
#include "copiers/ClientAPI2Blackboard.h"
#include "state/games/FreeSpins.h"
#include "state/social/Friends.h"
#include "tasks/ServedTasksFixture.h"
#include "wire/messages/Account.h"
#include "wire/messages/Club.h"
#include "wire/messages/Common.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Shop.h"
#include "wire/messages/Social.h"

using namespace Korvane;
using namespace Korvane::ClientModels;
using ::Test::SetState;

namespace {

// The constructor makes the player leader of club 9 with no pending request and zero credit, so a
// changed club or balance in an expectation comes from the task under test.
struct SocialServerTasksTest : Test::ServedTasksFixture {
    SocialServerTasksTest()
        : ServedTasksFixture({"POPUP_CLUB_REMOVED_ALERT", "ERROR_SOMETHING_WRONG", "ERROR_CLUB_NOT_EXIST",
                              "ERROR_CLUB_JOIN_ACCEPT_ALREADY", "POPUP_CLUB_INVITE_FAILED_NOT_IN_CLUB",
                              "POPUP_CLUB_INVITE_SUCCESS_MESSAGE", "ERROR_EXCEED_MAX_FRIEND", "COMMON_ADD_FRIEND_OK",
                              "ERROR_NOT_POSSIBLE"}) {
        SetState(main, "/clubId", int64_t{9});
        SetState(main, "/clubAuthority", ClubAuthority::LEADER);
        SetState(main, "/userClubStateInfo/userClubState", UserClubState::JOINED);
        SetState(main, "/userClubStateInfo/requestedClubId", int64_t{0});
        SetState(main, "/me/userId", "me");
        SetState(main, "/me/credit", int64_t{0});
    }
    // Gives the club fields in a fixed order, as in "9 LEADER JOINED 0 -", where the closing dash
    // stands for a club name that has not been filled in.
    std::string ClubState() const {
        return Show({"/clubId", "/clubAuthority", "/userClubStateInfo/userClubState",
                     "/userClubStateInfo/requestedClubId", "/clubInfo/name"});
    }
    // Writes each friend as the id plus "+" when accepted or "?" when still pending, in list
    // order, so a duplicate, a lost entry or a reordering all change the text.
    static std::string Friends() {
        std::string text;
        for (Blackboard* const other : BlackboardQueryUtils::GetFriendList())
            text += other->GetValue<std::string>("userId") + (other->GetValue<bool>("accepted") ? "+" : "?");
        return text;
    }
};

TEST_F(SocialServerTasksTest, EachRefusalHasItsWordAndItsEnd) {
    // A null output means the task is run without asking for a value, so the outcome starts with
    // how it ended: "running", "failed", or nothing for a plain finish. A task that fails shows
    // "failed" even when an output is named, as the decline case does.
    const struct {
        const char *task, *path, *output;
        Error error;
        const char* outcome;  // the output or the end, the club, what the player reads
    } cases[] = {
        {"RequestClubTopList", "/v0/club/league/top", nullptr, Error::NOT_IN_CLUB_ERROR,
         "running 0 POPUP_CLUB_REMOVED_ALERT"},
        {"RequestClubTopList", "/v0/club/league/top", nullptr, Error::SOMEONE_UPDATING_CLUB_ERROR,
         " 9 ERROR_SOMETHING_WRONG"},
        {"ClaimClubFeed", "/v0/club/feed/like", nullptr, Error::NOT_IN_CLUB_ERROR, "failed 0 POPUP_CLUB_REMOVED_ALERT"},
        {"RequestClubTrophyEnter", "/v0/club/trophy/enter", nullptr, Error::CLUB_NOT_EXIST_ERROR,
         " 9 ERROR_CLUB_NOT_EXIST"},
        {"RequestClubInvite", "/v0/club/member/invite", "isNotInClub", Error::NOT_IN_CLUB_ERROR,
         "true 9 POPUP_CLUB_INVITE_FAILED_NOT_IN_CLUB"},
        {"RequestClubJoinAccept", "/v0/club/member/accept", "isSuccess", Error::ALREADY_IN_CLUB_ERROR,
         "true 9 ERROR_CLUB_JOIN_ACCEPT_ALREADY"},
        {"RequestClubJoinDecline", "/v0/club/member/decline", "isSuccess", Error::ALREADY_IN_CLUB_ERROR,
         "failed 9 ERROR_NOT_POSSIBLE"},
        {"CreateClub", "/v0/club/create", "isClosePopup", Error::ALREADY_IN_CLUB_ERROR, "true 9 "},
        {"LeaveClub", "/v0/club/leave", nullptr, Error::NOT_IN_CLUB_ERROR, " 0 "},
        {"RequestTierMatchOffer", "/v1/tier_match_offer/claim", "errorCode", Error::EXPIRED_TIER_MATCH_CODE_ERROR,
         "EXPIRED_TIER_MATCH_CODE_ERROR 9 "},
        {"FriendAddList", "/v0/friend/add_list", "result", Error::FRIEND_COUNT_MAX_ERROR, "ERROR_EXCEED_MAX_FRIEND 9 "},
        {"FriendAddList", "/v0/friend/add_list", "result", Error::INTERNAL_ERROR, "<style=body>OTHER ERROR</style> 9 "},
    };
    for (const auto& each : cases) {
        // Some refusals, such as NOT_IN_CLUB_ERROR on the top list, set the club to 0, so it is
        // put back to 9 for the next case.
        SetState(main, "/clubId", int64_t{9});
        Refuse(each.path, each.error);
        const std::string end = each.output ? Do(each.task, "", {each.output}) : Do(each.task);
        // Three parts are joined by single spaces, so an empty part still leaves its space: "true
        // 9 " means output true, club kept, and no message.
        EXPECT_EQ(end + " " + Show({"/clubId"}) + " " + Told(), each.outcome) << each.task;
    }
}

TEST_F(SocialServerTasksTest, TheClubFollowsWhatTheServerSays) {
    // The answer names club 8 while the player is in 9, so it must not touch his state; only the
    // matching id in the next answer clears it.
    Grant("/v0/club/leave", ClubLeaveResponse{.clubId = 8});
    Do("LeaveClub");
    EXPECT_EQ(ClubState(), "9 LEADER JOINED 0 -");
    Grant("/v0/club/leave", ClubLeaveResponse{.clubId = 9});
    Do("LeaveClub");
    EXPECT_EQ(ClubState(), "0 UNKNOWN NOT_JOINED 0 -");

    ClubJoinResponse joined{.clubId = 4};
    joined.clubInfo = ClubInfo{.name = "Aces"};
    joined.userClubStateInfo = UserClubStateInfo{.userClubState = UserClubState::REQUESTED, .requestedClubId = 4};
    Grant("/v0/club/join", joined);
    // A request that awaits approval counts as success, yet clubId stays 0 and only
    // requestedClubId becomes 4.
    EXPECT_EQ(Do("JoinClub", R"("clubID": 4)", {"isSuccess", "joinState"}), "true REQUESTED");
    EXPECT_EQ(ClubState(), "0 UNKNOWN REQUESTED 4 -");

    // He is in, though his screen has closed meanwhile.
    joined.userClubStateInfo = UserClubStateInfo{.userClubState = UserClubState::JOINED};
    Grant("/v0/club/join", joined);
    Run("JoinClub", R"("clubID": 4)");
    task = nullptr;
    // The agent has to go before Settle, so that the join must reach main without the screen that
    // asked for it.
    Destroy(agent);
    Settle();
    EXPECT_EQ(main.GetValue<int64_t>("clubId"), 4);
    EXPECT_EQ(main.GetValue<ClubAuthority>("clubAuthority"), ClubAuthority::MEMBER);
}

TEST_F(SocialServerTasksTest, TheHistoryOfTrophiesFillsRowsOfTwo) {
    // Each call loads one more page and then describes the rows gathered on the board so far, as
    // league count/cup count per row.
    const auto load = [&](std::vector<int> leagues, std::vector<int> cups) {
        ClubTrophyHistoryAllResponse page;
        for (const int week : leagues) page.leagueTrophyList.push_back(ClubTrophyInfo{.week = week});
        for (const int week : cups) page.challengeCupList.push_back(ClubTrophyInfo{.week = week});
        Grant("/v0/club/trophy/history/all", page);
        std::string text = Do("RequestClubTrophyHistoryAll", "", {"leagueLastSeenWeek", "challengeLastSeenWeek"});
        for (Blackboard* const row : BlackboardUtils::FindValue<BlackboardList>(
                 &board, "clubTrophyHistoryAllResponse/osaClubTrophyHistoryList"))
            text += fmt::format(" {}/{}", row->GetValue<BlackboardList>("leagueTrophyList").size(),
                                row->GetValue<BlackboardList>("challengeCupList").size());
        return text;
    };
    EXPECT_EQ(load({30, 29, 28, 27, 26}, {20}), "26 20 2/1 2/0 1/0");
    // The second page adds to the first: seven league trophies make rows of 2, 2, 2 and 1, filling
    // the row that held one before. With no new cups, the last seen cup week stays at 20 instead
    // of being reset.
    EXPECT_EQ(load({25, 24}, {}), "24 20 2/1 2/0 2/0 1/0");
    // The second request carries the last week of the first page, which is how the server knows
    // where to continue.
    EXPECT_EQ(LastRequest<ClubTrophyHistoryAllRequest>().leagueTrophyLastSeenWeek, 26);
}

TEST_F(SocialServerTasksTest, ANameOfOneLetterIsNotSearchedFor) {
    // "é" takes two bytes in UTF-8 but is one character, so a length check in bytes would wrongly
    // let it through.
    EXPECT_EQ(Do("RequestClubSearchFromName", R"("searchName": "é")", {"emptyStringKey"}),
              "CLUB_SEARCH_ERROR_TWO_CHARACTERS");
    EXPECT_TRUE(server.GetRequests().empty());
    EXPECT_EQ(Do("RequestClubSearchFromName", R"("searchName": "éa")", {"emptyStringKey"}), "CLUB_EMPTY_SEARCH");
}

TEST_F(SocialServerTasksTest, EachFriendIsListedOnce) {
    for (const char* const id : {"a", "b", "c"})
        BlackboardQueryUtils::AddFriend(FriendInfo{.userId = id, .receivedGiftCount = 2});
    FriendAddByCodeResponse found;
    found.friendInfo = FriendInfo{.userId = "a", .accepted = true};
    // The first pass turns the pending "a" into an accepted friend in place; the second finds him
    // already accepted and must neither add him again nor move him.
    for (int i = 0; i < 2; ++i) {
        Grant("/v0/friend/add_by_code", found);
        Do("FriendCodeAdd", R"("friendCode": "12")");
        EXPECT_EQ(Friends(), "a+b?c?");
    }
    EXPECT_EQ(Show({"exceptionText"}), "ERROR_TARGET_ALREADY_FRIEND");

    Grant("/v0/friend/gift/collect", FriendGiftCollectResponse{.earnCredit = 500});
    Do("FriendGiftCollect");
    // Credit began at 0, so 500 shows that the earned amount was added exactly once.
    EXPECT_EQ(Show({"receivedGiftCounts", "collectableCredits", "/me/credit"}), "1 500 500");

    Grant("/v0/friend/accept/all",
          FriendAcceptAllResponse{.acceptedUserIdList = {"c"}, .isNormalFriendCountMax = true});
    Do("FriendAcceptAll");
    // Accepting all keeps "c", which the server lists, and drops the still pending "b", which it
    // does not; the friend limit is reported as well.
    EXPECT_EQ(Friends() + Told(), "a+c+ERROR_EXCEED_MAX_FRIEND");
}

TEST_F(SocialServerTasksTest, SpinsFromTheInboxAreAddedOnce) {
    BlackboardUtils::GetOrCreateBlackboardList(&main, "totalGameSpinCountList");
    SetState(board, "/item/id", int64_t{17});
    SetState(board, "/item/type", InboxTypes::REWARD);
    SetState(board, "/item/reward/type", RewardType::GAME_SPIN);
    RewardResult spins{.rewardType = RewardType::GAME_SPIN};
    spins.rewardResult = RewardResultGameSpin{.gameId = 1, .addedSpinCount = 5};
    InboxAcceptResponse accepted{.inboxType = InboxTypes::REWARD};
    accepted.inboxResult = spins;
    Grant("/v1/inbox/accept", accepted);
    Do("InboxAccept", R"("inboxInfo": {"$": "item"})");
    EXPECT_EQ(Show({"/inboxResponse/ID_17/addedSpinCount"}), "5");
    // A total of 5 rather than 10 shows that the spins were not counted twice on their way through
    // the inbox; the response itself is kept under a key made from the item id, ID_17.
    EXPECT_EQ(BlackboardQueryUtils::GetGameSpinTotalCount(1), 5);
}

TEST_F(SocialServerTasksTest, AnswersAreArrangedForTheirScreens) {
    Do("RequestStatusMatch", R"("programIndex": 4, "statusIndex": 6, "otherVipProgramApp": "x")");
    const auto status = LastRequest<StatusMatchRequestRequest>();
    // The indexes 4 and 6 are positions in the screen's choices and are sent as the enum values 9
    // and 27. The free text "x" is dropped for this program.
    EXPECT_EQ(std::tuple(int(status.vipProgramApp), int(status.vipProgramStatus), status.otherVipProgramApp),
              std::tuple(9, 27, ""));

    ProbsResponse odds;
    odds.probsInfo = ProbsInfo();
    odds.probsInfo->probList.push_back(ProbMap{.prob = 0.125});
    Grant("/v0/main/probs", odds);
    Do("RequestLootBoxInfo", R"("probType": "SCRATCHER_DEAL_BOOSTER")");
    // The probability arrives as a fraction and is shown as a percentage: 0.125 becomes 12.5.
    EXPECT_EQ(Show({"probsInfo/probList/0/prob"}), "12.5");

    // Each answer is stored under sort type and period, "0_1" and then "2_1", so the second does
    // not overwrite the first, while sortType holds the latest one asked for.
    for (const int sort : {0, 2}) {
        Grant("/v1/main/leaderboard", LeaderboardResponse{.userRank = 10 + sort});
        Do("Leaderboard", fmt::format(R"("priodType": 1, "sortType": {})", sort));
    }
    EXPECT_EQ(Show({"/leaderboardResponse/0_1/userRank", "/leaderboardResponse/2_1/userRank",
                    "/leaderboardResponse/sortType"}),
              "10 12 2");
}

}
