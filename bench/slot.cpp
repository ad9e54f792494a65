// What a slot machine costs: its reels while they spin, and the count of its wins.
#include <fmt/format.h>

#include "Allocations.h"
#include "Figures.h"
#include "blackboard/BlackboardTree.h"
#include "engine/app/Screen.h"
#include "engine/content/Bundle.h"
#include "engine/content/BundleOpening.h"
#include "engine/draw/DrawPass.h"
#include "engine/draw/SortingLayer.h"
#include "engine/files/Files.h"
#include "engine/object/World.h"
#include "engine/ui/Ui.h"
#include "graph/GraphOwner.h"
#include "graph/tasks/ActionTask.h"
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
    const auto read = [&](const std::string& text) {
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
    BlackboardUtils::SetOrCreateList<int64_t>(
        flow->GetBlackboard(), "noPays", List(std::vector<int64_t>(12)), [](Blackboard& symbol, int64_t pay) {
            BlackboardUtils::SetOrCreateValue(&symbol, "value", List(std::vector<int64_t>(15, pay)));
        });
    const std::string lines = R"(, "payLine": {"$": "payLines"})";
    const std::pair<const char*, std::string> calculators[] = {
        {"CalcLineWin", lines + R"(, "ignoreSymbolAttribute": "Scatter1")"},
        {"CalcMixedLineWin", lines},
        {"CalcClassicLineWin", lines},
        {"CalcAdjacentLineWin", lines},
        {"CalcDiscontinuousLineWin", lines},
        {"CalcWayWin", ""},
        {"CalcSpotWin", R"(, "reelCount": 15, "symbolIndices": [0, 1, 2, 3, 4, 5, 6, 7, 8])"},
    };
    for (const auto& [type, fields] : calculators) {
        const auto count = read(fmt::format(R"({{"type": "Korvane.Tasks.Actions.Contents.{}", "column": 5, "row": 3,
            "betCredit": 20, "baseWager": 20, "payTable": {{"$": "noPays"}}, "saveAs": {{"$": "wins"}}{}}})",
                                            type, fields));
        for (int i = 0; i < 10; ++i) run(count);  // what is kept for the next time is made now
        const size_t before = allocations;
        for (int i = 0; i < 1000; ++i) run(count);
        figures.AtMost(fmt::format("allocations but for the list when {} finds nothing", type).c_str(),
                       static_cast<double>(allocations - before) / 1000 - 1, 0);
    }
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
