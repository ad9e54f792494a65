#pragma once

#include "engine/ui/layout/Rectangle.h"
#include "slot/engine/records/Cell.h"
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

class BaseReel;
class BaseSlotMachine;
class SymbolAssets;
class SymbolMovement;

// Shows one cell of a reel. Reels use their symbols again and again: each new place or record comes with one of the
// Initialize operations, and Clear ends it.
class BaseSymbol : public Component {
    OBJECT(BaseSymbol)

    int column = 0, row = 0;
    Shared<SymbolInfo> symbolInfo{SymbolInfo()};  // its own, not that of a strip or a deck
    Ref<BaseSlotMachine> slotMachine;
    Ref<BaseReel> reel;

    // By its place on the reel's strip, or that of its row.
    void Initialize();
    void Initialize(BaseReel& itsReel, int itsColumn, int itsRow);
    void Initialize(BaseReel& itsReel, int itsColumn, int itsRow, int stripIndex);
    void Initialize(BaseReel& itsReel, const SymbolInfo& newSymbol);
    // As a copy of a symbol on another reel, which also hands over what it has become since it was drawn.
    void Initialize(BaseReel& itsReel, BaseSymbol& src);

    // Takes the record itself, not a copy.
    void Change(Shared<SymbolInfo> newSymbol);
    void Apply() { OnApply(); }
    void Restore(BaseSymbol& src) { OnRestore(src); }
    void Play(const std::string& animationName) { OnPlay(animationName); }
    void Skip() { OnSkip(); }
    virtual void Clear() { OnClear(); }

    Rectangle& rectTransform() const;
    // Where it moves by itself.
    SymbolMovement* movement() const;
    // Where decorations of the symbol belong.
    virtual SceneObject& anchor() const { return *sceneObject; }
    // Those of its reel, else those of the machine.
    Ref<SymbolAssets> symbolAssets() const;

    int symbolIndex() const { return symbolInfo->symbol; }
    bool isPivot() const { return symbolInfo->link->isPivot(); }
    bool unitSymbol() const { return symbolInfo->link->unitSymbol(); }
    int GetHashCode() const { return Cell::GetHashCode(column, row); }
    // The row counted from the first one of the reel's buffer.
    int physicalRow() const;

protected:
    virtual void OnClear() {}
    virtual void OnChange() {}
    virtual void OnApply() {}
    virtual void OnRestore(BaseSymbol&) {}
    virtual void OnPlay(const std::string&) {}
    virtual void OnSkip() {}

private:
    void Enter(BaseReel& itsReel);
    void Show(int stripIndex);

    mutable Ref<Rectangle> rectangle;
};

}
