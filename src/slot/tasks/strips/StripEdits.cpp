/*
 * Clears, inserts, replaces and restores symbols on reel strips. A StripTask receives its strip in
 * Run. The inserting tasks build a SymbolList and pass it on in one InsertRange, while the
 * replacing ones give ReplaceSymbols a start, a count and a function that makes each new symbol
 * from its number in the run and the symbol that stood there. Symbols already on a strip are
 * cloned rather than altered. ReplaceReelStripsByFinalOutputList is not bound to one strip and
 * goes through the global strips reel by reel.
 */
#include <fmt/format.h>

#include "blackboard/BlackboardTree.h"
#include "core/graph/OperationUtils.h"
#include "graph/AnyParameter.h"
#include "slot/engine/records/SlotUtils.h"
#include "slot/tasks/SlotTask.h"
#include "slot/tasks/strips/StripTask.h"

// Tasks that put other symbols on a strip. Each run is one edit of the strip, which UndoReelStrip takes back.
namespace Korvane::Tasks::Actions::Contents {

namespace {

class ClearReelStrip : public StripTask {
    OBJECT(ClearReelStrip)

    std::string info() const override { return fmt::format("Clear ReelStrip({0})", reelIndex.Text()); }

protected:
    void Run(BaseReelStrip& strip) override { strip.Clear(); }
};
DESCRIBE(ClearReelStrip, StripTask)

class InsertReelStrip : public StripTask {
    OBJECT(InsertReelStrip)

    Parameter<int> beginIndex;
    Parameter<List<int>> insertList;

    std::string info() const override {
        return fmt::format("Insert ReelStrip({0}, {1}, {2})", reelIndex.Text(), beginIndex.Text(), insertList.Text());
    }

protected:
    void Run(BaseReelStrip& strip) override {
        SymbolList symbols = SymbolList::Empty();
        for (const int symbol : insertList.Get())
            symbols.push_back(SlotUtils::CreateSymbolInfo(symbol, GetSymbolMask()));
        // One call for the whole list keeps the run a single edit, so one undo takes all of it
        // back.
        strip.InsertRange(strip.CalcIndex(beginIndex), symbols);
    }
};
DESCRIBE(InsertReelStrip, StripTask, FIELDS(beginIndex, insertList))

// The same symbol several times. The end of the strip is a place too.
class InsertReelStripSymbol : public StripTask {
    OBJECT(InsertReelStripSymbol)

    Parameter<int> beginRowIndex, symbolCount, symbolIndex;
    BitwiseOperationMethod Operation = BitwiseOperationMethod::Set;
    SymbolAttribute extraAttribute{};

protected:
    void Run(BaseReelStrip& strip) override {
        SymbolList symbols = SymbolList::Empty();
        // A symbolCount of zero or less gives an empty list.
        for (int i = symbolCount; i > 0; --i) {
            symbols.push_back(SlotUtils::CreateSymbolInfo(symbolIndex, GetSymbolMask()));
            // A reference into the symbol just added, so the result of Operate is written straight
            // to it.
            SymbolAttribute& mask = symbols.back()->mask;
            mask = OperationUtils::Operate(mask, extraAttribute, Operation);
        }
        // The index goes in without CalcIndex, unlike in InsertReelStrip, so that the place after
        // the last symbol can be given: 30 on a strip of 30 symbols appends.
        strip.InsertRange(beginRowIndex, symbols);
    }
};
DESCRIBE(InsertReelStripSymbol, StripTask, FIELDS(beginRowIndex, symbolCount, symbolIndex, Operation, extraAttribute))

class ReplaceReelStrip : public StripTask {
    OBJECT(ReplaceReelStrip)

    Parameter<int> beginIndex;
    Parameter<List<int>> replaceList;

