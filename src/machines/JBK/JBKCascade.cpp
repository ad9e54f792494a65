/*
 * Makes the symbols of a window fall out, tumble and fall in again, and wraps matching groups
 * while they land. Spin starts the fall, Stop waits for it before it empties the reels and brings
 * in new symbols, and Tumble replaces single cells in the same way. The components after it react
 * to events: one reports stopped reels, one searches the landed symbols for groups, and the others
 * change the falling speed or play the landing sound.
 */
#include "machines/JBK/JBKCascade.h"

#include "core/events/ChannelBehaviour.h"
#include "engine/object/World.h"
#include "machines/JBK/JBKSymbols.h"
#include "slot/engine/features/FeatureModule.h"
#include "slot/engine/records/ContentCustomData.h"
#include "slot/engine/reels/movement/ReelMovement.h"
#include "slot/engine/sound/GSManager.h"
#include "slot/engine/symbols/movement/BouncingCascadeMove.h"
#include "slot/engine/symbols/movement/SymbolMovement.h"
#include "slot/engine/tasks/events/SlotMachineEventForwarder.h"
#include "slot/machine/MachineEvents.h"

namespace ZaruDovido::Slot::JBK {

namespace {

// From the top down, where a reel has several.
void RemoveRows(BaseReel& reel, int row, int count) {
    // The first row moves down by as many rows as are removed. Tumble later reads from it which
    // reels have a gap.
    reel.beginRow += count;
    reel.RemoveSymbols(row, count);
}

}

void JBKCascadeWindow::Spin(const std::function<bool(Cell)>&) {
    // All cells spin, whatever the caller's filter says, because the whole window falls out.
    ReelWindow::Spin([](Cell) { return true; });
    leaving = FallOut();
}

// After t seconds a symbol has fallen 3200 * t * t: 32 units after 0.1 seconds. The reel with
// index 2 lags by 0.1 seconds, so it only begins then. Each frame moves the symbols by the
// difference between two such distances, so the sum doesn't depend on the frame rate.
Routine JBKCascadeWindow::FallOut() {
    constexpr float SECONDS = 0.6f, LAG = 0.05f, GRAVITY = 6400;  // each reel lags behind the one before
    const auto fallenBy = [](float time) { return time > 0 ? GRAVITY / 2 * time * time : 0; };
    for (float time = 0; time < SECONDS;) {
        co_await NextFrame();
        const float before = std::exchange(time, time + World::Current().clock.delta);
        for (const auto& reel : machine().reels) {
            const float lag = LAG * static_cast<float>(reel->reelIndex);
            reel->TranslateSymbols({0, fallenBy(before - lag) - fallenBy(time - lag), 0});
        }
    }
}

Routine JBKCascadeWindow::Stop() {
    // The old symbols must be gone from view before the loop removes them. Stop therefore takes at
    // least as long as what is left of the fall.
    co_await leaving;
    for (const auto& reel : machine().reels) {
        RemoveRows(*reel, 0, data().row);
        reel->movement->Spin();
    }
    co_await ReelWindow::Stop();
}

Routine JBKCascadeWindow::Tumble(std::vector<Cell> cells) {
    // Sorting by row alone is enough, since it also puts the cells of each reel in order from the
    // top: (0,2), (1,0), (0,1) become (1,0), (0,1), (0,2), as column and row.
    std::ranges::sort(cells, {}, &Cell::row);
    for (const Cell cell : cells) RemoveRows(machine().GetReel(cell.column), cell.row, 1);
    data().expectation = {};
    auto columns = List<SymbolList>::Empty();
    for (const auto& reel : machine().reels) {
        // Only reels that lost a symbol move, yet the deck is built from all of them, since it
        // replaces the whole one.
        if (reel->beginRow > 0) reel->movement->Spin();
        columns.push_back(SymbolList::Empty());
        reel->Visit([&](const BaseSymbol& symbol) { columns.back().push_back(symbol.symbolInfo->Clone()); });
    }
    SetDeck(columns);
    for (const auto& reel : machine().reels) reel->movement->Stop();
    // Waits for one reel after another; a reel that has already stopped costs no frame, so this
    // ends with the slowest.
    for (const auto& reel : machine().reels)
        while (!reel->movement->IsStopped()) co_await NextFrame();
}

void JBKCascadeWindow::Restore() const {
    // The fall must stop first, or its next frame would move the symbols away again from where the
    // loop puts them.
    leaving.Stop();
    for (const auto& reel : machine().reels) reel->UpdateSymbolsTransform();
}

DESCRIBE(JBKCascadeWindow, ReelWindow)

namespace {

// Also tells of each reel that has come to rest.
class JBKSlotMachineEventForwarder : public SlotMachineEventForwarder {
    OBJECT(JBKSlotMachineEventForwarder)

