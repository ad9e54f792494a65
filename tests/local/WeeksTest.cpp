/*
 * Follows a player over days and weeks on the shipped content, moving the clock and looking at
 * what each visit shows him. Most tests repeat a visit to the lobby, gather spins, letters,
 * machines or names from its answers, and compare the totals with the number of days or weeks that
 * went by. Others look at the residents and the chat, which go on without him. The fixture logs
 * him in and sets his level before a test begins, and where a check sits in a loop, a count at the
 * end often shows that the loop had something to check.
 */
#include "local/PlayerFixture.h"
#include "local/features/Events.h"
#include "local/features/Levels.h"
#include "local/features/account/Login.h"
#include "local/features/chat/Chat.h"
#include "local/features/games/Slots.h"
#include "local/features/shop/Purchases.h"
#include "local/features/social/Residents.h"
#include "wire/messages/Event.h"
#include "wire/messages/Inbox.h"
#include "wire/messages/Lobby.h"
#include "wire/messages/Play.h"
#include "wire/messages/Reward.h"

namespace Korvane::Local {

// What a player meets who comes for weeks, with what the game is shipped with.
struct WeeksTest : PlayerFixture {
    // Six in the evening of a Sunday. The hour matters for a membership, which starts in the
    // middle of one day and so ends in the middle of another.
    WeeksTest() : PlayerFixture(20'002 * DAY + 18 * HOUR, true) {
        Ask<LoginResponse>(LOGIN_PATH, LoginRequest());
        Visit([](Call& call) { SetLevel(call, 12); });
    }

