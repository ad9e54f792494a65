#include "slot/tasks/wins/PayTable.h"
#include "slot/tasks/wins/WinCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Pays a symbol for standing anywhere on reels side by side, from the first on, and from the last one too where the
// machine pays both ways: once for each way that leads through it from reel to reel.
class WayCalculator : public WinCalculator {
    OBJECT(WayCalculator)

    Parameter<BlackboardList> payTable;
    Parameter<List<int64_t>> symbolMultipliers;  // by symbol; may be none
    Parameter<bool> bidirectional;
    Parameter<bool> excludeMaxWay;    // a win on all reels pays once
    Parameter<bool> checkAll = true;  // else masks tells which symbols win from right to left
    Parameter<List<bool>> masks;

protected:
    // Whether the symbol in play counts for that one, and what it multiplies the win by.
    virtual bool Counts(const SymbolInfo& symbol, int symbolIndex) const = 0;
    virtual int64_t MultiplierOf(const SymbolInfo& symbol) const {
        const List<int64_t> multipliers = symbolMultipliers;
        return multipliers.empty() ? 1 : multipliers.at(symbol.symbol);
    }
    // Whether these places may win for the symbol.
    virtual bool Wins(Places, int /*symbolIndex*/) const { return true; }

    void FindWins() override {
        pays.Read(payTable);
        const bool bothWays = bidirectional;
        for (int index = 0; index < pays.GetSymbolCount(); ++index) {
            FindWin(index, 1);
            if (bothWays) FindWin(index, -1);
        }
    }

private:
    void FindWin(int symbolIndex, int direction) {
        places.clear();
        const int reels = column, rows = row;
        int64_t symbolMultiplier = 1;
        int ways = 1, hits = 0;
        for (; hits < reels; ++hits) {
            const size_t before = places.size();
            for (int r = 0; r < rows; ++r) {
                const Place place = PlaceAt({direction > 0 ? hits : reels - 1 - hits, r});
                if (!Counts(*place.symbol, symbolIndex)) continue;
                symbolMultiplier *= MultiplierOf(*place.symbol);
                places.push_back(place);
            }
            if (places.size() == before) break;
            ways *= static_cast<int>(places.size() - before);
        }
        if (hits == 0) return;
        if (direction < 0 && ((!checkAll && !masks.Get().at(symbolIndex)) || (hits == reels && excludeMaxWay))) return;
        const int64_t pay = pays.Get(symbolIndex, hits);
        if (pay <= 0 || !Wins(places, symbolIndex)) return;
        SymbolWin& win = Add(symbolIndex, places, pay * ways, symbolMultiplier);
        win.hitCount = hits;
        win.wayCount = ways;
        win.direction = direction;
    }

    PayTable pays;
    std::vector<Place> places;
};
DESCRIBE(WayCalculator, WinCalculator,
         FIELDS(payTable, symbolMultipliers, bidirectional, excludeMaxWay, checkAll, masks))

// For a wild itself every symbol counts: the pay table tells whether that pays.
class CalcWayWin : public WayCalculator {
    OBJECT(CalcWayWin)

    Parameter<bool> useSymbolInfoMultiplier;  // that of the symbol in play, not of its kind
    Parameter<SymbolAttribute> ignoreSymbolAttribute;

protected:
    bool Counts(const SymbolInfo& symbol, int symbolIndex) const override {
        if (IsIgnored(symbol, ignoreSymbolAttribute)) return false;
        return SymbolMask::HasAttribute(slot->symbolMask.GetMask(symbolIndex), SymbolAttribute::Wild) ||
               StandsFor(symbol, symbolIndex);
    }
    int64_t MultiplierOf(const SymbolInfo& symbol) const override {
        return useSymbolInfoMultiplier ? symbol.multiplier : WayCalculator::MultiplierOf(symbol);
    }
};
DESCRIBE(CalcWayWin, WayCalculator, FIELDS(useSymbolInfoMultiplier, ignoreSymbolAttribute))

// Wilds alone pay once, as the main wild.
class CalcWayWinWithWildPay : public WayCalculator {
    OBJECT(CalcWayWinWithWildPay)

    Parameter<int> mainWildSymbolIndex;

protected:
    bool Counts(const SymbolInfo& symbol, int symbolIndex) const override { return StandsFor(symbol, symbolIndex); }
    int64_t MultiplierOf(const SymbolInfo& symbol) const override {
        return WayCalculator::MultiplierOf(symbol) * symbol.multiplier;
    }
    bool Wins(Places places, int symbolIndex) const override {
        return symbolIndex == mainWildSymbolIndex || !std::all_of(places.begin(), places.end(), [](const Place& place) {
                   return SymbolMask::HasWild(*place.symbol);
               });
    }
};
DESCRIBE(CalcWayWinWithWildPay, WayCalculator, FIELDS(mainWildSymbolIndex))

}

}
