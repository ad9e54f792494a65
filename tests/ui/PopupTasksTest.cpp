/*
 * Opens and closes popups through tasks and asks the PopupManager which one is on top. Popups
 * built in the test open within a single run. Those described in a bundle are loaded over several
 * frames, so the last two tests run their task again each frame until it is no longer Running. For
 * these, the files are written first, then their folder is opened as a bundle and registered under
 * the same name.
 */
#include <fstream>

#include "RunFrames.h"
#include "core/bundles/AssetBundleManager.h"
#include "engine/content/BundleOpening.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "ui/ElementTasks.h"
#include "ui/popup/DestroyMask.h"
#include "ui/popup/PopupManager.h"

using namespace RedoDoror;

namespace {

// The members build on each other in this order: area goes below popups, and the manager on popups
// gets area as its contents. Changing the order would use objects before they exist.
struct PopupTasksTest : ElementTasks {
    static SceneObject& AddCanvas(const char* name, SceneObject* parent = nullptr) {
        SceneObject& object = SceneObject::Create(name, parent);
        object.Add<Canvas>();
        object.Add<CanvasGroup>();
        return object;
    }
    // Puts a popup below the manager's contents without opening it, and stores it in a variable of
    // its name for the tasks to use.
    SceneObject& AddPopup(const char* name) {
        SceneObject& popup = AddCanvas(name, &area);
        popup.Add<DestroyMask>();
        popup.Add<BlackboardHolder>();
        main.SetValue(name, Ref(&popup));
        return popup;
    }
    std::string Top() const { return manager.Peek() ? manager.Peek()->sceneObject->name : "none"; }

    SceneObject& screen = AddCanvas("Main Canvas");
    SceneObject& popups = AddCanvas("Popup Manager");
    SceneObject& area = SceneObject::Create("Area", &popups);
    PopupManager& manager = popups.Add<PopupManager>([&](auto& added) { added.contents = &area; });
};

}

TEST_F(PopupTasksTest, PopupsOpenAndClose) {
    for (const char* name : {"A", "B", "C"}) {
        AddPopup(name);
        EXPECT_EQ(Do("OpenPopup", fmt::format(R"("popup": {{"$": "{}"}})", name)), Status::Success);
    }
    // B lies between A and C, so closing it leaves C on top.
    DoOn("B", "ClosePopup");
    EXPECT_EQ(Top(), "C");
    // No variable is called "nobody", so the task has no agent and closes C. As B is gone already,
    // A is next.
    DoOn("nobody", "ClosePopupAgent");
    EXPECT_EQ(Top(), "A") << "without an agent the one on top closes";

    const auto clear = Read<ActionTask>("ClearPopup", R"("//": "")");
    // The first run only asks for the clearing: A stays on top until a frame has passed, and the
    // second run then reports Success.
    EXPECT_EQ(clear->Execute(&owner, &main), Status::Running);
    EXPECT_EQ(Top(), "A");
    boards.world.Frame(0.1);
    EXPECT_EQ(Top(), "none");
    EXPECT_EQ(clear->Execute(&owner, &main), Status::Success);
}

TEST_F(PopupTasksTest, ACommonPopupIsToldWhatToAsk) {
    const Blackboard& board = *Blackboard::Of(AddPopup("Ask"));
    EXPECT_EQ(Do("OpenCommonPopup", R"("popup": {"$": "Ask"}, "title": "Leave?", "yesButtonText": "Yes",
        "yesButtonEvent": "Left", "autoCloseYes": true)"),
              Status::Success);
    EXPECT_EQ(Top(), "Ask");
    // The popup learns from "owner" which object opened it, here the panel that runs the task.
    EXPECT_EQ(board.GetValue<Ref<SceneObject>>("owner"), &panel);
    EXPECT_EQ(board.GetValue<std::string>("title") + board.GetValue<std::string>("buttonYesText") +
                  board.GetValue<std::string>("eventButtonYes"),
              "Leave?YesLeft");
    EXPECT_TRUE(board.GetValue<bool>("autoCloseYes"));
    // That is more than the call gives, so fields left out get a variable too. A new field in the
    // task changes this number.
    EXPECT_EQ(board.GetVariables().size(), 14u);
}

TEST_F(PopupTasksTest, ThePlayerIsAskedBeforeAnOfferGoes) {
    const auto folder = Files::GetFolders().content / "lobby0";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Sure.object.json")
        << R"({"name": "Sure", "components": [{"type": "Canvas"}, {"type": "CanvasGroup"}, {"type": "BlackboardHolder"}]})";
    // The description points to the object by bundle and asset name, and uniqueName becomes the
    // name of the popup, which is why "Deal" and not "Sure" is on top later.
    std::ofstream(folder / "Popup Sure Close V2 Scene.json")
        << R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
               {"bundleName": "lobby0", "assetName": "Sure", "uniqueName": "Deal"}]})";
    AssetBundleManager::SetLoadedAssetBundle("lobby0", OpenBundle("lobby0"));
    const auto open = [&](const char* type) {
        const auto task =
            Read<ActionTask>("OpenAreYouSurePopup",
                             fmt::format(R"("OpenAreYouSurePopup.type": "{}", "saveAsPopup": {{"$": "popup"}})", type));
        Status status = Status::Running;
        // The result of the wait isn't needed: if the frames run out, status is still Running and
        // the caller's check fails.
        RunFramesUntil(boards.world, [&] { return (status = task->Execute(&owner, &main)) != Status::Running; });
        return status;
    };
    EXPECT_EQ(open("VIP_DEAL"), Status::Success);
    EXPECT_EQ(Top(), "Deal");
    SceneObject* const popup = main.GetValue<Ref<SceneObject>>("popup");
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->IsActiveInScene());
    EXPECT_EQ(Blackboard::Of(*popup)->GetValue<Ref<SceneObject>>("caller"), &panel);
    // The type selects the scene description to load, and the bundle has none for this one.
    EXPECT_EQ(open("BOOST"), Status::Failure) << "its scene is missing";
}

