/*
 * Sends the requests of challenges, club missions, the season pass and the club feed, and puts the
 * answers on blackboards for the screens. A screen can close while its request is on the way, and
 * its references are then empty, which is why they are checked again after a wait. What belongs to
 * the player rather than to a screen, such as rewards and balances, is therefore taken in the
 * `apply` functions, which don't depend on the screen. Summaries are updated before the refresh
 * event goes out, since its listeners read them.
 */
#include "app/requests/ChallengeRequests.h"

#include "app/popup/Ask.h"
#include "app/requests/AskAsMember.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "core/events/MessageDispatcher.h"
#include "core/settings/ApplicationSettings.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "state/PlayerRecord.h"
#include "state/UserSync.h"
#include "state/challenges/ChallengeSummaries.h"
#include "state/metagames/MetaGames.h"
#include "state/metagames/SeasonPass.h"
#include "state/rewards/Rewards.h"
#include "state/rules/ClubUtils.h"
#include "wire/messages/Club.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;
using BlackboardUtils::SetOrCreateValue;
using ClientAPI2Blackboard::SerializeChild;

namespace {

// For who follows these requests in the log.
void LogStep(std::string_view step, std::string_view request) {
    if (ApplicationSettings::LogTest()) Log::Info("{} ChallengeUtils.{}", step, request);
}

// Gives back what it was told, so a request can end with this call. Without a caller nothing is
// written.
bool TellOutcome(SceneObject* caller, std::string_view key, bool succeeded) {
    if (caller) SetOrCreateValue(Blackboard::Of(*caller), key, succeeded);
    return succeeded;
}

// What the answer rewards is the player's at once, whoever shows it. The balances are the server's in the end.
void TakeChallengeRewards(const ChallengeClaimAllDoneResponseV1& answer) {
    ApplyRewardResult(answer.rewardResultList);
    TakeUserSync(answer);
}

// Coins come in two types of reward, and both count with their credit field; no multiplier is
// applied here. Another kind, such as gems, gives 0, as does no reward.
int64_t GetFeedCredit(const Nested<RewardResult>& reward) {
    if (!reward) return 0;
    if (const auto* plain = reward->rewardResult.As<RewardResultCredit>()) return plain->credit;
    const auto* multiplied = reward->rewardResult.As<RewardResultCreditWithMultiplier>();
    return multiplied ? multiplied->credit : 0;
}

}

Task<bool> ChallengeUtils::RequestChallengeInfo(Ref<Blackboard> bb, Ref<SceneObject> caller) {
    LogStep(bb ? "Try" : "Failure", bb ? "RequestChallengeInfo" : "RequestChallengeInfo: bb is null");
    if (!bb) co_return false;
    const int restart = PassiveEventManager::GetActiveEventID(EventInfoType::CHALLENGE_RESTART);
    // Remembered before the wait, because the player can leave or change his club meanwhile. If he
    // asked in club 7 and is in none when the answer comes, 7 differs from 0 and his membership
    // isn't set from the old club's data.
    const int64_t clubId = GetMyClubId();
    const auto answer =
        co_await Ask(KorvaneClientAPI::ChallengeInfo, {.challengeRestartEventId = restart}, {.showsLoading = false});
    if (answer && bb) {
        // First: the summary of a club's challenge is empty for who isn't in a club.
        if (clubId == GetMyClubId()) ClubUtils::SetIsClubber(bool(answer->clubChallengeInfo));
        // The summaries are made from the serialized blackboards, not from the answer itself, so
        // this has to come before them.
        Blackboard* const response = SerializeChild(bb, "challengeInfoResponse", *answer);
        for (Blackboard* const info : ReadValue<BlackboardList>(response, "challengeInfoList"))
            UpdateChallengeSimpleInfo(info, false);
        if (answer->clubEventChallengeInfo)
            UpdateChallengeSimpleInfo(ReadValue<Ref<Blackboard>>(response, "clubEventChallengeInfo"), false);
        EventSender::SendGlobalMetaEvent({"OnRefreshChallengeInfo"});
    }
    LogStep("Done", "RequestChallengeInfo");
    // Success means that the server has answered. It is true even when bb has gone meanwhile and
    // nothing was stored.
    co_return TellOutcome(caller, "isChallengeInfoRequestSuccess", bool(answer));
}

Task<bool> ChallengeUtils::RequestChallengeClaim(Ref<Blackboard> challengeInfo, Ref<Blackboard> callerBB) {
    LogStep(challengeInfo ? "Try" : "Failure", "RequestChallengeClaim");
    if (!challengeInfo) co_return false;
    // Read before the request, because the claim overwrites this blackboard with the next
    // challenge. Read afterwards, it would give the next one's type, and the check time below
    // would be set for the wrong kind.
    const auto type = ReadValue(challengeInfo, "challengeType", ChallengeType::UNKNOWN);
    const int event = PassiveEventManager::GetActiveEventID(EventInfoType::CHALLENGE_CLAIM_MULTIPLY);
    // Captures by value, since it runs when the answer comes. The copied reference to
    // challengeInfo may be empty by then, though it was checked above.
    const auto take = [=](const ChallengeClaimAllDoneResponseV1& response) {
        TakeChallengeRewards(response);
        // The lobby shows the next one too, also when the popup that has asked is closed by now.
        const Ref next = challengeInfo ? challengeInfo.Get() : BlackboardUtils::CreateBlackboard("challengeInfo");
        // Written over the claimed challenge when its blackboard is still there, so a screen that
        // holds it sees the next one without being given a new reference.
        ClientAPI2Blackboard::Serialize(next, response.nextChallengeInfo);
        ClientAPI2Blackboard::SerializeList(next, "lastRewardResultList", response.rewardResultList);
        UpdateChallengeSimpleInfo(next, false);
        // The board still exists, so its owner can show the change. Otherwise the board was a
        // temporary one for the summary, and the event has to tell the screens that remain.
        if (challengeInfo) return;
        // Nobody else holds the temporary blackboard, so its scene object would stay behind. It
        // can go only after the summary has been taken from it.
        Destroy(next->sceneObject);
        EventSender::SendGlobalMetaEvent({"OnRefreshChallengeInfo"});
    };
    const auto answer =
        co_await Ask(KorvaneClientAPI::ChallengeClaim, {.challengeType = type, .challengeClaimMultiplyEventId = event},
                     {.refusals = {{Error::ALREADY_REDEEMED_ACTION_REWARD_ERROR}, {Error::INVALID_ACTION_REWARD_ERROR}},
                      .showsLoading = false,
                      .apply = take});
    if (answer && callerBB) {
        SerializeChild(callerBB, "claimResponse", *answer);
        // Uses the type of the claimed challenge, kept from before the request.
        SetChallengeCheckTimeCurrent(PersonalChallengeTypeToMetaChallengeType(type));
    }
    SetOrCreateValue(callerBB, "isSuccessClaimRequest", bool(answer));
    LogStep("Done", "RequestChallengeClaim");
    co_return bool(answer);
}

