#pragma once

#include "analytics/BiEventUtils.h"
#include "analytics/ThirdPartyAnalyticsManager.h"
#include "core/files/PlayerPrefsUtils.h"
#include "engine/files/Preferences.h"
#include "tasks/MetaTask.h"

// The tasks by which graphs report. Each sends at once and ends. Unless it says otherwise, what the state lacks doesn't
// make it fail: the graph that runs it has more important things to do.
namespace Korvane::MetaTasks::BI {

using namespace BiEventUtils;

inline constexpr std::string_view TASK_NAMESPACE = "Korvane.Tasks.Actions.BI";

// To the device's trackers, not to the stream.
inline void Track(const Text& eventName) { ThirdPartyAnalyticsManager::SendEvent(eventName); }

// A context id that is empty is made now, and kept in its variable for the tasks that follow.
inline Text Filled(const Out<Text>& contextID) {
    return contextID.Get().empty() ? contextID = GenerateContextID() : contextID.Get();
}

}
