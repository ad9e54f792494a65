/*
 * Checks how the server's challenges turn into the client's short summaries, and what is then read
 * from them: progress, the challenge in focus, and the number and worth of unclaimed rewards. The
 * first five tests build a message and pass it to Tell, which serializes it into a fresh
 * blackboard and updates the shared /challengeInfoList from it. Summaries, club id, events and
 * clock last from step to step within a test, so the order of calls decides the result. The last
 * two tests read serialized responses, missions and rewards directly, without summaries.
 */
#include <gtest/gtest.h>

#include "copiers/ClientAPI2Blackboard.h"
#include "core/HeardEvents.h"
#include "core/files/PlayerPrefsUtils.h"
#include "core/text/StringTableObject.h"
#include "core/text/StringTableUtils.h"
#include "state/ServerValues.h"
#include "state/TimedEvents.h"
#include "state/challenges/ChallengeResponses.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/challenges/ChallengeTexts.h"
#include "state/challenges/ChallengeTypes.h"
#include "state/rules/TimeUtils.h"
#include "wire/enums/Season.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"

using namespace Korvane;
using namespace Korvane::BlackboardQueryUtils;
using namespace Korvane::ClientModels;

namespace {

struct ChallengesTest : testing::Test, Test::ServerValues, Test::TimedEvents {
    using MetaChallengeType = Korvane::MetaChallengeType;  // the server has another one

    // With these minimums a DAILY, EXPERT or MASTER challenge of three missions is complete after
    // two. CLUB has no entry and needs all three.
    ChallengesTest() {
        Set("/values/misc/CHALLENGE_MIN_COUNT",
            Dictionary<std::string, int>{{"DAILY", 2}, {"EXPERT", 2}, {"MASTER", 2}});
        InitChallengeTypeList(nullptr);
    }

    // Three missions, from an hour ago until in an hour.
    template <class T>
    void Fill(T& challenge, int doneMissions) const {
        challenge.startTimestamp = shown - HOUR;
        challenge.endTimestamp = shown + HOUR;
        for (int i = 0; i < 3; ++i) {
            challenge.missionList.push_back({});
            challenge.missionList[i].done = i < doneMissions;
        }
    }
    // progress sets both the counter and the number of done missions, so the two agree until a
    // test changes one by hand. The done and claimed flags of the challenge itself are left for
    // the test to set.
    ChallengeInfoV1 MakeChallenge(ChallengeType type, int progress, int64_t credit = 0) const {
        ChallengeInfoV1 challenge;
        challenge.challengeType = type;
        challenge.challengeProgress = progress;
        Fill(challenge, progress);
        RewardInfoValueCredit value;
        value.credit = credit;
        RewardInfo reward;
        reward.type = RewardType::CREDIT;
        reward.value = value;
        challenge.rewardList.push_back(reward);
        return challenge;
    }
    ClubChallengeInfo MakeClubChallenge(ClubChallengeType type, int doneMissions) const {
        ClubChallengeInfo challenge;
        challenge.type = type;
        Fill(challenge, doneMissions);
        return challenge;
    }
    // By default a challenge that starts earlier than the stored summary is dropped, so that old
    // data can't undo newer progress; ignoreStartTimestamp lets it through.
    template <class T>
    static void Tell(const T& challenge, bool ignoreStartTimestamp = false) {
        Blackboard* const bb = BlackboardUtils::CreateBlackboard("Challenge");
        ClientAPI2Blackboard::Serialize(bb, challenge);
        UpdateChallengeSimpleInfo(bb, ignoreStartTimestamp);
    }
    // Falls back on -1, so missing progress can't pass for a progress of 0.
    static int GetProgress(MetaChallengeType type) {
        return ReadValue(GetChallengeSimpleInfo(type), "challengeProgress", -1);
    }

    // In milliseconds. Challenge times are built on shown but event times on now, and the two
    // differ by the time zone: with an offset of 9 hours, shown is now + 32,400,000.
    static constexpr int64_t HOUR = 3'600'000;
    // What the player's clock shows, by which the server tells a challenge's times.
    const int64_t shown = now + TimeUtils::GetTimeZoneOffset() * HOUR;
};

}

