/*
 * Lets a graph act on a machine and on what lies around its reels: movement, position, clip
 * windows, sorting and the graphs of the symbols. Each task reads its parameters when it is
 * performed and works straight on its agent, and no state passes from one task to another. The
 * clip windows are worked out by a helper that takes plain numbers, apart from its task. Graph
 * loading is spread over time by a coroutine, for which its task doesn't wait.
 */
#include <fmt/format.h>

#include "engine/draw/SortingGroup.h"
#include "engine/ui/layout/Rectangle.h"
#include "graph/AnyParameter.h"
#include "graph/tasks/InstantTask.h"
#include "slot/engine/reels/machine/SlotMachine.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/symbols/SymbolAssets.h"
#include "spare/slot/engine/SymbolController.h"
#include "ui/clipping/SpritePanel.h"

// What a machine does around its reels, which go on as they are.
namespace RedoDoror {

namespace ReelClipRangeUtils {

// Shows the reels from begin to below end through one window, so that a symbol can reach over several of them.
static void MergeClipRange(const BaseSlotMachine& machine, int begin, int end) {
    // Returns before the first GetReel, so an empty or reversed range asks for no reel at all.
    if (begin >= end) return;
    Grid bounds = machine.GetReel(begin);
    for (int i = begin + 1; i < end; ++i) GridUtils::Merge(bounds, machine.GetReel(i));
    const float step = machine.cellSize().x + machine.spacing().x;
    Vector4 range = GridUtils::GetClipRange(bounds, machine.cellSize(), machine.spacing());
    range.x = -0.5f * step * static_cast<float>(bounds.ColumnCount() - 1);
    // Each reel gets the same window except for x, which grows by one step per reel. Three reels
    // of one column and a step of 100 get -100, 0 and 100. The step is in the loop header so that
    // a reel without a panel still moves x on for the next one.
    for (int i = begin; i < end; ++i, range.x += step)
        if (auto* const panel = machine.GetReel(i).Get<SpritePanel>()) panel->clipRange = range;
}

}

namespace Tasks::Actions {

namespace {

class PlayReelAction : public InstantOn<SlotMachine> {
    OBJECT(PlayReelAction)

    Parameter<int> reelIndex, actionIndex;

    std::string info() const override {
        return fmt::format("Reel({0}).Play({1})", reelIndex.Text(), actionIndex.Text());
    }

protected:
    void Perform() override { agent->GetReel(reelIndex).movement->Play(actionIndex.Get()); }
};
DESCRIBE(PlayReelAction, InstantTask, FIELDS(reelIndex, actionIndex))

// Puts something over a reel.
class MoveToReelPosition : public InstantOn<Rectangle> {
    OBJECT(MoveToReelPosition)

    Parameter<Ref<SceneObject>> slotMachine;
    Parameter<int> reelIndex;

    std::string info() const override { return fmt::format("Move({0})", reelIndex.Text()); }

protected:
    void Perform() override {
        const BaseSlotMachine& machine = *Ref(slotMachine.Get()->Get<BaseSlotMachine>());
        // The position is copied without converting it between parents, so the two line up only if
        // both rectangles are anchored alike under matching parents.
        agent->SetAnchoredPosition(machine.GetReel(reelIndex).rectTransform->GetAnchoredPosition());
    }
};
DESCRIBE(MoveToReelPosition, InstantTask, FIELDS(slotMachine, reelIndex))

class MergeClipRange : public InstantOn<BaseSlotMachine> {
    OBJECT(MergeClipRange)

    Parameter<int> begin, end;  // the end isn't included

    std::string info() const override { return fmt::format("Merge Clip Range {0} to {1}", begin.Text(), end.Text()); }

protected:
    // The call is qualified because the bare name means this class here.
    void Perform() override { ReelClipRangeUtils::MergeClipRange(*agent, begin, end); }
};
DESCRIBE(MergeClipRange, InstantTask, FIELDS(begin, end))

class SetSortingGroup : public InstantOn<SortingGroup> {
    OBJECT(SetSortingGroup)

    Parameter<std::string> sortingLayerName;
    FreeParameter sortingOrder;  // a number; none leaves it as it is
    // Set anew at each run before it is read, so a value that comes from content has no effect.
    bool changeOrder = false;

    std::string info() const override {
        return fmt::format("Set Sorting Group {}, {}", sortingLayerName.Text(), sortingOrder.Text());
    }

protected:
    void Perform() override {
        const Value order = sortingOrder.Get();
        changeOrder = !order.IsNone();
        agent->SetSortingLayer(sortingLayerName);
        if (changeOrder) agent->SetSortingOrder(order.To<int>());
    }
};
DESCRIBE(SetSortingGroup, InstantTask, FIELDS(sortingLayerName, sortingOrder, changeOrder))

// Makes the symbols' copies of their graphs ahead of play, little by little.
class LoadSymbolGraphs : public InstantOn<SlotMachine> {
    OBJECT(LoadSymbolGraphs)

    Parameter<Ref<SymbolAssets>> symbolAssets;
    Parameter<float> graphLoadInterval = 0.05f;

protected:
    void Perform() override {
        // Symbols can share a graph or have none. Each graph is listed once, so no controller is
        // asked twice for the same one.
        auto graphs = List<Ref<StateMachine>>::Empty();
        const auto assets = symbolAssets.Get();
        for (int symbol = 0; symbol < assets->Count(); ++symbol)
            if (const auto graph = assets->GetGraph(symbol); graph && !graphs.Contains(graph)) graphs.push_back(graph);
        Load(agent, graphs, graphLoadInterval);
    }

private:
    // The parameters are taken by value because a coroutine keeps such copies in its frame.
    // References to the locals of Perform would dangle once it has returned.
    static Routine Load(Ref<SlotMachine> machine, List<Ref<StateMachine>> graphs, float interval) {
        // The list is complete before the first wait, so a symbol that moves between pool and
        // reels during loading is neither missed nor visited twice.
        std::vector<Ref<SymbolController>> controllers;
        for (const auto& waiting : machine->symbolPool->sceneObject->GetChildren())
            controllers.push_back(waiting->Get<SymbolController>());
        for (const auto& symbol : machine->GetSymbols()) controllers.push_back(symbol->Get<SymbolController>());
        for (const auto& controller : controllers)
            for (const auto& graph : graphs) {
                if (controller) controller->TryInstantiateGraph(graph);
                // One wait for each pair of controller and graph: 40 controllers and 10 graphs at
                // 0.05 take about 20 seconds.
                co_await Seconds(interval);
            }
    }
};
DESCRIBE(LoadSymbolGraphs, InstantTask, FIELDS(symbolAssets, graphLoadInterval))

}

}

}
