#include "app/ads/VideoAdsController.h"

#include "app/messages/IAMRouter.h"
#include "device/NativeHelper.h"
#include "events/EventSender.h"
#include "net/KorvaneClientAPI.h"
#include "wire/messages/Session.h"

namespace Korvane {

void VideoAdsController::Initialize() { NativeVideoAds("Initialize", {Instance()->sceneObject->name, false}); }

bool VideoAdsController::IsVideoAdsAvailable(const std::string& placement) {
    return !placement.empty() && NativeVideoAds("IsVideoAdsAvailable", {placement}).To<bool>();
}

int64_t VideoAdsController::GetPlacementReward(const std::string& placement) {
    return NativeVideoAds("GetPlacementReward", {placement}).To<int64_t>();
}

void VideoAdsController::IntegrationTest() { NativeVideoAds("VideoAdsValidateIntegration"); }

bool VideoAdsController::ShowRewardedVideo(const std::string& placement, Callback<void()> onRewarded) {
    if (!IsVideoAdsAvailable(placement)) return false;
    Instance()->onVideoAdsCallback = std::move(onRewarded);
    NativeVideoAds("ShowRewardedVideo", {placement, "OnVideoAdsEnd"});
    return true;
}

bool VideoAdsController::ShowVideoAds(const std::string& placementKey, SceneObject* caller) {
    return ShowRewardedVideo(placementKey, [caller = Ref(caller)] {
        if (caller) EventSender::SendEvent(caller, {ON_VIDEO_ADS_REWARDED});
        else EventSender::SendGlobalEvent({ON_VIDEO_ADS_REWARDED});
    });
}

void VideoAdsController::OnVideoAdsEnd(const std::string&) {
    NativeHelper::SetIdleTimerDisabled(true);
    KorvaneClientAPI::RequestAclClaim({});
    const auto reward = std::exchange(onVideoAdsCallback, nullptr);
    if (!IAMUtils::OnVideoAdsEnd(reward)) reward();
}

DESCRIBE(VideoAdsController, Component, OPERATIONS(OnVideoAdsEnd, OnAvailabilityChanged))

}
