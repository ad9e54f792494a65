/*
 * Gives slot tests a running world with the two root blackboards filled and a test host installed
 * as the meta system. The members are built before the constructor body, which then creates the
 * roots, writes credits and bets into them and hands the host over at the end.
 */
#pragma once

#include <gtest/gtest.h>

#include "blackboard/BlackboardTree.h"
#include "blackboard/ContentBlackboard.h"
#include "blackboard/MainBlackboard.h"
#include "core/TestHost.h"
#include "core/host/MetaSystem.h"
#include "engine/base/Log.h"
#include "engine/object/World.h"

// A world with a game that has just been entered: 10,000 credits, and bets of 100 and 1,000 with a quarter of extra
// bet.
struct SlotWorld : testing::Test {
    SlotWorld() {
        using namespace RedoDoror;
        using namespace RedoDoror::BlackboardUtils;
        // Both roots have to exist before the Get calls below look them up.
        AddRoot<MainBlackboard>("Main");
        AddRoot<ContentBlackboard>("Content");
        host.credit = 10'000;
        SetOrCreateValue(GetOrCreateBlackboard(MainBlackboard::Get(), "me"), "credit", host.credit);
        Blackboard* const content = ContentBlackboard::Get();
        SetOrCreateValue(content, "betList", List<int64_t>{100, 1000});
        SetOrCreateValue(content, "totalBetCredit", int64_t{100});
        SetOrCreateValue(content, "extraBetRatioIndex", 0);
        // An extra bet of 1/4 adds 25 to a bet of 100. Index 0 above points to this entry, the
        // first in the list.
        Blackboard* const ratio = CreateBlackboard("ratio");
        SetOrCreateValue(ratio, "numerator", 1);
        SetOrCreateValue(ratio, "denominator", 4);
        AddToBlackboardList(GetOrCreateBlackboard(content, "game"), "extraBetRatioList", ratio);
        MetaSystem::InitializeMetaSystem(std::unique_ptr<IMetaSystem>(&host));
    }

    template <class Root>
    static void AddRoot(std::string name) {
        Engine::SceneObject& object = Engine::SceneObject::Create(std::move(name));
        auto& holder = object.Add<Engine::BlackboardHolder>();
        object.Add<Root>([&](Root& root) { root.blackboard = &holder; });
    }

    Engine::World world;
    Engine::CapturedLog log;
    ::Test::TestHost& host = *new ::Test::TestHost;  // belongs to the MetaSystem
};