TEST_F(PopupTasksTest, APopupComesOutOfASceneDescription) {
    // Together with combineApplicationType this turns "shop" into "shop2", the name of the folder
    // and the bundle.
    boards.settings.applicationType = 2;
    const auto folder = Files::GetFolders().content / "shop2";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "Offer.object.json")
        << R"({"name": "Offer", "components": [{"type": "Canvas"}, {"type": "CanvasGroup"}]})";
    std::ofstream(folder / "Offer Scene.json") << R"({"type": "RedoDoror.SceneInfoObject", "serializableSceneInfos": [
        {"bundleName": "shop2", "assetName": "Offer", "uniqueName": "Offer"}]})";
    AssetBundleManager::SetLoadedAssetBundle("shop2", OpenBundle("shop2"));
    // This variable holds the popup manager's object, not the fixture's member of the same name.
    // The tasks look for parentName below it, so "Area" is found and "Nowhere" isn't.
    main.SetValue("screen", Ref(&popups));
    const auto open = [&](const char* fields) {
        const auto task =
            Read<ActionTask>("OpenPopupSceneAsync", fmt::format(R"("bundleName": "shop", "saveAs": {{"$": "offer"}},
                                               "combineApplicationType": true, "parent": {{"$": "screen"}}, {})",
                                                                fields));
        Status status = Status::Running;
        RunFramesUntil(boards.world, [&] { return (status = task->Execute(&owner, &main)) != Status::Running; });
        return status;
    };
    EXPECT_EQ(open(R"("assetName": "Offer Scene", "parentName": "Area", "setActive": true)"), Status::Success);
    EXPECT_EQ(Top(), "Offer");
    SceneObject* const popup = main.GetValue<Ref<SceneObject>>("offer");
    ASSERT_TRUE(popup);
    EXPECT_TRUE(popup->IsActive());
    EXPECT_EQ(popup->GetParent(), &area);
    EXPECT_EQ(open(R"("assetName": "Offer Scene", "parentName": "Nowhere")"), Status::Failure);
    EXPECT_EQ(open(R"("assetName": "Lost")"), Status::Failure);

    // Taken after the earlier calls, so that only what follows counts.
    const int count = manager.popupCount();
    const auto left = Read<ActionTask>(
        "OpenPopupSceneAsync", R"("bundleName": "shop2", "assetName": "Offer Scene", "parent": {"$": "screen"})");
    EXPECT_EQ(left->Execute(&owner, &main), Status::Running);
    // The graph leaves the task while it is loading. The next call loads the same scene to its
    // end, which gives the abandoned load time to finish as well, and just one popup may be added.
    left->Stop();
    EXPECT_EQ(open(R"("assetName": "Offer Scene", "parentName": "Area")"), Status::Success);
    EXPECT_EQ(manager.popupCount(), count + 1) << "not the one that the graph has left";
}
