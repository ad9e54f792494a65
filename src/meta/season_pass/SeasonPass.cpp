#include "meta/season_pass/SeasonPass.h"

#include "app/popup/Ask.h"
#include "blackboard/MainBlackboard.h"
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

constexpr StateValue<Ref<Blackboard>> REWARDS{"/seasonPassRewards"};

// The passes' answers differ in their classes, and the older one has a single reward where the newer has a list.
template <class Response>
void KeepRewards(const Response& response) {
    Blackboard* const kept = BlackboardUtils::GetOrCreateBlackboard(MainBlackboard::Get(), "seasonPassRewards");
    BlackboardUtils::ClearBlackboard(kept);
    using ClientAPI2Blackboard::SerializeList;
    if constexpr (requires { response.freeRewardResultList; }) {
        SerializeList(kept, "free", response.freeRewardResultList);
        SerializeList(kept, "paid", response.paidRewardResultList);
    } else if constexpr (requires { response.rewardResultList; }) {
        SerializeList(kept, "free", response.rewardResultList);
    } else {
        ClientAPI2Blackboard::SerializeToListEnd(kept, "free", response.rewardResult);
    }
    if constexpr (requires { response.availableRewardOnPurchaseList; })
        SerializeList(kept, "offered", response.availableRewardOnPurchaseList);
}
void GiveRewards(const auto& response) {
    KeepRewards(response);
    ApplyRewardResult(SeasonPassRewards().free);
    ApplyRewardResult(SeasonPassRewards().paid);
}

void UpdateInfo(const SeasonPassInfoResponse& response) { VivoDizuUtils::UpdateSeasonPassInfo(response); }
void UpdateInfo(const SeasonPassInfoResponseV2& response) { VivoDizuUtilsV2::UpdateSeasonPassInfo(response); }

void UpdatePoints(const Nested<SeasonPassPointUpdateInfo>& update) {
    if (!update || !VivoDizuUtils::VivoDizuInfo()) return;
    VivoDizuUtils::UpdateSeasonPassPointInfo(*update);
    ClientAPI2Blackboard::Serialize(VivoDizuUtils::VivoDizuInfo(), update);
}
void UpdatePoints(const Nested<SeasonPassPointUpdateInfoV2>& update) {
    VivoDizuUtilsV2::UpdateSeasonPassPointInfoForBB(update);
}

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
        return AskFor(info, {}, [](const Info& response) { UpdateInfo(response); });
    }
    Task<bool> ReportVideo() const override {
        return AskFor(view, {}, [this](const SeasonPassAdsViewResponse& response) {
            Set("lastAdsViewTimestamp", response.lastAdsViewTimestamp);
            Set("nextAdsResetTimestamp", response.nextAdsResetTimestamp);
        });
    }
    Task<bool> ClaimFreePoints() const override {
        return AskFor(freePoints, {}, [this](const FreePoints& response) {
            Set("adsFreePoint", response.adsFreePoint);
            Set("lastAdsClaimTimestamp", response.lastAdsClaimTimestamp);
            UpdatePoints(response.updateInfo);
            ClearEarningMetaGameItem(game);  // no spin has earned them
        });
    }
    Task<bool> Claim(int level, bool isPaid) const override {
        return AskFor(claim, {.level = level, .isPaidReward = isPaid}, [this](const Claimed& response) {
            SeasonPassUtils::UpdateVivoDizuRewards(getBoard(), response.rewardInfoList);
            SeasonPassUtils::SetUnclaimedRewardCount(getBoard(), response.unclaimedRewardCount);
            GiveRewards(response);
        });
    }
    Task<bool> ClaimAll() const override {
        return AskFor(claimAll, {}, [this](const AllClaimed& response) {
            SeasonPassUtils::CollectAll(getBoard());
            GiveRewards(response);
        });
    }
    Task<bool> Restart() const override {
        return AskFor(restart, {}, [this](const Restarted& response) {
            SeasonPassUtils::SetUnclaimedRewardCount(getBoard(), 0);
            KeepRewards(response);
            TakeUserSync(response);
        });
    }

private:
    template <class Request, class Response>
    Task<bool> AskFor(Endpoint<Request, Response> endpoint, std::type_identity_t<Request> request,
                      std::type_identity_t<Callback<void(const Response&)>> apply) const {
        const EventRef event = GetEvent();
        if (!event) co_return false;
        request.eventId = event->id;
        co_return bool(co_await Ask(endpoint, std::move(request),
                                    {.refusals = {{Error::INVALID_SEASON_PASS_REQUEST_ERROR},
                                                  {Error::INVALID_SEASON_PASS_LEVEL_OR_REWARD_CONDITION_ERROR},
                                                  {Error::NOT_ENOUGH_GEM_ERROR, "EPIC_PASS_NOT_ENOUGH_GEMS"}},
                                     .apply = std::move(apply)}));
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

const SeasonPass& SeasonPass::Of(MetaGameType game) {
    namespace API = KorvaneClientAPI;
    static const PassOf COMMON(MetaGameType::SEASON_PASS, "eligibleBetInfoList", VivoDizuUtils::VivoDizuInfo,
                               API::SeasonPassInfoRequest, API::RequestSeasonPassAdsView,
                               API::RequestSeasonPassAdsClaim, API::CollectSeasonPassReward,
                               API::CollectAllSeasonPassReward, API::RequestSeasonPassReset);
    static const PassOf ALWAYS(MetaGameType::SEASON_PASS_V2, "gaugeLevelList", VivoDizuUtilsV2::VivoDizuInfo,
                               API::SeasonPassInfoRequestV2, API::RequestSeasonPassAdsViewV2,
                               API::RequestSeasonPassAdsClaimV2, API::CollectSeasonPassRewardV2,
                               API::CollectAllSeasonPassRewardV2, API::RequestSeasonPassResetV2);
    if (game == MetaGameType::SEASON_PASS) return COMMON;
    return ALWAYS;
}

EventRef SeasonPass::GetEvent() const {
    return PassiveEventManager::GetActiveEventInfo(MetaGameTypeToEventInfoType(game));
}

bool SeasonPass::IsKnown() const {
    const EventRef event = GetEvent();
    return !event || ReadValue<int>(getBoard(), "eventId") == event->id;
}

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

SeasonPassRewards::SeasonPassRewards()
    : free(ReadValue<BlackboardList>(REWARDS(), "free")),
      paid(ReadValue<BlackboardList>(REWARDS(), "paid")),
      offered(ReadValue<BlackboardList>(REWARDS(), "offered")) {}

}
