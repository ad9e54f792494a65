/*
 * Sets up what a blackboard test needs in the order the members are declared: world, log capture,
 * settings, then a scene object for each root. The constructor's body runs after them, when both
 * roots can be fetched.
 */
#pragma once

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "core/SettingsAssets.h"
#include "core/settings/ApplicationSettings.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"

// A world with the two roots of all state, and what it logs. The system log is on.
struct Boards {
    Boards() {
        settings.logFilter = RedoDoror::LogFilter::System;
        RedoDoror::MainBlackboard::Get();
        RedoDoror::ContentBlackboard::Get();
        // Comes last so that lines logged while setting up don't count in tests that expect an
        // empty log.
        log.lines.clear();
    }

    template <class Root>
    static Engine::Blackboard& AddRoot(const char* name) {
        auto& holder = Engine::SceneObject::Create(name).Add<Engine::BlackboardHolder>();
        holder.sceneObject->Add<Root>([&](Root& root) { root.blackboard = &holder; });
        return holder.GetBlackboard();
    }

    Engine::World world;
    Engine::CapturedLog log;
    Test::SettingsAssets assets;
    RedoDoror::ApplicationSettings& settings = assets.Add<RedoDoror::ApplicationSettings>();
    Engine::Blackboard& main = AddRoot<RedoDoror::MainBlackboard>("Main");
    Engine::Blackboard& content = AddRoot<RedoDoror::ContentBlackboard>("Content");
};