TEST_F(ChallengesTest, ASummaryFollowsItsChallenge) {
    auto challenge = MakeChallenge(ChallengeType::DAILY, 1, 500);
    Tell(challenge);
    challenge.challengeProgress = 2;
    Tell(challenge);
    EXPECT_EQ(GetProgress(MetaChallengeType::DAILY), 2) << "one that started at the same time is news";
    challenge.challengeProgress = 0;
    // One millisecond earlier is enough for the summary to keep its progress of 2.
    --challenge.startTimestamp;
    Tell(challenge);
    EXPECT_EQ(GetProgress(MetaChallengeType::DAILY), 2);
    Tell(challenge, true);
    EXPECT_EQ(GetProgress(MetaChallengeType::DAILY), 0);
    EXPECT_EQ(Get<BlackboardList>("/challengeInfoList").size(), 1u);
    // The maximum is the number of missions, not the minimum count of 2 that completes a daily
    // challenge.
    EXPECT_EQ(Get<int>("/challengeInfoList/0/maxChallengeProgress"), 3);
    EXPECT_EQ(Get<int64_t>("/challengeInfoList/0/rewardList/0/credit"), 500);
    // This one has the original start again, a millisecond after the stored one, so it is taken
    // without the flag and its reward replaces the 500.
    Tell(MakeChallenge(ChallengeType::DAILY, 2, 900));
    EXPECT_EQ(Get<int64_t>("/challengeInfoList/0/rewardList/0/credit"), 900) << "of the next one";
}

TEST_F(ChallengesTest, OnlyMembersTakePartInTheChallengesOfAClub) {
    Tell(MakeClubChallenge(ClubChallengeType::NORMAL, 2));
    // Without a club id the two done missions count for nothing. Once it is set, the same
    // challenge yields 2 and leaves 3 - 2 = 1 mission to complete.
    EXPECT_EQ(GetProgress(MetaChallengeType::CLUB), 0);
    EXPECT_EQ(Get<bool>("/clubChallengeInfoList/0/done"), false);
    Set("/clubId", int64_t{5});
    Tell(MakeClubChallenge(ClubChallengeType::NORMAL, 2));
    EXPECT_EQ(GetProgress(MetaChallengeType::CLUB), 2);
    EXPECT_EQ(
        GetIncompleteMissionCountToComplete(GetChallengeSimpleInfo(MetaChallengeType::CLUB), MetaChallengeType::CLUB),
        1);
    Tell(MakeClubChallenge(ClubChallengeType::EVENT, 3));
    EXPECT_TRUE(
        IsCompleteChallenge(GetChallengeSimpleInfo(MetaChallengeType::EVENT_CLUB), MetaChallengeType::EVENT_CLUB));
}

TEST_F(ChallengesTest, TheFirstThatIsOpenIsInFocus) {
    MetaChallengeType type;
    // type is written even when the result is null, so it can be read here though no challenge has
    // been told.
    EXPECT_EQ(GetFocusedChallengeSimpleInfo(type, false), nullptr);
    EXPECT_EQ(type, MetaChallengeType::MASTER);
    // Two done missions meet the minimum, so DAILY is complete and passed over, while MASTER with
    // one is still open.
    Tell(MakeChallenge(ChallengeType::DAILY, 2));
    Tell(MakeChallenge(ChallengeType::MASTER, 1));
    EXPECT_EQ(GetFocusedChallengeSimpleInfo(type, false), GetChallengeSimpleInfo(MetaChallengeType::MASTER));

    auto next = MakeChallenge(ChallengeType::MASTER, 0);
    // The later start lets this one replace the stored MASTER, but it opens only in an hour. With
    // DAILY and CLUB complete nothing is open, and the result is still a summary, that of CLUB,
    // rather than null.
    next.startTimestamp = shown + HOUR;
    Tell(next);
    Set("/clubId", int64_t{5});
    Tell(MakeClubChallenge(ClubChallengeType::NORMAL, 3));
    EXPECT_TRUE(GetFocusedChallengeSimpleInfo(type, false)) << "all are complete";
    EXPECT_EQ(type, MetaChallengeType::CLUB);

    Tell(MakeChallenge(ChallengeType::EVENT, 1));
    StartEvent(EventInfoType::PERSONAL_EVENT_CHALLENGE, now + HOUR);
    EXPECT_TRUE(GetFocusedChallengeSimpleInfo(type, false));
    EXPECT_EQ(type, MetaChallengeType::EVENT_PERSONAL);
    // Passing true leaves the personal event out, and the focus returns to CLUB.
    GetFocusedChallengeSimpleInfo(type, true);
    EXPECT_EQ(type, MetaChallengeType::CLUB);
}

TEST_F(ChallengesTest, WithoutAClubItsEventIsPassedOver) {
    Tell(MakeChallenge(ChallengeType::DAILY, 1));
    StartEvent(EventInfoType::CLUB_EVENT_CHALLENGE, now + HOUR);
    MetaChallengeType type;
    EXPECT_TRUE(GetFocusedChallengeSimpleInfo(type, false));
    EXPECT_EQ(type, MetaChallengeType::DAILY);
}

