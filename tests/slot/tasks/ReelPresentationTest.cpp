/*
 * Checks tasks that change how a machine looks: spinning and placing by reel, shared clip windows,
 * symbol graphs, videos and conditions on context elements. The fixture builds three reels and
 * publishes the machine as a blackboard variable, because tasks find their target by variable
 * name. Results are read from the components or, for clipping, from pixels of a drawn frame. Work
 * that is spread over time, such as copying graphs or preparing a video, needs frames to be run
 * before it is checked.
 */
#include <fmt/format.h>

#include <thread>

#include "TestFolders.h"
#include "engine/app/Screen.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/ImageFile.h"
#include "engine/draw/SortingGroup.h"
#include "engine/motion/video/Video.h"
#include "graph/tasks/ConditionTask.h"
#include "slot/TestMachine.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "spare/slot/engine/SymbolController.h"
#include "ui/clipping/SpriteImage.h"
#include "ui/context/ContextProperties.h"

using namespace RedoDoror;

namespace Test {

// An element with a float to compare. Its 1.04 lies close to 1.0 without being equal, which tells
// a tolerant comparison from an exact one.
class Dial : public ContextElement, public IContextFloatProperty {
    OBJECT(Dial)

    float value = 1.04f;
    void SetFloatProperty(float newValue) override { value = newValue; }
    float GetFloatProperty() const override { return value; }
};
DESCRIBE(Dial, ContextElement)

class Unlit : public ContextElement {
    // Has no float property, for the case where a condition is pointed at the wrong kind of
    // element.
    OBJECT(Unlit)
};
DESCRIBE(Unlit, ContextElement)

struct ReelPresentationTest : TestMachine {
    ReelPresentationTest() {
        for (int reel = 0; reel < 3; ++reel) FillStrip(reel, "0123456789");
        CreateReels();
        Var("machine", machine.sceneObject);
    }
    void Var(const char* name, SceneObject* object) { Blackboard::Of(game)->SetValue(name, Ref(object)); }
    // The target must have been stored with Var under the name given in "on". The fields follow a
    // comma, so they cannot be empty, and a task that does not succeed at once fails the test.
    void RunTask(std::string_view type, std::string_view on, std::string_view fields) {
        const std::string task =
            fmt::format(R"({{"type": "RedoDoror.Tasks.Actions.{}", "on": {{"$": "{}"}}, {}}})", type, on, fields);
        EXPECT_EQ(Run(task), Status::Success) << task;
    }
};

}

using namespace Test;

TEST_F(ReelPresentationTest, ReelsPlayActionsAndLendTheirPlace) {
    RunTask("PlayReelAction", "machine", R"("reelIndex": 1, "actionIndex": 0)");
    world.Frame(0.02);
    EXPECT_TRUE(machine.GetReel(1).movement->IsSpinning());
    EXPECT_FALSE(machine.GetReel(0).movement->IsSpinning());

    SceneObject& frame = SceneObject::Create("Frame", machine.sceneObject);
    auto& rectangle = frame.Add<Rectangle>();
    auto& group = frame.Add<SortingGroup>();
    Var("frame", &frame);
    RunTask("MoveToReelPosition", "frame", R"("slotMachine": {"$": "machine"}, "reelIndex": 2)");
    EXPECT_EQ(rectangle.GetAnchoredPosition(), machine.GetReel(2).rectTransform->GetAnchoredPosition());
    // Rules out that the positions agree merely because both are zero.
    EXPECT_NE(rectangle.GetAnchoredPosition(), Vector2());

    SortingLayer::Add("Top");
    RunTask("SetSortingGroup", "frame", R"("sortingOrder": 5)");
    // Gives only the layer; the order 5 from the run before has to survive.
    RunTask("SetSortingGroup", "frame", R"("sortingLayerName": "Top")");
    EXPECT_EQ(group.sortingLayer.GetName(), "Top");
    EXPECT_EQ(group.sortingOrder, 5);
}

