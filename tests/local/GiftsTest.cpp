/*
 * Checks what the player is given outside of ordinary wins: boosts, free games and tickets,
 * letters in the inbox, gifts of friends, timed coins, offers and restarted challenges. Most tests
 * set up a state with Visit, move the fixture's clock where waiting matters, and then ask the
 * server or look into the inbox. Much of it is about time and repetition: what runs out, what is
 * added to something that already waits, and what may be had only once.
 */
#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/Inbox.h"
#include "local/features/Levels.h"
#include "local/features/Rewards.h"
#include "local/features/Turns.h"
#include "local/features/games/Slots.h"
#include "local/features/offers/Tickets.h"
#include "local/features/shop/Bucks.h"
#include "wire/enums/Event.h"
#include "wire/messages/Bonus.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Social.h"

namespace Korvane::Local {

namespace {

struct GiftsTest : PlayerFixture {
    GiftsTest() {
        // The player counts as registered right now, so that the days on which letters are due
        // start with the first day of a test.
        Visit([](Call& call) { call.player.me.registerTimestamp = call.now; });
    }

    // Grants the reward and hands back the first result, unpacked. The text should hold one
    // reward, and Result must be the type which that reward yields.
    template <class Result>
    Result Give(std::string_view reward) {
        Result result;
        Visit([&](Call& call) { result = *Grant(call, Json::Parse(reward))[0].rewardResult.As<Result>(); });
        return result;
    }
};

}

TEST_F(GiftsTest, ABoostOfTheSameSizeMakesTheOneThatRunsLonger) {
    const auto boost = [&](int numerator) {
        return Give<RewardResultExpMultiplyExtendable>(
            R"({"EXP_MULTIPLY_EXTENDABLE": {"durationSec": 60, "multiplierNumerator": )" + std::to_string(numerator) +
            "}}");
    };
    EXPECT_FALSE(boost(200).isExtended);
    now += 20'000;
    // After 20 of its 60 seconds the first boost has 40 left, and the new 60 are added to them:
    // 100.
    const auto longer = boost(200);
    EXPECT_EQ(std::pair(longer.isExtended, longer.durationSec), std::pair(true, 100));
    // Another size isn't added to the running boost but begins on its own.
    EXPECT_FALSE(boost(300).isExtended);
    Visit([](Call& call) {
        // Both boosts run now, and the greater alone counts: 100 points at 300 percent take 300
        // off what is still required, not 500 or 600.
        const int64_t before = call.player.me.requiredExp;
        AddExperience(call, 100);
        EXPECT_EQ(before - call.player.me.requiredExp, 300) << "they don't add up";
    });
    // One millisecond past the 100 seconds, so that the same size has nothing left to extend.
    now += 100'001;
    EXPECT_FALSE(boost(200).isExtended) << "the first is over";
}

TEST_F(GiftsTest, FreeDealsAndTicketsWaitAtABetOfTheirGame) {
    // Game 32 has no bet of 1500, so the deals come down to 1000, and they must be looked up at
    // that bet afterwards. The five hands don't multiply the count, which stays 5.
    const auto deals =
        Give<RewardResultGameDeal>(R"({"GAME_DEAL": {"gameId": 32, "count": 5, "betPerHand": 1500, "handCount": 5}})");
    EXPECT_EQ(std::pair(deals.addedCount, deals.betPerHand), std::pair(5, int64_t{1000}));
    // A bet of 400 exists in game 31 and is kept as it is.
    const auto tickets = Give<RewardResultGamePlay>(
        R"({"GAME_PLAY": {"gameId": 31, "count": 3, "betPerTicket": 400, "ticketCount": 1}})");
    EXPECT_EQ(std::pair(tickets.totalCount, tickets.betPerTicket), std::pair(3, int64_t{400}));
    Visit([](Call& call) {
        EXPECT_EQ(FreeSpinsLeft(call, FreeSpin::Game, 32, 1000), 5);
        EXPECT_EQ(FreeSpinsLeft(call, FreeSpin::Game, 31, 400), 3);
    });
}

TEST_F(GiftsTest, SomeLettersComeAgain) {
    server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
    server.Amend("inbox", Json::Parse(R"({"mail": null})"));
    // One letter comes on day 1 only, the other on day 1 and then every 7 days, which makes 1, 8
    // and 15 within the 16 days below.
    server.Amend("inbox", Json::Parse(R"({"mail": {"once": {"day": 1, "item": {"type": "MESSAGE", "title": "once"}},
                                                   "again": {"day": 1, "everyDays": 7, "item": {"type": "MESSAGE", "title": "again"}}}})"));
    std::string came;
    for (int day = 0; day <= 16; ++day, now += DAY) {
        const auto inbox = Ask<InboxListResponseV1>("/v1/inbox/list");
        for (const InboxInfoV1& letter : inbox.inboxList) came += std::to_string(day) + letter.title + " ";
        Visit([&](Call& call) {
            // What was read is removed at once, so a letter shows up in the text only on the day
            // it came.
            for (const InboxInfoV1& letter : inbox.inboxList) RemoveFromInbox(call, letter.id);
        });
    }
    EXPECT_EQ(came, "1once 1again 8again 15again ");
}

