#pragma once

#include "graph/tasks/InstantTask.h"
#include "slot/engine/records/SymbolMask.h"
#include "slot/engine/reels/strips/ReelStrip.h"
#include "slot/engine/reels/strips/ReelStrips.h"

namespace Korvane::Tasks::Actions::Contents {

// Works on one strip, and ends at once: on the one that the graph names, or else on that of a reel.
class StripTask : public InstantTask {
    OBJECT(StripTask)

    Parameter<int> slotIndex;  // whose symbols are on it
    Parameter<Ref<SceneObject>> reelStripObject;
    Parameter<Ref<SceneObject>> reelStripsObject;  // the set with the strip of the reel; else the one in use
    Parameter<int> reelIndex;

protected:
    StripTask() = default;

    virtual void Run(BaseReelStrip& strip) = 0;
    void Perform() override;

    virtual Ref<ReelStrips> GetStrips() const;
    const SymbolMask& GetSymbolMask() const;
};

// Puts new symbols in the place of so many, as one edit that can be undone. From the end of the strip it goes on at its
// beginning. Make gets the number of the symbol in the run, and the one that it takes the place of.
template <class F>
void ReplaceSymbols(BaseReelStrip& strip, int beginIndex, size_t count, F&& make) {
    const int begin = strip.CalcIndex(beginIndex);
    SymbolList symbols = SymbolList::Empty();
    for (int i = 0; i < static_cast<int>(count); ++i)
        symbols.push_back(make(i, strip.GetSymbol(strip.CalcIndex(begin + i))));
    strip.ReplaceRange(begin, symbols);
}

}
