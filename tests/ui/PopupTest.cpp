/*
 * Opens and closes canvases through one PopupManager and checks who may take input, their sorting
 * orders and the counts that go out. The fixture builds a screen, a manager and an area that holds
 * the open popups; they reach the manager directly or through a machine's coroutine, a bundled
 * scene or a graph task. Changes of the count come back as messages and are strung together in
 * counts, so one string holds a test's whole history.
 */
#include "AddBundle.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "core/events/MessageDispatcher.h"
#include "core/scenes/SceneUtils.h"
#include "engine/base/Log.h"
#include "engine/ui/UiTest.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/control/Button.h"
#include "graph/GraphOwner.h"
#include "slot/engine/features/GamePopup.h"
#include "ui/popup/DestroyMask.h"
#include "ui/popup/PopupManager.h"

using namespace RedoDoror;

namespace {

class BonusPopup : public ZaruDovido::Slot::GamePopup {
    OBJECT(BonusPopup)
    Routine OnPlayCoroutine() override { co_await NextFrame(); }
};
DESCRIBE(BonusPopup, GamePopup)

struct PopupTest : Test::UiTest {
    // The body runs after the members are built, so the listener exists when it is registered; the
    // destructor's body runs before they go, so it is taken out while it still lives.
    PopupTest() { MessageDispatcher::Register("OnMetaUIEvent", listener); }
    ~PopupTest() override { MessageDispatcher::UnRegister("OnMetaUIEvent", listener); }

    static SceneObject& AddCanvas(const char* name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.Add<Canvas>();
        object.Add<CanvasGroup>();
        return object;
    }
    SceneObject& AddPopup() { return AddCanvas("Popup", &area); }
    static bool Reacts(const SceneObject& object) { return CanvasGroup::AllowsInput(object); }
    static int Order(const SceneObject& object) { return object.Get<Canvas>()->sortingOrder; }

    std::string counts;
    MessageDispatcher::EventDelegate listener = [this](const EventData& event) {
        if (event.name == "ChangedPopupCount") counts += event.value.Text() + " ";
    };
    // Members are built in the order they stand in: root before area, which is its child, and area
    // before manager, whose setup takes the address of area. Another order would use a reference
    // that isn't bound yet.
    SceneObject& screen = AddCanvas("Main Canvas");
    SceneObject& root = AddCanvas("Popup Manager");
    SceneObject& area = SceneObject::Create("Area", &root);
    PopupManager& manager = root.Add<PopupManager>([&](auto& added) { added.contents = &area; });
};

}

TEST_F(PopupTest, OnlyTheTopOneReacts) {
    SceneObject &first = AddPopup(), &second = AddPopup(), &third = AddPopup(), &fourth = AddPopup();
    for (SceneObject* popup : {&first, &second, &third}) manager.Open(*popup);
    EXPECT_FALSE(Reacts(screen) || Reacts(first) || Reacts(second));
    EXPECT_TRUE(Reacts(third));
    // Closing one in the middle leaves the others their orders, and the next to open goes above
    // the highest: 40, though only three are open then. The closed second still has its 20.
    manager.Close(second);
    manager.Open(fourth);
    EXPECT_EQ((std::vector{Order(first), Order(second), Order(third), Order(fourth)}), (std::vector{10, 20, 30, 40}));
    manager.Close();
    EXPECT_TRUE(Reacts(third));
    Destroy(third);
    Frame();
    // Third went without a Close, and no count was sent for it. This one call drops it and closes
    // first too, so the count goes from 2 to 0.
    manager.Close();
    EXPECT_TRUE(Reacts(screen)) << "one that was destroyed while open is passed over";
    EXPECT_EQ(counts, "1 2 3 2 3 2 0 ");
    manager.Open(second);
    EXPECT_EQ(Order(second), 10);
}

TEST_F(PopupTest, GivesWayUntilAnotherOpens) {
    SceneObject &first = AddPopup(), &second = AddPopup();
    manager.Open(first);
    // The popup turns deaf without being closed, so input goes to the screen behind it. Nothing
    // here adds a Popup: Open has given the object one.
    first.Get<Popup>()->GiveWayToFirstClicks();
    EXPECT_TRUE(Reacts(screen) && CanvasGroup::IsDeaf(first));
    manager.Open(second);
    EXPECT_TRUE(!Reacts(screen) && !Reacts(first) && Reacts(second));
    manager.Close(first);
    EXPECT_TRUE(!Reacts(screen) && Reacts(second)) << "who closes early leaves nothing open";
}

TEST_F(PopupTest, HearsNoPressThatWasMeantForWhatLayThere) {
    SceneObject& popup = AddPopup();
    popup.Add<Image>();
    Button& button = popup.Add<Button>();
    int clicks = 0;
    button.onClick.listeners.Add([&] { ++clicks; });
    manager.Open(popup);
    // One frame of a whole second must not use up the time in which presses are ignored, so the
    // click right after it does nothing.
    Frame(1);  // it takes long to open: the player sees it only now
    Click({200, 150});
    EXPECT_EQ(clicks, 0);
    button.Click();
    EXPECT_EQ(clicks, 1) << "who answers for the player needn't wait";
    for (int i = 0; i < 15; ++i) Frame();
    Click({200, 150});
    EXPECT_EQ(clicks, 2);
}