TEST_F(GiftsTest, WhatComesAgainGrowsTheLetterThatWaits) {
    server.Amend("inbox", Json::Parse(R"({"mail": null})"));
    const auto add = [&](std::string_view reward, RewardCauseType cause) {
        Visit([&](Call& call) { AddToInbox(call, DescribeRewards(Json::Parse(reward))[0], cause, "A gift"); });
    };
    for (int times = 0; times < 3; ++times) {
        // Three times this is 12 x 10^18, more than 64 bits with a sign can hold, so the sum must
        // stop at the greatest value instead of wrapping around.
        add(R"({"coins": 4000000000000000000})", RewardCauseType::CLUB_TROPHY);
        // The same kind of reward for another cause makes a letter of its own, which grows to 15.
        add(R"({"coins": 5})", RewardCauseType::CLUB_LEAGUE);
        // Spins are added up only at the same bet, so the two bets end as two letters of 30.
        add(R"({"GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 1000}})", RewardCauseType::CLUB_LEAGUE);
        add(R"({"GAME_SPIN": {"gameId": 1, "spinCount": 10, "bet": 2000}})", RewardCauseType::CLUB_LEAGUE);
        // What is inside isn't known yet and can't be added up, so there are three of these
        // letters in the end.
        add(R"({"RANDOM": {}})", RewardCauseType::CLUB_LEAGUE);
        // As older saves have them.
        Visit([](Call& call) {
            SendToInbox(call, DescribeRewards(Json::Parse(R"({"gems": 3})"))[0], RewardCauseType::CLUB_LEAGUE, "Old");
        });
        // The wins add up to 3 x 70 = 210, but the ranks 1, 2 and 3 differ, and a letter that
        // stands for several ranks names 0.
        Visit([&](Call& call) {
            AddToInbox(call, {.type = InboxTypes::TOURNAMENT_WIN,
                              .extraData = InboxExtraTournamentWin{.actualWinCredit = 70, .rank = times + 1}});
        });
    }
    // One more gem added in the usual way gathers the separate letters too: 3 + 3 + 3 + 1 = 10.
    Visit([](Call& call) {
        AddToInbox(call, DescribeRewards(Json::Parse(R"({"gems": 1})"))[0], RewardCauseType::CLUB_LEAGUE, "Old");
    });
    std::string letters;
    // Writes down every letter in the order of the inbox, so that the one comparison below covers
    // number, contents and order together.
    for (const InboxInfoV1& letter : Ask<InboxListResponseV1>("/v1/inbox/list").inboxList) {
        if (const auto* const win = letter.extraData.As<InboxExtraTournamentWin>())
            letters += fmt::format("{} at {}, ", win->actualWinCredit, win->rank);
        const auto* const inside = letter.extraData.As<InboxExtraDataReward>();
        if (!inside) continue;
        const AnyMessage& promise = inside->reward->value;
        if (const auto* const coins = promise.As<RewardInfoValueCredit>())
            letters += fmt::format("{}, ", coins->credit);
        if (const auto* const spins = promise.As<RewardInfoValueGameSpin>())
            letters += fmt::format("{} of {}, ", spins->spinCount, spins->bet);
        if (const auto* const gems = promise.As<RewardInfoValueGem>()) letters += fmt::format("{} gems, ", gems->gem);
        if (promise.As<RewardInfoValueRandom>()) letters += "a mystery, ";
    }
    // A letter that grows keeps the place of its first arrival. That is why one mystery stands
    // before the gems and the other two, from the later rounds, come last.
    EXPECT_EQ(letters,
              "9223372036854775807, 15, 30 of 1000, 30 of 2000, a mystery, 10 gems, 210 at 0, a mystery, a mystery, ");
}

