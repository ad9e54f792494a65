/*
 * Sets up a small scene in which tests add sounds by id, let time pass and read back which of them
 * play. GSManager looks for handlers in two blackboards and plays them through sources from a pool
 * of two, cloned from an inactive template. Add puts a handler into one of the blackboards, and
 * Heard moves the world on and reads the use counts of the first.
 */
#pragma once

#include <gtest/gtest.h>

#include "core/events/MessageDispatcher.h"
#include "engine/base/Log.h"
#include "engine/content/SceneFile.h"
#include "engine/sound/SoundOutput.h"
#include "slot/engine/sound/GSManager.h"

namespace Test {

using namespace RedoDoror;

// A scene with the sound system, to which a test adds its sounds.
struct SoundSystem : testing::Test {
    SceneObject& Build(const char* json) {
        Content content("test");
        SceneObject& object = BuildSceneObject(Json::Parse(json), nullptr, content);
        EXPECT_EQ(content.GetFaults(), 0);
        return object;
    }
    // Each is a second of a steady tone.
    GSHandler& Add(const char* id, const char* holder = "First") {
        const auto handler = MakeOwned<GSHandler>();
        handler->handlerId = id;
        handler->clip.clip = &clip;
        // Heard reports only what is in "First", so a sound added to "Second" never shows up
        // there.
        Blackboard::Of(*root.Find(holder))->SetValue(id, Value(handler));
        return *handler;
    }
    // The sounds that play after that time, in the order in which they were added.
    std::string Heard(float seconds = 0.001f) {
        // Long times pass in steps: 0.12 seconds become frames of 0.05, 0.05 and 0.02.
        for (; seconds > 0.05f; seconds -= 0.05f) world.Frame(0.05f);
        world.Frame(seconds);
        std::string ids;
        for (const auto& [id, variable] : Blackboard::Of(*root.Find("First"))->GetVariables())
            for (int i = variable->Get<Owned<GSHandler>>()->GetUseCount(); i > 0; --i) ids += id.Text() + " ";
        // A handler in use twice is listed twice, as "A A", which is how tests notice a sound
        // played double.
        if (!ids.empty()) ids.pop_back();
        return ids;
    }

    // Handlers refer to this clip, so it is declared before the world and outlives it. The root
    // comes after the world because building it needs one.
    SoundClip clip{SoundOutput::RATE, 1, std::vector<int16_t>(SoundOutput::RATE, 1000)};
    CapturedLog log;
    World world;
    SceneObject& root = Build(R"({"name": "Sounds", "components": [
        {"type": "RedoDoror.GSManager", "pool": "Pool", "handlers": ["First", "Second"]}], "children": [
        {"name": "First", "components": [{"type": "BlackboardHolder"}]},
        {"name": "Second", "components": [{"type": "BlackboardHolder"}]},
        {"name": "Source", "active": false, "components": [
            {"type": "SoundSource"}, {"type": "RedoDoror.PooledObject"}, {"type": "RedoDoror.GSSource"}]},
        {"name": "Pool", "components": [{"type": "RedoDoror.ObjectPool", "template": "../Source", "poolSize": 2}]}]})");
    GSManager& manager = *root.Get<GSManager>();
};

}
