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

    Visit([](Call& call) { SetLevel(call, 40); });
    EXPECT_FALSE(IsDeclined());
    EXPECT_EQ(Me().clubId, 2);
    EXPECT_EQ(CoinsInInbox(), before + 25'000);
    Ask<ClubLeaveResponse>("/v0/club/leave", ClubLeaveRequest());
    EXPECT_FALSE(IsDeclined());
    EXPECT_EQ(CoinsInInbox(), before + 25'000);
}

TEST_F(ClubMembershipTest, NothingThatWaitsInTheNewsIsLost) {
    Visit([](Call& call) {
        ClubRecord& club = *FindClub(call, 1);
        Admit(call, club, ClubAuthority::MEMBER);
        const size_t letters = GetInbox(call).size();
        const auto post = [&](const char* rewards) {
            PostToClub(call, club, ClubFeedType::CLUB_LEAGUE_REWARD,
                       ClubFeedContentClubLeagueReward{.reward = DescribeRewards(Json::Parse(rewards))[0]});
        };
        for (int week = 0; week < 3; ++week) post(R"({"coins": 45000000})"), post(R"({"gems": 40})");
        GetClubFeed(call, club)[1].userLiked = true;
        for (int i = 0; i < 100; ++i) PostToClub(call, club, ClubFeedType::LEVEL_UP, ClubFeedContentLevelUp());

        int64_t coins = 0, gems = 0;
        for (const InboxInfoV1& letter : GetInbox(call))
            if (const auto* const inside = letter.extraData.As<InboxExtraDataReward>()) {
                if (letter.rewardCauseType != RewardCauseType::CLUB_OFFER) continue;
                if (const auto* const some = inside->reward->value.As<RewardInfoValueCredit>()) coins += some->credit;
                if (const auto* const some = inside->reward->value.As<RewardInfoValueGem>()) gems += some->gem;
            }
        EXPECT_EQ(std::pair(coins, gems), std::pair(int64_t{135'000'000}, int64_t{80}));
        EXPECT_EQ(GetInbox(call).size(), letters + 2) << "a letter for each kind";
    });
}

}
