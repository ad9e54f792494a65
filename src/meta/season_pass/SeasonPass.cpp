/*
 * Asks the server for what the two season passes need and writes the answers into their
 * blackboards. SeasonPass::Of hands out one of two PassOf objects, which differ in their
 * endpoints, board and answer classes. Each of their requests goes through AskFor, which adds the
 * id of the running event and passes on a callback that applies the answer. IsDone or RewardsOf
 * then cuts the answer down to what a view needs. Overloads and compile-time checks on the fields
 * bridge the differences between the answer classes.
 */
#include "meta/season_pass/SeasonPass.h"

#include "app/popup/Ask.h"
#include "copiers/ClientAPI2Blackboard.h"
#include "net/KorvaneClientAPI.h"
#include "state/PassiveEventManager.h"
#include "state/Screens.h"
#include "state/StateValue.h"
#include "state/UserSync.h"
#include "state/metagames/MetaGameInfo.h"
#include "state/rewards/Rewards.h"
#include "wire/messages/Event.h"
#include "wire/messages/Reward.h"
#include "wire/messages/Season.h"

namespace Korvane {

using namespace BlackboardQueryUtils;
using namespace ClientModels;

namespace {

// The passes' answers differ in their classes, and the older one has a single reward where the newer has a list.
template <class Response>
SeasonPassRewards RewardsIn(const Response& response) {
    SeasonPassRewards rewards;
    // The fields are tested at compile time, and a branch that doesn't fit is dropped, so an
    // answer class needs only the fields of its own shape. One with a free list must have a paid
    // list too.
    if constexpr (requires { response.freeRewardResultList; }) {
        rewards.free = response.freeRewardResultList;
        rewards.paid = response.paidRewardResultList;
    } else if constexpr (requires { response.rewardResultList; }) {
        // Answers of this shape and the next don't tell free from paid, so even the reward of a
        // paid level ends up in free.
        rewards.free = response.rewardResultList;
    } else if (response.rewardResult) {
        // An answer without a reward leaves the list empty, which is still a success.
        rewards.free.push_back(*response.rewardResult);
    }
    if constexpr (requires { response.availableRewardOnPurchaseList; })
        rewards.offered = response.availableRewardOnPurchaseList;
    return rewards;
}
// Applies what was won. The offered rewards are left out, since the player gets them only by
// buying the pass.
void GiveRewards(const auto& response) {
    const SeasonPassRewards rewards = RewardsIn(response);
    ApplyRewardResult(rewards.free);
    ApplyRewardResult(rewards.paid);
}
template <class Response>
Task<std::optional<SeasonPassRewards>> RewardsOf(Task<ServerAnswer<Response>> request) {
    const auto answer = co_await request;
    // No answer gives nullopt, which a caller must tell from rewards with empty lists: there the
    // request went through but brought nothing.
    if (!answer) co_return std::nullopt;
    co_return RewardsIn(*answer);
}
// Keeps only whether an answer came; its contents have to be used in the callback given to AskFor.
template <class Response>
Task<bool> IsDone(Task<ServerAnswer<Response>> request) {
    co_return bool(co_await request);
}

// The class of the answer picks the overload, so Load needs no branch for the pass.
void UpdateInfo(const SeasonPassInfoResponse& response) { VivoDizuUtils::UpdateSeasonPassInfo(response); }
void UpdateInfo(const SeasonPassInfoResponseV2& response) { VivoDizuUtilsV2::UpdateSeasonPassInfo(response); }

void UpdatePoints(const Nested<SeasonPassPointUpdateInfo>& update) {
    // The answer may bring no update, and the board may not exist yet; either way the points stay
    // as they are.
    if (!update || !VivoDizuUtils::VivoDizuInfo()) return;
    VivoDizuUtils::UpdateSeasonPassPointInfo(*update);
    ClientAPI2Blackboard::Serialize(VivoDizuUtils::VivoDizuInfo(), update);
}
void UpdatePoints(const Nested<SeasonPassPointUpdateInfoV2>& update) {
    VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(update);
}

// The five answer classes are deduced from the endpoints given to the constructor. A further pass
// needs overloads of UpdateInfo and UpdatePoints for its classes, and reward fields that RewardsIn
// knows.
template <class Info, class FreePoints, class Claimed, class AllClaimed, class Restarted>
class PassOf : public SeasonPass {
public:
    PassOf(MetaGameType game, const char* betListKey, Blackboard* (*getBoard)(),
           Endpoint<SeasonPassInfoRequest, Info> info,
           Endpoint<SeasonPassAdsViewRequest, SeasonPassAdsViewResponse> view,
           Endpoint<SeasonPassAdsClaimRequest, FreePoints> freePoints,
           Endpoint<SeasonPassRewardClaimRequest, Claimed> claim,
           Endpoint<SeasonPassRewardCollectAllRequest, AllClaimed> claimAll,
           Endpoint<SeasonPassResetRequest, Restarted> restart)
        : SeasonPass(game, betListKey, getBoard),
          info(info),
          view(view),
          freePoints(freePoints),
          claim(claim),
          claimAll(claimAll),
          restart(restart) {}

