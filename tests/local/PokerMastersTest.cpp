/*
 * Plays Poker Masters, a contest between clubs at several tables, and checks tickets, points,
 * matches and trophies. A test writes the cards it wants into the player's save, then flips by
 * path, so the server deals a known hand and the outcome can be worked out. Moving the clock by
 * days brings the next match, and after seven days the next event. One test stands apart: it
 * compares the server's own judging of hands with the pay table of the slot engine over many
 * random deals.
 */
#include <gmock/gmock.h>

#include "local/PlayerFixture.h"
#include "local/features/club/Clubs.h"
#include "local/features/games/VideoPoker.h"
#include "local/features/poker/PokerDeal.h"
#include "local/features/poker/PokerLeague.h"
#include "slot/engines2/cards/PokerPayTable.h"
#include "wire/enums/Reward.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"

namespace Korvane::Local {

using testing::ElementsAre;

// The player is in a club whose residents are idle, and has 100 tickets.
struct PokerMastersTest : PlayerFixture {
    static constexpr int64_t WEEK = 7 * DAY;

    // The clock starts an hour into a week, and so into the first day of an event. With the
    // residents at 0 percent, the club's points are the player's alone, which is what lets the
    // tests name exact sums.
    PokerMastersTest() : PlayerFixture(100 * WEEK + HOUR) {
        server.Amend("poker_masters", Json::Parse(R"({"percentOfResident": 0})"));
        Visit([](Call& call) {
            ClubRecord& club = *GetClubs(call)[0];
            call.player.me.clubId = club.clubInfo->id;
            AddMember(club, {.userId = call.player.me.userId, .name = "Me"}, ClubAuthority::MEMBER);
            club.myClubInfo = ClubMember{
                .userId = call.player.me.userId, .clubId = club.clubInfo->id, .authority = ClubAuthority::MEMBER};
            call.player.Number("poker/tickets") = 100;
        });
    }

