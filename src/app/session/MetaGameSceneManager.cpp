/*
 * Notes in the crash report which meta-games are open and which scene is current. Entering and
 * leaving change a list that belongs to the current world and publish it anew, while loading
 * progress rewrites the current scene alone. The type NONE is ignored throughout.
 */
#include "app/session/MetaGameSceneManager.h"

#include "engine/device/CrashReport.h"
#include "engine/object/World.h"

namespace Korvane::MetaGameSceneManager {

namespace {

struct OpenScenes {
    explicit OpenScenes(World&) {}

    void Publish() const {
        std::string names;
        for (const MetaGameType type : sceneStack) names += (names.empty() ? "" : "/") + Value(type).Text();
        CrashReport::Note("Meta.sceneStack", names);
    }

    std::vector<MetaGameType> sceneStack;  // the oldest first
};

}

void OnEnterScene(MetaGameType type) {
    if (type == MetaGameType::NONE) return;
    auto& open = World::Current().Part<OpenScenes>();
    open.sceneStack.push_back(type);
    open.Publish();
    CrashReport::Note("Meta.currentScene", Value(type).Text());
}

void OnLoadingScene(MetaGameType type, bool isLoading, int progress, int progressMax) {
    if (type == MetaGameType::NONE) return;
    // A load at 2 of 5 ends in " (2/5)"; without a positive maximum the name stands alone.
    const std::string steps = progressMax < 1 ? "" : fmt::format(" ({}/{})", progress, progressMax);
    CrashReport::Note("Meta.currentScene", (isLoading ? "LOADING_" : "UNLOADING_") + Value(type).Text() + steps);
}

void OnLeaveScene(MetaGameType type) {
    if (type == MetaGameType::NONE) return;
    auto& open = World::Current().Part<OpenScenes>();
    // Finds the oldest entry of the type, so one that was entered twice stays listed once.
    const auto found = std::ranges::find(open.sceneStack, type);
    if (found == open.sceneStack.end())
        return Log::Warning("MetaGameSceneManager.OnLeaveScene failure. {} is not stacked.", Value(type).Text());
    open.sceneStack.erase(found);
    open.Publish();
}

}
