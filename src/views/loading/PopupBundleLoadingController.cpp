/*
 * Works as one routine from set-up to close. Loading brings in the bundles and then the next
 * scene, if one is named; unloading skips that. However it ends, the view closes with the scene or
 * with an empty value.
 */
#include "app/objects/MetaObjectUtils.h"
#include "views/loading/BundleLoadingControllerBase.h"

namespace Korvane {

// Loads the "bundles" and the "bundle" that its caller needs, or unloads them, and answers with the "nextScene".
class PopupBundleLoadingController : public BundleLoadingControllerBase {
    OBJECT(PopupBundleLoadingController)

protected:
    void SetUp() override {
        const bool isLoad = Read<bool>("isLoad", true);
        SetGlobalText("Text", isLoad ? "COMMON_LOADING_DESCRIPTION_TEXT" : "COMMON_UNLOADING_DESCRIPTION_TEXT");
        working = Work(isLoad);
    }
    void OnClose() override {
        // Stops work that is still under way. When Work itself closes the view, isDone is already
        // set, so it isn't stopped from within.
        if (!isDone) working.Stop();
    }

    List<std::string> InitializeBundleList() override {
        // Copied so that adding the single bundle leaves the list that was read as it was.
        List<std::string> bundles = Read<List<std::string>>("bundles", {}).Copy();
        if (const auto bundle = Read<std::string>("bundle", ""); !bundle.empty()) bundles.push_back(bundle);
        return bundles;
    }
    Element FindProgressBarElement() override { return Find("Progress Bar"); }

private:
    Routine Work(bool isLoad) {
        Ref<SceneObject> next;
        if (!isLoad) co_await UnloadBundleCoroutine();
        else if (co_await LoadBundleCoroutine()) next = co_await LoadNextSceneCoroutine();
        isDone = true;
        CloseWith(next ? Value(next) : Value());
    }

    Task<Ref<SceneObject>> LoadNextSceneCoroutine() {
        // No name gives an empty answer, just as a failed load or an unload does.
        const auto name = Read<std::string>("nextScene", "");
        if (name.empty()) co_return Ref<SceneObject>();
        const auto next = co_await MetaPopupUtils::OpenPopupCoroutine(Read<std::string>("bundle"), name,
                                                                      MetaPopupUtils::PopupManagerAreaTransform());
        if (!next) co_return next;
        MetaObjectUtils::SetCalleeCaller(*next, sceneObject);
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*next), "enterType", Read<std::string>("fromType", ""));
        BlackboardUtils::SetOrCreateValue(Blackboard::Of(*next), "isEnter", true);
        // Otherwise the scene isn't opened here but goes to the caller with the answer, its
        // blackboard filled.
        if (Read<bool>("openNextSceneInstantly", false)) MetaPopupUtils::OpenPopup(next);
        co_return next;
    }

    SoleRoutine working;
    bool isDone = false;
};

DESCRIBE(PopupBundleLoadingController, BundleLoadingControllerBase)

}
