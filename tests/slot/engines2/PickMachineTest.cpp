/*
 * Plays the pick game on a board of fifteen symbols, five kinds of three, and checks how long it
 * lasts and what it shows. The fixture builds the machine from content and hangs the symbols below
 * it. Play then drives one whole game in the order that the machine needs: set up, deal, pick,
 * reveal the rest. The tests compare the picks with the target kind and the lowest kind allowed.
 */
#include "slot/engines2/Stage.h"
#include "slot/engines2/meta/PickMachine.h"

namespace RedoDoror {

struct PickMachineTest : StageTest {
    PickMachineTest() {
        for (int i = 0; i < 15; ++i)
            symbols.push_back(&SceneObject::Create("Symbol", machine.sceneObject).Add<BasePickSymbol>());
    }

    // The kinds that the picks show. Each symbol is tapped twice.
    std::vector<int> Play(int target, int lowest) {
        machine.Initialize();
        machine.InitDeck(target, lowest);
        machine.OpenWithoutSymbols();
        machine.BeginPick();
        std::vector<int> picked;
        for (BasePickSymbol* const symbol : symbols) {
            const bool wasClosed = !symbol->GetSymbolInfo();
            symbol->Pick();
            machine.Pick(*symbol);
            // The second tap finds the symbol open, and a tap after the end leaves it closed, so
            // neither is counted.
            if (wasClosed && symbol->GetSymbolInfo()) picked.push_back(symbol->GetValueIndex());
        }
        machine.OpenRemainSymbols();
        return picked;
    }

    BasePickMachine& machine = *Build(R"({"name": "Board", "MetaPickMachine": {"kind": 5, "countOfKind": 3,
        "pickCountWeightList": [{"pickCount": 3, "weight": 1}, {"pickCount": 7, "weight": 1}, {"pickCount": 11, "weight": 1}]}})")
                                    .Get<BasePickMachine>();
    std::vector<BasePickSymbol*> symbols;
};

TEST_F(PickMachineTest, TheLastPickCompletesTheTargetAndNoOtherKind) {
    std::set<std::pair<int, size_t>> lengths;
    for (int game = 0; game < 300; ++game) {
        const int lowest = game % 2 * 2, target = 2 + game % 3;
        const std::vector<int> picked = Play(target, lowest);
        lengths.emplace(lowest, picked.size());
        ASSERT_EQ(picked.back(), target);
        for (int kind = 0; kind < 5; ++kind) {
            ASSERT_EQ(std::ranges::count(picked, kind) == 3, kind == target);
            ASSERT_FALSE(kind < lowest && std::ranges::count(picked, kind) > 0);
            ASSERT_EQ(std::ranges::count(symbols, kind, &BasePickSymbol::GetValueIndex), 3);
        }
    }
    // With lowest 0, the longest game shows the target three times and the four other kinds twice:
    // 3 + 4 * 2 = 11. With lowest 2 only two other kinds are left, 3 + 2 * 2 = 7, so {2, 11} can't
    // occur.
    EXPECT_EQ(lengths, (std::set<std::pair<int, size_t>>{{0, 3}, {0, 7}, {0, 11}, {2, 3}, {2, 7}}));
}

TEST_F(PickMachineTest, WhatDoesNotFitIsToldAndAPrizeCanAlwaysBePicked) {
    const CapturedLog log;
    EXPECT_TRUE(Play(1, 2).empty());
    EXPECT_TRUE(Play(5, 0).empty());
    // A board of 15 can't give 99 picks, so the shortest game that completes the target is
    // expected instead: 4, 4, 4.
    machine.pickCountWeightList = {{99, 1}};
    EXPECT_EQ(Play(4, 0), std::vector(3, 4));
    EXPECT_TRUE(log.Has("Out of Range"));
}

}