TEST_F(PopupTest, FadesOutWithItsButtonsAsTheyWere) {
    SceneObject& popup = AddPopup();
    popup.Add<Image>();
    Button& button = popup.Add<Button>();
    manager.Open(popup);
    // Takes input away but keeps the look: the button refuses clicks, yet its state stays Normal.
    popup.Get<Popup>()->Retire();
    EXPECT_FALSE(button.IsInteractable());
    EXPECT_EQ(button.GetState(), ControlState::Normal);
    // The area was made without a CanvasGroup, hence GetOrAdd. A group above the popup still has
    // its say over the look.
    popup.GetParent()->GetOrAdd<CanvasGroup>()->SetInteractable(false);
    EXPECT_EQ(button.GetState(), ControlState::Disabled) << "what stands above it darkens it all the same";
}

TEST_F(PopupTest, WhatShowsNothingDarkensNothing) {
    SceneObject &popup = AddPopup(), &cover = AddPopup();
    popup.Add<Image>();
    const Button& button = popup.Add<Button>();
    // Added before Open, so that the manager meets a popup that already says it doesn't darken. It
    // takes input from the one below all the same.
    cover.Add<Popup>().darkens = false;
    manager.Open(popup);
    manager.Open(cover);
    EXPECT_FALSE(button.IsInteractable());
    EXPECT_EQ(button.GetState(), ControlState::Normal);
    manager.Close(cover);
    manager.Open(AddPopup());
    EXPECT_EQ(button.GetState(), ControlState::Disabled);
}

// Two are open: mine goes, others is Manual and stays. Two were never opened: leftOver lies in a
// system area and goes, elsewhere lies under another parent and stays. What stays open no longer
// keeps input from the screen.
TEST_F(PopupTest, ClearLeavesWhatOthersDestroy) {
    SceneObject &mine = AddPopup(), &others = AddPopup();
    mine.Add<DestroyMask>();
    others.Add<DestroyMask>().policy = DestroyPolicy::Manual;
    manager.Open(mine);
    manager.Open(others);
    SceneObject &leftOver = AddPopup(), &elsewhere = AddCanvas("Toast", &SceneObject::Create("Overlay", &root));
    leftOver.Add<DestroyMask>();
    elsewhere.Add<DestroyMask>();
    manager.systemAreas = {&area};
    manager.Clear();
    EXPECT_TRUE(leftOver.IsDestroyed() && !elsewhere.IsDestroyed());
    EXPECT_TRUE(mine.IsDestroyed() && !others.IsDestroyed() && Reacts(screen));
    EXPECT_EQ(manager.Peek()->sceneObject, &others);
    EXPECT_EQ(counts, "1 2 1 ");
}

TEST_F(PopupTest, AMachinesPopupComesBackWhenItHasPlayed) {
    SceneObject& machine = SceneObject::Create("Machine");
    SceneObject& object = AddCanvas("Bonus", &machine);
    bool prepared = false;
    // By the time this returns, before a frame has passed, the callback has run and the object has
    // moved from the machine to the area.
    const Routine open = object.Add<BonusPopup>().OpenPopup([&] { prepared = true; });
    EXPECT_TRUE(prepared && manager.popupCount() == 1 && object.GetParent() == &area);
    Frame();
    EXPECT_TRUE(!open.IsRunning() && manager.popupCount() == 0 && object.GetParent() == &machine);
}

TEST_F(PopupTest, AScreenOutOfABundleOpensAsOne) {
    const TestFolders folders;
    AddBundle("lobby",
              {{"Shop.object.json", R"({"name": "Shop", "components": [{"type": "Canvas"}, {"type": "CanvasGroup"}]})"},
               {"ShopScene.json", R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                   {"bundleName": "lobby", "assetName": "Shop", "uniqueName": "Shop"}]})"}});
    auto& button = screen.Add<SceneUtils>([&](SceneUtils& made) {
        made.bundleName = "lobby";
        made.parent = &area;
        made.isPopup = true;
    });
    button.SendSceneEvent("ShopScene");
    // Loading may take several frames. ASSERT rather than EXPECT, since the result of Peek is
    // dereferenced next.
    ASSERT_TRUE(RunFramesUntil(world, [&] { return manager.Exist(); }));
    SceneObject& shop = *manager.Peek()->sceneObject;
    EXPECT_EQ(area.Find("Shop"), &shop);
    EXPECT_TRUE(shop.IsActive() && Order(shop) == 10 && !Reacts(screen));
    manager.Close(shop);
    EXPECT_TRUE(!manager.Exist() && Reacts(screen));
    EXPECT_EQ(counts, "1 0 ");
}

TEST_F(PopupTest, GraphsOpenThemAndTellWhoDidIt) {
    GraphOwner& owner = SceneObject::Create("Caller").Add<GraphOwner>();
    SceneObject& popup = AddPopup();
    owner.GetBlackboard()->SetValue("popup", Ref(&popup));
    Blackboard& its = popup.Add<BlackboardHolder>().GetBlackboard();
    // The empty Owned<T> only tells which kind of task to read; Read fills it from the JSON, and
    // returning the parameter moves it out.
    const auto run = [&]<class T>(Owned<T> task, const char* json) {
        Content content("graph.json");
        TypeOf<Owned<T>>().Read(&task, Json::Parse(json), content);
        return task;
    };
    run(Owned<ActionTask>(), R"({"type": "RedoDoror.Tasks.Actions.SimpleOpenContentPopup", "popup": {"$": "popup"}})")
        ->Execute(&owner, owner.GetBlackboard());
    EXPECT_EQ(manager.Peek()->sceneObject, &popup);
    EXPECT_EQ(its.GetValue<Ref<SceneObject>>("caller"), owner.sceneObject);
    EXPECT_TRUE(run(Owned<ConditionTask>(), R"({"type": "RedoDoror.Tasks.Conditions.CheckPopupCount", "valueB": 1})")
                    ->CheckOnce(&owner, owner.GetBlackboard()));
}