TEST_F(ChallengesTest, WhatIsNewOrUnclaimedIsCounted) {
    Set("/clubId", int64_t{5});
    Tell(MakeClubChallenge(ClubChallengeType::NORMAL, 3));
    EXPECT_FALSE(HasNewChallenge());
    auto daily = MakeChallenge(ChallengeType::DAILY, 3, 1000);
    daily.done = true;
    Tell(daily);
    EXPECT_TRUE(HasNewChallenge());
    // Marks the daily challenge as seen at now. An hour later, exactly at its end, it is reported
    // again. The clock is then put back, because the events started below end at that same hour.
    PlayerPrefsUtils::SetInt64("CHALLENGE_CHECK_TIME_DAILY", now);
    EXPECT_FALSE(HasNewChallenge());
    clock.Set(now + HOUR);
    EXPECT_TRUE(HasNewChallenge()) << "it has ended";
    clock.Set(now);

    // The event's own challenge isn't multiplied by the event of the others.
    EventDataChallengeClaimMultiply twice;
    twice.multiplierNumerator = 200;
    StartEvent(EventInfoType::CHALLENGE_CLAIM_MULTIPLY, now + HOUR, twice);
    StartEvent(EventInfoType::PERSONAL_EVENT_CHALLENGE, now + HOUR);
    auto event = MakeChallenge(ChallengeType::EVENT, 3, 10);
    event.done = true;
    Tell(event);
    auto claimed = MakeChallenge(ChallengeType::EXPERT, 3, 5000);
    claimed.done = claimed.claimed = true;
    Tell(claimed);
    // The constructor built the list before these events were started, so it is built again before
    // anything is counted.
    InitChallengeTypeList(nullptr);
    EXPECT_EQ(GetUnclaimedCompleteChallengeCount(), 2);
    // DAILY gives 1000 * 200 / 100 = 2000 and the event's challenge its plain 10. EXPERT's 5000 is
    // already claimed, and the club challenge, whose done flag was not set, isn't counted either.
    EXPECT_EQ(GetUnclaimedCompleteChallengesTotalCredit(), 2010);
}

TEST_F(ChallengesTest, AResponseHasContributorsForEachMission) {
    ChallengeInfoResponseV1 response;
    response.challengeInfoList.push_back(MakeChallenge(ChallengeType::EVENT, 1));
    response.clubEventChallengeInfo = MakeClubChallenge(ClubChallengeType::EVENT, 0);
    response.clubEventChallengeInfo->missionList[0].missionId = "a";
    response.clubEventChallengeInfo->missionList[1].missionId = "b";
    response.clubEventChallengeInfo->missionList[2].missionId = "c";
    // The entries are given no mission id, so they are matched to the missions by position: the
    // second, with one contribution, belongs to "b", while "c" at index 2 has no entry and yields
    // none.
    response.clubEventChallengeMissionContributionList.push_back({});
    response.clubEventChallengeMissionContributionList.push_back({});
    response.clubEventChallengeMissionContributionList[1].contributionList.push_back({});
    Blackboard* const bb = BlackboardUtils::CreateBlackboard("Response");
    ClientAPI2Blackboard::Serialize(bb, response);
    EXPECT_TRUE(GetChallengeInfoBB(bb, MetaChallengeType::EVENT_PERSONAL));
    EXPECT_FALSE(GetChallengeInfoBB(bb, MetaChallengeType::CLUB));

    Blackboard* const club = GetChallengeInfoBB(bb, MetaChallengeType::EVENT_CLUB);
    EXPECT_EQ(GetClubChallengeMaxStage(club), 1);
    EXPECT_EQ(GetClubChallengeMaxStage(nullptr), 0);
    const auto missions = ReadValue<BlackboardList>(club, "missionList");
    EXPECT_EQ(GetClubChallengeContributionInfo(bb, missions[1], true).size(), 1u);
    EXPECT_TRUE(GetClubChallengeContributionInfo(bb, missions[2], true).IsNone());
}

