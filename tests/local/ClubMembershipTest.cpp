/*
 * Checks that a private club answers by the player's level and rewards only the first membership,
 * and that rewards posted to a club's news reach the member's inbox once. The tests mix requests
 * as a client sends them with direct calls into the club features inside a Visit. Both read the
 * outcome from the inbox, by the cause that each letter carries. The requests build on each other,
 * so their order matters.
 */
#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Club.h"

namespace Korvane::Local {

struct ClubMembershipTest : PlayerFixture {
    // Returns what the private club has answered by the next look at the clubs.
    bool IsDeclined() {
        Ask<ClubJoinResponse>("/v0/club/join", ClubJoinRequest{.clubId = 2});
        // The answer is read from the club list and not from the response to the join, so the
        // clock moves on in between. This look also uses up the popup, which is why the next list
        // in the test shows none.
        now += 2 * MINUTE;
        return Ask<ClubListResponse>("/v0/club/list", ClubListRequest()).showDeclinePopup;
    }
    int64_t CoinsInInbox() {
        int64_t coins = 0;
        Visit([&](Call& call) {
            for (const InboxInfoV1& item : GetInbox(call))
                if (item.rewardCauseType == RewardCauseType::CLUB_FIRST_JOIN)
                    coins +=
                        item.extraData.As<InboxExtraDataReward>()->reward->value.As<RewardInfoValueCredit>()->credit;
        });
        return coins;
    }
};

TEST_F(ClubMembershipTest, APrivateClubDeclinesSomeAndRewardsTheFirstMembership) {
    const int64_t before = CoinsInInbox();
    EXPECT_TRUE(IsDeclined());
    EXPECT_FALSE(Ask<ClubListResponse>("/v0/club/list", ClubListRequest()).showDeclinePopup) << "it is told once";
    EXPECT_EQ(Me().clubId, 0);

    // Nothing else about him is changed between the two tries, so it is the level that turns the
    // answer.
    Visit([](Call& call) { SetLevel(call, 40); });
    EXPECT_FALSE(IsDeclined());
    EXPECT_EQ(Me().clubId, 2);
    EXPECT_EQ(CoinsInInbox(), before + 25'000);
    Ask<ClubLeaveResponse>("/v0/club/leave", ClubLeaveRequest());
    // He joins a second time here, and the inbox must still hold 25,000 more than at the start,
    // not 50,000.
    EXPECT_FALSE(IsDeclined());
    EXPECT_EQ(CoinsInInbox(), before + 25'000);
}

TEST_F(ClubMembershipTest, NothingThatWaitsInTheNewsIsLost) {
    // Only the first described reward is posted, so each call has to pass JSON with a single kind.
    const auto post = [](Call& call, const char* rewards) {
        PostToClub(call, *FindClub(call, 1), ClubFeedType::CLUB_LEAGUE_REWARD,
                   ClubFeedContentClubLeagueReward{.reward = DescribeRewards(Json::Parse(rewards))[0]});
    };
    const auto letters = [this] {
        std::vector<std::pair<int64_t, int64_t>> found;  // coins and gems
        Visit([&](Call& call) {
            for (const InboxInfoV1& letter : GetInbox(call)) {
                if (letter.rewardCauseType != RewardCauseType::CLUB_OFFER) continue;
                const AnyMessage& inside = letter.extraData.As<InboxExtraDataReward>()->reward->value;
                const auto* const coins = inside.As<RewardInfoValueCredit>();
                const auto* const gems = inside.As<RewardInfoValueGem>();
                found.emplace_back(coins ? coins->credit : 0, gems ? gems->gem : 0);
            }
        });
        // Sorted, so that the comparison doesn't depend on the order of the inbox.
        std::ranges::sort(found);
        return found;
    };
    using Letters = decltype(letters());
    Visit([&](Call& call) {
        ClubRecord& club = *FindClub(call, 1);
        Admit(call, club, ClubAuthority::MEMBER);
        for (int week = 0; week < 3; ++week) post(call, R"({"coins": 45000000})"), post(call, R"({"gems": 40})");
        // A liked reward counts as taken: three weeks bring 3 * 40 = 120 gems, but only 80 may
        // arrive by letter. The hundred posts below then crowd the rewards out of the news.
        GetClubFeed(call, club)[1].userLiked = true;
        for (int i = 0; i < 100; ++i) PostToClub(call, club, ClubFeedType::LEVEL_UP, ClubFeedContentLevelUp());
    });
    EXPECT_EQ(letters(), (Letters{{0, 80}, {135'000'000, 0}})) << "a letter for each kind";

    Visit([&](Call& call) { post(call, R"({"gems": 5})"); });
    // The first round adds the 5 gems still in the news, 80 + 5 = 85. The second leaves again
    // after a new admission and must add nothing.
    for (int times = 0; times < 2; ++times) {
        Ask<ClubLeaveResponse>("/v0/club/leave", ClubLeaveRequest());
        EXPECT_EQ(letters(), (Letters{{0, 85}, {135'000'000, 0}})) << "he takes it along, once";
        Visit([](Call& call) { Admit(call, *FindClub(call, 1), ClubAuthority::MEMBER); });
    }
}

}
