/*
 * Loads a set of bundles, shows the way on a progress bar and tells by an event how it ended. The
 * bundle list, the progress and the bar are each made or found on first use and then kept. Loading
 * reports through UpdateProgress, while unloading moves the same share of the bar by time alone,
 * and skips that after a load that failed.
 */
#include "views/loading/BundleLoadingControllerBase.h"

#include "app/loading/MetaBundleUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Log.h"
#include "engine/ui/control/Slider.h"
#include "engine/ui/layout/Rectangle.h"

namespace Korvane {

Task<bool> BundleLoadingControllerBase::LoadBundleCoroutine() {
    bool loaded = false;
    if (BundleList().empty()) {
        Log::Error("BundleLoadingControllerBase.LoadBundleCoroutine failure. BundleList is null or empty.");
    } else {
        OnBeginLoading();
        // The retry event is heard only while the load is under way.
        OnEvent(MetaBundleUtils::RETRY_EVENT, &BundleLoadingControllerBase::OnRetryLoading);
        const auto show = Act<float>([this](float value) { UpdateProgress(KEY_WEIGHT_PROGRESS_BUNDLE, value); });
        loaded =
            co_await MetaBundleUtils::LoadContentBundleCoroutine(this, {.bundles = BundleList(), .onUpdate = show});
        UnRegister(MetaBundleUtils::RETRY_EVENT);
        // A later success doesn't clear an earlier failure here.
        isLoadingFailed |= !loaded;
        if (loaded) OnSuccessLoading();
        else OnFailLoading();
    }
    // An empty list comes here too and counts as a failure.
    EventSender::SendEventOnCompletion(sceneObject, {loaded ? "OnBundleLoadingSuccess" : "OnBundleLoadingFail"});
    co_return loaded;
}

Routine BundleLoadingControllerBase::UnloadBundleCoroutine() {
    if (BundleList().empty()) co_return;
    for (const std::string& name : BundleList()) AssetBundleManager::UnloadAssetBundle(name, false);
    ReleaseUnusedAssets();
    if (!isLoadingFailed) co_await UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_BUNDLE, MinBundleUnloadingTime());
}

const List<std::string>& BundleLoadingControllerBase::BundleList() {
    // An empty result is asked for again at the next call.
    if (bundleList.empty()) bundleList = InitializeBundleList();
    return bundleList;
}

WeightProgress& BundleLoadingControllerBase::Progress() {
    if (progress) return *progress;
    progress.emplace();
    if (!BundleList().empty()) progress->AddProgress(KEY_WEIGHT_PROGRESS_BUNDLE, 1);
    return *progress;
}

void BundleLoadingControllerBase::UpdateProgress(std::string_view key, float value) {
    Progress().UpdateProgress(key, value);
    ProgressBarElement().SetFloat(Progress().GetTotalProgress());
}

Routine BundleLoadingControllerBase::UpdateLoadingProgressCoroutine(std::string key, float time,
                                                                    std::function<bool()> condition) {
    for (float passed = 0;; passed += World::Current().clock.delta) {
        // Over 2 seconds, 0.5 passed gives 0.25. The last step gives exactly 1, and a time of 0
        // gives it at once without a division. While the condition fails the bar waits, but the
        // time runs on.
        if (!condition || condition()) UpdateProgress(key, passed < time ? passed / time : 1);
        if (passed >= time) co_return;
        co_await NextFrame();
    }
}

Element BundleLoadingControllerBase::ProgressBarElement() {
    if (progressBarElement) return progressBarElement;
    progressBarElement = FindProgressBarElement();
    // Reached only until the bar is found, so the handle is set once.
    if (const Element icon = FindProgressBarIconElement(); icon && progressBarElement)
        progressBarElement.Get<Slider>()->handle = icon.Get<Rectangle>();
    return progressBarElement;
}

DESCRIBE(BundleLoadingControllerBase, PopupView, OPERATIONS(LoadBundleCoroutine, UnloadBundleCoroutine))

}
