#pragma once

#include <chrono>
#include <thread>

#include "engine/object/World.h"

// Runs frames until something has happened that other threads or processes have a part in. False after ten seconds
// without it.
bool RunFramesUntil(Engine::World& world, const auto& happened) {
    for (int i = 0; i < 10000; ++i) {
        if (happened()) return true;
        world.Frame(0.001);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}
