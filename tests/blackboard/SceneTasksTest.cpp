/*
 * Runs graph tasks by their type name and JSON fields in a small scene and checks what they leave
 * in the blackboard, the scene, the bundles and the log. Do and Check read a new task for one
 * step, while tests that need a task over several frames keep it from Read or use Finish. A field
 * written {"$": "name"} is bound to a variable of the main blackboard, and results come back
 * through At as text or through Out as an object. The steps of a test build on what those before
 * have left, so their order matters.
 */
#include <gtest/gtest.h>

#include "AddBundle.h"
#include "RunFrames.h"
#include "RunTask.h"
#include "core/pools/ObjectPool.h"
#include "core/pools/PooledObject.h"
#include "engine/app/Screen.h"
#include "engine/base/Temporarily.h"
#include "engine/ui/control/Button.h"
#include "engine/ui/control/ScrollView.h"
#include "engine/ui/pointer/InputRouter.h"
#include "graph/MessageRouter.h"
#include "ui/effects/WeightControllers.h"

using namespace RedoDoror;
using namespace RedoDoror::BlackboardUtils;

namespace {

struct SceneTasksTest : testing::Test, RunTask {
    // Steps until the action ends.
    Status Finish(std::string_view type, std::string_view fields) {
        // Read once and kept, because the task holds its progress between frames; Do would start
        // anew with each call.
        const auto task = Read<ActionTask>(type, fields);
        Status status = Status::Running;
        // The condition is also the step: each time it is asked it executes the task once, and the
        // last status is the answer.
        RunFramesUntil(boards.world, [&] { return (status = task->Execute(&owner, &main)) != Status::Running; });
        return status;
    }
    Ref<SceneObject> Out() { return main.GetValue<Ref<SceneObject>>("out"); }

    SceneObject& object = *main.sceneObject;
};

}

TEST_F(SceneTasksTest, BlackboardsAreCopiedSortedAndDestroyed) {
    Blackboard* const spin = GetOrCreateBlackboard(&boards.content, "spin");
    SetOrCreateValue(GetOrCreateBlackboard(spin, "response"), "coin", int64_t{5});
    GetOrCreateBlackboard(&boards.content, "bonus");
    EXPECT_EQ(Do("CopyVariable", R"("valueA": "./spin/response", "valueB": "./bonus/lastResponse")"), Status::Success);
    EXPECT_EQ(At("./bonus/lastResponse/coin"), "5");
    EXPECT_EQ(Do("CopyVariable", R"("valueA": "lost", "valueB": "./bonus/x")"), Status::Failure);
    SetOrCreateValue(&main, "source", spin);
    Do("CopyBlackboard", R"("source": {"$": "source"}, "targetName": "Copy", "saveAs": {"$": "copy"})");
    EXPECT_EQ(At("copy/response/coin"), "5");
    EXPECT_EQ(main.GetValue<Ref<Blackboard>>("copy")->sceneObject->Path(), "Content/Copy");
    // The trailing slash is allowed, and the copy made above keeps its own response.
    Do("DestroyBlackboard", R"("parent": "./spin/", "bb": "response")");
    EXPECT_TRUE(spin->GetVariables().empty());

    Do("GetBlackboardKeys", R"("valueA": "copy", "saveAs": {"$": "keys"})");
    EXPECT_EQ(At("keys"), R"(["response"])");
    EXPECT_EQ(Do("GetBlackboardKeys", R"("valueA": "keys", "saveAs": {"$": "keys"})"), Status::Failure);
    EXPECT_EQ(boards.log.lines.back().text, "[Blackboard] Null blackboard founded in keys");
    // coin was stored as an int64_t, so a task for int does not find it; this is logged as
    // information, not as an error.
    EXPECT_EQ(Do("GetBlackboardValueUsingPath<int>", R"("valueA": "copy/response/coin", "saveAs": {"$": "x"})"),
              Status::Failure);
    EXPECT_EQ(boards.log.lines.back().level, LogLevel::Info);
    EXPECT_EQ(
        Read<ActionTask>("GetBlackboardValueUsingPath<List<float>>", R"("valueA": "a", "saveAs": {"$": "x"})")->info(),
        "[List<Float>] $x = a");

    // Two players share level 3, so the second key decides between them. Á has to come before C,
    // which comparing bytes would not give.
    const std::pair<int, const char*> players[] = {{1, "b"}, {3, "C"}, {3, "Á"}, {2, "d"}};
    for (const auto& [level, name] : players) {
        Blackboard* const player = CreateBlackboard("player");
        SetOrCreateValue(player, "level", level);
        SetOrCreateValue(player, "name", name);
        AddToBlackboardList(&main, "players", player);
    }
    // Keys and sort types are paired by position: level falls, then name rises.
    const char* const sort = R"("targetList": "players", "keys": ["level", "name"],
                                "sortType": ["Descending", "Ascending"], "saveAs": {"$": "sorted"})";
    EXPECT_EQ(Do("SortBlackboardList", sort), Status::Success);
    EXPECT_EQ(At("sorted/0/name") + At("sorted/1/name") + At("sorted/2/name") + At("sorted/3/name"), "ÁCdb");
    EXPECT_EQ(At("players/0/name"), "b");
    Do("RemoveAtBlackboardList", R"("targetKey": "players", "targetIndex": 0)");
    EXPECT_EQ(At("players/0/name"), "C");
    // Only one player gets the variable, and sorting by a key that others lack fails.
    SetOrCreateValue(main.GetValue<BlackboardList>("players")[0].Get(), "other", 1);
    EXPECT_EQ(Do("SortBlackboardList", R"("targetList": "players", "keys": ["other"], "sortType": ["Ascending"])"),
              Status::Failure);
}