    // The wish has to be saved in a visit of its own before the request, which deals by it. An
    // empty wish, as in "{}", names no cards.
    VuzerOzuzeviFlipResponse Flip(int64_t tickets, const char* wish, int table = 1) {
        Visit([&](Call& call) { call.player.Document("poker/wish") = Json::Parse(wish); });
        return Ask<VuzerOzuzeviFlipResponse>(
            "/v0/poker_masters/flip",
            VuzerOzuzeviFlipRequest{.casinoKey = static_cast<VuzerOzuzeviCasinoKey>(table), .betTicket = tickets});
    }
    auto Enter() { return Ask<VuzerOzuzeviEnterResponse>("/v0/poker_masters/enter"); }
    int64_t Tickets() {
        int64_t tickets = 0;
        Visit([&](Call& call) { tickets = call.player.Number("poker/tickets"); });
        return tickets;
    }
};

TEST_F(PokerMastersTest, AFlipIsPaidOnceAndOnlyFromWhatThereIs) {
    // Two aces, two kings and the joker.
    const auto answer = Flip(10, R"({"cards": [0, 1, 48, 49, 52]})", 2);
    EXPECT_EQ(answer.flipResult->finalHandType, PokerHand::FULL_HOUSE);
    // A full house is worth 150 for each ticket, and 10 were bet. The points go to the player, to
    // his club and to table 2 alike.
    EXPECT_EQ(answer.earnPoint, 1500);
    EXPECT_EQ(answer.vuzerOzuzeviInfo->ticketCount, 90);
    EXPECT_EQ(answer.myClub->casino_2, 1500);
    EXPECT_EQ(answer.myContribution->point, 1500);
    EXPECT_EQ(Enter().setInfo->myClub->casino_2, 1500);

    const auto refused = [this](int64_t tickets, int table) {
        return Try(
            "/v0/poker_masters/flip",
            VuzerOzuzeviFlipRequest{.casinoKey = static_cast<VuzerOzuzeviCasinoKey>(table), .betTicket = tickets});
    };
    // 90 tickets are left, so 91 is one too many. A negative bet and a table 4 are refused as
    // malformed instead, and none of the three may cost a ticket.
    EXPECT_EQ(refused(91, 1), Error::POKER_MASTERS_NOT_ENOUGH_TICKET_ERROR);
    EXPECT_EQ(refused(-5, 1), Error::INVALID_PARAM_FORMAT_ERROR);
    EXPECT_EQ(refused(1, 4), Error::INVALID_PARAM_FORMAT_ERROR);
    EXPECT_EQ(Tickets(), 90);

    // The last hour of the match counts twice.
    now += 22 * HOUR + HOUR / 2;
    // The clock is now 23.5 hours into the day. A pair of aces for one ticket gives 10, doubled to
    // 20.
    EXPECT_EQ(Flip(1, R"({"cards": [0, 1, 20, 30, 42]})").earnPoint, 20);
}

TEST_F(PokerMastersTest, ReflipsKeepTheHandAndABonusIsHisWhicheverCardHeTurns) {
    auto answer = Flip(1, R"({"cards": [0, 1, 20, 30, 42, 2, 3], "reflips": 2})");
    // Refers into answer, so it may be used only until the loop below assigns a new one.
    const auto& steps = answer.flipResult->flipStepList;
    EXPECT_EQ(std::ranges::count(steps[0].reflipSymbolList, true), 2);
    // The pair of aces is held and the other three cards are dealt again. The wished cards 2 and
    // 3, the other two aces, come next and make four of a kind.
    EXPECT_THAT(steps[0].holdList, ElementsAre(true, true, false, false, false));
    EXPECT_EQ(steps[1].handType, PokerHand::FOUR_OF_A_KIND);
    EXPECT_THAT(steps[1].holdList, ElementsAre(true, true, true, true, false));
    EXPECT_EQ(steps.size(), 3u);
    // The last card comes by chance, and the joker would make five of a kind.
    EXPECT_GE(answer.flipResult->finalHandType, PokerHand::FOUR_OF_A_KIND);

    // The kind of prize isn't fixed by the wish, so ten rounds give each kind a chance to come up.
    for (int i = 0; i < 10; ++i) {
        const int64_t before = Tickets();
        int64_t coins = 0, gems = 0;
        Visit([&](Call& call) { coins = call.player.me.credit, gems = call.player.me.gem; });
        answer = Flip(2, R"({"bonus": "MINI"})");
        const auto& prize = *answer.flipResult->bonusRewardInfo;
        Visit([&](Call& call) { coins = call.player.me.credit - coins, gems = call.player.me.gem - gems; });
        // The two tickets bet are added back, so that only the prize is left: winning 6 shows as 4
        // more than before.
        const int64_t tickets = Tickets() - before + 2;
        EXPECT_EQ(coins, prize.rewardType == RewardType::CREDIT ? 10'000 : 0);
        EXPECT_EQ(gems, prize.rewardType == RewardType::GEM ? 2 : 0);
        EXPECT_EQ(tickets, prize.rewardType == RewardType::POKER_MASTERS_TICKET ? 6 : 0);
        EXPECT_EQ(answer.vuzerOzuzeviInfo->ticketCount, Tickets());
    }
}

// The local server knows no engine, so it judges by itself.
TEST(PokerHandsTest, AreJudgedAsTheClientsPayTablesDo) {
    using RedoDoror::CardInfo;
    const auto groups = [](std::vector<int> kind) {
        return RedoDoror::RankComparer{.pair = {.enabled = true, .kind = std::move(kind)}};
    };
    const auto run = [](bool flush, bool straight, bool royal = false) {
        return RedoDoror::RankComparer{.flush = flush, .straight = {.enabled = straight, .royal = royal}};
    };
    RedoDoror::PokerPayTable table;
    // The table answers with the index of the matching rank, so this list and RANKS must keep the
    // same order: index 4 is groups({3, 2}), a full house.
    table.ranks = {run(true, true, true), groups({5}),      run(true, true), groups({4}),    groups({3, 2}),
                   run(true, false),      run(false, true), groups({3}),     groups({2, 2}), groups({2})};
    using enum PokerHand;
    constexpr PokerHand RANKS[] = {ROYAL_FLUSH, FIVE_OF_A_KIND, STRAIGHT_FLUSH,  FOUR_OF_A_KIND, FULL_HOUSE,
                                   FLUSH,       STRAIGHT,       THREE_OF_A_KIND, TWO_PAIRS,      ONE_PAIR};
    // The cards 0 to 51 and the joker.
    std::vector<int64_t> deck(53);
    std::iota(deck.begin(), deck.end(), 0);
    // A fixed seed repeats the same deals, so a failure can be seen again.
    std::mt19937 chance(5);
    std::map<PokerHand, int> seen;
    for (int i = 0; i < 60'000; ++i) {
        std::ranges::shuffle(deck, chance);
        // Often of one suit or a few numbers, or the best would never come.
        std::vector<int64_t> hand = deck;
        // Brings the 13 cards of one suit and the joker to the front, while the other line does it
        // with the 12 cards of three numbers. Being stable, the partition keeps the shuffled order
        // among them, so the five cards taken are still random.
        if (i % 3 == 1)
            std::ranges::stable_partition(hand, [](int64_t card) { return card % 4 == 0 || card == JOKER; });
        if (i % 3 == 2) std::ranges::stable_partition(hand, [](int64_t card) { return card < 12 || card == JOKER; });
        hand.resize(5);
        std::array<CardInfo, 5> cards;
        for (int place = 0; place < 5; ++place) {
            const auto card = static_cast<int>(hand[place]);
            // Four cards in a row share a number and differ in suit: 48 is number 13 of suit 0.
            // The joker has neither and counts as wild.
            cards[place] = card == JOKER ? CardInfo{.index = card, .mask = RedoDoror::SymbolAttribute::Wild}
                                         : CardInfo{.index = card, .number = card / 4 + 1, .suit = card % 4};
        }
        const auto match = table.Evaluate(cards);
        // A negative index means that no rank matched.
        const PokerHand expected = match.paytableIndex < 0 ? NONE : RANKS[match.paytableIndex];
        const JudgedHand judged = JudgeHand(hand);
        ++seen[judged.rank];
        ASSERT_EQ(judged.rank, expected) << testing::PrintToString(hand);
        // Which cards make up the hand is compared only for these three ranks, where some of the
        // five are left over.
        const bool isOfNumbers = expected == ONE_PAIR || expected == TWO_PAIRS || expected == THREE_OF_A_KIND;
        for (int place = 0; isOfNumbers && place < 5; ++place)
            ASSERT_EQ(judged.hits[place], match.hits[place]) << testing::PrintToString(hand);
    }
    // Ten ranks and NONE: each must have come up at least once, or the comparison would have a
    // gap.
    EXPECT_EQ(seen.size(), 11u);
}

TEST_F(PokerMastersTest, EachClubMeetsEveryOtherAndTheBestWinTrophies) {
    std::set<int64_t> opponents;
    for (int day = 0; day < 7; ++day) {
        const auto entered = Enter();
        EXPECT_EQ(entered.setInfo->myClub->day, day);
        opponents.insert(entered.setInfo->opponentClub->clubId);
        EXPECT_EQ(entered.rankList.size(), 8u);
        // All five cards are of suit 0 and run from ten to ace, a royal flush. Table 2 is left out
        // on purpose, which makes each match end 2 to 1. Two flips of 5 tickets a day take 70 of
        // the 100 in a week.
        for (const int table : {1, 3}) Flip(5, R"({"cards": [0, 48, 44, 40, 36]})", table);
        now += DAY;
        if (day == 6) break;
        // What is over stays as it was, whoever has left the club since.
        const auto record = [&] {
            return Ask<VuzerOzuzeviRecordResponse>(
                "/v0/poker_masters/record",
                VuzerOzuzeviRecordRequest{.eventId = entered.vuzerOzuzeviInfo->eventId, .day = day});
        };
        EXPECT_EQ(record().setInfo->myClubSetPoint, 2);
        EXPECT_EQ(record().setInfo->opponentClubSetPoint, 1);
    }
    EXPECT_EQ(opponents.size(), 7u);

    const auto lobby = Ask<LobbyResponseV8, LobbyRequest>("/v8/main/lobby");
    EXPECT_TRUE(lobby.isVuzerOzuzeviTrophyTabEnabled);
    Visit([](Call& call) {
        const auto trophies = GetPokerTrophies(call, call.player.me.clubId);
        ASSERT_EQ(trophies.size(), 1u);
        EXPECT_EQ(trophies[0].rank, 1);
        // Seven matches won at 3 points each.
        EXPECT_EQ(call.player.Kept<VuzerOzuzeviRewardPopupInfo>("poker/result").leaguePoint, 21);
    });
    EXPECT_EQ(Enter().setInfo->myClub->casino_1, 0) << "the next event begins anew";
}

TEST_F(PokerMastersTest, AnEventOfAFewHoursIsOneMatch) {
    // Six hours leave room for a single match, so the same play that brought 21 points in a week
    // brings 3 here.
    HoldEvents(server, 6, {"POKER_MASTERS"});
    EXPECT_EQ(Enter().vuzerOzuzeviInfo->schedule.size(), 1u);
    for (const int table : {1, 3}) Flip(5, R"({"cards": [0, 48, 44, 40, 36]})", table);
    now += 6 * HOUR;
    Enter();
    Visit([](Call& call) { EXPECT_EQ(call.player.Kept<VuzerOzuzeviRewardPopupInfo>("poker/result").leaguePoint, 3); });
}

TEST_F(PokerMastersTest, WhoIsInNoClubThatTakesPartIsRefused) {
    Enter();
    Visit([](Call& call) { call.player.me.clubId = 0; });
    EXPECT_EQ(Try("/v0/poker_masters/enter"), Error::POKER_MASTERS_NOT_ELIGIBLE_ERROR);
    EXPECT_EQ(Try("/v0/poker_masters/flip",
                  VuzerOzuzeviFlipRequest{.casinoKey = VuzerOzuzeviCasinoKey::CASINO_1, .betTicket = 1}),
              Error::POKER_MASTERS_NOT_ELIGIBLE_ERROR);
    EXPECT_EQ(Tickets(), 100);
    // Asking for information is not refused without a club; the answer just says that he isn't in
    // one.
    EXPECT_FALSE(Ask<VuzerOzuzeviInfoResponse>("/v0/poker_masters/info").vuzerOzuzeviInfo->isClubber);
    server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
    // He still has no club, yet the error is another: whether the event is on is checked first.
    EXPECT_EQ(Try("/v0/poker_masters/enter"), Error::POKER_MASTERS_NOT_ACTIVE_ERROR);
}

TEST_F(PokerMastersTest, FreeTicketsAreForWhoHasNoneAndNotTooOften) {
    const char* const path = "/v0/poker_masters/claim_free_tickets";
    using Claimed = VuzerOzuzeviClaimFreeTicketsResponse;
    EXPECT_EQ(Try(path), Error::POKER_MASTERS_FREE_TICKET_NOT_ELIGIBLE_ERROR);
    Flip(100, "{}");
    EXPECT_EQ(Ask<Claimed>(path).vuzerOzuzeviInfo->ticketCount, 10);
    Flip(10, "{}");
    // He has no tickets again, but the last gift was just now. The same error stands for both
    // reasons, and a little over four hours later he may claim once more.
    EXPECT_EQ(Try(path), Error::POKER_MASTERS_FREE_TICKET_NOT_ELIGIBLE_ERROR);
    now += 4 * HOUR + 1000;
    EXPECT_EQ(Ask<Claimed>(path).vuzerOzuzeviInfo->ticketCount, 10);
}

}
