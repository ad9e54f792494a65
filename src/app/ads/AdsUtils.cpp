/*
 * Decides whether an advertisement can be offered and follows it from the click to the reward.
 * CheckAds picks the kind from two server switches, and messages win when both are on.
 * ShowPreferredAdsCoroutine takes that answer once, reports the click, waits for the message or
 * the video, and reports completion only if it was seen through. PayWithAd goes the same way
 * unless both switches are off; then it reports and grants at once.
 */
#include "app/ads/AdsUtils.h"

#include "app/ads/VideoAdsController.h"
#include "app/messages/IAMRouter.h"
#include "core/host/Analytics.h"
#include "core/host/MetaSystem.h"
#include "device/NativeHelper.h"
#include "state/StateValue.h"
#include "wire/enums/Inbox.h"

namespace Korvane::AdsUtils {

using BlackboardQueryUtils::StateValue;

namespace {

// These hold only paths. Each call reads the current value, so a switch that the server changes
// counts from the next check on.
constexpr StateValue<bool> HAS_MESSAGES{"/values/misc/INHOUSE_ADS_ENABLED"},
    HAS_VIDEOS{"/values/misc/VIDEO_ADS_ENABLED"};

// Empty where the server has no videos for it.
std::string GetPlacement(const std::string& variableName) {
    return BlackboardUtils::FindVariable<std::string>("/videoAdsPlacementNames/" + variableName).Or("");
}

}

ClientModels::InAppMessageTriggerType ChooseTrigger(ClientModels::InAppMessageTriggerType usual) {
    constexpr auto WITH_PUSH_OFF = ClientModels::InAppMessageTriggerType::INHOUSE_ADS_WITH_PUSH_OFF;
    // Off in the game's own options or off on the device: either one is enough.
    const bool isPushOff =
        !StateValue<bool>{"/userOptions/pushNotification"}() || !NativeHelper::GetPushNotificationSubscribed();
    return isPushOff && IAMRouter::Instance()->CheckTriggerIAM(WITH_PUSH_OFF) ? WITH_PUSH_OFF : usual;
}

Availability CheckAds(const std::string& placementVariableName, ClientModels::InAppMessageTriggerType triggerType) {
    if (HAS_MESSAGES()) {
        const bool hasMessage = IAMRouter::Instance()->CheckTriggerIAM(triggerType);
        // With messages on there is no falling back to a video, even when no message is ready. The
        // placement key stays empty, and so it goes into the reports.
        return {hasMessage, hasMessage};
    }
    if (!HAS_VIDEOS()) return {};
    const std::string key = GetPlacement(placementVariableName);
    // The error is only logged. The empty key then makes IsVideoAdsAvailable answer false, so the
    // caller sees no advertisement.
    if (key.empty()) Log::Error("AdsUtils.CheckAds failure. {} is invalid variable name.", placementVariableName);
    return {VideoAdsController::IsVideoAdsAvailable(key), false, key};
}

static void Report(const Offer& offer, const char* step, const std::string& placement, const char* kind) {
    Analytics::CustomEvent("client_video_ad", {{"action", step},
                                               {"type_of_reward", offer.rewardType},
                                               {"amount_of_reward", offer.rewardAmount},
                                               {"placement", placement},
                                               {"type_of_ad", kind},
                                               {"context_id", offer.contextId}});
}

Task<bool> ShowPreferredAdsCoroutine(Component* agent, Offer offer) {
    Log::Info("Show ADs");
    const Availability ads = CheckAds(offer.placementVariableName, offer.triggerType);
    if (!agent || !ads.isAdsEnabled) co_return false;
    const char* const kind = ads.isInHouseAds ? "inhouse" : "ironsource";
    if (ads.isInHouseAds) MetaSystem::BackupUserSyncInfo();
    Report(offer, "click", ads.placementKey, kind);
    if (ads.isInHouseAds) {
        if (!co_await IAMRouter::ShowMessages(agent, offer.triggerType, offer.contextId)) co_return false;
    } else {
        // The video may have gone since the check. The click has been reported by then, but no
        // completion follows.
        if (!VideoAdsController::ShowVideoAds(ads.placementKey, agent->sceneObject)) co_return false;
        if (!co_await VideoAdsController::WaitForReward(agent->sceneObject)) co_return false;
    }
    Report(offer, "complete", ads.placementKey, kind);
    co_return true;
}

bool IsFree(const Offer& offer) {
    if (!HAS_MESSAGES() && !HAS_VIDEOS()) return true;
    // The placement is looked up first so that an offer without one is simply not free, and
    // CheckAds does not log an error for it.
    return (HAS_MESSAGES() || !GetPlacement(offer.placementVariableName).empty()) &&
           CheckAds(offer.placementVariableName, offer.triggerType).isAdsEnabled;
}

void ReportNoVideo(const Offer& offer) { Report(offer, "complete", "", "no_video"); }

Task<bool> PayWithAd(Component* agent, Offer offer) {
    if (HAS_MESSAGES() || HAS_VIDEOS()) co_return co_await ShowPreferredAdsCoroutine(agent, offer);
    ReportNoVideo(offer);
    co_return true;
}

}