TEST_F(ChallengesTest, MissionsAndRewardsHaveTheirTexts) {
    SceneObject::Create("Strings").Add<StringTable>(
        [](StringTable& table) { table.globalBlackboard = &SceneObject::Create("Texts").Add<BlackboardHolder>(); });
    StringTableUtils::UpdateString(StringTableType::Global,
                                   {{"POPUP_CHALLENGE_MISSION_PROGRESS_DEFAULT", "{0} of {1}"},
                                    {"POPUP_CHALLENGE_MISSION_PROGRESS_COIN", "{0} / {1} coins"},
                                    {"POPUP_CHALLENGE_MISSION_PROGRESS_CURRENCY", "${0} / ${1}"},
                                    {"SIMPLE_COIN", "{0} coins"},
                                    {"DEFAULT_SPINS", "{0} spins"},
                                    {"POPUP_CHALLENGE_REWARD_COIN", "{0}"},
                                    {"POPUP_CHALLENGE_TOTAL_REWARD_COIN", "all {0}"},
                                    {"POPUP_CHALLENGE_TOTAL_REWARD_GEM", "{0} gems"},
                                    {"MERGE_CARD_SPRITE_CARD_PACK", "{1} {0}"}});
    // A kind that asks for one win or purchase of some size shows the count times the target: 0 of
    // 1 with targetCredit 900 reads "0 / 900 coins". Prices are in hundredths and lose trailing
    // zeros, so 499 reads "$4.99", 150 "$1.5" and 1000 "$10".
    struct {
        ChallengeMissionType type;
        int64_t progress, completeCount;
        const char* text;
    } const missions[] = {{ChallengeMissionType::SPIN_ANY, 3, 4, "3 of 4"},
                          {ChallengeMissionType::WIN_CREDIT_MORE_THAN_ANY, 0, 1, "0 / 900 coins"},
                          {ChallengeMissionType::WIN_CREDIT_MORE_THAN_ANY, 1, 1, "900 / 900 coins"},
                          {ChallengeMissionType::ACHIEVE_TOTAL_WAGER_CREDIT_ANY, 50, 80, "50 / 80 coins"},
                          {ChallengeMissionType::PURCHASE_PRICE_MORE_THAN, 1, 1, "$4.99 / $4.99"},
                          {ChallengeMissionType::ACHIEVE_TOTAL_PURCHASE_PRICE, 150, 1000, "$1.5 / $10"}};
    for (const auto& [type, done, needed, text] : missions) {
        Blackboard* const mission = BlackboardUtils::CreateBlackboard("Mission");
        mission->SetValue("missionType", type);
        mission->SetValue("progress", done);
        mission->SetValue("completeCount", needed);
        mission->SetValue("targetCredit", int64_t{900});
        mission->SetValue("targetPrice", int64_t{499});
        float progress;
        bool isComplete;
        EXPECT_EQ(GetChallengeProgressText(mission, progress, isComplete), text);
        EXPECT_EQ(isComplete, done == needed);
    }

    const auto makeReward = [](RewardType type, const char* key, Value amount) {
        Blackboard* const reward = BlackboardUtils::CreateBlackboard("Reward");
        reward->SetValue("type", type);
        reward->SetValue(key, amount);
        return reward;
    };
    Blackboard* const coins = makeReward(RewardType::CREDIT, "credit", int64_t{100});
    Blackboard* const mission = BlackboardUtils::CreateBlackboard("Mission");
    EXPECT_EQ(GetChallengeMissionRewardText(mission), "");
    mission->SetValue("reward", Ref(coins));
    EXPECT_EQ(GetChallengeMissionRewardText(mission), "100 coins");
    EXPECT_EQ(GetChallengeMissionRewardMultiplierText(mission, 150), "150 coins");
    // type says RP, but the result text goes by rewardType, so the grant reads as spins.
    Blackboard* const granted = makeReward(RewardType::RP, "addedSpinCount", 7);
    granted->SetValue("rewardType", RewardType::GAME_SPIN);
    EXPECT_EQ(GetChallengeMissionRewardResultText(granted), "7 spins");

    Blackboard* const pack = makeReward(RewardType::MERGE_CARD_ALBUM_NORMAL_CARD_PACK, "count", 2);
    pack->SetValue("cardPackType", MergeCardAlbumNormalCardPackType::SILVER);
    // Gems at 0 and RP add nothing to the text, which leaves the coins and the card pack to be
    // joined.
    const BlackboardList rewards{coins, makeReward(RewardType::GEM, "gem", int64_t{0}),
                                 makeReward(RewardType::RP, "rp", int64_t{5}), pack};
    // With true the total's text is used and the amounts are doubled, 100 to 200 and 2 to 4; with
    // false the 200 has no effect. An empty list still gives the coin total, as 0.
    EXPECT_EQ(GetChallengeInfoRewardResultText(rewards, 200, true), "all 200 + 4 Silver");
    EXPECT_EQ(GetChallengeInfoRewardResultText(rewards, 200, false), "100 + 2 Silver");
    EXPECT_EQ(GetChallengeInfoRewardResultText(BlackboardList(), 200, true), "all 0");
}