    Task<bool> Load() const override {
        return IsDone(AskFor(info, {}, [](const Info& response) { UpdateInfo(response); }));
    }
    // Stores only the times of the videos. The points come with ClaimFreePoints, a request of its
    // own.
    Task<bool> ReportVideo() const override {
        return IsDone(AskFor(view, {}, [this](const SeasonPassAdsViewResponse& response) {
            Set("lastAdsViewTimestamp", response.lastAdsViewTimestamp);
            Set("nextAdsResetTimestamp", response.nextAdsResetTimestamp);
        }));
    }
    Task<bool> ClaimFreePoints() const override {
        return IsDone(AskFor(freePoints, {}, [this](const FreePoints& response) {
            Set("adsFreePoint", response.adsFreePoint);
            Set("lastAdsClaimTimestamp", response.lastAdsClaimTimestamp);
            UpdatePoints(response.updateInfo);
            ClearEarningMetaGameItem(game);  // no spin has earned them
        }));
    }
    // The rows and the unclaimed count on the board are taken from the answer, not worked out
    // here. The rewards are applied in the callback and also returned, so a caller that gets them
    // must only show them and not apply them again.
    Task<std::optional<SeasonPassRewards>> Claim(int level, bool isPaid) const override {
        return RewardsOf(AskFor(claim, {.level = level, .isPaidReward = isPaid}, [this](const Claimed& response) {
            SeasonPassUtils::UpdateVivoDizuRewards(getBoard(), response.rewardInfoList);
            SeasonPassUtils::SetUnclaimedRewardCount(getBoard(), response.unclaimedRewardCount);
            GiveRewards(response);
        }));
    }
    Task<std::optional<SeasonPassRewards>> ClaimAll() const override {
        return RewardsOf(AskFor(claimAll, {}, [this](const AllClaimed& response) {
            // Unlike in Claim, no list of rows is read from the answer: the board itself is marked
            // as collected.
            SeasonPassUtils::CollectAll(getBoard());
            GiveRewards(response);
        }));
    }
    // The rewards are returned for showing but don't go through GiveRewards; the player's state is
    // taken from the answer by TakeUserSync instead.
    Task<std::optional<SeasonPassRewards>> Restart() const override {
        return RewardsOf(AskFor(restart, {}, [this](const Restarted& response) {
            SeasonPassUtils::SetUnclaimedRewardCount(getBoard(), 0);
            TakeUserSync(response);
        }));
    }

private:
    // The type_identity_t parameters take no part in deduction. Request and Response follow from
    // the endpoint alone, which lets callers pass plain braces and a lambda.
    template <class Request, class Response>
    Task<ServerAnswer<Response>> AskFor(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                                        std::type_identity_t<Callback<void(const Response&)>> apply) const {
        const EventRef event = GetEvent();
        // Without a running event nothing is sent, and the empty answer becomes false or nullopt
        // in IsDone and RewardsOf, just like a refusal.
        if (!event) co_return ServerAnswer<Response>();
        // Set here for all requests, so the callers leave it out.
        request.eventId = event->id;
        co_return co_await Ask(endpoint, std::move(request),
                               {.refusals = {{Error::INVALID_SEASON_PASS_REQUEST_ERROR},
                                             {Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR},
                                             {Error::NOT_ENOUGH_GEM_ERROR, "EPIC_PASS_NOT_ENOUGH_GEMS"}},
                                .apply = std::move(apply)});
    }
    void Set(const char* key, int64_t value) const { BlackboardUtils::SetOrCreateValue(getBoard(), key, value); }

