#pragma once

#include "slot/engine/reels/strips/BaseReelStrip.h"

namespace RedoDoror {

// The usual strip. What a feature changes in it can be undone.
class ReelStrip : public BaseReelStrip {
    OBJECT(ReelStrip)

    int GetRandomIndex() const override;
    Shared<SymbolInfo> GetSymbol(int index) const override;

    // Shares the symbols and their history with another strip from now on: each sees the other's edits.
    void CopyFrom(const BaseReelStrip& value) override;

    // These throw std::out_of_range, and change nothing, where the strip has no such place. Only replacing goes on
    // from the end of the strip at its beginning.
    void InsertRange(int beginIndex, const SymbolList& list) override;
    void ReplaceRange(int beginIndex, const SymbolList& list) override;
    void RemoveRange(int beginIndex, int count) override;
    void Clear() override;

    bool UnDo() override;
    bool ReDo() override;
    void ClearHistory() override;

    // An edit that can be undone.
    class Memento {
    public:
        virtual ~Memento() = default;
        virtual void Do(std::vector<Shared<SymbolInfo>>& strip) = 0;
        virtual void UnDo(std::vector<Shared<SymbolInfo>>& strip) = 0;
    };

private:
    struct History {
        std::vector<std::unique_ptr<Memento>> edits;
        size_t done = 0;  // those after it have been undone
    };
    void Record(std::unique_ptr<Memento> edit);

    std::shared_ptr<History> history = std::make_shared<History>();
};

}
