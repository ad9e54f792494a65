#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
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

}
