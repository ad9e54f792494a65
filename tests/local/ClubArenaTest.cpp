/*
 * Runs a club arena and checks what its wheel, attacks, shields, energy and end bring. Wish lays
 * down where the next spins stop, and Energy and State give references into the player's saved
 * state, so a test can set up an exact position and see what a request makes of it. An attack
 * takes two steps: Spin pays for it and settles its worth, then Attack, or else the next Enter,
 * carries it out once. Enter comes before the first spin, which is refused otherwise.
 */
#include <gtest/gtest.h>

#include "local/CompetitionFixture.h"
#include "wire/enums/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

namespace {

struct ClubArenaTest : CompetitionFixture {
    ClubArenaTest() { Run(EventInfoType::CLUB_ARENA); }

    auto Enter(Call& call) {
        return Ask<ClubArenaEnterResponse>(call, "/v0/club_arena/enter", ClubArenaEnterRequest{.eventId = eventId});
    }
    // The numerator is in hundredths of the plain bet: 100 takes 10 energy, 200 takes 20.
    auto Spin(Call& call, int64_t numerator = 100) {
        return Ask<ClubArenaSpinResponse>(call, "/v0/club_arena/spin",
                                          ClubArenaSpinRequest{.eventId = eventId, .betMultiplyNumerator = numerator});
    }
    // As boldly as a client can ask.
    auto Attack(Call& call) {
        // The server must take none of these amounts over: the tests expect what follows from the
        // spin, such as 40 points where a million is claimed here.
        return Ask<ClubArenaAttackResponse>(call, "/v0/club_arena/attack",
                                            ClubArenaAttackRequest{.eventId = eventId,
                                                                   .isSteal = true,
                                                                   .attack = 1'000'000,
                                                                   .multiplier = 1000,
                                                                   .opponentUserId = "resident-ada",
                                                                   .clientOpponentPoint = 1'000'000'000});
    }
    // Replaces the list of fields for the coming spins. Each spin that goes through takes one from
    // the front, and a refused one leaves the list as it is.
    static void Wish(Call& call, std::string_view fields) {
        call.player.Document("club_arena/next") = Json::Parse(fields);
    }
    static int64_t& Energy(Call& call) { return call.player.Number("club_arena/energy"); }
    static auto& State(Call& call) { return call.player.Kept<ClubArenaEnterResponse>("club_arena/state"); }
};

// Fields of the wheel as Wish names them. The number in a name is its worth at the plain bet, so
// POINT_50 brings 50 points at 100 and 500 at 1000.
constexpr int ATTACK_20 = 1, SHIELD = 2, POINT_50 = 3, STEAL = 5;

}

TEST_F(ClubArenaTest, PaysItsOwnOpenResultOnceWhateverIsAsked) {
    Visit([this](Call& call) {
        EXPECT_EQ(ErrorOf([&] { Spin(call); }), Error::INVALID_CLUB_ARENA_VALUE_ERROR) << "he hasn't come in";
        Enter(call);
        // He is in now, but no spin has stopped at an attack yet, so there is nothing to carry
        // out.
        EXPECT_EQ(ErrorOf([&] { Attack(call); }), Error::CLUB_ARENA_INVALID_ATTACK_ERROR);
        State(call).opponentState->point = 500;
        State(call).opponentState->shield = 0;
        Energy(call) = 60;
        Wish(call, fmt::format("[{}, {}, {}]", ATTACK_20, STEAL, ATTACK_20));
        EXPECT_EQ(Spin(call, 200).energy, 40);
        EXPECT_EQ(Attack(call).addedPoint, 40) << "twice 20, at the bet that was paid";
        // The bet multiplies what he gains but not what the opponent loses: 500 - 20 = 480.
        EXPECT_EQ(State(call).opponentState->point, 480);
        EXPECT_EQ(ErrorOf([&] { Attack(call); }), Error::CLUB_ARENA_INVALID_ATTACK_ERROR) << "it is paid";

        // The next field is STEAL. A tenth of 53 is 5.3, which makes 6 and leaves the opponent 47,
        // as the check further down expects.
        State(call).opponentState->point = 53;
        Spin(call);
        EXPECT_EQ(Attack(call).addedPoint, 6) << "a tenth, rounded up";

        // The shield is used up by this attack: the opponent keeps his 47 points, and the attacker
        // gets 5 instead of 20.
        State(call).opponentState->shield = 1;
        Spin(call);
        const auto entered = Enter(call);  // the client was killed before its attack
        EXPECT_EQ(entered.myState->point, 40 + 6 + 5);
        EXPECT_EQ(entered.opponentState->shield, 0);
        EXPECT_EQ(entered.opponentState->point, 47);
        EXPECT_EQ(ErrorOf([&] { Attack(call); }), Error::CLUB_ARENA_INVALID_ATTACK_ERROR);
    });
}

TEST_F(ClubArenaTest, TakesEnergyForABetThatItUnlocks) {
    Visit([this](Call& call) {
        Enter(call);
        // A bet of 200 would take just 20, so 39 could pay for it. It is refused because so high a
        // bet needs more energy in hand, while 60 was enough in the test before.
        Energy(call) = 39;
        Wish(call, fmt::format("[{0}, {0}, {1}, {1}]", POINT_50, SHIELD));
        EXPECT_EQ(ErrorOf([&] { Spin(call, 200); }), Error::INVALID_MULTIPLIER_ERROR);
        EXPECT_EQ(ErrorOf([&] { Spin(call, 1); }), Error::INVALID_MULTIPLIER_ERROR);
        EXPECT_EQ(ErrorOf([&] { Spin(call, -100); }), Error::INVALID_MULTIPLIER_ERROR);
        EXPECT_EQ(Energy(call), 39);
        Energy(call) = 300;
        // The three refusals used up no field, so POINT_50 is still next: 50 * 10 = 500. This spin
        // takes 100 of the 300 energy and the next one 10, which leaves 190.
        EXPECT_EQ(Spin(call, 1000).result->result.As<ClubArenaSpinResultPoint>()->point, 500);
        EXPECT_EQ(Spin(call).energy, 190);
        EXPECT_EQ(State(call).myState->point, 550);
        // At 99 there is room for one more shield, whatever the bet. The spin takes 30 energy and
        // 10 come back, so 170 are left.
        State(call).myState->shield = 99;
        const auto shields = Spin(call, 300);
        EXPECT_EQ(shields.result->result.As<ClubArenaSpinResultShield>()->shield, 1) << "there is no room for more";
        EXPECT_EQ(shields.energy, 190 - 30 + 10);
        // One less than the plain bet takes.
        Energy(call) = 9;
        EXPECT_EQ(ErrorOf([&] { Spin(call); }), Error::NOT_ENOUGH_ENERGY_ERROR);
    });
}

TEST_F(ClubArenaTest, OthersAttackByTheHourAndTheClubHelps) {
    Visit([this](Call& call) {
        Enter(call);
        Energy(call) = 1000;
        for (int i = 0; i < 20; ++i) {
            // A wish lasts for one spin, so it is made again each time. Twenty times 50 are the
            // 1000 points that the others take from below.
            Wish(call, fmt::format("[{}]", POINT_50));
            Spin(call);
        }
    });
    now += 14 * HOUR;
    Visit([this](Call& call) {
        const auto entered = Enter(call);
        const ClubArenaPointTaken& taken = *entered.pointTaken;
        EXPECT_GE(taken.takenUserCount, 8);
        EXPECT_EQ(entered.myState->point, 1000 - taken.takenAmountSum);
        EXPECT_EQ(std::ssize(entered.revengeList), taken.takenUserCount);
        // Enter reports what was taken since the last report, so a second one at the same moment
        // has nothing to tell.
        EXPECT_EQ(Enter(call).pointTaken->takenUserCount, 0) << "he has been told";

        const ClubArenaRevengeEntity revenge = entered.revengeList[0];
        const auto take = [&] {
            // The opponent and the time of his attack together say which loss is avenged, so
            // repeating the same request must fail.
            return Ask<ClubArenaRevengeResponse>(
                call, "/v0/club_arena/revenge",
                ClubArenaRevengeRequest{
                    .eventId = eventId, .opponentUserId = revenge.userId, .takenTime = revenge.takenTime});
        };
        EXPECT_EQ(take().opponentState->userId, revenge.userId);
        EXPECT_EQ(ErrorOf(take), Error::INVALID_CLUB_ARENA_VALUE_ERROR) << "once each";
        Ask<SimpleResponse>(call, "/v0/club_arena/help", ClubArenaHelpRequest{.eventId = eventId});
    });
    now += 31 * MINUTE;
    Visit([this](Call& call) {
        // Read from the saved state before Enter brings it up to date. He doesn't spin in between,
        // so the rise must come from the time that has passed since he asked for help.
        const int64_t before = State(call).myState->point;
        EXPECT_GT(Enter(call).myState->point, before);
        bool isTold = false;
        for (const ClubFeed& entry : GetClubFeed(call, *FindMyClub(call)))
            isTold |= entry.type == ClubFeedType::MESSAGE;
        EXPECT_TRUE(isTold);
    });
}

TEST_F(ClubArenaTest, EndsWithGemsForTheClubsRank) {
    Visit([this](Call& call) {
        Enter(call);
        // His points are kept in two places, and both are set. With a million the club should come
        // first, and the score must be back at 0 after the end.
        State(call).myState->point = call.player.Number("club_arena/score") = 1'000'000;
    });
    // Run puts the new event's id in eventId, so the old one is kept for the late request below.
    const int ended = eventId;
    now += DAY + MINUTE;
    Run(EventInfoType::CLUB_ARENA);
    Visit([this, ended](Call& call) {
        // Enter sends whatever eventId holds, so the ended id is put in for one request and the
        // running one goes back right after.
        const int running = std::exchange(eventId, ended);
        EXPECT_EQ(ErrorOf([&] { Enter(call); }), Error::INVALID_META_GAME_ERROR);
        eventId = running;
        const MessageList<ClubFeed>& feed = GetClubFeed(call, *FindMyClub(call));
        const auto* const prize = feed[feed.size() - 1].content.As<ClubFeedClubArenaEndReward>();
        // The lines below read through the pointer, so this has to stop the lambda if the last
        // entry is something else.
        ASSERT_TRUE(prize);
        EXPECT_EQ(prize->rank, 1);
        EXPECT_EQ(prize->reward->value.As<RewardInfoValueGem>()->gem, 40);
        EXPECT_EQ(call.player.Number("club_arena/score"), 0);
        // feed refers to the club's own list, so an entry added by Enter would show in its size.
        const size_t before = feed.size();
        Enter(call);
        EXPECT_EQ(feed.size(), before) << "it has ended once";
        call.player.me.clubId = 0;
        EXPECT_EQ(ErrorOf([&] { Enter(call); }), Error::NOT_IN_CLUB_ERROR);
    });
}

TEST_F(ClubArenaTest, TheWheelStopsAsOftenAsItSays) {
    Visit([this](Call& call) {
        Enter(call);
        // Without a Wish the wheel really draws. Each draw gets energy for exactly one plain spin
        // and an opponent with plenty of points, so that earlier draws don't change the conditions
        // of later ones.
        ExpectChances(call.catalogue["club_arena"]["chances"], [&] {
            Energy(call) = 10;
            State(call).opponentState->point = 1'000'000;
            return Spin(call).wheelResultIndex;
        });
    });
}

}
