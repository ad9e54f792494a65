/*
 * Writes the log lines of the singleton bases and, in IsOnlyOne, also decides for them whether
 * what they found may be used. The System switch governs the informational lines, but not the
 * error and the warning.
 */
#include "core/singleton/SingletonLog.h"

#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/SceneObject.h"

namespace RedoDoror {

bool SingletonLog::IsOnlyOne(const char* tag, const Class& type, size_t found) {
    // Zero would pass as well, so the callers deal with an empty search before they ask.
    if (found > 1) {
        Log::Error("{} Singlton '{}' should never be more than 1!", tag, type.name);
        return false;
    }
    if (ApplicationSettings::LogSystem()) Log::Info("{} Singleton '{}' already created in this scene!", tag, type.name);
    return true;
}

void SingletonLog::Created(const Class& type, const SceneObject& object) {
    if (ApplicationSettings::LogSystem())
        Log::Info("[Singleton] An instance of {} is needed in the scene, so '{}' was created with KeepOnSceneLoad.",
                  type.name, object.Path());
}

void SingletonLog::Ended(const Class& type) {
    Log::Warning(
        "[Singleton] Instance '{}' already destroyed on application quit. Won't create again - returning null.",
        type.name);
}

}
