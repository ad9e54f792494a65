#pragma once

#include "core/singleton/WeakComponentSingleton.h"
#include "engine/object/Callback.h"
#include "engine/time/Routine.h"

namespace Korvane {

// The videos that the device's ad service shows for a reward. A placement is the service's name for where one is
// offered.
class VideoAdsController : public WeakComponentSingleton<VideoAdsController> {
    OBJECT(VideoAdsController)

    static constexpr const char* ON_VIDEO_ADS_REWARDED = "OnVideoAdsRewarded";

    static void Initialize();
    static bool IsVideoAdsAvailable(const std::string& placement);
    static int64_t GetPlacementReward(const std::string& placement);
    static void IntegrationTest();

    // False when there is no video. Otherwise the reward is due once it, and the message behind it, have been seen.
    static bool ShowRewardedVideo(const std::string& placement, Callback<void()> onRewarded);
    // The same with an event for the caller, or for everyone once he is gone.
    static bool ShowVideoAds(const std::string& placementKey, SceneObject* caller);
    // Whether that event has come. A video that is broken off tells nothing: it is given up once the game has been in
    // front for some seconds without its end.
    static Task<bool> WaitForReward(Ref<SceneObject> caller);

    void OnPause(bool paused) override { isCovered = paused; }

private:
    void OnVideoAdsEnd(const std::string&);
    void OnAvailabilityChanged(const std::string&) {}  // it is asked for each time

    Callback<void()> onVideoAdsCallback;
    bool isCovered = false;  // as the game is while a video plays
};

}
