/*
 * Keeps a strip's edits as mementos that can do and undo themselves. The editing methods each make
 * one for Record, which applies it and puts it into the history; UnDo and ReDo then move the done
 * count back and forth over that list. Edits are undone in reverse order, so each finds the strip
 * as it left it and its stored index still fits. A change made past the history would break that.
 */
#include "slot/engine/reels/strips/ReelStrip.h"

#include "engine/base/Random.h"

namespace RedoDoror {

namespace {

using Symbols = std::vector<Shared<SymbolInfo>>;

void Check(const Symbols& strip, int beginIndex, int count) {
    // Subtracting avoids the overflow that beginIndex + count could have. On 10 symbols a count of
    // 3 may begin at 7 but not at 8, and a count of 0 may begin at 10, the very end.
    if (beginIndex < 0 || count < 0 || beginIndex > static_cast<int>(strip.size()) - count)
        throw std::out_of_range("an edit outside of the reel strip");
}

class Insertion : public ReelStrip::Memento {
public:
    // The symbols are copied, so later changes to the caller's list don't alter what a redo
    // inserts.
    Insertion(int beginIndex, const SymbolList& list) : beginIndex(beginIndex), inserted(list.begin(), list.end()) {}

    void Do(Symbols& strip) override {
        Check(strip, beginIndex, 0);
        strip.insert(strip.begin() + beginIndex, inserted.begin(), inserted.end());
    }
    void UnDo(Symbols& strip) override {
        Check(strip, beginIndex, static_cast<int>(inserted.size()));
        strip.erase(strip.begin() + beginIndex, strip.begin() + beginIndex + inserted.size());
    }

private:
    const int beginIndex;
    const Symbols inserted;
};

class Replacement : public ReelStrip::Memento {
public:
    Replacement(int beginIndex, const SymbolList& list) : beginIndex(beginIndex), other(list.begin(), list.end()) {}

    // What was there changes places with what is there. Backwards to undo it, as a long list may go round the strip.
    void Do(Symbols& strip) override {
        CheckAny(strip);
        for (size_t i = 0; i < other.size(); ++i) Swap(strip, i);
    }
    void UnDo(Symbols& strip) override {
        CheckAny(strip);
        // On a strip x y, replacing from 0 with A B C leaves C B, while other holds x y A. Going
        // backwards restores A B first, then x y.
        for (size_t i = other.size(); i-- > 0;) Swap(strip, i);
    }

private:
    // Any beginIndex will do, but the strip mustn't be empty, as Swap divides by its length. An
    // empty list needs nothing.
    void CheckAny(const Symbols& strip) const { Check(strip, 0, other.empty() ? 0 : 1); }
    void Swap(Symbols& strip, size_t i) {
        const auto count = std::ssize(strip);
        // Adding count makes the sum positive before the unsigned i joins it: beginIndex -1 with i
        // 2 on 10 symbols gives place 1.
        std::swap(strip[(beginIndex % count + count + i) % count], other[i]);
    }

    const int beginIndex;
    Symbols other;
};

class Removal : public ReelStrip::Memento {
public:
    Removal(int beginIndex, int count) : beginIndex(beginIndex), count(count) {}

    void Do(Symbols& strip) override {
        Check(strip, beginIndex, count);
        const auto begin = strip.begin() + beginIndex;
        // Saved before the erasure, as UnDo has no other source for these symbols.
        removed.assign(begin, begin + count);
        strip.erase(begin, begin + count);
    }
    void UnDo(Symbols& strip) override {
        Check(strip, beginIndex, 0);
        strip.insert(strip.begin() + beginIndex, removed.begin(), removed.end());
    }

private:
    const int beginIndex, count;
    Symbols removed;
};

}

int ReelStrip::GetRandomIndex() const { return Random::Range(0, stripCount()); }

Shared<SymbolInfo> ReelStrip::GetSymbol(int index) const {
    return index >= 0 && index < stripCount() ? strip[index] : nullptr;
}

void ReelStrip::CopyFrom(const BaseReelStrip& value) {
    // Another kind of strip throws std::bad_cast here, before anything has changed.
    const auto& other = dynamic_cast<const ReelStrip&>(value);
    stripIndex = other.stripIndex;
    stripSubSymbolOffset = other.stripSubSymbolOffset;
    strip = other.strip;
    history = other.history;
}

void ReelStrip::InsertRange(int beginIndex, const SymbolList& list) {
    Record(std::make_unique<Insertion>(beginIndex, list));
}
void ReelStrip::ReplaceRange(int beginIndex, const SymbolList& list) {
    Record(std::make_unique<Replacement>(beginIndex, list));
}
void ReelStrip::RemoveRange(int beginIndex, int count) { Record(std::make_unique<Removal>(beginIndex, count)); }
// A removal like the others, so it can be undone.
void ReelStrip::Clear() { RemoveRange(0, stripCount()); }

void ReelStrip::Record(std::unique_ptr<Memento> edit) {
    // Applied first: if it throws, the history is untouched and undone edits can still be redone.
    edit->Do(*strip);
    // Drops the undone edits, which wouldn't fit the changed strip. With 2 of 5 done, three go and
    // the new one becomes the third.
    history->edits.resize(history->done);
    history->edits.push_back(std::move(edit));
    ++history->done;
}

bool ReelStrip::UnDo() {
    if (history->done == 0) return false;
    // done is one past the last edit in force, so it is lowered before the access; ReDo raises it
    // afterwards.
    history->edits[--history->done]->UnDo(*strip);
    return true;
}

bool ReelStrip::ReDo() {
    if (history->done == history->edits.size()) return false;
    history->edits[history->done++]->Do(*strip);
    return true;
}

// Emptied in place, so strips that share this history lose it too. The symbols stay as they are.
void ReelStrip::ClearHistory() { *history = {}; }

DESCRIBE(ReelStrip, BaseReelStrip)

}
