#pragma once

#include "slot/engines2/output/GridArea.h"
#include "slot/engines2/reels/Placement.h"
#include "slot/engines2/reels/SymbolInstance.h"
#include "slot/engines2/stack/Spinnable.h"

namespace RedoDoror::Zerad {

// A reel: some columns and rows of one layer of a slot. Cells are given as the whole slot counts them.
class ReelInstance : public Spinnable, public GridArea {
    OBJECT(ReelInstance)

    int z = 0;
    Ref<VariableBool> locked;  // then the slot neither spins nor stops it
    Ref<Rectangle> content;    // its symbols stand around the middle of it
    Ref<SymbolPositionStrategy> positionStrategy;
    Ref<SymbolSortingOrderStrategy> sortingOrderStrategy;
    SceneEvent<Ref<ReelInstance>> onSpinning, onStopping, onPrepareStopped, onStopped;

    bool IsLocked() const { return locked && locked->value; }
    // Whether it has come that far in the spin that it was last told of.
    virtual bool HasReached(SpinState state) const { return GetSpinState() >= state; }
    void Expectation() { SendEvent("Expectation"); }

    virtual void Initialize() = 0;
    virtual void Shuffle() {}
    virtual void Clear() = 0;

    Vector3 GetReelPosition() const { return content->sceneObject->WorldPosition(); }
    virtual Vector3 GetSymbolPosition(int x, int y) const = 0;
    virtual SymbolInstance* GetSymbol(int x, int y) const = 0;
    // The one that it replaces stays where it is, for the caller to move.
    virtual void SetSymbol(int /*x*/, int /*y*/, SymbolInstance*) {}
    // On top of the one that is there.
    void AddSymbol(int x, int y, SymbolInstance& symbol);
    // To all that it shows, in the window or not.
    void SendSymbolEvent(const std::string& name) const;

    // From here it lands on its index, downwards or upwards.
    virtual void ApplyFrontPatch() {}
    virtual void ApplyBackPatch() {}
    // The one that will land in that cell, as soon as it is on the reel.
    virtual SymbolInstance* GetPatchingSymbol(int /*x*/, int /*y*/) const { return nullptr; }

protected:
    void OnSpinState(SpinState state) override;

    void ReturnAllSymbols() const;
    // Gives a symbol its place in the grid and in the order of drawing, by one of its cells.
    void Sort(SymbolInstance& instance, const OverridenSymbolEntity& entry, int x, int y) const;
};

}
