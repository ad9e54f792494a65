#pragma once

#include "core/Namespaces.h"
#include "engine/object/Callback.h"
#include "engine/object/SceneObject.h"
#include "engine/time/Routine.h"

// Loads the bundles of a feature before its scenes are shown.
namespace Korvane::MetaBundleUtils {

inline constexpr const char* RETRY_EVENT = "RetryLoadBundles";
inline constexpr const char* GIVE_UP_EVENT = "CancelLoadBundles";

struct BundleLoad {
    List<std::string> bundles;
    bool forceDlc = true;            // they are downloaded, where the server has a place for that
    Callback<void(float)> onUpdate;  // the mean progress of them and of all that they need, at the end of each frame
};

// False as soon as one of them fails.
Task<bool> LoadContentBundleCoroutine(BundleLoad load);
// Where the server allows it, the player may try again until it succeeds or he gives up. The agent hears of each retry.
Task<bool> LoadContentBundleCoroutine(Ref<Component> agent, BundleLoad load, bool checkRetry = true);
// False when there is no such popup.
Task<bool> MakeRetryPopupCoroutine(Ref<Component> agent);

// A step of the loading funnel. Nothing without a context id or a step.
void SendMetaGameLoadingBIEvent(const std::string& contextId, const std::string& step, const std::string& metaType,
                                int64_t eventId);

}
