/*
 * Checks tasks that prepare a game's symbols, lamps and variables, and the instant bonus popup.
 * The plain tests put their input on the content blackboard or in the game's data, run one task by
 * name and read the outcome from blackboards or components. The bonus tests instead keep a single
 * task and step it over many frames, because it reports Running while its scene loads and while
 * the popup is open. Their scene files are written before the first step.
 */
#include <fstream>

#include "RunFrames.h"
#include "TestFolders.h"
#include "core/SettingsAssets.h"
#include "core/bundles/AssetBundleManager.h"
#include "core/pools/PooledObject.h"
#include "core/settings/ApplicationSettings.h"
#include "core/text/StringTable.h"
#include "engine/app/Screen.h"
#include "engine/content/BundleOpening.h"
#include "engine/motion/animator/Animator.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "slot/engines2/cards/PokerWin.h"
#include "slot/tasks/DeckWorld.h"
#include "spare/slot/engine/SymbolController.h"
#include "ui/popup/PopupManager.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

struct PreparationTasksTest : DeckWorld {
    Blackboard* const content = ContentBlackboard::Get();
};

// Holds one InstantBBB task for the whole test, since its progress from one step to the next is
// what is checked. The constructor lays out a one-object scene in the lobby folder, but leaves
// loading the bundle to the test.
struct InstantBonusTest : DeckWorld {
    InstantBonusTest() {
        // The 7 has to match the folder and the bundle name lobby7 used below.
        assets.Add<ApplicationSettings>().applicationType = 7;
        const auto folder = Files::GetFolders().content / "lobby7";
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "Bonus.object.json")
            << R"({"name": "Bonus", "components": [{"type": "BlackboardHolder"}]})";
        std::ofstream(folder / "Popup INS BBB Scene.json")
            << R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                {"bundleName": "lobby7", "assetName": "Bonus", "uniqueName": "Bonus", "activate": true}]})";
        Content content("graph.json");
        TypeOf<Owned<ActionTask>>().Read(
            &task, Json::Parse(R"({"type": "Korvane.Tasks.Actions.Contents.InstantBBB", "bbbCredit": "/bonus"})"),
            content);
    }
    Status Step() { return task->Execute(nullptr, ContentBlackboard::Get()); }

    // Members are built before the constructor body runs, so this one is in place when the body
    // asks for the content folder.
    TestFolders folders;
    ::Test::SettingsAssets assets;
    Owned<ActionTask> task;
    SceneObject& popups = SceneObject::Create("Popup Manager");
    PopupManager& manager = popups.Add<PopupManager>();
};

}

TEST_F(PreparationTasksTest, SymbolsAreNamedUpToTheFirstMissingText) {
    auto& holder = SceneObject::Create("Texts").Add<BlackboardHolder>();
    game.Add<StringTable>([&](StringTable& table) { table.contentBlackboard = &holder; });
    SetOrCreateValue(StringTable::Content(), "SYMBOL_NAME_0", "Cherry");
    SetOrCreateValue(StringTable::Content(), "SYMBOL_NAME_2", "Bell");
    // Looks the list up afresh at each call, so it shows what the latest run has stored.
    const auto names = [&] { return FindValue<List<std::string>>("./customData/symbolNames"); };
    Run("SetSymbolNames");
    EXPECT_TRUE(names().empty());
    // Texts 0 and 2 exist and 1 does not. With a count of 3 the list ends at the gap: Cherry, then
    // an entry that still contains the key SYMBOL_NAME_1. Bell is not reached.
    data.symbolCount = 3;
    Run("SetSymbolNames");
    ASSERT_EQ(names().size(), 2u);
    EXPECT_EQ(names()[0], "Cherry");
    EXPECT_NE(names()[1].find("SYMBOL_NAME_1"), std::string::npos);
}

TEST_F(PreparationTasksTest, SymbolsInThePoolGetTheirGraphs) {
    StateMachine graph;
    SymbolAsset asset;
    asset.graph = &graph;
    SceneObject& original = SceneObject::Create("Symbol");
    original.Add<PooledObject>();
    auto& owner = original.Add<GraphOwner>();
    original.Add<SymbolController>([&](SymbolController& made) { made.owner = &owner; });
    auto& pool = SceneObject::Create("Pool").Add<ObjectPool>([&](ObjectPool& made) {
        made.original = &original;
        made.poolSize = 2;
    });
    // The empty entry checks that a symbol without an asset does not stop the task.
    game.Add<GlobalSymbolAssets>([&](GlobalSymbolAssets& made) { made.assets = {&asset, nullptr}; });
    content->SetValue("pool", Ref(&pool));
    Run("InstantiatePooledSymbolsGraph", R"("symbolPool": {"$": "pool"})");
    // TryInstantiateGraph returns false for a graph the controller already holds, so the call
    // serves as the check.
    for (const auto& symbol : pool.sceneObject->GetChildren())
        EXPECT_FALSE(symbol->Get<SymbolController>()->TryInstantiateGraph(&graph)) << "it has one";
}

