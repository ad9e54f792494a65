#pragma once

#include "core/performance/WeightProgress.h"
#include "views/PopupView.h"

namespace Korvane {

// A view that loads or unloads the bundles of a feature, with one bar for that and for what its subclass does next.
class BundleLoadingControllerBase : public PopupView {
    OBJECT(BundleLoadingControllerBase)

    static constexpr const char* KEY_WEIGHT_PROGRESS_BUNDLE = "bundle";
    static constexpr const char* KEY_WEIGHT_PROGRESS_INFO = "info";
    static constexpr const char* KEY_WEIGHT_PROGRESS_SCENE = "scene";

    // Its graph hears of the end too, by "OnBundleLoadingSuccess" or "OnBundleLoadingFail".
    Task<bool> LoadBundleCoroutine();
    Routine UnloadBundleCoroutine();

protected:
    // In seconds.
    virtual float MinSceneLoadingTime() const { return 0.3f; }
    virtual float MinBundleUnloadingTime() const { return 0.8f; }
    virtual float DummyLoadingTime() const { return 1.5f; }

    virtual List<std::string> InitializeBundleList() = 0;
    virtual Element FindProgressBarElement() = 0;
    // What rides on the bar.
    virtual Element FindProgressBarIconElement() { return {}; }
    virtual void OnBeginLoading() {}
    virtual void OnSuccessLoading() {}
    virtual void OnFailLoading() {}
    virtual void OnRetryLoading() {}

    const List<std::string>& BundleList();
    // The bundles have the weight 1.
    void AddProgress(std::string_view key, float weight) { Progress().AddProgress(key, weight); }
    void UpdateProgress(std::string_view key, float value);
    // Fills a part of the bar over some seconds, at the moments when the condition holds.
    Routine UpdateLoadingProgressCoroutine(std::string key, float time, std::function<bool()> condition = {});

private:
    WeightProgress& Progress();
    Element ProgressBarElement();

    bool isLoadingFailed = false;
    List<std::string> bundleList;
    Element progressBarElement;
    std::optional<WeightProgress> progress;
};

}
