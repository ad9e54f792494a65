#pragma once

#include "slot/engines2/commands/Body.h"
#include "slot/engines2/commands/CommandQueue.h"
#include "slot/engines2/commands/CommandSet.h"
#include "slot/engines2/reels/DynamicSymbolStrip.h"
#include "slot/engines2/reels/ReelInstance.h"

namespace RedoDoror::Zerad {

// A reel that moves like a body, as its commands push it, and has only the rows that show in its content. Reel2D.cpp is
// its motion, Reel2DRows.cpp its symbols. At rest and without commands it costs nothing.
//
// To land, it doesn't travel to its index: the strips are patched to go on there, just out of sight, and
// desiredPosition becomes the place at which grid row y shows the entry index + y.
class Reel2D : public ReelInstance, public IBody {
    OBJECT(Reel2D)

    enum class StartAction { StartBehaviour, DoNothing };

    Ref<VariableInt> index;
    std::vector<Ref<SymbolStrip>> strips;          // of each column
    Ref<VariableSceneObjectList> symbolTemplates;  // by the id of the symbol
    Ref<StripPatchStrategy> patchStrategy;
    Ref<CommandSet> commandAsset;
    StartAction startShuffle = StartAction::DoNothing;
    float mass = 1;

    // These begin from zero with each spin. Only y moves the symbols.
    float damping = 0;  // the share of its velocity that it loses in a second
    float drag = 0;     // the velocity that it loses in a second
    Vector3 position, desiredPosition;

    void OnCreate() override { commands.Build(commandAsset, *this); }
    void OnFirstFrame() override;
    void OnFixedStep() override;
    void OnUpdate() override;

    void SendEvent(const std::string& name) override;
    void AddFirstCommand(const std::string& name);
    // Before it has landed, the commands named "Skip" also go first.
    void Skip() override;
    bool HasReached(SpinState state) const override;

    void AddForce(Vector3 force, ForceMode forceMode) override;
    Vector3 GetVelocity() const override { return velocity; }
    void SetVelocity(Vector3 newVelocity) override;
    float GetMass() const override { return mass; }

    // Shows its index at once.
    void Initialize() override;
    void Shuffle() override;
    void Clear() override;
    SymbolInstance* GetSymbol(int x, int y) const override { return SymbolAt(x, y, renderPosition); }
    Vector3 GetSymbolPosition(int x, int y) const override;
    SymbolInstance* GetPatchingSymbol(int x, int y) const override;
    void ApplyFrontPatch() override { SetFrontPatch(index->value); }
    void ApplyBackPatch() override { SetBackPatch(index->value); }

protected:
    void OnSpinState(SpinState state) override;

private:
    void Integrate(float seconds);
    void Settle();
    void SetAwake(bool isAwake);

    void Render(float newPosition);
    bool UpdateBounds();
    void Push(ReelEnd end);
    void Pop(ReelEnd end);
    void ShowRow(ReelEnd end);
    void PlaceSymbols() const;
    void UpdateSortingOrder() const;
    void SetFrontPatch(int target);
    void SetBackPatch(int target);
    void Patch(ReelEnd end, int rowsBefore, int stripIndex, int rowsAbove);
    SymbolInstance* SymbolAt(int x, int y, float reelPosition) const;
    int RowsAbove(float reelPosition) const;
    int ShownRows() const { return dynamicStrips.front().Count(); }
    float Step() const { return positionStrategy->GetSize().y; }

    CommandTable commands;
    CommandQueue commandQueue;
    Vector3 velocity;
    Vector3 finalForce;        // what the velocity gains in the coming step
    float oldPosition = 0;     // y before the last step
    float renderPosition = 0;  // y as it is drawn, between the two

    std::vector<DynamicSymbolStrip> dynamicStrips;
    int frontRow = 0;  // the row of the window in which the front row would stand at position 0
    bool isPatched = false;
};
ENUM_NAMES(Reel2D::StartAction, StartBehaviour, DoNothing)

}
