/*
 * Checks that a player who leaves his club after its competitions have ended gets all their prizes
 * and the gifts in the news, each of them once. The constructor sets up the whole situation:
 * running events, high scores, full news and then a clock past every end. Leave triggers the
 * payout and adds it up, and each test takes another way there before comparing with the same
 * total.
 */
#include "local/CompetitionFixture.h"
#include "local/features/Inbox.h"
#include "wire/enums/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// All that a club takes part in ends while the player still looks at its page. He has won everywhere, and its news hold
// as much as they can: a call for help first, and then gifts.
struct EndsTest : CompetitionFixture {
    using Received = std::array<int64_t, 3>;  // energy, coins and gems
    // With the call for help the 99 gifts make 100 entries in the news.
    static constexpr int GIFTS = 99, GIFT = 1000, HELP = 20;
    static constexpr int64_t OF_ARENA = 40, OF_RAID = 7, OF_POKER = 18, OF_WEEK = 300'000;
    // In numbers: 20 energy, 99 * 1000 + 300,000 = 399,000 coins and 40 + 7 + 18 = 65 gems.
    static constexpr Received ALL{HELP, GIFTS* GIFT + OF_WEEK, OF_ARENA + OF_RAID + OF_POKER};

    EndsTest() {
        for (const auto type : {EventInfoType::CLUB_ARENA, EventInfoType::BOSS_RAIDERS, EventInfoType::POKER_MASTERS})
            Run(type);
        Ask<ClubInfoResponse>("/v0/club/info", ClubInfoRequest{.clubId = 1});
        Visit([this](Call& call) {
            const ClubRecord& club = *FindMyClub(call);
            call.player.Number("club_arena/score") = call.player.Number("boss_raid/score") = 1'000'000;
            call.player.Kept<VuzerOzuzeviClub>("poker/points/0").casino_1 = 1'000'000;
            FindMember(club, call.player.me.userId)->leaguePoint = 1'000'000;
            // Noted once the events run, so that Leave counts only the energy added later.
            energy = call.player.Number("club_arena/energy");
            GetClubFeed(call, club) = {};
            PostToClub(
                call, club, ClubFeedType::CLUB_ARENA_HELP,
                ClubFeedClubArenaHelp{.userId = "resident-ada",
                                      .reward = RewardInfo{.type = RewardType::CLUB_ARENA_ENERGY,
                                                           .value = RewardInfoValueClubArenaEnergy{.energy = HELP}}});
            // Read while the call for help is the only entry, as the news were emptied just
            // before.
            help = GetClubFeed(call, club)[0].id;
            const RewardInfo coins{.type = RewardType::CREDIT, .value = RewardInfoValueCredit{.credit = GIFT}};
            for (int i = 0; i < GIFTS; ++i)
                PostToClub(call, club, ClubFeedType::CLUB_OFFER_BONUS,
                           ClubFeedContentClubOfferBonus{.userId = "resident-ada", .reward = coins});
        });
        // The events last a day and the league a week, so 8 days are past them all.
        now += 8 * DAY;
    }

    // Returns what he has out of the news then, the coins and gems in his inbox.
    Received Leave() {
        Ask<ClubLeaveResponse>("/v0/club/leave", ClubLeaveRequest());
        Received has{};
        Visit([&](Call& call) {
            // Energy goes straight to the player and not into a letter, so it is measured as a
            // difference.
            has[0] = call.player.Number("club_arena/energy") - energy;
            for (const InboxInfoV1& letter : GetInbox(call)) {
                if (letter.rewardCauseType != RewardCauseType::CLUB_OFFER) continue;
                const AnyMessage& inside = letter.extraData.As<InboxExtraDataReward>()->reward->value;
                if (const auto* const coins = inside.As<RewardInfoValueCredit>()) has[1] += coins->credit;
                if (const auto* const gems = inside.As<RewardInfoValueGem>()) has[2] += gems->gem;
            }
        });
        return has;
    }

    int64_t energy = 0, help = 0;
};

TEST_F(EndsTest, WhoLeavesHisClubRightAfterThemHasWhatHeWasPromised) { EXPECT_EQ(Leave(), ALL); }

TEST_F(EndsTest, TheNewsThatHeAnswersStayAsTheyAre) {
    // The energy is paid now, so an equal total shows that leaving doesn't pay it again and loses
    // none of the gifts.
    Ask<ClubFeedClaimResponse>("/v0/club/feed/like", ClubFeedClaimRequest{.feedId = help});
    EXPECT_EQ(Leave(), ALL);
}

TEST_F(EndsTest, ADateThatWasWrongEndsThemOnce) {
    const auto look = [this] { Ask<ClubInfoResponse>("/v0/club/info", ClubInfoRequest{.clubId = 1}); };
    look();
    // The first look has already ended everything. Going back and forward over the same dates must
    // neither pay twice nor lose a prize.
    now -= 8 * DAY;
    look();
    now += 8 * DAY;
    EXPECT_EQ(Leave(), ALL);
}

}
