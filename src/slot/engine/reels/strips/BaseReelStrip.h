#pragma once

#include "engine/object/Component.h"
#include "slot/engine/records/SymbolInfo.h"

namespace RedoDoror {

// The ring of symbols that a reel scrolls through.
class BaseReelStrip : public Component {
    OBJECT(BaseReelStrip)

    int stripIndex = 0;            // its place among the strips of its set
    int stripSubSymbolOffset = 0;  // how far away on the strip the symbol is whose sub-symbol is shown; 0 for its own
    SymbolList strip = SymbolList::Empty();

    int stripCount() const { return static_cast<int>(strip.size()); }
    // Where any index lies on the ring. 0 on an empty strip.
    int CalcIndex(int idx) const;
    virtual int GetRandomIndex() const = 0;
    // The strip's own symbol at a place on it; none elsewhere.
    virtual Shared<SymbolInfo> GetSymbol(int index) const = 0;

    // Edits, where a strip has a history of them.
    virtual void CopyFrom(const BaseReelStrip&) {}
    virtual void InsertRange(int /*beginIndex*/, const SymbolList&) {}
    virtual void ReplaceRange(int /*beginIndex*/, const SymbolList&) {}
    virtual void RemoveRange(int /*beginIndex*/, int /*count*/) {}
    virtual void Clear() {}
    // Whether there was an edit to undo, or one undone to do again.
    virtual bool UnDo() { return false; }
    virtual bool ReDo() { return false; }
    virtual void ClearHistory() {}
};

}