    std::string info() const override {
        return fmt::format("Replace ReelStrip({0}, {1}, {2})", reelIndex.Text(), beginIndex.Text(), replaceList.Text());
    }

protected:
    void Run(BaseReelStrip& strip) override {
        const List<int> symbols = replaceList;
        // The list sets the length of the run. With beginIndex 5 and a replaceList of 3 and 7, two
        // places change: i = 0 makes symbol 3 for the first and i = 1 makes symbol 7 for the
        // second.
        ReplaceSymbols(strip, beginIndex, symbols.size(),
                       [&](int i, const auto&) { return SlotUtils::CreateSymbolInfo(symbols[i], GetSymbolMask()); });
    }
};
DESCRIBE(ReplaceReelStrip, StripTask, FIELDS(beginIndex, replaceList))

// Changes only what the symbols carry.
class ReplaceReelStripSubSymbol : public ReplaceReelStrip {
    OBJECT(ReplaceReelStripSubSymbol)

    std::string info() const override {
        return fmt::format("Replace ReelStrip SubSymbol({0}, {1}, {2})", reelIndex.Text(), beginIndex.Text(),
                           replaceList.Text());
    }

protected:
    void Run(BaseReelStrip& strip) override {
        const List<int> subSymbols = replaceList;
        ReplaceSymbols(strip, beginIndex, subSymbols.size(), [&](int i, const auto& before) {
            // The symbol may be held elsewhere too, for example by a strip that shares it, so the
            // change goes to a clone.
            auto symbol = before->Clone();
            symbol->subSymbol = Shared(SubSymbolInfo{subSymbols[i]});
            return symbol;
        });
    }
};
DESCRIBE(ReplaceReelStripSubSymbol, ReplaceReelStrip)

// A copy that keeps one more value, beside the others or instead of them.
Shared<SymbolInfo> WithCustomData(const SymbolInfo& symbol, const std::string& key, const Value& value, bool clear) {
    // A symbol without a dictionary gets an empty one first, so that there is something to write
    // to. If the symbol keeps a = 1 and the new value is b = 2, the copy has both when clear is
    // false and only b when it is true. A value already under the same key is overwritten.
    auto copy = symbol.Clone();
    if (clear || copy->customData.IsNone()) copy->customData = Dictionary<std::string, Value>::Empty();
    copy->customData[key] = value;
    return copy;
}

// Gives each symbol of a run a value to keep.
class ReplaceCustomDatasOnReelStrip : public StripTask {
    OBJECT(ReplaceCustomDatasOnReelStrip)

    Parameter<int> beginIndex;
    Parameter<std::string> customDataKey;
    FreeParameter customDataValues;       // a list of any kind
    Parameter<bool> useSingleCustomData;  // the first value for all
    Parameter<bool> clearCustomData;

    std::string info() const override {
        return fmt::format("Replace CustomDatas On ReelStrip({0}, {1}, {2})", reelIndex.Text(), beginIndex.Text(),
                           customDataValues.Text());
    }

protected:
    void Run(BaseReelStrip& strip) override {
        const Value values = customDataValues.Get();
        // The type of the values is known only at run time, so they are counted and read through
        // ListAccess. None and anything that is no list both end in the exception, before the
        // strip is touched.
        const ListAccess* const list = values.IsNone() ? nullptr : values.GetType()->AsList();
        if (!list) throw std::runtime_error("the custom data is no list");
        // The run is as long as the list even when useSingleCustomData is set: a list of four
        // values changes four symbols, and all of them then get the value at index 0.
        ReplaceSymbols(strip, beginIndex, list->count(values.Data()), [&](int i, const auto& before) {
            const Value value(list->item, list->at(values.Data(), GetCustomDataIndex(i)));
            return WithCustomData(*before, customDataKey, value, clearCustomData);
        });
    }

private:
    int GetCustomDataIndex(int i) const { return useSingleCustomData ? 0 : i; }
};
DESCRIBE(ReplaceCustomDatasOnReelStrip, StripTask,
         FIELDS(beginIndex, customDataKey, customDataValues, useSingleCustomData, clearCustomData))

// Makes copies of the first symbol of the run that show other symbols and keep a value.
class ReplaceReelStripWithCustomData : public ReplaceReelStrip {
    OBJECT_GENERIC(ReplaceReelStripWithCustomData)

