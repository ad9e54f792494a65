#pragma once

#include "core/pools/ObjectPool.h"
#include "slot/engine/reels/BaseReel.h"
#include "slot/engine/symbols/BaseSymbol.h"

namespace RedoDoror {

class BaseSlotMachineOverlay;
class ReelLayoutGroup;
class SlotData;
class SlotMachineMovement;

// The reels of one slot and what is on them. Reels move by themselves.
class BaseSlotMachine : public Component, public Grid {
    OBJECT(BaseSlotMachine)

    Ref<ObjectPool> reelPool, symbolPool;
    int slotIndex = 0;           // its events carry it as their id
    bool ignoreOverlay = false;  // when the pivot of a symbol is looked for
    bool staticReel = false;     // the reels stand in the scene, and are used again in place of new ones
    Ref<Rectangle> rectTransform;
    Ref<Rectangle> reelsTransform;  // above the reels
    Ref<ReelLayoutGroup> layoutGroup;
    Ref<SlotMachineMovement> movement;
    Ref<BaseSlotMachineOverlay> overlay;
    std::vector<Ref<BaseReel>> reels;
    OrderedMap<int, Ref<BaseSymbol>> overlaySymbols;  // by their cells

    // That of its slot in the open game; none while there is no such.
    virtual Ref<SlotData> GetSlotData() const;
    Vector2 cellSize() const;
    Vector4 spacing() const;

    // Another machine with the same reels and symbols, which belongs to the caller, and the way back.
    BaseSlotMachine& Save();
    void Load(const BaseSlotMachine& snapshot);
    void Clear();
    void ClearSymbols();
    // The pools too.
    void Clean();

    bool HasReel(int reelIndex) const { return reelIndex >= 0 && reelIndex < static_cast<int>(reels.size()); }
    // Throws std::out_of_range when there is none.
    BaseReel& GetReel(int reelIndex) const { return *reels.at(reelIndex); }
    // The first one that shows the cell; null where none does.
    BaseReel* FindReel(int column, int row) const;
    BaseReel& CreateReel(const Grid& bounds);
    // One that is there already.
    BaseReel& CreateReel(int reelIndex, const Grid& bounds);
    BaseReel& CreateReel(const BaseReel& src);
    // Those after it keep their index until UpdateReelsIndex.
    BaseReel& InsertReel(int reelIndex, const Grid& bounds);
    // Makes one reel of those from begin to below end.
    void MergeReel(int begin, int end);
    // Makes a reel of each of its cells.
    void SplitPerSymbolReel(int index);
    void UpdateReelsIndex();

    // All symbols show what is on the strips.
    void InitializeSymbols();
    // For machines with one reel a column. Throws std::out_of_range outside of the grid.
    const Ref<BaseSymbol>& GetSymbol(int reelIndex, int row) const;
    // The symbol that stands for a cell, also where it covers several or an overlay covers it. A symbol whose pivot is
    // nowhere stands for itself.
    Ref<BaseSymbol> GetPivotSymbol(int reelIndex, int row) const;
    Ref<BaseSymbol> GetPivotSymbol(const Ref<BaseSymbol>& symbol) const;
    std::vector<Ref<BaseSymbol>> GetSymbols() const;
    template <class F>
    void Visit(F&& visitor) const {
        for (const auto& reel : reels) reel->Visit(visitor);
    }
    template <class F>
    void VisitVisible(F&& visitor) const {
        for (const auto& reel : reels) reel->VisitVisible(visitor);
    }

    void AddOverlaySymbol(BaseSymbol& symbol) { overlaySymbols[symbol.GetHashCode()] = &symbol; }
    void RemoveOverlaySymbol(int index) { overlaySymbols.Remove(index); }
    void ClearOverlaySymbols() { overlaySymbols.clear(); }
    bool HasOverlaySymbol(int index) const { return overlaySymbols.Contains(index); }
    bool HasOverlaySymbols() const { return !overlaySymbols.empty(); }
    // None where there is none.
    Ref<BaseSymbol> GetOverlaySymbol(int index) const;

    void Skip() const;
    virtual void Shuffle();
    virtual void Shuffle(const List<int>& indices);
    // Where each reel stops next. Nothing moves yet.
    virtual void SetStripIndices(const List<int>& indices, int offset);

    virtual BaseReel& CreateReel();
    virtual BaseSymbol& CreateSymbol();
    virtual BaseSlotMachineOverlay& CreateOverlay();
    virtual Vector4 GetClipRange() const { return {}; }
    // Called by the reels with each change.
    virtual void SetDirty() {}

private:
    BaseReel& PlaceReel();
};

}