    const Endpoint<SeasonPassInfoRequest, Info> info;
    const Endpoint<SeasonPassAdsViewRequest, SeasonPassAdsViewResponse> view;
    const Endpoint<SeasonPassAdsClaimRequest, FreePoints> freePoints;
    const Endpoint<SeasonPassRewardClaimRequest, Claimed> claim;
    const Endpoint<SeasonPassRewardCollectAllRequest, AllClaimed> claimAll;
    const Endpoint<SeasonPassResetRequest, Restarted> restart;
};

}

// Both passes are made on the first call and last as long as the program, so the returned
// reference stays valid and a request may hold on to its pass while it waits. Any game other than
// SEASON_PASS gets the pass that is always on.
const SeasonPass& SeasonPass::Of(MetaGameType game) {
    namespace API = KorvaneClientAPI;
    static const PassOf COMMON(MetaGameType::SEASON_PASS, "eligibleBetInfoList", VivoDizuUtils::VivoDizuInfo,
                               API::SeasonPassInfoRequest, API::RequestSeasonPassAdsView,
                               API::RequestSeasonPassAdsClaim, API::CollectSeasonPassReward,
                               API::CollectAllSeasonPassReward, API::RequestSeasonPassReset);
    // Each endpoint has its own request class, so two in the wrong order don't compile. One of the
    // other pass in the right place would, so check the names when changing them.
    static const PassOf ALWAYS(MetaGameType::SEASON_PASS_V2, "gaugeLevelList", VivoDizuUtilsV2::VivoDizuInfo,
                               API::SeasonPassInfoRequestV2, API::RequestSeasonPassAdsViewV2,
                               API::RequestSeasonPassAdsClaimV2, API::CollectSeasonPassRewardV2,
                               API::CollectAllSeasonPassRewardV2, API::RequestSeasonPassResetV2);
    if (game == MetaGameType::SEASON_PASS) return COMMON;
    return ALWAYS;
}

// Looked up anew on each call and not kept, so callers see when the event ends or another begins.
EventRef SeasonPass::GetEvent() const {
    return PassiveEventManager::GetActiveEventInfo(MetaGameTypeToEventInfoType(game));
}

bool SeasonPass::IsKnown() const {
    const EventRef event = GetEvent();
    // Without an event there is nothing to learn, so this is true. With event 13 running and 12 on
    // the board it is false, and Learn is due.
    return !event || ReadValue<int>(getBoard(), "eventId") == event->id;
}

// The two kinds of pass get their entry info by different requests. A failed one changes nothing
// here and isn't reported, so only IsKnown can tell afterwards whether the info is up to date.
Routine SeasonPass::Learn() const {
    if (IsCommonMetaGame(game)) {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestMetaEnterGameInfo, {.gameId = GetIngameID()},
                                         {.showsLoading = false});
        if (answer) UpdateMetaGameEnterInfo(answer->metaGameEnterInfo);
    } else {
        const auto answer = co_await Ask(KorvaneClientAPI::RequestSeasonPassEnterInfoV2, {.gameId = GetIngameID()},
                                         {.showsLoading = false});
        if (answer) UpdateSeasonPassEnterInfo(answer->seasonPassEnterInfo);
    }
}

void SeasonPassRewards::CopyTo(Blackboard* bb) const {
    ClientAPI2Blackboard::SerializeList(bb, "free", free);
    ClientAPI2Blackboard::SerializeList(bb, "paid", paid);
    // These entries are RewardInfo, while those of the other two lists are RewardResult, so their
    // fields can differ for whoever reads them.
    ClientAPI2Blackboard::SerializeList(bb, "offered", offered);
}

}
