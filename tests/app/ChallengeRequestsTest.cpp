/*
 * Runs the challenge and club requests against prepared answers and checks what they leave on the
 * boards, which events they send and which popup they show. An answer is set with Grant or Refuse
 * before the request is made. Await then runs the coroutine to its end and hands back its result.
 */
#include "AwaitInto.h"
#include "app/requests/ChallengeRequests.h"
#include "core/HeardEvents.h"
#include "state/rules/ClubUtils.h"
#include "tasks/ServedTasksFixture.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"

namespace Korvane::ClientModels {

struct ChallengeRequestsTest : ::Test::ServedTasksFixture {
    ChallengeRequestsTest() : ServedTasksFixture({"POPUP_CLUB_REMOVED_ALERT", "ERROR_SOMETHING_WRONG"}) {
        // The same 9 everywhere makes a change easy to see: a credit of 109 is 9 + 100, and a gem
        // count of 9 is untouched.
        for (const char* const path : {"/clubId", "/me/clubId", "/me/credit", "/me/gem"})
            ::Test::SetState(main, path, int64_t{9});
    }
    template <class T>
    T Await(Task<T> request) {
        // Stays empty until the request ends, so value() throws if it has not ended once things
        // settle.
        std::optional<T> result;
        Routine waiting = AwaitInto(std::move(request), result).Start(&holder);
        Settle();
        // The routine writes to the local result and must not outlive it.
        waiting.Stop();
        return result.value();
    }
};

TEST_F(ChallengeRequestsTest, AClaimedChallengeGivesWayToTheNext) {
    ClubUtils::SetIsClubber(false);  // he has joined since the last answer
    ClubChallengeInfo club{.type = ClubChallengeType::EVENT};
    // One of two missions is done, which gives the progress 1 of 2 expected below. The first entry
    // of the club list is thus this event challenge, not the empty one beside it.
    for (const bool done : {true, false}) club.missionList.push_back({.done = done});
    ChallengeInfoResponseV1 info{.clubChallengeInfo = ClubChallengeInfo{}, .clubEventChallengeInfo = club};
    info.challengeInfoList.push_back({.challengeType = ChallengeType::DAILY, .done = true});
    Grant("/v1/challenge/info", info);
    ::Test::HeardEvents heard("OnMetaUIEvent");
    ASSERT_TRUE(Await(ChallengeUtils::RequestChallengeInfo(&board, &agent)));
    EXPECT_EQ(heard.Take(), "OnChanges;OnRefreshChallengeInfo;OnChanges;");
    EXPECT_EQ(Show({"isChallengeInfoRequestSuccess", "/challengeInfoList/0/done",
                    "/clubChallengeInfoList/0/challengeProgress", "/clubChallengeInfoList/0/maxChallengeProgress"}),
              "true true 1 2");

    ChallengeClaimAllDoneResponseV1 claim{
        .nextChallengeInfo = ChallengeInfoV1{.challengeType = ChallengeType::DAILY, .startTimestamp = 5}};
    claim.rewardResultList.push_back({.rewardType = RewardType::GEM, .rewardResult = RewardResultGem{.gem = 4}});
    Grant("/v1/challenge/claim_all_done", claim);
    // The claim works on this board within the view's own response, and the state holds its list
    // apart from it.
    Blackboard* const daily =
        BlackboardUtils::FindValue<BlackboardList>(&board, "challengeInfoResponse/challengeInfoList")[0];
    ASSERT_TRUE(Await(ChallengeUtils::RequestChallengeClaim(daily, &board)));
    EXPECT_EQ(LastRequest<ChallengeClaimAllDoneRequest>().challengeType, ChallengeType::DAILY);
    // In the state the next challenge has taken the place of the claimed one, not done and
    // starting at 5, while the view's entry keeps the reward of 4 gems.
    EXPECT_EQ(Show({"isSuccessClaimRequest", "/challengeInfoList/0/done", "/challengeInfoList/0/startTimestamp",
                    "challengeInfoResponse/challengeInfoList/0/lastRewardResultList/0/gem"}),
              "true false 5 4");

    // Its popup is closed before the answer comes.
    claim.nextChallengeInfo->startTimestamp = 6;
    Grant("/v1/challenge/claim_all_done", claim);
    // Destroys the view's entry while the claim is under way. The new start of 6 shows that the
    // state is still updated.
    World::RunNextFrame([info = Ref(daily)] { Destroy(info->sceneObject); });
    Await(ChallengeUtils::RequestChallengeClaim(daily, &board));
    EXPECT_EQ(Show({"/challengeInfoList/0/startTimestamp"}), "6");
}

TEST_F(ChallengeRequestsTest, AFeedPaysOnceUnlessTheViewDoes) {
    // The first pass adds 100 to the credit of 9. The second leaves the sum to the view, so the
    // credit stays at 109 and does not become 209, though bonusCredit is 100 both times.
    for (const bool withoutAdd : {false, true}) {
        Grant("/v0/club/feed/like",
              ClubFeedClaimResponse{.claimReward = RewardResult{.rewardType = RewardType::CREDIT,
                                                                .rewardResult = RewardResultCredit{.credit = 100}}});
        const auto claim = Await(ClubUtils::ClaimClubFeedCoroutine(&board, 7, withoutAdd));
        EXPECT_TRUE(claim.claimReward);
        EXPECT_EQ(claim.bonusCredit, 100);
        EXPECT_EQ(Show({"/me/credit", "/me/gem"}), "109 9");
    }
}

TEST_F(ChallengeRequestsTest, OnlyARemovedMemberLosesHisClub) {
    const char* const path = "/v0/club/challenge/info/mission";
    const auto ask = [&] { return Await(ChallengeUtils::RequestClubMissionInfoCoroutine(&board, 3, "spin")); };
    Grant(path, ClubChallengeInfoMissionResponse{.missionInfo = ClubChallengeMission{.done = true}});
    EXPECT_TRUE(ask());
    EXPECT_EQ(Show({"clubMissionResponse/missionInfo/done"}), "true");

    ::Test::HeardEvents heard("OnMetaUIEvent");
    // An outcome is the popup, the club id and the events. The first error leaves the club at 9
    // and sends no event, hence the space at the end. It has to come first, since the second sets
    // the id to 0.
    for (const auto& [error, outcome] :
         {std::pair{Error::SOMEONE_UPDATING_CLUB_ERROR, "ERROR_SOMETHING_WRONG 9 "},
          {Error::NOT_IN_CLUB_ERROR, "POPUP_CLUB_REMOVED_ALERT 0 OnRemovedClub;OnChanges;"}}) {
        Refuse(path, error);
        EXPECT_FALSE(ask());
        EXPECT_EQ(Told() + " " + Show({"/clubId"}) + " " + heard.Take(), outcome);
    }
}

}
