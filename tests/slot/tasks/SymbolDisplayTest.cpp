/*
 * Runs the tasks that change what symbols show and hold, and checks the machine, the deck, the
 * overlays or the shared tables afterwards. The fixture builds three equal reels with one tall
 * symbol each and a deck of cloned strips, so that a change to the one can be told from a change
 * to the other. Var passes objects to the JSON of a task by name, and RunTask expects success even
 * where a task just logs a complaint. Several tests go on from the state that the step before
 * left, so their steps can't be reordered.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/base/Log.h"
#include "slot/TestMachine.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/BaseSlotMachineOverlay.h"
#include "slot/engine/symbols/Symbol.h"
#include "slot/engine/symbols/SymbolSprite.h"
#include "slot/engine/symbols/lines/PayLines.h"

using namespace RedoDoror;

namespace {

struct SymbolDisplayTest : TestMachine {
    SymbolDisplayTest() {
        // The three 1s form one symbol of three rows at places 1 to 3. The machine shows them in
        // rows 0 to 2, while the deck begins at place 0 and has them in rows 1 to 3.
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0111456789");
        CreateReels();
        Var("machine", Ref(machine.sceneObject));
        slot.deck->deck = {};
        for (int reel = 0; reel < 3; ++reel) slot.deck->deck.push_back(CloneList1(Strip(reel).strip));
    }
    template <class T>
    void Var(const char* name, T value) {
        // Replaces an earlier value of the same name. Objects are passed as Ref, which is the type
        // that the tasks look for.
        Blackboard::Of(game)->SetValue(name, std::move(value));
    }
    void RunTask(std::string_view type, std::string_view fields = "") {
        const std::string task = fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}"{}{}}})", type,
                                             fields.empty() ? "" : ", ", fields);
        EXPECT_EQ(Run(task), Status::Success) << task;
    }
    // Gives the live data of the symbol on the machine, so it has to be called again after a task
    // that might put another one there.
    SymbolInfo& At(int column, int row) { return *machine.GetSymbol(column, row)->symbolInfo; }

    // Collects what the tasks log. The test of the pay lines empties it before each run.
    CapturedLog log;
};

}

TEST_F(SymbolDisplayTest, TheTablesOfTheSymbolsChange) {
    ContentCustomData& data = *ContentCustomData::Instance();
    data.symbolName = {"A", "B"};
    data.symbolSortingOrder.orders = {1, 2};
    data.symbolSprite = &game.Add<SymbolSprite>();
    Picture a, b;
    // Both entries are the same picture, so a change of entry 0 can be seen.
    const List<Ref<Picture>> sprites{&a, &a};
    Var("sprites", sprites);
    Var("b", Ref(&b));

    RunTask("ChangeSymbolName", R"("symbolIndex": 1, "symbolName": "WILD")");
    EXPECT_EQ(*data.symbolName, (std::vector<std::string>{"A", "WILD"}));
    RunTask("ChangeSymbolSortingOrder", R"("symbolIndex": 1, "sortingOrder": 9)");
    EXPECT_EQ(data.symbolSortingOrder.Of(1), 9);
    RunTask("ChangeSymbolSprites", R"("sprites": {"$": "sprites"})");
    RunTask("ChangeSymbolSprite", R"("symbolIndex": 0, "sprite": {"$": "b"})");
    EXPECT_EQ(data.symbolSprite->sprites[0], &b);
    // The table has to hold a copy of the list. If it shared the list, the second task would have
    // written b into the variable too.
    EXPECT_EQ(sprites[0], &a) << "the graph's own list";
}

TEST_F(SymbolDisplayTest, SymbolsPlayAnimationsByTheirCells) {
    std::string played;
    machine.Visit([&](BaseSymbol& symbol) {
        // Notes each animation with its column and row, so "x20" is x on column 2, row 0. The text
        // keeps the order of playing and shows repeats.
        static_cast<Symbol&>(symbol).onPlay.listeners.Add([&](Ref<Symbol> shown, const std::string& animation) {
            played += fmt::format("{}{}{} ", animation, shown->column, shown->row);
        });
    });
    Var("symbol", machine.GetSymbol(2, 0));
    Var("win", SymbolWin{.cells = {{0, 1}, {1, 2}}});
    // One symbol covers all rows. Its pivot is in the last one.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"PlaySymbolAnimation", R"("symbol": {"$": "symbol"})", "x20 "},
        {"PlaySymbolAnimations", R"("symbolWin": {"$": "win"})", "x01 x12 "},
        {"PlaySymbolAnimationByCell", R"("cell": {"column": 1, "row": 1})", "x11 "},
        {"PlaySymbolAnimationsByCells", R"("cells": [{"row": 2}, {"row": 0}])", "x02 x00 "},
        {"PlayPivotSymbolAnimationByCell", R"("cell": {"column": 1, "row": 1})", "x12 "},
        {"PlayPivotSymbolAnimationsByCells", R"("cells": [{"row": 0}, {"row": 1}, {"row": 2}])", "x02 x02 x02 "},
    };
    for (const auto& [type, fields, expected] : cases) {
        played.clear();
        // The fields come last, behind a comma, so each case needs at least one.
        RunTask(type, fmt::format(R"("animationName": "x", "on": {{"$": "machine"}}, {})", fields));
        EXPECT_EQ(played, expected) << type;
    }
}

TEST_F(SymbolDisplayTest, SymbolsAreOverwrittenOnTheMachineAndInTheDeck) {
    using enum SymbolAttribute;
    Var("slotMachine", Ref(machine.sceneObject));
    // The index counts row by row over three columns: 5 is column 5 % 3 = 2 and row 5 / 3 = 1.
    RunTask("SetSymbol", R"("index": 5, "symbolIndex": 8, "attribute": "Wild")");
    EXPECT_EQ(At(2, 1).symbol, 8);
    EXPECT_EQ(At(2, 1).mask, Wild);
    RunTask("SetSymbol", R"("column": 1, "row": 2, "index": {"$": ""}, "symbolIndex": 7)");
    EXPECT_EQ(At(1, 2).symbol, 7);

    const Deck& deck = *slot.deck;
    slot.deck->mask = {};
    // Puts a symbol 3 over the first row of each reel. GetSymbol sees this layer,
    // GetOriginalSymbol the one below.
    for (int i = 0; i < 3; ++i) slot.deck->mask.push_back({Shared(SymbolInfo{.symbol = 3, .mask = Overlay})});
    // Changes the symbol below, so the one on top still reads 3.
    RunTask("SetSymbolIndex", R"("symbolIndex": 6, "attribute": "Bar")");
    EXPECT_EQ(deck.GetOriginalSymbol(0, 0)->symbol, 6);
    EXPECT_EQ(deck.GetSymbol(0, 0)->symbol, 3);
    // Works on the layer on top instead, and the symbol below keeps its Bar.
    RunTask("SetSymbolMask", R"("mask": "Reject")");
    EXPECT_EQ(deck.mask[0][0]->mask, Reject);
    EXPECT_EQ(deck.GetOriginalSymbol(0, 0)->mask, Bar);

    // Each operation works on the result of the one before: 5, 5 * 5 = 25, 25 / 5 = 5, 5 - 5 = 0.
    // The order of the list matters.
    for (const auto& [operation, result] : {std::pair("Set", 5), {"Multiply", 25}, {"Divide", 5}, {"Subtract", 0}}) {
        RunTask("SetSymbolMultiplierByCell",
                fmt::format(R"("on": {{"$": "machine"}}, "cell": {{"row": 1}}, "multiplier": 5, "Operation": "{}")",
                            operation));
        EXPECT_EQ(At(0, 1).multiplier, result);
    }
}

TEST_F(SymbolDisplayTest, AnObjectOfTheBundleStandsForASymbol) {
    SceneObject::Create("Bundles").Add<AssetBundleManager>();
    // The title is the name of the bundle in which the tasks look, so it has to match the one used
    // for the assets below.
    BlackboardUtils::SetOrCreateValue(BlackboardUtils::GetOrCreateBlackboard(Blackboard::Of(game), "game"), "gameTitle",
                                      "golden");
    ContentCustomData::Instance()->symbolName = {"A", "WILD"};
    SceneObject& templates = *game.Find("Templates");
    // There is no asset called just "A", which matters when symbol 0 is asked for later.
    for (const char* const name : {"A 1x1", "WILD 1x3", "WILD", "Frame"})
        AssetBundleManager::SetLoadedAsset("golden", name, SceneObject::Create(name, &templates));

    Var("on", Ref(machine.GetSymbol(1, 1)->sceneObject));
    Var("animator", Ref(&SceneObject::Create("Animator", &game)));
    // The tasks both read and write the delegator: an object that is already in "shown" is used
    // again, otherwise the loaded one is stored there.
    const auto run = [&](std::string_view type, std::string_view fields) {
        RunTask(type, fmt::format(R"("delegator": {{"$": "shown"}}, {})", fields));
        return Blackboard::Of(game)->GetValue<Ref<SceneObject>>("shown");
    };
    // Symbol 1 is called WILD, which picks the asset. The object of the animator is switched off,
    // as the loaded one takes its place.
    const auto shown = run("SimpleLoadContentSymbolPrefab",
                           R"("symbolIndex": 1, "parent": {"$": "on"}, "animator": {"$": "animator"})");
    EXPECT_EQ(shown->name, "WILD");
    EXPECT_EQ(shown->GetParent(), machine.GetSymbol(1, 1)->sceneObject);
    EXPECT_FALSE(game.Find("Animator")->IsActive());
    shown->SetActive(false);
    // Asks for another symbol, but the delegator still has its object, so that one is switched on
    // again and nothing is loaded.
    EXPECT_EQ(run("SimpleLoadContentSymbolPrefab", R"("symbolIndex": 0)"), shown);
    EXPECT_TRUE(shown->IsActive());

    // Empties the delegator, or the next task would return the object from before.
    Var("shown", Ref<SceneObject>());
    // The name is put together from the symbol on the machine: WILD for symbol 1, and 1x3 for its
    // one column and three rows.
    EXPECT_EQ(run("SimpleLoadContentExpandSymbolPrefab", R"("on": {"$": "on"})")->name, "WILD 1x3");
    Var("shown", Ref<SceneObject>());
    const auto frame =
        run("LoadContentSymbolPrefab", R"("assetName": "Frame", "uniqueName": "Mine", "parentName": "Machine")");
    EXPECT_EQ(frame->Path(), "Game/Machine/Mine");
}

TEST_F(SymbolDisplayTest, LargeSymbolsAreTakenApart) {
    // Writes the row count of the link in rows 0 to 3, so 3331 is a tall symbol above a single
    // one.
    const auto rows = [&](auto&& linkAt) {
        std::string text;
        for (int row = 0; row < 4; ++row) text += std::to_string(linkAt(row).rowCount);
        return text;
    };
    const auto onReel = [&](int row) { return *At(0, row).link; };
    const auto inDeck = [&](int row) { return *slot.deck->GetOriginalSymbol(1, row)->link; };
    const std::string on = R"("slotMachine": {"$": "machine"})";
    // Each row gets an overlay of its own with a symbol that claims three rows.
    for (int row = 0; row < 3; ++row)
        machine.CreateOverlay().AddSymbol(0, row, {.link = Shared(SymbolLink{.rowCount = 3})});
    const auto inOverlay = [&](int row) {
        // A cell without an overlay symbol gives 0, which no linked symbol here has.
        const auto symbol = machine.GetOverlaySymbol(Cell::GetHashCode(0, row));
        return symbol ? *symbol->symbolInfo->link : SymbolLink{.rowCount = 0};
    };

    EXPECT_EQ(rows(onReel) + " " + rows(inDeck) + " " + rows(inOverlay), "3331 1333 3330");
    // Counts upwards from the cell: rows 3, 2 and 1. Row 3 is empty and is skipped, and row 0
    // keeps its 3.
    RunTask("UnlinkStackingSlotOverlaySymbols", on + R"(, "cell": {"row": 3}, "stackingCount": 3)");
    EXPECT_EQ(rows(inOverlay), "3110");
    RunTask("UnlinkSlotOverlaySymbols", on);
    EXPECT_EQ(rows(inOverlay), "1110");
    // Touches the one cell alone, so the other two rows of the same symbol still say 3.
    RunTask("UnlinkSlotSymbol", on + R"(, "cell": {"row": 2})");
    EXPECT_EQ(rows(onReel), "3311");
    RunTask("UnlinkSlotSymbols", on);
    // The deck has to stay as it was when the symbols of the machine are taken apart.
    EXPECT_EQ(rows(onReel) + " " + rows(inDeck), "1111 1333");
    // Rows 2 and 1 are unlinked, again upwards, and row 3 keeps its link.
    RunTask("UnlinkStackingDeckSymbols", R"("cell": {"column": 1, "row": 2}, "stackingCount": 2)");
    EXPECT_EQ(rows(inDeck), "1113");
}

TEST_F(SymbolDisplayTest, PayLinesMoveToAnotherLayer) {
    SortingLayer::Add("Popups");
    PayLines& set = game.Add<PayLines>();
    LineRenderer& line = game.Add<LineRenderer>();
    set.lines = {&line};
    const auto move = [&](const char* layer) {
        // Without this a message of an earlier run would be returned for a quiet one.
        log.lines.clear();
        RunTask("ChangePayLinesSortingLayer",
                fmt::format(R"("on": {{"$": "machine"}}, "sortingLayerName": "{}", "orderInLayer": 7)", layer));
        return log.lines.empty() ? "" : log.lines.back().text;
    };
    // The lines exist already, but nothing on the machine leads to them yet.
    EXPECT_EQ(move("Popups"), "[SlotMachine] Agent 'Machine' does not have any payline related components.");
    // The handler is looked up by the name of its class and reached through PayLinesOwner, the
    // part that holds the list.
    machine.sceneObject->Add(*Class::Find("RedoDoror.PayLinesHandler"),
                             [&](Component& component) { component.Cast<PayLinesOwner>()->payLinesList = {&set}; });
    EXPECT_EQ(move("None"), "[SlotMachine] 'None' is an invalid sorting layer name.");
    // The name is checked before anything is changed, so a wrong layer leaves the order alone too.
    EXPECT_EQ(line.sortingOrder, 0);
    EXPECT_EQ(move("Popups"), "");
    EXPECT_EQ(line.sortingLayer.GetName(), "Popups");
    EXPECT_EQ(line.sortingOrder, 7);
}
