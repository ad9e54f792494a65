/*
 * Follows popups from their scene files in a bundle to the screen and back. The fixture builds a
 * bundle of small scenes and a PopupManager with an ordinary and an upright area; Await runs a
 * load to its end and gives back the popup. The tests then look at three things: where the popup
 * hangs, whether it is active and on the manager's stack, and which variables its blackboard
 * holds. A popup is made inactive first, filled, and then opened.
 */
#include "AddBundle.h"
#include "BuildScene.h"
#include "RunFrames.h"
#include "TestFolders.h"
#include "app/popup/CommonPopups.h"
#include "app/popup/MetaPopupUtils.h"
#include "app/popup/ShopScene.h"
#include "blackboard/Boards.h"
#include "engine/ui/layout/Rectangle.h"
#include "ui/context/ContextProperties.h"
#include "ui/context/ContextUtils.h"
#include "ui/popup/PopupManager.h"

using namespace Korvane;
using namespace Korvane::MetaPopupUtils;
using ClientModels::Orientation;

namespace Test {

struct MetaPopupTest : testing::Test {
    MetaPopupTest() {
        // All scenes share this one popup and differ in their unique names, so an object's name
        // tells which scene it came from. It has a single button, which the question popup needs
        // for its answer.
        const std::string popup = R"({"name": "Popup", "components": [
            {"type": "Canvas"}, {"type": "CanvasGroup"}, {"type": "BlackboardHolder"},
            {"type": "RedoDoror.ContextCompositor"}], "children": [{"name": "Frame", "children": [
            {"name": "Button Yes", "components": [{"type": "Button"},
                                                  {"type": "RedoDoror.ContextButton", "button": "."}]}]}]})";
        const auto scene = [](const std::string& name) {
            return R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
                       {"bundleName": "lobby0", "assetName": "Popup", "uniqueName": ")" +
                   name + "\"}]}";
        };
        const std::string loading = scene("Loading"), yesNo = scene("Yes No"), shop = scene("Shop"),
                          shopVertical = scene("Shop Vertical"), pages = scene("Pages");
        AddBundle("lobby0", {{"Popup.object.json", popup.c_str()},
                             {"Loading Full Scene.json", loading.c_str()},
                             {"Popup Common Yes No Scene.json", yesNo.c_str()},
                             {"Popup Information Scene.json", pages.c_str()},
                             {"Shop Scene.json", shop.c_str()},
                             {"Shop Vertical Scene.json", shopVertical.c_str()}});
    }

    // What the load ends with.
    SceneObject* Await(const Task<Ref<SceneObject>>& load) {
        // Stays null when the load fails, since the callback, which takes a reference, has no
        // popup to be called with.
        Ref<SceneObject> loaded;
        OpenPopupAsync(&manager, load, [&](SceneObject& popup) { loaded = &popup; });
        RunFramesUntil(boards.world, [&] { return !load.IsRunning(); });
        return loaded;
    }
    // Null when no popup is open.
    SceneObject* Top() const { return manager.Peek() ? manager.Peek()->sceneObject : nullptr; }
    template <class T>
    static T Read(SceneObject& popup, const char* key) {
        // A variable that is missing reads as T(), so an empty text and one that was never set
        // look the same to the tests.
        return BlackboardUtils::FindVariable<T>(Blackboard::Of(popup), key).Or(T());
    }

    TestFolders folders;
    Boards boards;
    // Room, 600 by 900, is what the upright area takes its shape from. Area and Vertical Scale
    // Anchor are the parents that the tests expect for ordinary and upright popups.
    SceneObject& root = ::Build(R"({"name": "Popup Manager", "components": [{"type": "RedoDoror.PopupManager"}],
        "children": [{"name": "Area"}, {"name": "Interaction"}, {"name": "Vertical Area", "components": [
            {"type": "Rectangle"}, {"type": "Korvane.VerticalRectController", "pivotRect": "../Room"}],
            "children": [{"name": "Vertical Scale Anchor", "components": [
                {"type": "Korvane.VerticalAreaController", "maxScale": [2, 2, 2]}]}]},
            {"name": "Room", "components": [{"type": "Rectangle", "sizeDelta": [600, 900]}]}]})");
    PopupManager& manager = *root.Get<PopupManager>();
    SceneObject& area = *root.Find("Area");
};

}

using namespace Test;

TEST_F(MetaPopupTest, PopupsAreLoadedThenOpenedThenClosed) {
    SceneObject* const first = Await(SimpleOpenPopupCoroutine("Popup Information Scene"));
    ASSERT_TRUE(first);
    EXPECT_EQ(first->GetParent(), &area);
    // Loading alone neither shows the popup nor puts it on the stack; that is left to OpenPopup.
    EXPECT_FALSE(first->IsActive() || manager.Exist());
    OpenPopup(first);
    EXPECT_TRUE(first->IsActive());
    SceneObject* const loading = OpenLoadingPopup();
    EXPECT_EQ(Top(), loading);
    // Closes the lower of two popups, which must not disturb the one on top.
    ClosePopup(first);
    EXPECT_TRUE(first->IsDestroyed());
    EXPECT_EQ(Top(), loading) << "the one below it is gone";
    // Both calls have to accept null without doing anything.
    ClosePopup(nullptr);
    OpenPopup(nullptr);

    // With true the caller gets the popup inactive and under the parent it named; the call without
    // arguments further down opens it at once.
    SceneObject* const manual = Await(OpenLoadingPopupCoroutine(&root, true));
    EXPECT_EQ(manual->GetParent(), &root);
    EXPECT_FALSE(manual->IsActive());
    SceneObject* const opened = Await(OpenLoadingPopupCoroutine());
    EXPECT_EQ(opened, Top());

    // Emptied so that the last line can only come from the load that fails next.
    boards.log.lines.clear();
    EXPECT_EQ(Await(SimpleOpenPopupCoroutine("Nothing")), nullptr);
    ASSERT_FALSE(boards.log.lines.empty());
    EXPECT_EQ(boards.log.lines.back().text, "Popup loading failure. bundle: lobby0, asset: Nothing");
}