    void OnStoppedReel(int reelIndex) {
        // Goes out on the same event that JBKWrapCandy listens to, but under another name, so it
        // doesn't start a scan.
        MessageDispatcher::Dispatch("OnSlotDetailEvent", {"StoppedReel", machine().slotIndex, reelIndex});
    }
};
DESCRIBE(JBKSlotMachineEventForwarder, SlotMachineEventForwarder, OPERATIONS(OnStoppedReel))

// Wraps each match as soon as enough of its symbols have landed.
class JBKWrapCandy : public SlotChannelBehaviour {
    OBJECT(JBKWrapCandy)

    Ref<BaseSlotMachine> slotMachine;

    JBKWrapCandy()
        : SlotChannelBehaviour("OnSlotDetailEvent", {{"PrepareStoppedSymbol", [this](const EventData&) { Scan(); }}}) {}

private:
    // Each event searches the whole window afresh. A cell that already belongs to a group ends
    // CheckSymbol at once and leaves the group empty, so a group is wrapped once in a scan, from
    // the first of its cells that the loops meet.
    void Scan() {
        const SlotData& slot = *ContentCustomData::GetSlotData(slotIndex);
        check.assign(slot.column * slot.row, false);
        for (int column = 0; column < slot.column; ++column)
            for (int row = 0; row < slot.row; ++row) {
                const int symbol = slot.deck->GetSymbol(column, row)->symbol;
                group.clear();
                if (IsMatchSymbol(symbol)) CheckSymbol(slot, {column, row}, symbol);
                if (group.size() >= MATCH_COUNT) WrapGroup();
            }
    }

    // Collects the connected cells of one symbol by calling itself for the four neighbours;
    // diagonals don't connect. The bounds are tested before the index is used: in a window of 4
    // rows, column 2 and row 1 give 2 * 4 + 1 = 9.
    void CheckSymbol(const SlotData& slot, Cell cell, int symbol) {
        const auto [column, row] = cell;
        if (column < 0 || column >= slot.column || row < 0 || row >= slot.row || check[column * slot.row + row]) return;
        const Ref<BaseSymbol> shown = slotMachine->GetSymbol(column, row);
        // A symbol that still moves ends the group here. It isn't marked, so a later scan can take
        // it in.
        const bool hasLanded = !shown->movement()->IsSpinning() && !shown->movement()->IsStopping();
        if (!hasLanded || shown->symbolIndex() != symbol) return;
        // Marked before the neighbours are visited, or two of them would call each other without
        // end.
        check[column * slot.row + row] = true;
        group.push_back(shown);
        for (const Cell next : {Cell{column, row + 1}, {column, row - 1}, {column + 1, row}, {column - 1, row}})
            CheckSymbol(slot, next, symbol);
    }

    void WrapGroup() const {
        const auto isWrapped = [](const auto& symbol) {
            return Ref(symbol->sceneObject->template GetBelow<JBKMatchBehaviour>())->IsWrapped();
        };
        // The same group comes up again in later scans, so the sound plays only if at least one of
        // its symbols isn't wrapped yet.
        if (!std::ranges::all_of(group, isWrapped)) GSManager::Play("Bonus Bag");
        for (const auto& symbol : group) symbol->Play("Wrap");
    }

    std::vector<bool> check;  // whether a group has the cell
    std::vector<Ref<BaseSymbol>> group;
};
DESCRIBE(JBKWrapCandy, SlotChannelBehaviour, FIELDS(slotMachine))

// Lifts the limit of how fast symbols fall, for who hurries.
class JBKSkipCascadeModule : public FeatureModule {
    OBJECT(JBKSkipCascadeModule)

    Ref<BouncingCascadeMove> bounceMoveStrategy;

    void OnCreate() override {
        RegisterEvent("JBKSkipCascadeModule_Skip", [this](const EventData&) { SkipCascade(); });
        RegisterEvent("JBKSkipCascadeModule_Reset", [this](const EventData&) { ResetVelocity(); });
    }
    // Stays in force until ResetVelocity, so each skip needs a reset after it for the normal fall
    // to return.
    void SkipCascade() { bounceMoveStrategy->maximumVelocity = 1000; }
    void ResetVelocity() { bounceMoveStrategy->maximumVelocity = 8; }
};
DESCRIBE(JBKSkipCascadeModule, FeatureModule, FIELDS(bounceMoveStrategy), OPERATIONS(SkipCascade, ResetVelocity))

class JBKCascadeLandSound : public Component {
    OBJECT(JBKCascadeLandSound)

    void CascadeLandSound() {
        // Calls are neither counted nor merged: each one sends the event and plays the sound.
        MachineEvents::SendSoundEvent("cascadeSymbolLand");
        GSManager::Play("Cascade Land");
    }
};
DESCRIBE(JBKCascadeLandSound, Component, OPERATIONS(CascadeLandSound))

}

}