    LobbyResponseV8 EnterLobby() { return Ask<LobbyResponseV8>("/v8/main/lobby", LobbyRequest()); }
    void Sit(int gameId = 1) {
        ASSERT_EQ(Try("/v4/room/enter/random",
                      RoomEnterRandomRequestV4{.contents = fmt::format(R"({{"game_id": {}}})", gameId)}),
                  Error::OK);
    }
};

TEST_F(WeeksTest, MembersHaveTheirSpinsOnEachOfTheirDaysHoweverFastTheyRise) {
    // Each round starts when the membership of the round before has run out, which its last check
    // has shown. The levels rise by 2 a day up to 200: from 12 to 42, from 34 to 64, and not at
    // all from 200.
    for (const int level : {12, 34, 200}) {
        Visit([&](Call& call) {
            SetLevel(call, level);
            // The membership that the tests below are about. It is given after the level is set.
            GiveProduct(call, {.productId = 15109});
        });
        // Two weeks, which begin and end within a day.
        for (int day = 0; day < 15; ++day, now += DAY) {
            const auto count = [this] {
                int spins = 0;
                for (const BonusSpinInfo& each : EnterLobby().bonusSpinList) spins += each.spinCount;
                return spins;
            };
            EXPECT_GE(count(), 40) << "level " << level << ", day " << day;
            Visit([](Call& call) { SetLevel(call, std::min(call.player.me.level + 2, 200)); });
            EXPECT_GE(count(), 40) << "a new level takes none away";
        }
        // The clock now stands fifteen days after the start, and the membership is over.
        EXPECT_TRUE(EnterLobby().bonusSpinList.empty());
    }
}

TEST_F(WeeksTest, WhatMembersHaventPlayedWaitsForThem) {
    // Counts the spins wherever they lie: those of today in the lobby, and those of earlier days
    // in letters, which are told from other letters by their title.
    const auto count = [this] {
        const LobbyResponseV8 lobby = EnterLobby();
        int spins = 0;
        for (const BonusSpinInfo& each : lobby.bonusSpinList) spins += each.spinCount;
        for (const InboxInfoV1& letter : lobby.inboxList)
            if (letter.title == "EARLY ACCESS")
                spins +=
                    letter.extraData.As<InboxExtraDataReward>()->reward->value.As<RewardInfoValueGameSpin>()->spinCount;
        return spins;
    };
    Visit([](Call& call) { GiveProduct(call, {.productId = 15109}); });
    const int ofADay = count();
    // The waits add up: 2 days later is the third day, 5 more make the eighth, and 22 more would
    // make the thirtieth. The membership touches only fifteen dates, so the last total stops at 15
    // days' worth.
    for (const auto& [days, wait] : {std::pair(3, 2), std::pair(8, 5), std::pair(15, 22)}) {
        now += wait * DAY;
        EXPECT_EQ(count(), days * ofADay);
    }
}

TEST_F(WeeksTest, WhatMembersPlayLaterOpensNoMachineForGood) {
    const auto countOpen = [this] {
        int open = 0;
        Visit([&](Call& call) {
            for (const auto& [_, machine] : call.catalogue.GetMachines()) open += IsOpenForGood(call, *machine);
        });
        return open;
    };
    const int open = countOpen();
    Visit([](Call& call) { GiveProduct(call, {.productId = 15109}); });
    int spins = 0;
    // Fifteen visits, but the first finds no letter, because the spins of a day move to the inbox
    // only once it is over. That leaves 14 letters of 40 spins, 560 in all.
    for (int day = 0; day <= 14; ++day, now += DAY)
        for (const InboxInfoV1& letter : EnterLobby().inboxList) {
            if (letter.title != "EARLY ACCESS") continue;
            const auto opened =
                Ask<InboxAcceptResponse>("/v1/inbox/accept", InboxAcceptRequestV1{.inboxId = letter.id});
            const auto& won = *opened.inboxResult.As<RewardResult>()->rewardResult.As<RewardResultGameSpin>();
            spins += won.addedSpinCount;
            // Sitting down at the machine is part of the check: neither taking the spins nor
            // entering may add it to those that are open for good.
            Sit(won.gameId);
        }
    EXPECT_EQ(spins, 14 * 40);
    EXPECT_EQ(countOpen(), open);
}

TEST_F(WeeksTest, ChallengesAskOnlyForWhatIsOn) {
    int ofEvents = 0;
    for (int day = 0; day < 30; ++day, now += DAY) {
        const auto challenges = Ask<ChallengeInfoResponseV1>("/v1/challenge/info", ChallengeInfoRequest());
        Visit([&](Call& call) {
            for (const ChallengeInfoV1& challenge : challenges.challengeInfoList)
                for (const ChallengeMissionV1& mission : challenge.missionList) {
                    // The kind of a mission is told by the beginning of its name. Missions that
                    // belong to neither event are passed over and not counted.
                    const std::string type(NameOf(mission.missionType));
                    if (type.starts_with("LUCKY_FIVE_")) {
                        EXPECT_TRUE(FindEvent(call, EventInfoType::LUCKY_FIVE)) << "day " << day;
                    } else if (type.starts_with("COLLECTING_GAME_")) {
                        EXPECT_TRUE(FindEvent(call, EventInfoType::COLLECTING_GAME)) << "day " << day;
                    } else {
                        continue;
                    }
                    ++ofEvents;
                }
            // Marks both challenges as done without playing, so that their final prizes can be
            // claimed below and the month goes on with new ones.
            for (const char* const type : {"DAILY", "EXPERT"})
                call.player.Kept<ChallengeInfoV1>(std::string("challenges/") + type).done = true;
        });
        for (const ChallengeType type : {ChallengeType::DAILY, ChallengeType::EXPERT})
            Ask<ChallengeClaimAllDoneResponseV1>("/v1/challenge/claim_all_done",
                                                 ChallengeClaimAllDoneRequest{.challengeType = type});
    }
    // Without this the test would also pass if no mission had ever asked for an event.
    EXPECT_GT(ofEvents, 2) << "they ask for those that are";
}

TEST_F(WeeksTest, NeighboursRiseAndStayWhereTheyAre) {
    // He has to be in a room, as it is the looks at the room that make the neighbours rise.
    Sit();
    std::map<std::string, int> levels;
    int risen = 0;
    Visit([&](Call& call) {
        for (const UserProfile& each : GetResidents(call)) levels[each.userId] = each.level;
        // Looks, news and the final comparison share one visit, so nothing else happens in
        // between.
        for (int look = 0; look < 1000; ++look)
            Ask<RoomMetaInfoResponse>(call, "/v0/room/meta_info", RoomMetaInfoRequest());
        for (const PollV1& news : Ask<PollResponseV1>(call, "/v1/system/poll", PollRequest()).data)
            if (const auto* const level = news.data.As<PollDataLevelUp>()) {
                // Each piece of news has to be exactly one level above the last known one. Whoever
                // stands at 7 and rises twice is announced with 8 and then 9. A rise that went
                // unannounced would show in the comparison at the end.
                EXPECT_EQ(level->level, ++levels[level->userId]);
                ++risen;
            }
        for (const UserProfile& each : GetResidents(call)) EXPECT_EQ(each.level, levels[each.userId]) << each.name;
    });
    EXPECT_GT(risen, 5);
}

TEST_F(WeeksTest, WhoComesAtTheSameHourMeetsEverybody) {
    std::set<std::string> met;
    for (int day = 0; day < 3; ++day, now += DAY)
        Visit([&](Call& call) {
            for (const UserProfile& each : GetResidents(call))
                if (IsOnline(call, each.userId)) met.insert(each.userId);
        });
    // Three evenings at the same hour are enough: the set holds each resident once, so equal sizes
    // mean that nobody is left out.
    Visit([&](Call& call) { EXPECT_EQ(met.size(), GetResidents(call).size()); });
}

TEST_F(WeeksTest, EachWeekHasAMachineAndWinnersOfItsOwn) {
    std::set<int64_t> machines;
    std::set<std::string> winners;
    for (int week = 0; week < 8; ++week, now += 7 * DAY) {
        EnterLobby();
        // The number is written by the visit to the lobby just before, so the order of the two
        // matters.
        Visit([&](Call& call) { machines.insert(call.player.Number("lobby/machineOfTheWeek")); });
        std::string names;
        for (const InAppMessageInfo& message : EnterLobby().inAppMessageList)
            if (const auto* const ranking = message.data.As<InAppMessageCoinPurchasePopupWithRanking>())
                for (const InAppMessageUserRank& rank : ranking->rankList) names += rank.name + " ";
        // The names of a ranking joined in their order make one entry, so the same people in
        // another order count as other winners.
        winners.insert(names);
    }
    EXPECT_EQ(machines.size(), 8);
    // Less strict than for the machines, as the winners of two weeks may happen to be the same:
    // six different rankings out of eight will do.
    EXPECT_GT(winners.size(), 5);

    const auto hasLetter = [this] {
        const auto letters = EnterLobby().inboxList;
        return std::ranges::count(letters, "Among the week's best", &InboxInfoV1::title) > 0;
    };
    EXPECT_FALSE(hasLetter());
    // Written straight into his entry of this week. The letter has to come four weeks later, with
    // no visit in between.
    Visit([](Call& call) { call.player.Kept<LeaderboardEntry>("boards/1").maxWin = 1'000'000'000; });
    now += 28 * DAY;
    EXPECT_TRUE(hasLetter()) << "his own win was the greatest of the week, however long he was away";
}

TEST_F(WeeksTest, TheChatGoesOnWhileHeIsAway) {
    const auto read = [this] {
        std::set<int64_t> ids;
        Visit([&](Call& call) {
            // Brings the chat up to the present moment. It has to come before the lines are read,
            // and doing it twice at the same moment adds nothing.
            MakeChatPast(call, "global:en");
            int64_t last = 0;
            for (const ChatPoll& line : GetChatLines(call, "global:en")) {
                // Each id is compared with the one before it, which is replaced in the same step.
                // Ids that repeat or fall would fail here.
                EXPECT_GT(line.id, std::exchange(last, line.id));
                ids.insert(line.id);
            }
        });
        return ids.size();
    };
    const size_t before = read();
    EXPECT_EQ(read(), before);
    now += 10 * MINUTE;
    // Ten minutes bring exactly nine lines. For a whole day only a lower bound is asked.
    EXPECT_EQ(read(), before + 9);
    now += DAY;
    EXPECT_GT(read(), before + 20);
}

}
