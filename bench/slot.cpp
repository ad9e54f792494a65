// What a slot machine costs: its reels while they spin, and the count of its wins.
#include "Allocations.h"
#include "Figures.h"
#include "engine/app/Screen.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleOpening.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/SortingLayer.h"
#include "engine/files/Files.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"
#include "graph/runtime/GraphOwner.h"
#include "graph/runtime/tasks/ActionTask.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"

using namespace RedoDoror;

namespace Bench {

void MeasureSpin(World& world, Figures& figures) {
    Screen::Current().width = 1280;
    Screen::Current().height = 720;
    DrawPass pass;
    Texture frame(1280, 720);
    for (const auto& reel : world.Find("Machine")->Get<SlotMachine>()->reels) reel->movement->Spin();
    for (int i = 0; i < 60; ++i) world.Frame(1 / 60.0);
    // With a fixed step in each.
    const auto [move, draw] = QuickestOfTwo(
        300, [&] { world.Frame(0.02); }, [&] { pass.DrawFrame(frame); });
    figures.AtMost("moving the spinning machine for a frame, times drawing it", move / draw, 0.1);
}

void MeasureWins(World& world, Figures& figures) {
    auto* const flow = world.Find("Flow")->Get<GraphOwner>();
    Content content("bench");
    const auto read = [&](const char* text) {
        Owned<ActionTask> task;
        TypeOf<Owned<ActionTask>>().Read(&task, Json::Parse(text), content);
        return task;
    };
    const auto run = [&](const Owned<ActionTask>& task) {
        if (task->Execute(flow, flow->GetBlackboard()) != Status::Success) throw std::runtime_error("the task failed");
    };
    run(read(R"({"type": "ActionList", "actions": [
        {"type": "Korvane.Tasks.Actions.Contents.BeginTurn"},
        {"type": "Korvane.Tasks.Actions.Contents.BeginSpin"},
        {"type": "Korvane.Tasks.Actions.Contents.UpdateDeck", "indices": [2, 19, 1, 17, 30]},
        {"type": "Korvane.Tasks.Actions.Contents.ClearDeckMask"}]})"));
    const auto count = read(R"({"type": "Korvane.Tasks.Actions.Contents.CalcLineWin", "column": 5, "row": 3,
        "betCredit": 20, "baseWager": 20, "payTable": {"$": "payTable"}, "payLine": {"$": "payLines"}, "multiplier": 1,
        "ignoreSymbolAttribute": "Scatter1", "saveAs": {"$": "wins"}})");
    for (int i = 0; i < 10; ++i) run(count);  // what is kept for the next time is made now
    const size_t before = allocations;
    for (int i = 0; i < 1000; ++i) run(count);
    figures.AtMost("allocations to find that 20 lines pay nothing, but for the empty list",
                   static_cast<double>(allocations - before) / 1000 - 1, 0);
}

}

int main() {
    World world;
    Ui::Join(world);
    SortingLayer::SetAll(Json::Parse(Files::Read("layers.json")));
    const auto bundle = OpenBundle(Files::GetFolders().content / "machines/golden");
    if (!bundle->BuildScene("golden")) return 1;
    for (int i = 0; i < 10; ++i) world.Frame(1 / 60.0);
    Figures figures;
    Bench::MeasureSpin(world, figures);
    Bench::MeasureWins(world, figures);
    return figures.GetExitCode();
}
