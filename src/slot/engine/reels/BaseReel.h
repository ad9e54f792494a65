#pragma once

#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/records/Grid.h"
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

class BaseReelStrip;
class BaseSlotMachine;
class BaseSymbol;
class ReelMovement;
class SymbolAssets;

// A column of symbols that scrolls through a strip. What leaves it at one end is used again at the other.
//
// Its symbols stand from the first row of the buffer above the visible rows to the last one of the buffer below. The
// first shows the place `index` of the strip, the others the places after it. A symbol that covers several cells has
// its pivot in the lowest of them.
//
// Where symbols are on the screen is up to the kinds of reels that derive from it.
class BaseReel : public Component, public Grid {
    OBJECT(BaseReel)

    // Lets one place of the strip follow another, once: so the result comes in while the reel still moves.
    struct Patch {
        int srcIndex = -1, dstIndex = -1;

        void SetPatch(int src, int dst) { *this = {src, dst}; }
        void Reset() { *this = {}; }
        bool CheckSrcIndex(int index) const { return srcIndex == index; }
    };

    int topBuffer = 1, bottomBuffer = 1;  // rows that are ready outside of the visible ones
    int index = 0;
    int nextIndex = 0;  // that the reel stops at; -1 when there is none
    int reelIndex = 0;  // its place in the machine
    Ref<Rectangle> rectTransform;
    Ref<Rectangle> symbolsTransform;  // above the symbols
    Ref<ReelMovement> movement;
    Ref<BaseSlotMachine> slotMachine;
    Ref<BaseReelStrip> ownStrip;        // else that of the machine
    Ref<SymbolAssets> ownSymbolAssets;  // else those of the machine
    Patch frontPatch, backPatch;
    Vector4 layoutOffset;       // where the upper left symbol is, then from column to column and from row to row
    Vector2 overridenCellSize;  // else that of the machine
    std::vector<Ref<BaseSymbol>> symbols;

    virtual Ref<BaseReelStrip> strip() const;
    Ref<SymbolAssets> symbolAssets() const;
    Vector2 cellSize() const;
    Vector4 spacing() const;

    // The first place on the strip: any, or that one.
    virtual void Shuffle();
    virtual void Shuffle(int stripIndex);
    // Takes the next place as its own.
    virtual void SwapIndex();
    // Stops with that place in row 0 of the grid, once it is swapped.
    void SetReelStripIndex(int stripIndex);
    int backIndex() const;
    // The place that the next symbol above the first shows, or below the last. Asking uses a patch up.
    virtual int GetNextFrontIndex();
    virtual int GetNextBackIndex();

    void Initialize(BaseSlotMachine& machine, int itsIndex, const Grid& bounds);
    // As a copy of another one.
    void Initialize(BaseSlotMachine& machine, const BaseReel& src);
    void CopySymbols(const BaseReel& src);
    virtual void Clear();
    void ClearSymbols();

    // Throws std::out_of_range where the reel has no such row.
    const Ref<BaseSymbol>& GetSymbol(int column, int row) const;
    // None there.
    Ref<BaseSymbol> FindSymbol(int row) const;
    // Whether the cell is a visible one of it.
    bool ContainsSymbol(int column, int row) const;
    template <class F>
    void Visit(F&& visitor) const {
        for (size_t i = 0; i < symbols.size(); ++i) visitor(*symbols[i]);
    }
    template <class F>
    void VisitVisible(F&& visitor) const {
        for (size_t i = topBuffer; i + bottomBuffer < symbols.size(); ++i) visitor(*symbols[i]);
    }
    virtual void Skip();
    void Play(const std::string& animationName) { OnPlay(animationName); }

    // Makes those anew that somebody has destroyed.
    void ReplaceLostSymbols();
    // While it scrolls: moves all symbols, and renews them at the ends.
    void TranslateSymbols(Vector3 translation);
    void UpdateSymbolsBounds();
    void PushFrontSymbol();
    void PushBackSymbol();
    void PushFrontSymbols(int count);
    // Also what is missing of the symbol that then is the last.
    void PushBackSymbols(int count);
    void PopFrontSymbols(int count);
    // Those that are in no row any more.
    void PopBackSymbols(int count);
    virtual void RemoveOutBoundSymbols();

    // More rows at the top, or fewer. The other rows keep their numbers.
    virtual void ExpandTop(int count);
    void ContractTop(int count);
    void ClearExpandTop();
    // Rows above that one move up to make room, or down to fill it. Each new symbol gets a copy of the record.
    void Insert(int row, int count, const SymbolInfo& newSymbol);
    void Replace(int row, int count, const SymbolInfo& newSymbol);
    void Remove(int row, int count);
    // The same to the symbols alone: the bounds stay, and nobody hears of it.
    void InsertSymbols(int row, int count, const SymbolInfo& newSymbol);
    void ReplaceSymbols(int row, int count, const SymbolInfo& newSymbol);
    void RemoveSymbols(int row, int count);
    // Takes the symbols of the reel after it.
    void Merge(BaseReel& src);

    // Gives each symbol its row by its place in the list, and puts it there, or only to its depth.
    void UpdateSymbolsTransform() { UpdateSymbols(&BaseReel::UpdateSymbolTransform); }
    void UpdateSymbolsZOrder() { UpdateSymbols(&BaseReel::UpdateSymbolZPosition); }

    // Layout.
    virtual void CalcLayoutOffset() {}
    virtual Vector3 CalcSymbolPosition(int /*fromColumn*/, int /*fromRow*/, int /*column*/, int /*row*/) const {
        return {};
    }
    Vector3 CalcSymbolPosition(const BaseSymbol& symbol) const;
    virtual void UpdateSymbolTransform(BaseSymbol&) {}
    virtual void UpdateFrontSymbolTransform(BaseSymbol&) {}
    virtual void UpdateBackSymbolTransform(BaseSymbol&) {}
    virtual void UpdateSymbolZPosition(BaseSymbol&) {}
    // How many rows the ends are away from where they belong: below 0 the reel has moved down.
    virtual int GetFrontSymbolDiffCount() const { return 0; }
    virtual int GetBackSymbolDiffCount() const { return 0; }
    // Whether there is room for a symbol above the first.
    virtual bool IsOutOfBound() const { return false; }
    // The visible window: where it is from the middle of the reel, and its size.
    virtual Vector4 GetClipRange() const { return {}; }

    virtual void OnChangedRect() {}

protected:
    virtual void OnChangedReel() {}
    virtual void OnCreatedReel() {}
    virtual void OnDestroyedReel() {}
    virtual void OnExpandedTop() {}
    virtual void OnContractedTop() {}
    virtual void OnBeforePushed() {}
    virtual void OnInserted(int /*row*/, int /*count*/) {}
    virtual void OnReplaced(int /*row*/, int /*count*/) {}
    virtual void OnRemoved(int /*row*/, int /*count*/) {}
    virtual void OnPlay(const std::string& /*animationName*/) {}

    void ClearSymbol(size_t place);
    void RaiseTop(int rows);

private:
    // Among the others, not initialized.
    BaseSymbol& CreateSymbol(size_t place);
    void UpdateSymbols(void (BaseReel::*put)(BaseSymbol&));
    bool IsLastOutOfBound() const;
};

}