    Parameter<std::string> customDataKey;
    AnyParameter customDataValue;
    Parameter<bool> clearCustomData;

protected:
    void Run(BaseReelStrip& strip) override {
        const List<int> symbols = replaceList;
        // Taken before the replacing begins, because this place is itself overwritten. What the
        // later symbols of the run carried does not pass to the new ones.
        const auto first = strip.GetSymbol(strip.CalcIndex(beginIndex));
        ReplaceSymbols(strip, beginIndex, symbols.size(), [&](int i, const auto&) {
            auto symbol = WithCustomData(*first, customDataKey, customDataValue.Get(), clearCustomData);
            symbol->symbol = symbols[i];
            // The copy still has the mask of the first symbol, so it needs the one that goes with
            // its new number.
            symbol->mask = GetSymbolMask().GetMask(symbols[i]);
            return symbol;
        });
    }
};
DESCRIBE(ReplaceReelStripWithCustomData, ReplaceReelStrip, FIELDS(customDataKey, customDataValue, clearCustomData))

class UndoReelStrip : public StripTask {
    OBJECT(UndoReelStrip)

protected:
    void Run(BaseReelStrip& strip) override { strip.UnDo(); }
};
DESCRIBE(UndoReelStrip, StripTask)

class UndoReelStripAll : public StripTask {
    OBJECT(UndoReelStripAll)

protected:
    void Run(BaseReelStrip& strip) override {
        // UnDo tells by its result whether it took an edit back, and the loop stops when it did
        // not.
        while (strip.UnDo()) {}
    }
};
DESCRIBE(UndoReelStripAll, StripTask)

class UndoLocalReelStripAll : public UndoReelStripAll {
    OBJECT(UndoLocalReelStripAll)

    Parameter<Ref<SceneObject>> reelStrips;

protected:
    // Only the source of the strips differs; the loop in Run is inherited. The object must have a
    // ReelStrips.
    Ref<ReelStrips> GetStrips() const override { return reelStrips.Get()->Get<ReelStrips>(); }
};
DESCRIBE(UndoLocalReelStripAll, UndoReelStripAll, FIELDS(reelStrips))

}

}

namespace RedoDoror {

namespace {

// Writes the screen that the server has sent to the places of the strips where the reels stop.
class ReplaceReelStripsByFinalOutputList : public Korvane::Tasks::Actions::Contents::SlotTask {
    OBJECT(ReplaceReelStripsByFinalOutputList)

    Parameter<List<int>> reelOutputList;        // by reel
    Parameter<BlackboardList> finalOutputList;  // the symbols of each row, by reel
    Parameter<int> column, row;

    std::string info() const override { return "Replace ReelStrip With Final Output List from server"; }

protected:
    void Update() override {
        const ReelStrips& strips = *GlobalReelStrips::Instance()->GetReelStrips();
        const BlackboardList rows = finalOutputList;
        // Each reel gets a call of its own on its own strip, starting at its entry in
        // reelOutputList and row symbols long. reelOutputList and each row need at least column
        // entries, and finalOutputList needs at least row rows.
        for (int reel = 0; reel < column; ++reel)
            Korvane::Tasks::Actions::Contents::ReplaceSymbols(
                *strips.GetReelStrip(reel), reelOutputList.Get().at(reel), row, [&](int i, const auto&) {
                    // The data is stored by row but written by reel: for reel 2 and i = 1, the
                    // symbol is entry 2 of rows.at(1). Each row is a blackboard that wraps its
                    // list under LIST_WRAPPER_KEY.
                    const auto symbols = rows.at(i)->GetValue<List<int>>(BlackboardUtils::LIST_WRAPPER_KEY);
                    return SlotUtils::CreateSymbolInfo(symbols.at(reel), slot->symbolMask);
                });
    }
};
DESCRIBE(ReplaceReelStripsByFinalOutputList, SlotTask, FIELDS(reelOutputList, finalOutputList, column, row))

}

}