TEST_F(ReelPresentationTest, SeveralReelsShareAWindow) {
    Screen::Current().width = Screen::Current().height = 100;
    // Half the height is 300 units, so 600 units fill 100 pixels, 6 units to each.
    const Camera& camera =
        SceneObject::Create("Camera").Add<Camera>([](Camera& added) { added.orthographicSize = 300; });
    Material material;
    Texture white{1, 1}, frame{100, 100};
    white.EditPixels()[0] = ToPixel(Color());
    Picture picture{white};
    // One pixel of the picture becomes 600 units wide, as much as the camera sees.
    picture.pixelsPerUnit = 1.0f / 600;

    // A picture over the whole screen, behind the window of the first reel.
    std::vector<SpritePanel*> panels;
    for (const auto& reel : machine.reels)
        panels.push_back(&reel->sceneObject->Add<SpritePanel>([&](SpritePanel& panel) {
            panel.SetMaterial(&material);
            panel.clipping = Clipping::SoftClip;
            panel.clipRange = reel->GetClipRange();
        }));
    SceneObject& object = SceneObject::Create("Picture", machine.reels[0]->sceneObject);
    object.Add<SpriteRenderer>([&](SpriteRenderer& sprite) { sprite.sprite = &picture; });
    object.Add<SpriteImage>();
    // Draws a frame and tells whether the picture shows at a cell. Row 1 is the middle of a reel
    // and rows are 110 units apart, so row -1 lies 220 units above it, about 37 pixels. Screen and
    // pixel rows count from opposite ends, hence the 99 - y.
    const auto seen = [&](int column, int row) {
        world.Frame(0.02);
        DrawPass().DrawFrame(frame);
        const Vector3 middle = machine.reels[column]->sceneObject->WorldPosition();
        const Vector2 at = camera.WorldToScreen(middle + Vector3(0, 110 * static_cast<float>(1 - row), 0));
        return frame.GetPixels()[static_cast<size_t>(99 - at.y) * 100 + static_cast<size_t>(at.x)] ==
               white.GetPixels()[0];
    };
    EXPECT_TRUE(seen(0, 0));
    EXPECT_FALSE(seen(0, -1));
    EXPECT_FALSE(seen(1, 0));

    // The end is not included, so 1 to 1 names no reel and the window keeps its width of 100.
    RunTask("MergeClipRange", "machine", R"("begin": 1, "end": 1)");
    EXPECT_EQ(panels[1]->clipRange.z, 100);
    RunTask("MergeClipRange", "machine", R"("begin": 0, "end": 3)");
    // Three reels of 100 with gaps of 10 make 320. Each panel holds the same window relative to
    // its own reel, so x is -110, 0 and 110.
    for (int reel = 0; reel < 3; ++reel)
        EXPECT_EQ(panels[reel]->clipRange, Vector4(110 * static_cast<float>(reel - 1), 0, 320, 320));
    EXPECT_TRUE(seen(0, 0));
    // The picture belongs to the first reel and is seen at the third, through the widened window.
    EXPECT_TRUE(seen(2, 2));
    EXPECT_FALSE(seen(2, -1));

    // Rows that have grown at the top are in the window too.
    machine.GetReel(1).ExpandTop(1);
    RunTask("MergeClipRange", "machine", R"("begin": 0, "end": 2)");
    EXPECT_TRUE(seen(1, -1));
    EXPECT_TRUE(seen(0, 2));
    // Merging again replaces the earlier window, so the third reel, now left out, no longer shows
    // the picture.
    EXPECT_FALSE(seen(2, 0));
    // The screen size is not part of the fixture, so it is put back for later tests.
    Screen::Current() = {};
}

