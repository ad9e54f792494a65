/*
 * A test fixture that copies the golden machine's content into the content folder, opens it as a
 * bundle, builds its scene and steps the world by hand. Tests queue stops in the host's results,
 * click a button and run until the flow reaches a named state, then read the blackboard.
 */
#pragma once

#include <gtest/gtest.h>

#include <fstream>

#include "TestFolders.h"
#include "app/local/LocalGame.h"
#include "blackboard/BlackboardUtils.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleOpening.h"
#include "engine/draw/SortingLayer.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"
#include "engine/ui/control/Button.h"
#include "graph/GraphOwner.h"
#include "graph/machines/StateMachine.h"
#include "slot/engine/reels/machine/SlotMachine.h"

// The golden machine as players have it.
struct GoldenMachine : testing::Test {
    GoldenMachine() {
        using namespace Engine;
        Ui::Join(world);
        std::ifstream layers(InProject("content/layers.json"));
        SortingLayer::SetAll(Json::Parse(std::string(std::istreambuf_iterator<char>(layers), {})));
        std::filesystem::copy(InProject("content/machines/golden"), Files::GetFolders().content / "golden",
                              std::filesystem::copy_options::recursive);
        bundle = OpenBundle(Files::GetFolders().content / "golden");
        EXPECT_TRUE(bundle->BuildScene("golden"));
        host = world.Find("Host")->Get<RedoDoror::LocalGame>();
        machine = world.Find("Machine")->Get<RedoDoror::SlotMachine>();
        Run("Ready");
    }

    std::string GetState() const {
        auto* const flow = world.Find("Flow")->Get<Engine::GraphOwner>()->GetRunningGraph();
        const auto* const state = flow->Cast<Engine::StateMachine>()->GetCurrentState();
        return state ? state->name : "";
    }
    // Takes no frame if the state is already reached, and gives up after 20,000 frames, some 333
    // seconds of game time. A failed assertion leaves only this method, and the calling test goes
    // on.
    void Run(std::string_view state) {
        for (int i = 0; i < 20'000 && GetState() != state; ++i) world.Frame(1 / 60.0);
        ASSERT_EQ(GetState(), state);
    }
    void Click(std::string_view button) {
        world.Find("Controls/Bar/" + std::string(button))->Get<Engine::Button>()->Click();
        // This frame lets the flow act on the click. Play relies on it, as Run would return at
        // once if the state were still Ready.
        world.Frame(1 / 60.0);
    }
    // A whole turn on the next results.
    void Play() {
        Click("Spin");
        Run("Ready");
    }
    template <class T = int64_t>
    T Get(std::string_view path) const {
        return RedoDoror::BlackboardUtils::FindValue<T>(path);
    }
    int64_t Credit() const { return Get("/me/credit"); }

    // Members are destroyed from the last to the first: the bundle goes before the world, and the
    // folders go after both.
    TestFolders folders;
    Engine::CapturedLog log;
    Engine::World world;
    std::unique_ptr<Engine::Bundle> bundle;
    // Both point into the scene and own nothing.
    RedoDoror::LocalGame* host = nullptr;
    RedoDoror::SlotMachine* machine = nullptr;
};
