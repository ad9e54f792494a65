/*
 * Plays the search for hidden objects and the smaller search that comes as a deal in a letter, and
 * checks what the server accepts as played and what it pays. A search is entered with Play, which
 * returns the token and the objects wanted, and then either left or closed with Clear and a log of
 * finds. Times in the log count from the start of the search, so the tests move the clock forward
 * before they hand it in. A search or deal that nobody finished is settled by LogIn.
 */
#include <gtest/gtest.h>

#include "local/PlayerFixture.h"
#include "local/features/Inbox.h"
#include "local/features/Rewards.h"
#include "local/features/club/Clubs.h"
#include "wire/messages/Event.h"
#include "wire/messages/Game.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Notice.h"
#include "wire/messages/Play.h"
#include "wire/messages/Session.h"

namespace Korvane::Local {

struct HiddenObjectsTest : PlayerFixture {
    HiddenObjectsTest() {
        Visit([](Call& call) { call.player.me.level = 20; });
    }

    auto Enter() { return Ask<HiddenUniverseEnterResponse>("/v0/hidden_universe/enter"); }
    auto Play(int chapter = 1, int stage = 1) {
        return Ask<HiddenUniversePlayEnterResponse>("/v0/hidden_universe/play/enter",
                                                    HiddenUniversePlayEnterRequest{.chapter = chapter, .stage = stage});
    }
    // Names chapter 1 and stage 1, which are also what Play enters when it is called without
    // arguments.
    auto Clear(const std::string& token, const MessageList<HiddenUniversePlayLog>& log) {
        return Ask<HiddenUniversePlayClearResponse>(
            "/v0/hidden_universe/play/clear",
            HiddenUniversePlayClearRequest{.chapter = 1, .stage = 1, .token = token, .playLog = log});
    }
    // Lets every feature add its part to a login, which also settles searches left open, and keeps
    // the response for the tests to look at.
    void LogIn() {
        Visit([&](Call& call) { login = Feature::Share(call, LoginResponse()); });
    }
    // The client claims a million for each find, an absurd score that would show in the totals if
    // the server took it over.
    static HiddenUniversePlayLog Found(int index, int64_t time) {
        return {.type = HiddenUniversePlayTypes::FIND,
                .time = time,
                .content = HiddenUniverseFindContent{.objectIndex = index, .score = 1'000'000}};
    }
    // All that was wanted, one each so many milliseconds.
    static MessageList<HiddenUniversePlayLog> FindAll(const HiddenUniversePlayEnterResponse& play, int64_t pace) {
        MessageList<HiddenUniversePlayLog> log;
        int64_t time = 0;
        // The time grows before it is used, so at a pace of 2000 the finds lie at 2000, 4000 and
        // so on, and the closing entry shares the time of the last.
        for (const ObjectInfo& object : play.objectToFindList) log.push_back(Found(object.index, time += pace));
        log.push_back({.type = HiddenUniversePlayTypes::CLEAR, .time = time});
        return log;
    }

