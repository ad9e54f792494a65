/*
 * Drops symbols into a machine with three reels and checks where, in what order and how often they
 * land. The fixture changes the symbol and reel templates first, and a test then calls
 * CreateReels, so that the new reels carry the falling movement. Spin drives the frames until the
 * whole machine has stopped, while each landing is noted in events.
 */
#include "engine/base/Random.h"
#include "engine/motion/physics/Collider.h"
#include "slot/TestMachine.h"
#include "slot/engine/reels/movement/CascadeReelMovement.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/engine/symbols/movement/BouncingCascadeMove.h"
#include "slot/engine/symbols/movement/CascadeSymbolMovement.h"

using namespace RedoDoror;

namespace {

// The test machine with symbols that fall and bounce in place of reels that scroll.
struct CascadeTest : TestMachine {
    CascadeTest() {
        bouncing.maximumVelocity = 3000;
        bouncing.sleepThreshold = 100;
        SceneObject& symbol = *game.Find("Templates/Symbol");
        Body& body = symbol.Add<Body>();
        falling = &symbol.Add<CascadeSymbolMovement>([&](CascadeSymbolMovement& movement) {
            movement.symbol = symbol.Get<Symbol>();
            movement.rigidbody = &body;
            movement.gravityScale = 500;
            movement.strategyAsset = &bouncing;
        });
        SceneObject& reel = *game.Find("Templates/Reel");
        Destroy(*reel.Get<VerticalReelMovement>());
        // Destroy takes effect when a frame ends, so an empty frame lets the old movement go
        // before its successor is added.
        world.Frame(0);
        moving = &reel.Add<CascadeReelMovement>(
            [](CascadeReelMovement& movement) { movement.stopDelays = {0.1f, 0.1f, 0.1f}; });
        reel.Get<Reel>()->movement = moving;
        reel.Get<Reel>()->topBuffer = 0;
        // Symbols pooled before the template was changed would come back without the falling
        // movement.
        machine.symbolPool->ClearPool();
        for (int i = 0; i < 3; ++i) FillStrip(i, "0123456789");
        MessageDispatcher::Register("OnSlotDetailEvent", hear);
    }
    // The delegate holds a pointer to this fixture and must not outlive it.
    ~CascadeTest() override { MessageDispatcher::UnRegister("OnSlotDetailEvent", hear); }

    // Spins and stops all reels, in frames that are as long as that at most.
    void Spin(float longestFrame) {
        for (const auto& reel : machine.reels) reel->movement->Spin();
        world.Frame(0.02);
        for (const auto& reel : machine.reels) reel->movement->Stop();
        // Random lengths vary how far a symbol moves per frame. The limit of 5000 frames turns a
        // reel that never stops into a failed check instead of an endless loop.
        for (int i = 0; i < 5000 && !movement.IsStopped(); ++i) world.Frame(Random::Range(0.001f, longestFrame));
        EXPECT_TRUE(movement.IsStopped());
    }
    // What all reels show. Their symbols must stand exactly in their cells.
    std::string AllShown() {
        // The comparison is exact, so a symbol that comes to rest a fraction beside its cell
        // fails.
        machine.Visit([](const BaseSymbol& symbol) {
            EXPECT_EQ(symbol.rectTransform().GetAnchoredPosition3D(), symbol.reel->CalcSymbolPosition(symbol));
        });
        return Shown(0) + " " + Shown(1) + " " + Shown(2);
    }

    // The movements hold a pointer to this one object, so a test can still change its values after
    // CreateReels.
    BouncingCascadeMove bouncing;
    CascadeSymbolMovement* falling;  // of the template
    CascadeReelMovement* moving;
    std::string events;  // the rows of the symbols that have landed
    // An ordinary landing in row 2 adds "2 ", any other event adds "!2 ". The marks let a test
    // tell the two kinds apart by their order.
    const MessageDispatcher::EventDelegate hear = [this](const EventData& event) {
        const BaseSymbol& symbol = *event.value.To<Ref<BaseSymbol>>();
        events += (event.name == "PrepareStoppedSymbol" ? "" : "!") + std::to_string(symbol.row) + " ";
    };
};

}

