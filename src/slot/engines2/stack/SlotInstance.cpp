/*
 * Turns questions and orders about a cell of the machine into calls on the reel that covers it.
 * GetReel does the search, by layer and then by reel, and the other methods for cells build on it.
 * The slot registers itself with its mediator, through which the spin states reach outside
 * listeners before its own. Slot2D adds a queue: an event puts a command in, and late updates work
 * it off.
 */
#include "slot/engines2/stack/SlotInstance.h"

#include "slot/engines2/commands/CommandQueue.h"
#include "slot/engines2/commands/CommandSet.h"
#include "slot/engines2/stack/SlotMediator.h"

namespace RedoDoror::Zerad {

void SlotInstance::OnCreate() { mediator->instance = this; }

// The next machine may be there already.
void SlotInstance::OnDestroy() {
    if (mediator && mediator->instance == this) mediator->instance = nullptr;
}

void SlotInstance::OnSpinState(SpinState state) {
    const auto tell = [this](const auto& everyone, const auto& own) {
        everyone(this);
        own(this);
    };
    // PrepareStopped is passed over here; reels alone announce it.
    if (state == SpinState::Spinning) tell(mediator->onSpinning, onSpinning);
    if (state == SpinState::Stopping) tell(mediator->onStopping, onStopping);
    if (state == SpinState::Stopped) tell(mediator->onStopped, onStopped);
}

void SlotInstance::EachReel(void (ReelInstance::*operation)()) const {
    // Layer by layer, and in each in the order of its reels. A call through a pointer to a virtual
    // method still reaches the override of each reel.
    for (const SlotLayer& layer : layers)
        for (const auto& reel : layer.reels) (*reel.*operation)();
}

void SlotInstance::ClearLayer(int layer) {
    for (const auto& reel : layers.at(layer).reels) reel->Clear();
}

ReelInstance* SlotInstance::GetReel(Cell3 cell) const {
    // Where reels overlap, the first one in the list answers for the cell.
    for (const auto& reel : layers.at(cell.z).reels)
        if (reel->HasSymbol(cell.x, cell.y)) return reel;
    return nullptr;
}

Vector3 SlotInstance::GetReelPosition(Cell3 cell) const {
    const ReelInstance* const reel = GetReel(cell);
    // Zero may also be a real position, so a caller who has to tell them apart should ask GetReel.
    return reel ? reel->GetReelPosition() : Vector3();
}

SymbolInstance* SlotInstance::GetSymbol(Cell3 cell) const {
    const ReelInstance* const reel = GetReel(cell);
    return reel ? reel->GetSymbol(cell.x, cell.y) : nullptr;
}

Vector3 SlotInstance::GetSymbolPosition(Cell3 cell) const {
    const ReelInstance* const reel = GetReel(cell);
    return reel ? reel->GetSymbolPosition(cell.x, cell.y) : Vector3();
}

void SlotInstance::SetSymbol(Cell3 cell, SymbolInstance* symbol) {
    if (ReelInstance* const reel = GetReel(cell)) reel->SetSymbol(cell.x, cell.y, symbol);
}

void SlotInstance::AddSymbol(Cell3 cell, SymbolInstance& symbol) {
    if (ReelInstance* const reel = GetReel(cell)) reel->AddSymbol(cell.x, cell.y, symbol);
}

void SlotInstance::MoveSymbolLayer(Cell3 cell, int targetLayer) {
    const Cell3 target{cell.x, cell.y, targetLayer};
    SymbolInstance* const symbol = GetSymbol(cell);
    // Checked before the symbol is taken out, or it would be left without a cell if no reel covers
    // the target.
    if (!symbol || !GetReel(target)) return;
    // Taken out first, so that a move to its own layer finds the cell empty and doesn't make the
    // symbol carry itself.
    SetSymbol(cell, nullptr);
    // A reel that ignores SetSymbol still has the symbol here, and adding it to the target as well
    // would put it in two places.
    if (!GetSymbol(cell)) AddSymbol(target, *symbol);
}

void SlotInstance::SpotsWin(const SpotsByReel& spots) const {
    for (const List<Cell3>& cells : spots) SendSymbolEvent("Win", *cells);
}

void SlotInstance::SendSymbolEvent(const std::string& name, std::span<const Cell3> cells) const {
    // A large symbol is told once for each of its cells in the list.
    for (const Cell3& cell : cells)
        if (const SymbolInstance* const symbol = GetSymbol(cell)) symbol->SendEvent(name);
}

void SlotInstance::SendLayerEvent(const std::string& name, int layer) const {
    for (const auto& reel : layers.at(layer).reels) reel->SendSymbolEvent(name);
}

DESCRIBE_RECORD(SlotLayer, FIELDS(reels))
DESCRIBE(SlotInstance, Spinnable, FIELDS(layers, xMin, xMax, yMin, yMax, zMin, zMax, onSpinning, onStopping, onStopped),
         OPERATIONS(Initialize, Shuffle, Clear, ClearLayer, TotalWin, SingleWin, SpotsWin, SkipWin))

// A slot that does what its commands say, late in each frame in which it has any.
class Slot2D : public SlotInstance {
    OBJECT(Slot2D)

    Ref<CommandSet> commandAsset;

    void OnCreate() override {
        SlotInstance::OnCreate();
        commands.Build(commandAsset, *this);
    }
    void OnLateUpdate() override {
        commandQueue.Execute(deltaTime());
        // Counted after the run, so late updates go on while a command is unfinished and stop once
        // the queue is empty.
        SetCalled(Moment::LateUpdate, commandQueue.Count() > 0);
    }

    void SendEvent(const std::string& name) override {
        commandQueue.Enqueue(commands.Get(name));
        // Late updates are off while the queue is empty, so without this the command would wait
        // there.
        SetCalled(Moment::LateUpdate, true);
    }
    void Skip() override { commandQueue.Skip(); }

private:
    CommandTable commands;
    CommandQueue commandQueue;
};
DESCRIBE(Slot2D, SlotInstance, FIELDS(commandAsset))

}
