/*
 * Keeps the developers' preferences as a part of the current world, so that Open counts for that
 * world alone.
 */
#include "core/settings/DebugPreferences.h"

#include <optional>

#include "engine/files/Files.h"
#include "engine/object/World.h"

namespace RedoDoror::DebugPreferences {

namespace {

struct Held {
    explicit Held(World&) {}
    std::optional<Preferences> preferences;
};

}

void Open() {
    // Opening again destroys the former object, so a pointer from Get mustn't be kept across it.
    World::Current().Part<Held>().preferences.emplace(Files::GetFolders().data / "developer-preferences.json");
}

Preferences* Get() {
    auto& held = World::Current().Part<Held>().preferences;
    return held ? &*held : nullptr;
}

int GetInt(std::string_view key) { return Get() ? Get()->GetInt(key) : 0; }
std::string GetText(std::string_view key) { return Get() ? Get()->GetText(key) : ""; }

}