TEST_F(CascadeTest, SymbolsFallIntoTheirCellsHoweverLongAFrameTakes) {
    CreateReels();
    for (const float longestFrame : {0.001f, 0.017f, 0.3f}) {
        Run(R"({"type": "RedoDoror.Tasks.Actions.Contents.ClearSlotSymbol"})");
        // Each strip has ten symbols and wraps around: from index 9, the third reel shows 9, 0 and
        // 1.
        machine.SetStripIndices({4, 5, 9}, slot.row);
        Spin(longestFrame);
        EXPECT_EQ(AllShown(), "456 567 901");
        EXPECT_EQ(machine.GetReel(0).RowCount(), 3);
    }
    // The string runs on through all three rounds, so this looks at the first round only.
    EXPECT_EQ(events.substr(0, 6), "2 2 2 ") << "the lowest land first";
}

TEST_F(CascadeTest, WhatIsLeftClosesTheGapsAndNewOnesFollow) {
    CreateReels();
    Run(R"({"type": "RedoDoror.Tasks.Actions.Contents.RemoveSlotSymbol",
            "cells": [{"column": 1, "row": 0}, {"column": 1, "row": 2}]})");
    // Rows 0 and 2 are gone, so the one symbol left is the 1 from the middle row.
    const Ref<BaseSymbol> left = machine.GetReel(1).symbols[0];
    machine.GetReel(1).nextIndex = -1;
    EXPECT_EQ(Run(R"({"type": "RedoDoror.Tasks.Actions.SpinCascadeSlotMachine", "stopDelays": [0.1]})"),
              Status::Success);
    // The 1 falls to the bottom. Above the former top, 0, the strip goes on with 9 and then 8, so
    // the reel reads 891 downwards.
    EXPECT_EQ(AllShown(), "012 891 012") << "from the strip, upwards";
    EXPECT_EQ(machine.GetSymbol(1, 2), left);
    // The old symbol lands first, in row 2, and the new ones follow in rows 1 and 0. The other two
    // reels add nothing, as nothing falls there.
    EXPECT_EQ(events, "2 1 0 ");
    // A reel in which nothing falls stops too.
    Spin(0.02f);
    EXPECT_EQ(events, "2 1 0 ");
}

TEST_F(CascadeTest, AForcedStopLandsAllAtOnceWhereThatIsAllowed) {
    CreateReels();
    CascadeReelMovement& waits = *machine.GetReel(0).movement->Cast<CascadeReelMovement>();
    CascadeReelMovement& lands = *machine.GetReel(1).movement->Cast<CascadeReelMovement>();
    lands.enableForceSkip = true;
    Run(R"({"type": "RedoDoror.Tasks.Actions.Contents.ClearSlotSymbol"})");
    // The index is one past the lowest symbol: 8 brings 7, 6 and 5 from the bottom up, which reads
    // 567.
    for (const auto& reel : machine.reels) reel->nextIndex = 8;
    for (CascadeReelMovement* reel : {&waits, &lands}) {
        reel->Spin();
        reel->Stop();
        EXPECT_EQ(reel->spinningCount(), 3);
        reel->ForceStop();
    }
    EXPECT_EQ(lands.spinningCount(), 0);
    EXPECT_TRUE(lands.IsStopped());
    EXPECT_EQ(Shown(1), "567");
    // A forced landing reports from the top row down, the reverse of a fall. The reel that waits
    // has added nothing yet.
    EXPECT_EQ(events, "0 1 2 ");
    // Elsewhere only the delays are saved: all fall side by side.
    world.Frame(0.02);
    world.Frame(0.02);
    // Only 0.04 seconds have passed, less than a single delay of 0.1, and yet no symbol spins any
    // more. The reel still counts three, because a symbol leaves the count when it lands, not when
    // it begins to fall.
    machine.GetReel(0).Visit([](const BaseSymbol& symbol) { EXPECT_EQ(symbol.movement()->IsSpinning(), false); });
    EXPECT_EQ(waits.spinningCount(), 3);
    // Who leaves the reel doesn't keep it waiting.
    machine.GetReel(0).ClearSymbols();
    EXPECT_TRUE(movement.IsStopped());
}

