/*
 * Loads bundles together with what they depend on, and reports loading steps to analytics. The
 * overload with an agent repeats the plain one: after a failure it shows the popup from
 * MakeRetryPopupCoroutine, whose buttons send one of two events. Triggers on the agent catch these
 * and turn them into another pass or a final false.
 */
#include "app/loading/MetaBundleUtils.h"

#include <fmt/format.h>

#include "app/objects/MetaObjectUtils.h"
#include "app/popup/MetaPopupUtils.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/host/Analytics.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTableUtils.h"
#include "engine/base/Log.h"
#include "events/Trigger.h"
#include "ui/popup/CommonPopup.h"

namespace Korvane::MetaBundleUtils {

Task<bool> LoadContentBundleCoroutine(BundleLoad load) {
    const std::string names = fmt::format("{}", fmt::join(load.bundles, ", "));
    if (ApplicationSettings::LogTest()) Log::Info("Bundle loading start: {0}", names);
    std::vector<AssetBundleManager::BundleOperation> operations;
    for (const std::string& name : load.bundles) {
        // Done before the bundle's load is requested, and only for the bundles named, not for
        // their dependencies.
        if (load.forceDlc) AssetBundleManager::AddDLC(name);
        std::ranges::copy(AssetBundleManager::LoadDependencies(name), std::back_inserter(operations));
        operations.push_back(AssetBundleManager::LoadAssetBundle(name));
    }
    // With no operations the loop is skipped: the result is true, onUpdate isn't called, and the
    // division by the count below can't meet a zero.
    for (bool done = operations.empty(); !done;) {
        co_await EndOfFrame();
        float progress = 0;
        std::string error;
        done = true;
        for (const auto& operation : operations) {
            done &= operation->IsDone();
            progress += operation->Progress();
            // Keeps the first error in the order of the list, while the loop goes on to complete
            // the sum.
            if (error.empty()) error = operation->GetError();
        }
        // Three operations at 1, 1 and 0.4 report 0.8. This comes before the test for errors, so
        // the frame of a failure reports as well.
        load.onUpdate(progress / static_cast<float>(operations.size()));
        // The error is tested even when everything is done, so an operation that finished by
        // failing doesn't pass as a success. A failure ends the wait without the remaining
        // operations.
        if (error.empty()) continue;
        Log::Error("Bundle loading failure: {0}, error: {1}", names, error);
        co_return false;
    }
    if (ApplicationSettings::LogTest()) Log::Info("Bundle loading complete: {0}", names);
    co_return true;
}

Task<bool> LoadContentBundleCoroutine(Ref<Component> agent, BundleLoad load, bool checkRetry) {
    constexpr BlackboardQueryUtils::StateValue<bool> MAY_RETRY{"/values/misc/CLIENT_ASSET_DOWNLOAD_RETRY_ENABLED"};
    if (!agent || load.bundles.empty()) {
        Log::Error("MetaAssetBundleUtils:agent or bundles is null");
        co_return false;
    }
    // The load is passed as a copy, so it is still whole for the next pass, which asks for the
    // full list again.
    while (!co_await LoadContentBundleCoroutine(load)) {
        // The agent may have been destroyed during the load, so it is tested again before anything
        // is attached to it. The server's permission is also read anew after each failure.
        if (!agent || !checkRetry || !MAY_RETRY()) co_return false;
        // Set up before the popup opens, so that a quick press isn't missed, and made anew in each
        // pass, so that an earlier press doesn't count.
        EventTrigger retry(agent.Get(), RETRY_EVENT), givenUp(agent.Get(), GIVE_UP_EVENT);
        // Without a popup nobody could send either event, and the wait below would not end.
        if (!co_await MakeRetryPopupCoroutine(agent)) co_return false;
        co_await WaitUntilTrigger(&retry, &givenUp);
        // Should both have fired, giving up wins.
        if (givenUp.IsTrigger()) co_return false;
    }
    co_return true;
}

Task<bool> MakeRetryPopupCoroutine(Ref<Component> agent) {
    const auto popup = co_await MetaPopupUtils::OpenPopupCoroutine(
        ApplicationSettings::MakeApplicationBundleName("system"), "Popup Common Ok Scene",
        MetaPopupUtils::PopupManagerAreaTransform());
    if (!popup) co_return false;
    MetaObjectUtils::SetCalleeCaller(*popup, agent->sceneObject);
    // The close button and the back button send the same event, so each way out of the popup ends
    // the caller's wait.
    CommonPopup{.owner = agent->sceneObject,
                .title = StringTableUtils::GetGlobalText("ERROR_RETRY"),
                .eventButtonYes = RETRY_EVENT,
                .buttonYesText = "OK",
                .eventButtonX = GIVE_UP_EVENT,
                .eventButtonBack = GIVE_UP_EVENT,
                .useCloseButton = true,
                .useBackButton = true}
        .SetData(*popup);
    MetaPopupUtils::OpenPopup(popup);
    co_return true;
}

void SendMetaGameLoadingBIEvent(const std::string& contextId, const std::string& step, const std::string& metaType,
                                int64_t eventId) {
    if (contextId.empty() || step.empty()) return;
    // The keys are the same in every report: a missing meta type or an event id below 1 is sent as
    // an empty Value, not as "" or 0.
    Analytics::CustomEvent("client_loading_funnel",
                           Dictionary<std::string, Value>{{"type", "meta_game_content"},
                                                          {"step", step},
                                                          {"context_id", contextId},
                                                          {"meta_type", metaType.empty() ? Value() : Value(metaType)},
                                                          {"passive_event_id", eventId < 1 ? Value() : Value(eventId)},
                                                          {"meta_db_id", Value()}});
}

}
