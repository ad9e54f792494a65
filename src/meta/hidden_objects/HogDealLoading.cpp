/*
 * Runs a loading screen from SetUp to its closing: one part of the progress is registered, the
 * bundles are loaded, the bar is brought to its end, and whoever waits for the screen gets the
 * result of the load.
 */
#include "views/loading/MetaGameSceneLoadingControllerBase.h"

namespace Korvane {

// Between the inbox and a search that waited there. It is closed with whether the search can begin.
class HogDealLoadingController : public MetaGameSceneLoadingControllerBase {
    OBJECT(HogDealLoadingController)

protected:
    void SetUp() override { Load(); }
    // Ignored, so that going back doesn't close the screen before Load has its answer.
    void OnBack() override {}

    List<std::string> InitializeBundleList() override { return {"mghogdealcontents", "mghiddenobjectscontents"}; }
    Element FindProgressBarElement() override { return Root().FindDeep("Progress Bar"); }
    float MinSceneLoadingTime() const override { return 0.8f; }
    void SetPassiveEventData() override { metaType = "hidden_object_deal"; }

private:
    Routine Load() {
        AddProgress(KEY_WEIGHT_PROGRESS_SCENE, 1);
        const bool isLoaded = co_await LoadBundleCoroutine();
        // A failed load skips the bar, and with it the minimum time, and closes with false.
        if (isLoaded) co_await UpdateLoadingProgressCoroutine(KEY_WEIGHT_PROGRESS_SCENE, MinSceneLoadingTime());
        CloseWith(isLoaded);
    }
};
DESCRIBE(HogDealLoadingController, MetaGameSceneLoadingControllerBase)

}