TEST_F(SceneTasksTest, ObjectsAreFoundPlacedAndTold) {
    SceneObject& cover = SceneObject::Create("Cover", &SceneObject::Create("Anchor", &object));
    EXPECT_EQ(Do("FindChild", R"("childName": "Anchor/Cover", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(Out(), &cover);
    Do("SimpleSetActive", R"("target": {"$": "out"}, "setTo": "Deactivate")");
    EXPECT_FALSE(cover.IsActive());
    // With lateUpdate the first step only asks for the change, the frame carries it out and the
    // same task then reports Success, so the task must be kept between the steps.
    const auto late = Read<ActionTask>("SimpleSetActive", R"("target": {"$": "out"}, "lateUpdate": true)");
    EXPECT_EQ(late->Execute(&owner, &main), Status::Running);
    EXPECT_FALSE(cover.IsActive());
    boards.world.Frame(0.1);
    EXPECT_TRUE(cover.IsActive());
    EXPECT_EQ(late->Execute(&owner, &main), Status::Success);

    Blackboard& callee = cover.Add<BlackboardHolder>().GetBlackboard();
    Do("SetCallerEx", R"("callerName": "", "callee": {"$": "out"})");
    EXPECT_EQ(callee.GetValue<Ref<SceneObject>>("caller"), &object);

    // The weight is not cut off at 1: 1 + (3 - 1) * 1.5 = 4.
    Do("UpdateFromToScale", R"("from": [1, 1, 1], "to": [3, 1, 1], "weight": 1.5)");
    EXPECT_EQ(object.transform.scale, Vector3(4, 1, 1));
    SetOrCreateValue(&main, "rectangle", &cover.Add<Rectangle>());
    Do("SetAnchoredPosition", R"("target": {"$": "rectangle"}, "anchor": "MiddleRight", "offset": [5, 6])");
    EXPECT_EQ(cover.Get<Rectangle>()->GetAnchorMin(), (Vector2{1, 0.5f}));
    EXPECT_EQ(cover.Get<Rectangle>()->GetAnchoredPosition(), (Vector2{5, 6}));
    const auto& button = cover.Add<Button>();
    // Two fields are called on; the one with the prefix names the object and the plain one gives
    // the state.
    EXPECT_EQ(Do("SetSelectableInteractable", R"("GraphTask.on": {"$": "out"}, "on": false)"), Status::Success);
    EXPECT_FALSE(button.GetInteractable());

    // A child that is not found still counts as Success: it clears the variable and leaves a log
    // line, so a graph has to look at the variable to know.
    EXPECT_EQ(Do("FindChild", R"("childName": "Lost", "saveAs": {"$": "out"})"), Status::Success);
    EXPECT_EQ(boards.log.lines.back().text, "[Main] Can't find child(Lost)");
    EXPECT_FALSE(Out());
    Do("SimpleDestroySceneObject", R"("target": "Anchor")");
    boards.world.Frame(0.1);
    EXPECT_FALSE(object.FindChild("Anchor"));
}

TEST_F(SceneTasksTest, ScrollingEndsWithTheContent) {
    SceneObject &view = SceneObject::Create("View", &object), &window = SceneObject::Create("Window", &view),
                &list = SceneObject::Create("List", &window);
    // Content of 250 in a window of 100 can move by 150 at most. The second scroll asks for 40 +
    // 400 = 440 and stops there.
    window.Add<Rectangle>().SetSize({100, 100});
    auto& content = list.Add<Rectangle>();
    content.SetSize({100, 250});
    SetOrCreateValue(&main, "view",
                     Ref<Component>(&view.Add<ScrollView>([&](ScrollView& added) { added.content = &content; })));
    for (const auto& [delta, place] : {std::pair{40, 40.0f}, {400, 150.0f}}) {
        Do("ScrollTo", fmt::format(R"("scroll": {{"$": "view"}}, "axis": "y", "delta": {})", delta));
        EXPECT_EQ(content.GetAnchoredPosition().y, place);
    }
}

TEST_F(SceneTasksTest, ProgressIsShared) {
    const char* const get = R"("valueA": "/progress", "saveAs": {"$": "all"})";
    Do("GetWeightProgress", get);
    Do("AddWeightProgress", R"("weightProgress": {"$": "all"}, "key": "a", "weight": 1)");
    Do("AddWeightProgress", R"("weightProgress": {"$": "all"}, "key": "b", "weight": 3)");
    // Asking again at the same path must give the object from before with both weights, not a new
    // one. Key a is then complete with weight 1 of 1 + 3, which makes 0.25.
    Do("GetWeightProgress", get);
    Do("UpdateWeightProgress", R"("weightProgress": {"$": "all"}, "key": "a", "progress": 1)");
    Do("GetTotalWeightProgress", R"("weightProgress": {"$": "all"}, "progress": {"$": "total"})");
    EXPECT_EQ(At("total"), "0.25");
    EXPECT_EQ(Do("UpdateWeightProgress", R"("key": "a", "progress": 1)"), Status::Failure);
}

TEST_F(SceneTasksTest, TemplatesAndScenesComeOutOfBundles) {
    // Tasks that combine the application type append it to the bundle name: lobby becomes lobby3.
    boards.settings.applicationType = 3;
    AddBundle("lobby3", {{"Shop.object.json", R"({"name": "Shop", "children": [{"name": "Area"}]})"},
                         {"Screen.json", R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                             {"bundleName": "lobby3", "assetName": "Shop", "uniqueName": "Root", "activate": true}]})"}});
    SceneObject& popups = SceneObject::Create("Popups", &object);
    // LoadContentTemplate is given no bundle and takes this title for it.
    SetOrCreateValue(GetOrCreateBlackboard(&boards.content, "game"), "gameTitle", "lobby3");
    const std::string shop =
        R"("bundleName": "lobby", "combineApplicationType": true, "assetName": "Shop", "uniqueName": "My Shop", "saveAs": {"$": "out"})";
    Do("LoadTemplate", shop);
    EXPECT_EQ(Out()->Path(), "Main/My Shop");
    Do("LoadTemplate", shop + R"(, "parentName": "Popups")");
    EXPECT_EQ(Out()->GetParent(), &popups);
    // An empty reference for on does not stop the task: the parent is still found by name.
    main.SetValue("nobody", Ref<SceneObject>());
    Do("LoadTemplate", shop + R"(, "on": {"$": "nobody"}, "parentName": "Popups")");
    EXPECT_EQ(Out()->GetParent(), &popups);
    // Takes the same fields as LoadTemplate, but leaves the object without a parent.
    Do("LoadTemplate1", shop);
    EXPECT_EQ(Out()->GetParent(), nullptr);
    Do("LoadContentTemplate",
       R"("assetName": "Shop", "parentName": "Popups", "uniqueName": "C", "saveAs": {"$": "out"})");
    EXPECT_EQ(Out()->Path(), "Main/Popups/C");
    EXPECT_EQ(Finish("LoadTemplateAsync", shop), Status::Success);
    EXPECT_EQ(Out()->Path(), "Main/My Shop");
    // The list has one name, so index 1 lies just past its end.
    EXPECT_EQ(Finish("LoadTemplateFromStringList", R"("bundleName": "lobby3", "targetList": ["Shop"], "index": 1)"),
              Status::Failure);

    const char* const screen = R"("bundleName": "lobby3", "assetName": "Screen", "saveAs": {"$": "out"})";
    Do("LoadScene1", screen);
    EXPECT_EQ(Out()->Path(), "Root");
    main.SetValue("out", Ref<SceneObject>());
    EXPECT_EQ(Finish("LoadSceneAsync", screen), Status::Success);
    EXPECT_EQ(Out()->Path(), "Main/Root");

    EXPECT_EQ(Finish("PreloadSceneObjectAssets", R"("bundleName": "lobby3")"), Status::Success);
    EXPECT_TRUE(AssetBundleManager::GetLoadedAsset("lobby3", "Shop", SceneObject::StaticClass()));
    EXPECT_EQ(Do("PreloadSceneObjectAssets", R"("bundleName": "none")"), Status::Failure);
    EXPECT_EQ(Check("CheckLoadedAssetBundle", R"("bundleName": "lobby3")"), true);
    Do("UnLoadAssetBundle", R"("bundleName": "lobby", "combineApplicationType": true)");
    EXPECT_EQ(Check("CheckLoadedAssetBundle", R"("bundleName": "lobby3")"), false);
}

TEST_F(SceneTasksTest, BundlesAreListedAndAwaited) {
    // Without a type set, 0 is appended: Lobby becomes lobby0 in lower case, while static names
    // stay as they are. models is in both lists and comes out once.
    boards.settings.streamingAssets = {"Lobby"};
    boards.settings.staticStreamingAssets = {"models"};
    Do("PatchDLCBundleList", R"("dlcList": ["models", "slot17"], "bundleList": {"$": "all"})");
    EXPECT_EQ(At("all"), R"(["lobby0","models","slot17"])");
    EXPECT_EQ(Finish("LoadAssetBundles1", R"("bundleList": [], "progress": {"$": "p"})"), Status::Success);
    EXPECT_EQ(Do("LoadAssetBundle", R"("bundleName": "models")"), Status::Failure) << "without a manifest";
    std::filesystem::create_directories(Files::GetFolders().content / "sounds0.assetbundle");
    Finish("LoadStreamingAssetBundle", R"("bundleName": "sounds", "combineApplicationType": true)");
}

TEST_F(SceneTasksTest, PoolsLendAndTakeBack) {
    SceneObject& coin = SceneObject::Create("Coin");
    coin.Add<PooledObject>();
    auto& pool = SceneObject::Create("Pool").Add<ObjectPool>([&](ObjectPool& added) { added.original = &coin; });
    SetOrCreateValue(&main, "pool", &pool);
    SetOrCreateValue(&main, "parent", &object);
    Do("SpawnPooledObject",
       R"("pool": {"$": "pool"}, "parent": {"$": "parent"}, "spawnCount": 2, "saveAs": {"$": "coins"})");
    // The list is shared with the blackboard, not copied, which is why it is empty after the
    // return. The first coin is therefore held by a reference of its own.
    const auto coins = main.GetValue<List<Ref<SceneObject>>>("coins");
    ASSERT_EQ(coins.size(), 2u);
    const Ref<SceneObject> first = coins[0];
    EXPECT_EQ(first->GetParent(), &object);
    EXPECT_TRUE(first->IsActive());
    Do("ReturnPooledObject", R"("pooledObjects": {"$": "coins"})");
    EXPECT_TRUE(coins.empty());
    EXPECT_EQ(first->GetParent(), pool.sceneObject);
    // Unlike SpawnPooledObject, this hands the object out inactive, so the caller has to activate
    // it.
    Do("GetPooledObject", R"("pool": {"$": "pool"}, "parent": {"$": "parent"}, "saveAs": {"$": "out"})");
    EXPECT_FALSE(Out()->IsActive());
}

TEST_F(SceneTasksTest, ConditionsSeeThePlayerAndThePointer) {
    const auto first = [&] { return Check("CheckAdjustFTUE"); };
    EXPECT_EQ(Check("CheckLoginCount", R"("value": 0)"), true);
    EXPECT_EQ(first(), false);
    // This condition needs the stored key and, as the next steps show, fails once the login count
    // is 2.
    Preferences::Current().SetText("AdjustCreativeKey", "x");
    EXPECT_EQ(first(), true);
    Blackboard* const me = GetOrCreateBlackboard(&main, "me");
    SetOrCreateValue(me, "loginCount", 2);
    EXPECT_EQ(first(), false);
    EXPECT_EQ(Check("CheckFriendInviteLinkUser"), false);
    SetOrCreateValue(me, "level", 1);
    SetOrCreateValue(me, "requiredExp", int64_t{50});
    SetOrCreateValue(me, "requiredExpMax", int64_t{50});
    EXPECT_EQ(Check("CheckFriendInviteLinkUser"), true);
    EXPECT_EQ(Check("CheckPlatform", R"("platform": 3)"), true);
    EXPECT_EQ(Check("CheckPlatform", R"("platform": "IOS")"), false);

    // Enabled before the first message so that it can hear the pointer. 0.4 s is short of the
    // delay and 0.4 + 0.2 = 0.6 s is past it; leaving the object ends the hold without a pointer
    // up.
    const auto held = Read<ConditionTask>("CheckMouseDown", R"("delay": 0.5)");
    held->Enable(&owner, &main);
    const auto tell = [&](const char* message) { MessageRouter::On(object).Dispatch(message, {message}); };
    tell("OnPointerDown");
    boards.world.Frame(0.4);
    EXPECT_FALSE(held->Check(&owner, &main));
    boards.world.Frame(0.2);
    EXPECT_TRUE(held->Check(&owner, &main));
    tell("OnPointerExit");
    EXPECT_FALSE(held->Check(&owner, &main));
}

TEST_F(SceneTasksTest, AFlightGetsItsEndsAndIsAwaited) {
    auto& flight = object.Add<DirectionalWeightPositionController>();
    auto& growth = object.Add<DirectionalWeightScaleController>();
    SceneObject& goal = SceneObject::Create("Goal");
    goal.transform.position = {100, 0, 0};
    main.SetValue("start", Ref(&SceneObject::Create("Start")));
    main.SetValue("goal", Ref(&goal));
    const auto task = Read<ActionTask>("SetFromToPositionController",
                                       R"("from": {"$": "start"}, "to": {"$": "goal"}, "endPoint": 5)");
    EXPECT_EQ(task->Execute(&owner, &main), Status::Running);
    // The way is 100 long, so a weight of 0.96 leaves 4, which is within the endPoint of 5. The
    // frame lets the controller act before the task looks again.
    flight.weight.y = 0.96f;
    boards.world.Frame(0.01);
    EXPECT_EQ(task->Execute(&owner, &main), Status::Success);
    // Growth has not moved, so a small endPoint keeps the task running, whereas without one it
    // sets the target and ends at once. The second call also replaces the first target.
    EXPECT_EQ(Do("SetFromToScaleController", R"("to": [3, 3, 1], "endPoint": 0.01)"), Status::Running);
    EXPECT_EQ(Do("SetFromToScaleController", R"("to": [2, 2, 1])"), Status::Success);
    EXPECT_EQ(growth.to.x, 2);
}

TEST_F(SceneTasksTest, FriendsAreKnownByTheirIds) {
    Blackboard* const known = CreateBlackboard("Friend");
    SetOrCreateValue(known, "userId", "ann");
    SetOrCreateValue(known, "accepted", true);
    AddToBlackboardList(&main, "friendList", known);
    for (const std::string id : {"ann", "bob", ""}) {
        // userId holds the name of a variable, not the id itself, so the variable changes in each
        // round.
        SetOrCreateValue(&main, "who", id);
        EXPECT_EQ(Check("CheckIsFriend", R"("userId": "who")"), id == "ann") << id;
    }
}

TEST_F(SceneTasksTest, ADenseScreenWantsALongerDrag) {
    // Restores the global threshold when the test ends, for the sake of tests that run later.
    const Temporarily threshold(InputRouter::dragThreshold, 10);
    for (const auto& [dots, pixels] : {std::pair{96.0f, 10}, {400.0f, 25}}) {
        const Temporarily density(Screen::Current().dotsPerInch, dots);
        // Found by name in the class registry, so no header of its own is needed. The threshold
        // stays at 10 on 96 dots per inch and grows to 25 on 400.
        SceneObject::Create("Input").Add(*Class::Find("RedoDoror.DragThreshold"));
        boards.world.Frame(0.01);
        EXPECT_EQ(InputRouter::dragThreshold, pixels);
    }
}