TEST_F(CascadeTest, TellsFirstOfSymbolsThatPlayersWaitFor) {
    slot.expectation.expectationSpots = {{}, {{1, 2}, {1, 0}}, {}};
    CreateReels();
    Run(R"({"type": "RedoDoror.Tasks.Actions.Contents.ClearSlotSymbol"})");
    Spin(0.02f);
    // Without the blanks, a marked event directly before the ordinary one of the same row reads
    // "!22" or "!00".
    std::erase(events, ' ');
    EXPECT_EQ(std::ranges::count(events, '!'), 2);
    EXPECT_NE(events.find("!22"), std::string::npos);
    EXPECT_NE(events.find("!00"), std::string::npos);
}

TEST_F(CascadeTest, BouncesAsOftenAsItMay) {
    CreateReels();
    BaseSymbol& symbol = *machine.GetSymbol(0, 0);
    auto& movement = *symbol.movement()->Cast<CascadeSymbolMovement>();
    // With no threshold, slowness can't end the bouncing early, so the count alone decides.
    bouncing.sleepThreshold = 0;
    bouncing.firstBounceVelocityMultiplier = bouncing.defaultBounceVelocityMultiplier = 0.6f;
    // A limit of 2 gives two bounces and -1 still gives one, while 0 sets no limit, so at least
    // four are expected.
    for (const auto& [most, bounces] : {std::pair(2, 2), std::pair(-1, 1), std::pair(0, 4)}) {
        bouncing.maximumBounceCount = most;
        symbol.sceneObject->transform.position.y += 200;
        movement.Spin();
        movement.Stop();
        int seen = 0;
        float before = 0;
        for (int i = 0; i < 1000 && !movement.IsStopped(); ++i) {
            world.Frame(0.02);
            const float velocity = movement.rigidbody->GetVelocity().y;
            // A bounce is a change from falling to rising between two frames.
            if (before < 0 && velocity > 0) ++seen;
            before = velocity;
        }
        EXPECT_TRUE(movement.CompleteMovement());
        if (most != 0) EXPECT_EQ(seen, bounces);
        else EXPECT_GE(seen, bounces);
    }
}

TEST_F(CascadeTest, WithoutAStrategySymbolsPileUpAsPhysicsHasIt) {
    falling->strategyAsset = nullptr;
    falling->sleepThreshold = 4;
    falling->timeToSleep = 0.1f;
    falling->rigidbody->turns = {};
    const auto collide = [](SceneObject& object, Vector3 size) {
        object.Add<Collider>([&](Collider& collider) {
            collider.shape = Collider::Shape::Rectangle;
            collider.size = size;
        });
    };
    // Without a strategy, the colliders are what makes symbols rest on each other. They go onto
    // the template, so the pool is cleared and the reels are made afterwards.
    collide(*falling->sceneObject, {100, 110});
    machine.symbolPool->ClearPool();
    CreateReels();
    Run(R"({"type": "RedoDoror.Tasks.Actions.Contents.ClearSlotSymbol"})");
    machine.SetStripIndices({4, 5, 9}, slot.row);
    Spin(0.02f);
    EXPECT_EQ(AllShown(), "456 567 901");
    // Each landing adds one blank: three reels of three rows make nine.
    EXPECT_EQ(std::ranges::count(events, ' '), 9) << "each lands once";
}
