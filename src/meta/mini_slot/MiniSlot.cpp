/*
 * Takes a small slot machine through building, spinning and stopping, with the stops handed in by
 * the caller. The stops travel under the key "stops" to the configured tasks, and the outcome is
 * then read from the machine's slot data, which decides the suspense, the lights and the win. The
 * reel sets have to be published before Build makes strips from them; after that each round is
 * Spin followed by StopAt. A flag, cleared by Spin, lets a hurry cut short the waits of a StopAt
 * that is already running.
 */
#include "meta/mini_slot/MiniSlot.h"

#include "blackboard/BlackboardTree.h"
#include "blackboard/MainBlackboard.h"
#include "core/events/MessageDispatcher.h"
#include "engine/object/World.h"
#include "slot/engine/records/SlotData.h"
#include "slot/engine/records/SymbolWin.h"
#include "slot/engine/reels/machine/SlotMachineMovement.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/reels/strips/ReelStrips.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/sound/LoopedSound.h"
#include "slot/engines2/meta/MetaSlotMachine.h"
#include "slot/machine/Awaiting.h"

namespace Korvane {

using ZaruDovido::Slot::RunTask;

MetaSlotMachine& MiniSlot::machine() const { return *Ref(Get<MetaSlotMachine>()); }

void MiniSlot::SetStops(const List<int>& stops) const { Blackboard::Of(*sceneObject)->SetValue("stops", stops); }

void MiniSlot::PublishReelSets(const List<List<List<int>>>& reelSets) {
    using namespace BlackboardUtils;
    // The old list goes first, so the new sets replace those of an earlier machine. The nesting is
    // what the task that makes the strips reads: sets, then sequences, then the symbols under the
    // wrapper key.
    Blackboard* const info = GetOrCreateBlackboard(MainBlackboard::Get(), "gemJackpotEnterInfo");
    DestroyBlackboardList(info, "reelSetList");
    SetOrCreateList<List<List<int>>>(
        info, "reelSetList", reelSets, [](Blackboard& reelSet, const List<List<int>>& strips) {
            SetOrCreateList<List<int>>(
                &reelSet, "reelSequenceList", strips,
                [](Blackboard& reel, const List<int>& strip) { SetOrCreateValue(&reel, LIST_WRAPPER_KEY, strip); });
        });
}

Routine MiniSlot::Build(List<int> stops) {
    List<int> hidden;  // the machine begins with the symbols above those that show
    // Stops {0, 5} become {-1, 4}, so the build task has to cope with a place before the strip's
    // start.
    for (const int stop : stops) hidden.push_back(stop - 1);
    SetStops(hidden);
    // The strips are shared by the machines, so a second one reuses them. They come before the
    // build, which selects its set among them.
    if (!MetaSlotMachineGlobalReelStrips::Instance()) co_await RunTask(this, makeStrips);
    co_await RunTask(this, build);
}

void MiniSlot::Spin() {
    // Cleared here and not in StopAt, so a hurry between the two still counts.
    isHurried = false;
    onSpin();
    machine().Skip();
    MessageDispatcher::Dispatch("OnSlotEvent", {"SpinMetaSlotMachine", machine().slotIndex});
    for (const auto& reel : machine().reels) reel->movement->Spin();
}

Routine MiniSlot::StopAt(List<int> stops) {
    SetStops(stops);
    co_await RunTask(this, setResult);
    MessageDispatcher::Dispatch("OnSlotEvent", {"StopMetaSlotMachine", machine().slotIndex});
    for (const auto& reel : machine().reels) {
        // Each wait begins after the reel before was told to stop, so the stops add up: five plain
        // reels at 0.4 seconds take about 2.
        co_await AwaitTurnOf(reel);
        reel->movement->Stop();
    }
    // Read after the loop, so a hurry during any reel's turn leads here.
    if (isHurried)
        for (const auto& reel : machine().reels) reel->movement->ForceStop();
    while (machine().movement->IsSpinning()) co_await NextFrame();
    machine().movement->OnStoppedSlotMachine();
}

// One that may still complete a win keeps the player waiting, with a frame that throbs.
Routine MiniSlot::AwaitTurnOf(Ref<BaseReel> reel) {
    const bool isExpected = machine().GetSlotData()->expectation.expectations.at(reel->reelIndex);
    std::optional<LoopedSound> sound;
    while (isExpected && !isHurried && reel->reelIndex > 0 &&
           !machine().reels.at(reel->reelIndex - 1)->movement->IsStopped())
        co_await NextFrame();  // the reason for the suspense is still on its way
    if (isExpected && !isHurried) {
        sound.emplace("Suspense");
        reel->Play("Suspense");
    }
    // A plain reel waits 0.4 seconds by default, an expected one 1.5, counted from when the reel
    // before it stands still.
    for (float time = 0; !isHurried && time < (isExpected ? suspense : stopInterval);
         time += World::Current().clock.delta)
        co_await NextFrame();
    // Holds a value just when the suspense began, so a hurried reel that had started to throb is
    // still relieved.
    if (sound) reel->Play("Relief");
}

// Reel 0 plays Reel_Stop_1; reel 4 and those after it share Reel_Stop_5.
void MiniSlot::PlayReelStop(int reel) const { GSManager::Play(fmt::format("Reel_Stop_{}", std::min(reel, 4) + 1)); }

void MiniSlot::LightUpAwaited(int reel) const {
    for (const auto [column, row] : machine().GetSlotData()->expectation.expectationSpots.at(reel))
        LightUp(column, row);
}

int MiniSlot::GetSymbol(int column, int row) const {
    return machine().GetSlotData()->deck->GetSymbol(column, row)->symbol;
}

Vector3 MiniSlot::GetReelPosition(int column) const { return machine().reels.at(column)->sceneObject->WorldPosition(); }

void MiniSlot::LightUp(int column, int row) const { machine().GetSymbol(column, row)->Play("Stop Effect"); }

int MiniSlot::ShowWin(int symbol, int row) const {
    const SlotData& slot = *machine().GetSlotData();
    SymbolWin win{.symbolIndex = symbol};
    for (int column = 0; column < slot.column; ++column)
        if (GetSymbol(column, row) == symbol) win.cells.push_back({column, row});
    // Cells need not be neighbours to count. Without a match no event goes out and the result is
    // 0.
    if (!win.cells.empty())
        MessageDispatcher::Dispatch("OnWinEvent",
                                    {"TotalMetaSlotMachineWin", machine().slotIndex, List<SymbolWin>{win}});
    return static_cast<int>(win.cells.size());
}

DESCRIBE(MiniSlot, Component, FIELDS(makeStrips, build, setResult, stopInterval, suspense, onSpin),
         OPERATIONS(Hurry, PlayReelStop, LightUpAwaited))

}