TEST_F(GiftsTest, FreeCoinsComeSoonerDuringTheirEvent) {
    const auto collect = [&] { return Try("/v0/main/time_bonus/collect", TimeBonusCollectRequest()); };
    EXPECT_EQ(collect(), Error::OK);
    now += 10 * MINUTE;
    EXPECT_EQ(collect(), Error::COOLTIME_NOT_YET_ERROR);
    // The event begins only after the coins were taken, and exactly its ten minutes have passed.
    // The wait is thus reckoned when the player asks, not fixed when he last collected.
    server.Amend(
        "event",
        Json::Parse(
            R"({"events": [{"info": {"id": 900, "type": "TIME_BONUS_COOLTIME", "constraints": {"cooltimeMin": 10}}}]})"));
    EXPECT_EQ(collect(), Error::OK);
}

TEST_F(GiftsTest, ABlockedFriendSendsNothingAndGetsNothing) {
    const auto friends = Ask<FriendAcceptAllResponse>("/v0/friend/accept/all").acceptedUserIdList;
    // With a single friend, the count of 1 at the end wouldn't show that the others are still
    // blocked.
    ASSERT_GT(friends.size(), 1u);
    for (const std::string& userId : friends)
        Ask<SimpleResponse>("/v0/user/block", UserBlockRequest{.targetUserId = userId});
    const auto collect = [&] { return Ask<FriendGiftCollectResponse>("/v0/friend/gift/collect").earnCredit; };
    // Collecting while all are blocked must not use up their gifts, since the one who is unblocked
    // below still has his to give.
    EXPECT_EQ(collect(), 0);
    EXPECT_EQ(Ask<FriendGiftSendResponse>("/v0/friend/gift/send").receiverUserIdList.size(), 0u);
    Ask<SimpleResponse>("/v0/user/unblock", UserUnblockRequest{.targetUserId = friends[0]});
    EXPECT_GT(collect(), 0);
    EXPECT_EQ(Ask<FriendGiftSendResponse>("/v0/friend/gift/send").receiverUserIdList.size(), 1u);
}

TEST_F(GiftsTest, AFormerFriendsGiftsStayThePlayers) {
    // Without the usual mail, the one letter found below can only be the gift.
    server.Amend("inbox", Json::Parse(R"({"mail": null})"));
    const auto friends = Ask<FriendAcceptAllResponse>("/v0/friend/accept/all").acceptedUserIdList;
    // Ending the friendship turns the gift that was still waiting into a letter.
    Ask<SimpleResponse>("/v0/friend/remove", FriendRemoveRequest{.targetUserId = friends[0]});
    Visit([](Call& call) {
        ASSERT_EQ(GetInbox(call).size(), 1u);
        const AnyMessage& gift = GetInbox(call)[0].extraData.As<InboxExtraDataReward>()->reward->value;
        EXPECT_GE(gift.As<RewardInfoValueCredit>()->credit, 5000);
    });
    EXPECT_EQ(Try("/v0/friend/remove", FriendRemoveRequest{.targetUserId = friends[0]}),
              Error::TARGET_NOT_FRIEND_ERROR);
}