    LoginResponse login;
};

TEST_F(HiddenObjectsTest, OnlyASearchThatWasPlayedCostsFinders) {
    const int before = Enter().finder;
    // The next stage and the next chapter are still closed, and being turned away must not cost a
    // finder.
    EXPECT_THROW(Play(1, 2), Refusal);
    EXPECT_THROW(Play(2, 1), Refusal);
    EXPECT_EQ(Enter().finder, before);
    Play();
    LogIn();
    EXPECT_EQ(Enter().finder, before) << "the game ended meanwhile";
    Play();
    const auto leave = [this](const MessageList<HiddenUniversePlayLog>& log) {
        return Ask<HiddenUniversePlayLeaveResponse>(
            "/v0/hidden_universe/play/leave", HiddenUniversePlayLeaveRequest{.chapter = 1, .stage = 1, .playLog = log});
    };
    EXPECT_EQ(leave({}).finder, before);
    const auto play = Play();
    // The find at 1000 has to lie in the past to count. With it the search was really played, and
    // its price of 2 finders isn't given back.
    now += 2000;
    MessageList<HiddenUniversePlayLog> log;
    log.push_back(Found(play.objectToFindList[0].index, 1000));
    EXPECT_EQ(leave(log).finder, before - 2);
    // One finder is less than the price of 2, so no search begins.
    Visit([](Call& call) { GetFinders(call) = 1; });
    EXPECT_THROW(Play(), Refusal);
}

TEST_F(HiddenObjectsTest, TheServerBelievesOnlyWhatCanBe) {
    auto play = Play();
    // Twelve objects at 2 seconds each take 24 seconds, which fits into the 30 that have passed.
    now += 30'000;
    // A wrong token is refused but doesn't end the search, which is cleared right after.
    EXPECT_THROW(Clear("another", {}), Refusal);
    const auto whole = Clear(play.token, FindAll(play, 2000));
    EXPECT_TRUE(whole.isPerfect);
    // The multiplier climbs from 1 to 5 and stays there: 10 for the first four finds and 40 for
    // the other eight make 50 x 200 = 10'000.
    EXPECT_EQ(whole.baseScore, 200 * (1 + 2 + 3 + 4 + 8 * 5)) << "its own scores, with a combo";
    EXPECT_GT(whole.earnCredit, 0);
    EXPECT_GT(whole.stageInfo->completedStarCount, 0);
    EXPECT_THROW(Clear(play.token, FindAll(play, 2000)), Refusal) << "once";

    play = Play();
    now += 10'000;
    MessageList<HiddenUniversePlayLog> log;
    // Of these five entries only the first counts, which gives a single 200. The last claims 60
    // seconds when 10 have passed.
    const int first = play.objectToFindList[0].index;
    for (const auto& [index, time] :
         {std::pair{first, 1000}, {first, 2000}, {play.wrongObjectIndexList[0], 3000}, {999, 4000}})
        log.push_back(Found(index, time));
    log.push_back(Found(play.objectToFindList[1].index, 60'000));
    const auto part = Clear(play.token, log);
    EXPECT_EQ(part.baseScore, 200) << "twice, another one, none, and later than now";
    EXPECT_EQ(part.timeBonusScore, 0);
}

TEST_F(HiddenObjectsTest, StarsOpenStagesAndPayTheChapterOnce) {
    const auto reward = [this] {
        return Ask<HiddenUniverseClaimChapterRewardResponse>("/v0/hidden_universe/claim_chapter_reward",
                                                             HiddenUniverseClaimChapterRewardRequest{.chapter = 1});
    };
    EXPECT_THROW(reward(), Refusal);
    // Progress is written straight into the saved state, so the five stages needn't be played. It
    // opens the second chapter and makes the reward of the first due.
    Visit([](Call& call) {
        for (int stage = 1; stage <= 5; ++stage)
            call.player.Number(fmt::format("hiddenUniverse/progress/1/{}", stage)) = 500;
    });
    EXPECT_TRUE(Enter().chapterUnlockList[1].unlock);
    EXPECT_GT(reward().earnCredit, 0);
    EXPECT_THROW(reward(), Refusal);
}

TEST_F(HiddenObjectsTest, TheClubsGiftsComeWithSpinsAndTheRestWithTheNextVisit) {
    const int before = Enter().finder;
    Visit([](Call& call) {
        // Finders can be asked for only within a club, so the player is made a member of club 1,
        // the one that the request names.
        call.player.me.clubId = 1;
        Made(FindMyClub(call)->myClubInfo).authority = ClubAuthority::MEMBER;
    });
    const auto ask = [this] {
        return Ask<HiddenUniverseRequestFinderResponse>("/v0/hidden_universe/request_finder",
                                                        HiddenUniverseRequestFinderRequest{.clubId = 1});
    };
    ask();
    EXPECT_THROW(ask(), Refusal) << "too soon";
    // At one in a billion, spins practically never bring finders by luck, so what the loop below
    // sees can only come from the club.
    server.Amend("hidden_objects", Json::Parse(R"({"oneIn": 1000000000, "boosterOneIn": 1000000000})"));
    int come = 0;
    // The first spin that brings something ends the loop, and it must bring a single finder.
    for (int spin = 0; spin < 100 && come == 0; ++spin)
        Visit([&](Call& call) {
            call.turn = {.gameId = 1, .bet = 2000};
            come += Feature::Share(call, SlotSpinResponseV3()).earnFinder;
        });
    EXPECT_EQ(come, 1);
    const auto visit = Enter();
    EXPECT_GT(visit.giftedFinder, 0);
    // The whole gain since before the request is reported as a gift, and only once: the next visit
    // names none.
    EXPECT_EQ(visit.finder, before + visit.giftedFinder);
    EXPECT_EQ(Enter().giftedFinder, 0);
}

TEST_F(HiddenObjectsTest, ADealPaysWhatWasFoundOrElseAtTheNextLogin) {
    const auto open = [this] {
        InboxResultHogDeal deal;
        Visit([&](Call& call) {
            Grant(call, Json::Parse(R"({"HOG_DEAL": {"hogDealPresetId": 1, "count": 1}})"));
            // The granted deal is the newest letter and stands last. It is accepted within the
            // same visit, and the answer holds the objects and prizes.
            const auto inbox = GetInbox(call);
            const AnyMessage answer = Feature::Answer(*Feature::Find("/v1/inbox/accept"), call,
                                                      InboxAcceptRequestV1{.inboxId = inbox[inbox.size() - 1].id});
            deal = *answer.As<InboxAcceptResponse>()->inboxResult.As<InboxResultHogDeal>();
        });
        return deal;
    };
    const auto collect = [this](const MessageList<HogDealPlayLog>& log) {
        return Ask<HogDealCollectResponse>("/v0/hog_deal/collect", HogDealCollectRequest{.playLog = log});
    };
    const InboxResultHogDeal deal = open();
    MessageList<HogDealPlayLog> log;
    int64_t plain = 0;
    // Each object has the prize at the same position. With 6 seconds between the finds, nothing is
    // added to the plain sum of the prizes.
    for (size_t i = 0; i < deal.objectList.size(); ++i) {
        log.push_back({.type = HogDealPlayTypes::FIND,
                       .time = static_cast<int64_t>(i) * 6000,
                       .content = HogDealFindContent{.objectIndex = deal.objectList[i].index}});
        plain += deal.prizeList[i].credit;
    }
    // Moves the clock beyond the last find, which holds for up to 17 objects at this pace.
    now += 100'000;
    EXPECT_EQ(collect(log).earnCredit, plain);
    EXPECT_THROW(collect(log), Refusal);
    // The deal has been paid, so the login owes nothing for it.
    LogIn();
    EXPECT_FALSE(login.metaGameCompensation && login.metaGameCompensation->hogDeal);

    // This deal is opened but never collected. The login makes up for it, and collecting
    // afterwards must fail, or it would be paid twice.
    open();
    LogIn();
    EXPECT_TRUE(login.metaGameCompensation->hogDeal);
    EXPECT_THROW(collect(log), Refusal);
}

}