Task<bool> ChallengeUtils::RequestChallengeRestart(Ref<Blackboard> challengeInfo, int eventId, std::string contextId) {
    const auto answer =
        co_await Ask(KorvaneClientAPI::ChallengeRestart,
                     {.challengeType = ReadValue(challengeInfo, "challengeType", ChallengeType::UNKNOWN),
                      .challengeRestartEventId = eventId,
                      .contextId = contextId},
                     {.refusals = {{Error::INVALID_CHALLENGE_FOR_RESTART_ERROR, "POPUP_CHALLENGE_RESET_REFUSED"},
                                   {Error::NOT_ENOUGH_GEM_ERROR, "POPUP_CHALLENGE_RESET_REFUSED"},
                                   {Error::NOT_ENOUGH_CREDIT_ERROR, "POPUP_CHALLENGE_RESET_REFUSED"}},
                      .apply = TakeUserSync});
    // The payment doesn't depend on this check, as the new balances are taken in `apply`. If the
    // screen has closed, just its blackboard and the summary are left alone here.
    if (answer && challengeInfo) {
        ClientAPI2Blackboard::Serialize(challengeInfo, answer->nextChallengeInfo);
        UpdateChallengeSimpleInfo(challengeInfo, true);
    }
    co_return bool(answer);
}

Task<bool> ChallengeUtils::RequestClubMissionInfoCoroutine(Ref<Blackboard> ownerBB, int missionDate,
                                                           std::string missionId) {
    // As a member: if the server says that he isn't in the club, AskAboutClub also sets his club
    // id to 0 and sends "OnRemovedClub".
    const auto answer = co_await AskAsMember(KorvaneClientAPI::RequestClubMissionInfo,
                                             {.date = missionDate, .missionId = missionId}, {.showsLoading = false});
    // Here true means that the response is on the blackboard, so an owner who has gone counts as a
    // failure, unlike in RequestChallengeInfo.
    if (!answer || !ownerBB) co_return false;
    ClientAPI2Blackboard::ReplaceChild(ownerBB, "clubMissionResponse", *answer);
    co_return true;
}

Task<bool> ChallengeUtils::RequestChallengeVivoDizuInfo(Ref<SceneObject> caller) {
    const EventRef event = GetMetaGameEventInfo(EventInfoType::SEASON_PASS_V2, false);
    // Without the event nothing is asked and the caller's blackboard isn't touched, so a result
    // from an earlier request stays there.
    if (!event) co_return false;
    const auto answer = co_await Ask(KorvaneClientAPI::SeasonPassInfoRequestV2, {.eventId = event->id},
                                     {.refusals = {{Error::INVALID_SEASON_PASS_REQUEST_ERROR}},
                                      .showsLoading = false,
                                      .apply = &VivoDizuUtilsV2::UpdateSeasonPassInfo});
    co_return TellOutcome(caller, "isVivoDizuInfoRequestSuccess", bool(answer));
}

Task<ClubUtils::FeedClaim> ClubUtils::ClaimClubFeedCoroutine(Ref<Blackboard> agent, int64_t feedId, bool withoutAdd) {
    if (ApplicationSettings::LogTest())
        Log::Info("ClaimClubFeedCoroutine({},{})", agent && agent->sceneObject ? agent->sceneObject->name : "", feedId);
    // A reward is coins or gems, and both lines can run for either: 5 gems add 0 coins and then 5
    // gems. With withoutAdd neither balance changes, and the caller has to add what it shows.
    const auto add = [withoutAdd](const ClubFeedClaimResponse& response) {
        if (withoutAdd || !response.claimReward) return;
        AddCoins(GetFeedCredit(response.claimReward));
        if (const auto* gems = response.claimReward->rewardResult.As<RewardResultGem>()) AddGems(gems->gem);
    };
    const auto answer = co_await AskAsMember(KorvaneClientAPI::SendNewsFeedClaim, {.feedId = feedId},
                                             {.showsLoading = false, .apply = add});
    // An empty FeedClaim doesn't prove that the claim failed. When just the agent has gone, the
    // server has still granted the reward, and `add` has dealt with it.
    if (!answer || !agent) co_return FeedClaim();
    // The credit is reported whether or not it has been added already, so a caller that didn't ask
    // for withoutAdd must not add it again. For gems it is 0, and the amount is in "feedReward".
    co_return FeedClaim{SerializeChild(agent, "feedReward", answer->claimReward), GetFeedCredit(answer->claimReward)};
}

}