TEST_F(MetaPopupTest, ADeviceHeldUprightHasItsOwnLayoutWhereThereIsRoom) {
    // Returns the path of the loaded popup, which shows both the chosen scene and the area it was
    // put in.
    const auto make = [&](const char* kind) {
        return Await(MakeOrientedSceneCoroutine("lobby0", "Shop Scene", "Shop Vertical Scene", kind))->Path();
    };
    EXPECT_EQ(make(""), "Popup Manager/Area/Shop");
    BlackboardQueryUtils::SetOrientation(Orientation::PORTRAIT);
    // A named kind needs the server's consent even on an upright device, while the empty kind in
    // the next call needs none.
    EXPECT_EQ(make("SHOP"), "Popup Manager/Area/Shop") << "the server has switched it on for nobody";
    EXPECT_EQ(make(""), "Popup Manager/Vertical Area/Vertical Scale Anchor/Shop Vertical");
    // 640 by 960 has the same 2:3 shape as Room with its 600 by 900.
    EXPECT_EQ(root.Find("Vertical Area")->Get<Rectangle>()->GetSize(), Vector2(640, 960));
    Destroy(*root.Find("Vertical Area/Vertical Scale Anchor"));
    root.Find("Room")->Get<Rectangle>()->SetSize({700, 800});
    boards.world.Frame(0.01);
    // With the anchor gone and the room now 700 by 800, upright popups fall back to the ordinary
    // area.
    EXPECT_EQ(PopupManagerVerticalAreaTransform(), &area) << "the room is too short";
}

TEST_F(MetaPopupTest, TheCommonPopupsKnowWhatToShow) {
    int answers = 0;
    SceneObject& question = *OpenYesNo("Leave?", [&] { ++answers; });
    EXPECT_EQ(question.GetParent(), &root);
    EXPECT_EQ(Top(), &question);
    // The text for No was not passed in, so it must come from a default.
    EXPECT_EQ(Read<std::string>(question, "text") + Read<std::string>(question, "buttonNoText"), "Leave?No");
    // The click goes through the context element, found by name below the popup, and not through
    // the callback itself; that proves the button is wired to it.
    ContextUtils::FindElement(question.Get<ContextElement>(), "Button Yes", ContextSearchingType::ChildrenDeepSearch)
        ->Cast<IContextClickable>()
        ->DoClick();
    EXPECT_EQ(answers, 1);

    // A variable the common popups know nothing of, set to see that filling the popup again leaves
    // it alone.
    BlackboardUtils::SetOrCreateValue(Blackboard::Of(question), "owner", &area);
    SetCommonOKPopupData(question, nullptr, "Welcome", "Thanks");
    // Both texts are joined to check two things at once: the title is new, and the null text has
    // replaced the earlier "Leave?" with nothing.
    EXPECT_EQ(Read<std::string>(question, "title") + Read<std::string>(question, "text"), "Welcome");
    EXPECT_EQ(Read<Ref<SceneObject>>(question, "owner"), &area);
    for (const char* const flag : {"autoCloseYes", "autoCloseNo", "autoCloseX", "useCloseButton", "useBackButton"})
        EXPECT_TRUE(Read<bool>(question, flag)) << flag;

    // The callback runs once the popup knows its bundle but before it is active, so a caller can
    // still fill it without the player seeing the change.
    SceneObject& pages = *Await(OpenCommonInformationPopupCoroutine(
        &area, {.pageCount = 3, .infoTemplateFormat = "Page {0}"}, [](SceneObject& popup) {
            EXPECT_FALSE(popup.IsActive());
            EXPECT_EQ(Read<std::string>(popup, "bundle"), "lobby0");
        }));
    EXPECT_EQ(Top(), &pages);
    EXPECT_EQ(Read<int>(pages, "pageCount"), 3);
}

TEST_F(MetaPopupTest, WhoOpensTheShopCanWaitForItsEnd) {
    Ref<SceneObject> shop;
    const Routine visit = OpenYieldingShopSceneCoroutine({.caller = &area, .isCoinShop = false, .contextId = "lobby"},
                                                         [&](SceneObject& scene) { shop = &scene; });
    visit.Start(&manager);
    // The loading popup is up as soon as the routine starts, before a frame has run.
    EXPECT_EQ(Top()->name, "Loading");
    ASSERT_TRUE(RunFramesUntil(boards.world, [&] { return shop && shop->IsActive(); }));
    EXPECT_EQ(Top(), shop);
    // One popup means that the loading popup has been taken away and the shop is alone on the
    // stack.
    EXPECT_EQ(manager.popupCount(), 1) << "nothing loads any more";
    // isCoinShop = false selects tab 1 and the gem shop; the contextId arrives as "_biContextID".
    EXPECT_EQ(Read<int>(*shop, "initTabIndex"), 1);
    EXPECT_EQ(Read<ClientModels::ShopType>(*shop, "gemShopType"), ClientModels::ShopType::GEM);
    EXPECT_EQ(Read<std::string>(*shop, "_biContextID"), "lobby");
    EXPECT_TRUE(visit.IsRunning());
    // An open shop keeps the routine waiting. It goes on when the callee's callback is sent, and
    // ends within the next frame.
    EventSender::SendCalleeCallback(shop);
    boards.world.Frame(0.01);
    EXPECT_FALSE(visit.IsRunning());
}
