/*
 * Passes requests for rewarded videos to the device and turns its word of the end into the reward.
 * One callback is kept at a time: ShowRewardedVideo sets it, OnVideoAdsEnd takes it out, and
 * WaitForReward reads from it whether the video is still open. ShowVideoAds fills it with the
 * event that WaitForReward listens for.
 */
#include "app/ads/VideoAdsController.h"

#include "app/messages/IAMRouter.h"
#include "device/NativeHelper.h"
#include "engine/object/World.h"
#include "events/EventSender.h"
#include "events/Trigger.h"
#include "net/KorvaneClientAPI.h"
#include "wire/messages/Common.h"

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
    // Set before the video starts, so that its end finds the callback in place.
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

Task<bool> VideoAdsController::WaitForReward(Ref<SceneObject> caller) {
    constexpr float PATIENCE_SECONDS = 5;
    constexpr float LONGEST_FRAME = 0.1f;  // the first one after a video may be as long as that was
    EventTrigger rewarded(caller, ON_VIDEO_ADS_REWARDED);
    for (float waited = 0; !rewarded.IsTrigger();) {
        if (waited > PATIENCE_SECONDS) co_return false;
        co_await NextFrame();
        const bool hasEnded = !Instance()->onVideoAdsCallback;
        // Only time in front with the callback still set counts. Once it is taken, the message
        // behind the video may last as long as it likes. As a frame adds at most 0.1, giving up
        // takes about 50 frames or more.
        if (hasEnded || Instance()->isCovered) waited = 0;
        else waited += std::min(World::Current().clock.realDelta, LONGEST_FRAME);
    }
    co_return true;
}

void VideoAdsController::OnVideoAdsEnd(const std::string&) {
    NativeHelper::SetIdleTimerDisabled(true);
    KorvaneClientAPI::RequestAclClaim({});
    // The field is emptied first, so a reward that starts another video can store its own callback
    // there.
    const auto reward = std::exchange(onVideoAdsCallback, nullptr);
    if (!IAMUtils::OnVideoAdsEnd(reward)) reward();
}

DESCRIBE(VideoAdsController, Component, OPERATIONS(OnVideoAdsEnd, OnAvailabilityChanged))

}