TEST_F(ReelPresentationTest, GraphsOfSymbolsAreCopiedLittleByLittle) {
    StateMachine graph;
    SymbolAsset asset;
    asset.graph = &graph;
    // A gap and a graph that occurs twice must both be coped with.
    GlobalSymbolAssets::Instance()->assets = {&asset, nullptr, &asset};
    std::vector<SymbolController*> controllers;
    const auto add = [&](SceneObject& object) {
        auto& owner = object.Add<GraphOwner>();
        controllers.push_back(&object.Add<SymbolController>([&](SymbolController& made) { made.owner = &owner; }));
    };
    for (const auto& symbol : machine.GetSymbols()) add(*symbol->sceneObject);
    // Symbols waiting in the pool need their graphs as well as those on the reels.
    for (const auto& waiting : machine.symbolPool->sceneObject->GetChildren()) add(*waiting);
    Blackboard::Of(game)->SetValue("assets", Ref<SymbolAssets>(GlobalSymbolAssets::Instance()));
    RunTask("LoadSymbolGraphs", "machine", R"("symbolAssets": {"$": "assets"}, "graphLoadInterval": 0.1)");
    // One frame of 0.1 seconds per controller matches the load interval, which leaves time for one
    // controller after another.
    for (size_t i = 0; i < controllers.size(); ++i) world.Frame(0.1);
    for (SymbolController* const controller : controllers) EXPECT_FALSE(controller->TryInstantiateGraph(&graph));
}

TEST_F(ReelPresentationTest, AVideoPlaysOnceItCanBeSeen) {
    const TestFolders folders;
    const auto path = Files::GetFolders().cache / "intro.mp4";
    std::filesystem::copy(InProject("tests/engine/data/shades.mp4"), path);
    // With playsOnEnable off, only the task can start the video.
    auto& video = SceneObject::Create("Video", &game).Add<Video>([](Video& made) { made.playsOnEnable = false; });
    Var("video", video.sceneObject);
    RunTask("VideoSetUrl", "video", fmt::format(R"("url": "{}")", path.string()));

    Content content("graph.json");
    Owned<ActionTask> task;
    TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(R"({"type": "RedoDoror.Tasks.Actions.VideoPlay"})"), content);
    EXPECT_EQ(task->Execute(&video, nullptr), Status::Running);
    EXPECT_FALSE(video.IsPlaying());
    Status status = Status::Running;
    // Preparing takes real time, so the loop sleeps a millisecond per turn and gives up after
    // 2000. Frames of length 0 let the world notice progress without moving its clock.
    for (int i = 0; i < 2000 && status == Status::Running; ++i) {
        world.Frame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        status = task->Execute(&video, nullptr);
    }
    EXPECT_EQ(status, Status::Success);
    EXPECT_TRUE(video.IsPlaying());
    // The task must not leave its listener behind once the video is ready.
    EXPECT_TRUE(video.onPrepared.listeners.IsEmpty());
}

TEST_F(ReelPresentationTest, GraphsCompareWhatAnElementShows) {
    const CapturedLog log;
    Blackboard& blackboard = *Blackboard::Of(game);
    blackboard.SetValue("dial", Ref<ContextElement>(&SceneObject::Create("Dial", &game).Add<Dial>()));
    blackboard.SetValue("lamp", Ref<ContextElement>(&SceneObject::Create("Lamp", &game).Add<Unlit>()));
    // EqualTo allows a small difference: 1.04 equals 1.0, 0.04 away, but not 1.1, 0.06 away.
    // GreaterThan still holds against 1.0. A variable that is not set and an element without the
    // property give false, even when compared with 0.
    const std::tuple<const char*, const char*, const char*, bool> cases[] = {
        {"dial", "EqualTo", "1.0", true},    {"dial", "EqualTo", "1.1", false}, {"dial", "GreaterThan", "1.0", true},
        {"dial", "LessThan", "1.04", false}, {"none", "EqualTo", "0", false},   {"lamp", "EqualTo", "0", false}};
    for (const auto& [element, type, value, expected] : cases) {
        Content content("graph.json");
        Owned<ConditionTask> task;
        const std::string json = fmt::format(R"({{"type": "RedoDoror.Tasks.Conditions.CheckContextFloatProperty",
            "valueA": {{"$": "{}"}}, "checkType": "{}", "valueB": {}}})",
                                             element, type, value);
        TypeOf<Owned<ConditionTask>>().Read(&task, Json::Parse(json), content);
        EXPECT_EQ(task->CheckOnce(&machine, &blackboard), expected) << json;
    }
    EXPECT_TRUE(log.Has("[Context] Lamp is not IContextFloatProperty"));
}