TEST_F(PreparationTasksTest, OneOfSeveralAnimatorsIsPicked) {
    MotionGraph graph;
    Content file("graph.json");
    graph.Load(R"({"parameters": [{"name": "On", "kind": "Trigger"}, {"name": "Off", "kind": "Trigger"}]})", file);
    List<Ref<Animator>> animators;
    for (int i = 0; i < 3; ++i)
        animators.push_back(&SceneObject::Create("Lamp").Add<Animator>([&](Animator& made) { made.graph = &graph; }));
    content->SetValue("animators", animators);
    Run("ToggleAnimatorListTrigger",
        R"("index": 1, "animatorList": {"$": "animators"}, "active": "On", "inactive": "Off")");
    std::string text;
    // Each pair is On, then Off. Index 1 gives the middle lamp 10, and the other two get 01.
    for (const auto& animator : animators)
        text += fmt::format("{:d}{:d} ", animator->GetBool("On"), animator->GetBool("Off"));
    EXPECT_EQ(text, "01 10 01 ");
}

TEST_F(PreparationTasksTest, LampsShowThePayLineOfAWin) {
    MotionGraph graph;
    Content file("graph.json");
    graph.Load(R"({"parameters": [{"name": "enable", "kind": "Bool"}]})", file);
    List<Ref<Animator>> lamps;
    for (int i = 0; i < 4; ++i)
        lamps.push_back(&SceneObject::Create("Lamp").Add<Animator>([&](Animator& made) { made.graph = &graph; }));
    content->SetValue("lamps", lamps);
    // Two pay lines over two columns, each giving a row per column: the second is row 1 in column
    // 0 and row 0 in column 1.
    AddLists(content, "lines", {{0, 0}, {1, 0}});
    const auto show = [&](int line, Status expected) {
        content->SetValue("win", SymbolWin{.lineIndex = line, .cells = {{0, 0}}});
        Run("WinPayLine", R"("column": 2, "row": 2, "win": {"$": "win"}, "payLines": {"$": "lines"},
            "payLineObjs": {"$": "lamps"}, "enable": true)",
            expected);
    };
    // Lines count from 1 here, so 0 is no line and 3 is past the last of the two.
    show(0, Status::Failure);
    show(3, Status::Failure);
    show(2, Status::Success);
    std::string text;
    for (const auto& lamp : lamps) text += lamp->GetBool("enable") ? '1' : '0';
    EXPECT_EQ(text, "0110");
}

TEST_F(PreparationTasksTest, WinsAndTheScreenAreReadIntoVariables) {
    Screen::Current().width = 1000;
    Screen::Current().height = 800;
    Run("GetScreenAspectRatio", R"("saveAs": {"$": "ratio"})");
    EXPECT_EQ(Result<float>("ratio"), 1.25f);
    // The four numbers differ, so a field stored under the wrong variable would show.
    content->SetValue("win", PokerWin{.owner = 2, .paytableIndex = 4, .earnCredit = 900, .multiplier = 3});
    Run("SetPokerWin", R"("pokerWin": {"$": "win"}, "owner": {"$": "owner"}, "paytableIndex": {"$": "rank"},
        "earnCredit": {"$": "credit"}, "multiplier": {"$": "multiplier"})");
    EXPECT_EQ(Result<int>("owner"), 2);
    EXPECT_EQ(Result<int>("rank"), 4);
    EXPECT_EQ(Result<int64_t>("credit"), 900);
    EXPECT_EQ(Result<int64_t>("multiplier"), 3);
}

TEST_F(InstantBonusTest, IsShownUntilThePlayerClosesIt) {
    // Without a credit under /bonus the task ends at once and opens nothing.
    EXPECT_EQ(Step(), Status::Success) << "there is none";
    AssetBundleManager::SetLoadedAssetBundle("lobby7", OpenBundle("lobby7"));
    SetOrCreateValue(MainBlackboard::Get(), "bonus", int64_t{500});
    SetOrCreateValue(FindValue<Ref<Blackboard>>("/me"), "name", "Ann");
    // Running alone is not enough to wait for, as the task also returns it while the scene loads;
    // the popup has to exist too. Each check steps the task once more.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return Step() == Status::Running && manager.Exist(); }));
    const SceneObject& popup = *manager.Peek()->sceneObject;
    EXPECT_EQ(popup.Path(), "Popup Manager/Bonus");
    EXPECT_TRUE(popup.IsActive());
    EXPECT_EQ(Blackboard::Of(popup)->GetValue<std::string>("userName"), "Ann");
    EXPECT_EQ(Blackboard::Of(popup)->GetValue<int64_t>("insBbbCredit"), 500);
    EXPECT_EQ(Step(), Status::Running);
    // Calls what the popup would call when the player closes it. The next step then succeeds.
    Blackboard::Of(popup)->GetValue<Callback<void()>>("endAction")();
    EXPECT_EQ(Step(), Status::Success);
    // The end of the task does not take the popup off the manager's stack.
    EXPECT_EQ(manager.popupCount(), 1);
}

TEST_F(InstantBonusTest, FailsWithoutItsScene) {
    // There is a credit to show, but lobby7 is never set as a loaded bundle in this test.
    SetOrCreateValue(MainBlackboard::Get(), "bonus", int64_t{500});
    Status status = Status::Running;
    // The assignment keeps the status that ended the wait, so the task is not stepped again to
    // learn it.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return (status = Step()) != Status::Running; }));
    EXPECT_EQ(status, Status::Failure);
}