TEST_F(GiftsTest, WhoHasLeftAmidATurnLearnsWhatItHasWon) {
    Visit([](Call& call) {
        // Logging in is what makes the server tell of the unfinished turn. The amount is looked
        // for as it is written to the player, with its comma.
        const auto countLetters = [&] {
            Feature::Share(call, LoginResponse());
            return std::ranges::count_if(GetInbox(call), [](const InboxInfoV1& letter) {
                return letter.message.find("73,040") != letter.message.npos;
            });
        };
        // A paid spin wins 73'000, and a second play without a bet adds 40. As the bet of 0
        // continues the same turn, the letter must name the sum of both.
        for (const int64_t win : {73'000, 40}) {
            call.turn = {.gameId = 1, .bet = win > 40 ? 200 : 0, .win = win};
            CountPlay(call);
        }
        EXPECT_EQ(countLetters(), 1);
        EXPECT_EQ(countLetters(), 1) << "told once";
    });
}

TEST_F(GiftsTest, NobodyIsInterruptedByAnOfferThatHeCantPay) {
    server.Amend("campaigns", Json::Parse(R"({"isOn": true})"));
    const auto isOffered = [&](int id) {
        const auto lobby = Ask<LobbyResponseV8, LobbyRequest>("/v8/main/lobby", {});
        return std::ranges::count(lobby.inAppMessageList, id, &InAppMessageInfo::id) > 0;
    };
    constexpr int STARTER_PACK = 9201, OUT_OF_COINS = 9205;
    // One buck too few and then just enough: the pack is offered from 199 on, the other message in
    // both cases.
    for (const int64_t bucks : {198, 199}) {
        Visit([&](Call& call) { SetLevel(call, 3), Bucks(call) = bucks; });
        EXPECT_EQ(isOffered(STARTER_PACK), bucks >= 199);
        EXPECT_TRUE(isOffered(OUT_OF_COINS)) << "it also says where there are free ones";
    }
}

TEST_F(GiftsTest, ALetterThatExpiresOnTheScreenIsStillOpened) {
    int64_t id = 0;
    Visit([&](Call& call) {
        const RewardInfo gems{.type = RewardType::GEM, .value = RewardInfoValueGem{.gem = 3}};
        id = SendToInbox(call, {.type = InboxTypes::REWARD,
                                .expireTimestamp = call.now + MINUTE,
                                .extraData = InboxExtraDataReward{.reward = gems}});
        // The player sees the letter while it is still valid.
        GetInbox(call);
    });
    now += 2 * MINUTE;
    Visit([&](Call& call) {
        // Neither a new letter nor another look at the inbox may lose the expired one for good,
        // though it is no longer listed.
        AddToInbox(call, {.title = "News", .type = InboxTypes::MESSAGE});
        EXPECT_EQ(std::ranges::count(GetInbox(call), id, &InboxInfoV1::id), 0);
    });
    const int64_t before = Me().gem;
    EXPECT_EQ(Try("/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = id}), Error::OK);
    EXPECT_EQ(Me().gem, before + 3);
}

TEST_F(GiftsTest, ABoosterOfferedWithABonusOutlastsItsEvent) {
    int event = 0;
    Visit([&](Call& call) {
        call.player.me.gem = 1'000'000;
        // The event lasts one minute, and the bonus is bought within it. The boost is asked for
        // nine minutes after its end.
        StartEvent(call, {.type = EventInfoType::GEM_BAB_BOOSTER, .endTimestamp = call.now + MINUTE});
        // The condition accepts any event, so this relies on the one just started being the first
        // that is found.
        event = FindOwnEvent(call, [](const EventInfo&) { return true; })->id;
    });
    const auto bonus = Ask<GemUseBonusResponse>(
        "/v0/gem/use/bonus",
        GemUseBonusRequest{.gameId = 1, .ticketedBonusId = 1, .bet = 1000, .gemBabBoosterEventId = event});
    EXPECT_FALSE(bonus.multiplierNumeratorList.empty());
    now += 10 * MINUTE;
    const GemUseBonusBoosterRequest boost{.ticketId = bonus.ticketId, .gemBabBoosterEventId = event};
    EXPECT_EQ(Try("/v0/gem/use/bonus_booster", boost), Error::OK);
    EXPECT_EQ(Try("/v0/gem/use/bonus_booster", boost), Error::INVALID_PARAM_FORMAT_ERROR) << "once";
}

TEST_F(GiftsTest, ATicketIsClaimedOnceInItsGame) {
    int id = 0;
    Visit([&](Call& call) {
        const Ticket ticket = Ticket::Issue(call, 1, 1000);
        ticket.HandOver();
        id = ticket.id;
    });
    const TicketedBonusClaimRequest claim{.ticketId = id};
    // Being refused outside the game must not use up the ticket, which is claimed below with the
    // same request.
    EXPECT_EQ(Try("/v0/ticketed_bonus/claim", claim), Error::NOT_IN_ROOM_ERROR);
    Try("/v4/room/enter/random", RoomEnterRandomRequestV4{.contents = R"({"game_id": 1})"});
    const int64_t before = Me().credit;
    const auto won = Ask<TicketedBonusClaimResponse>("/v0/ticketed_bonus/claim", claim);
    EXPECT_GT(won.earnCredit, 0);
    EXPECT_EQ(Me().credit, before + won.earnCredit);
    EXPECT_EQ(Try("/v0/ticketed_bonus/claim", claim), Error::INVALID_PARAM_FORMAT_ERROR);
}

TEST_F(GiftsTest, AChallengeSaysHowOftenItWasBegunAnew) {
    server.Amend("promotions", Json::Parse(R"({"isOn": false})"));
    // One restart a day is allowed for the daily challenge, so the second one below has to fail.
    server.Amend("test", Json::Parse(R"({"events": [{"hours": 24, "info": {"id": 999, "type": "CHALLENGE_RESTART",
        "constraints": {"restartType": 2, "countInfo": {"daily": 1}, "costInfo": {"daily": 1}}}}]})"));
    int event = 0;
    Visit([&](Call& call) {
        call.player.me.gem = 10;
        event = FindEvent(call, EventInfoType::CHALLENGE_RESTART)->id;
    });
    // Asking for the challenge first makes sure that there is one to mark as done. Claiming it
    // then tells how often it was restarted.
    const auto finish = [&] {
        Ask<ChallengeInfoResponseV1>("/v1/challenge/info", ChallengeInfoRequest());
        Visit([](Call& call) { call.player.Kept<ChallengeInfoV1>("challenges/DAILY").done = true; });
        return Ask<ChallengeClaimAllDoneResponseV1>("/v1/challenge/claim_all_done",
                                                    ChallengeClaimAllDoneRequest{.challengeType = ChallengeType::DAILY})
            .nextChallengeInfo->restartProgress;
    };
    const ChallengeRestartRequest again{.challengeType = ChallengeType::DAILY, .challengeRestartEventId = event};
    // Nothing has been restarted the first time, so the progress is 0. After the restart the same
    // steps give 1.
    EXPECT_EQ(finish(), 0);
    EXPECT_EQ(Try("/v0/challenge/restart_challenge", again), Error::OK);
    EXPECT_EQ(finish(), 1);
    EXPECT_EQ(Try("/v0/challenge/restart_challenge", again), Error::INVALID_CHALLENGE_FOR_RESTART_ERROR);
}

}
