/*
 * Finds the best win of a line when its symbols may start at any reel. Each calculator overrides
 * FindLineWin, weighs candidates from line against the pays, and keeps the first of the highest
 * value. CalcAdjacentLineWin looks at runs of neighbours. The other two build on
 * ScatteredLineCalculator, whose Collect gathers a symbol with the wilds from the whole line and
 * asks the virtual Shows what counts as that symbol.
 */
#include "slot/tasks/wins/SymbolLineCalculator.h"

// Lines whose symbols needn't begin at the first reel.
namespace Korvane::Tasks::Actions::Contents {

namespace {

// The most valuable row of equal neighbours. A wild is a symbol like any other.
class CalcAdjacentLineWin : public SymbolLineCalculator {
    OBJECT(CalcAdjacentLineWin)

    Parameter<std::string> creditPath = std::string("./spin");
    Parameter<SymbolAttribute> ignoreSymbolAttribute;

protected:
    void FindLineWin() override {
        const SymbolAttribute ignored = ignoreSymbolAttribute;
        Offer best;
        int64_t bestCredit = 0;
        for (size_t begin = 0, end; begin < line.size(); begin = end) {
            const SymbolInfo& symbol = *line[begin].symbol;
            // Moves on by at least one place, so the loop also gets past a symbol that takes no
            // part. For A A B B B the runs are 0 to 2 and 2 to 5, end excluded.
            end = begin + 1;
            const auto takesPart = [&](const SymbolInfo& other) {
                // Rejected and ignored symbols not only don't count, they also break a run: A,
                // rejected A, A makes two runs of one.
                return other.symbol == symbol.symbol && !SymbolMask::HasReject(other) && !IsIgnored(other, ignored);
            };
            if (!takesPart(symbol)) continue;
            while (end < line.size() && takesPart(*line[end].symbol)) ++end;
            const Places places = Places(line).subspan(begin, end - begin);
            const int count = static_cast<int>(places.size());
            const int64_t pay = pays.Get(symbol.symbol, count), credit = Price(pay, GetMultiplier(places));
            // Compares the credit with its multiplier, so a short run may beat a longer one. On a
            // tie the run further left stays, and a credit of zero never wins.
            if (credit <= bestCredit) continue;
            best = {symbol.symbol, count, pay, places};
            bestCredit = credit;
        }
        if (bestCredit > 0)
            AddOnLine(best.symbolIndex, best.places, best.pay, GetMultiplier(best.places)).direction = 0;
    }
    void Store() override { StoreAt(creditPath); }
};
DESCRIBE(CalcAdjacentLineWin, SymbolLineCalculator, FIELDS(creditPath, ignoreSymbolAttribute))

// Counts a symbol wherever it stands on a line, and the wilds with each.
class ScatteredLineCalculator : public SymbolLineCalculator {
    OBJECT(ScatteredLineCalculator)

protected:
    virtual bool Shows(const SymbolInfo& symbol, int symbolIndex) const {
        // Leaves wilds out, as Collect adds them itself. That way they can't make a symbol count
        // as shown.
        return symbol.symbol == symbolIndex && !SymbolMask::HasWild(symbol);
    }

    // Nothing where only wilds would count.
    Places Collect(int symbolIndex) {
        // The result draws on this shared buffer and lasts until the next call. Callers therefore
        // remember the index of the best symbol and collect again at the end.
        collected.clear();
        bool shown = false;
        for (const Place& place : line) {
            if (SymbolMask::HasReject(*place.symbol)) continue;
            const bool shows = Shows(*place.symbol, symbolIndex);
            if (shows || SymbolMask::HasWild(*place.symbol)) collected.push_back(place);
            shown = shown || shows;
        }
        if (!shown) collected.clear();
        return collected;
    }

    std::vector<Place> collected;
};
DESCRIBE(ScatteredLineCalculator, SymbolLineCalculator)

// The most valuable symbol of a line, or the wilds alone where they are worth more. All wilds multiply alike.
class CalcDiscontinuousLineWin : public ScatteredLineCalculator {
    OBJECT(CalcDiscontinuousLineWin)

    Parameter<SymbolAttribute> ignoreSymbolAttribute;

protected:
    void FindLineWin() override {
        // Taken before ignored symbols are erased, since excludeMaxLine is about the full length
        // of the line.
        const size_t reels = line.size();
        std::erase_if(line, [ignored = ignoreSymbolAttribute.Get()](const Place& place) {
            return IsIgnored(*place.symbol, ignored);
        });
        // Puts the wilds last, each group ordered by column. Collect keeps this order, so the
        // wilds of its result form one stretch at the end, which is cut off below with a single
        // search.
        std::sort(line.begin(), line.end(), [](const Place& a, const Place& b) {
            return std::pair(IsWild(a), a.cell.column) < std::pair(IsWild(b), b.cell.column);
        });
        int best = 0;
        int64_t bestValue = 0;
        for (const Place& place : line) {
            const int index = place.symbol->symbol;
            const Places places = Collect(index);
            const int64_t value = GetMultiplier(places) * pays.Get(index, static_cast<int>(places.size()));
            // A symbol that occurs twice is weighed twice with the same value, and the second time
            // changes nothing.
            if (value <= bestValue) continue;
            best = index;
            bestValue = value;
        }
        if (bestValue == 0) return;

        const Places places = Collect(best);
        const Places wilds(std::find_if(places.begin(), places.end(), IsWild), places.end());
        Offer offer{best, static_cast<int>(places.size()), pays.Get(best, static_cast<int>(places.size())), places};
        // Index 0 holds the pays of wilds alone. If four places with two wilds among them pay 20
        // and two wilds pay 50, the offer shrinks to those two wilds. The pays are compared
        // without multipliers.
        if (const int64_t pay = pays.Get(0, static_cast<int>(wilds.size())); pay > offer.pay)
            offer = {0, static_cast<int>(wilds.size()), pay, wilds};
        // With excludeMaxLine set, an offer that fills every reel is dropped here.
        if (offer.places.size() < reels || !excludeMaxLine) Take(offer, offer.places);
    }

    int64_t MultiplierOf(const SymbolInfo& symbol) const override {
        // Any wild uses entry 0, whatever its own index is.
        return MultiplierIn(symbolMultipliers, SymbolMask::HasWild(symbol) ? 0 : symbol.symbol);
    }

private:
    static bool IsWild(const Place& place) { return SymbolMask::HasWild(*place.symbol); }
};
DESCRIBE(CalcDiscontinuousLineWin, ScatteredLineCalculator, FIELDS(ignoreSymbolAttribute))

// The most valuable symbol, or different ones with an attribute in common.
class CalcMixedScatterLineWin : public ScatteredLineCalculator {
    OBJECT(CalcMixedScatterLineWin)

    Parameter<List<bool>> notMultiplied;  // by symbol: only wilds multiply it

protected:
    void FindLineWin() override {
        const List<bool> unmultiplied = notMultiplied;
        int best = 0;
        int64_t bestValue = 0, bestMultiplier = 1;
        // Goes through the whole pay table and not the symbols of the line, because a mix may pay
        // under an index that no symbol on the line has.
        for (int index = 0; index < pays.GetSymbolCount(); ++index) {
            const Places places = Collect(index);
            if (places.empty()) continue;
            int64_t symbolMultiplier = 1;
            // Two symbols of 2 and a wild of 3 multiply to 12, or to 3 where notMultiplied is set
            // for the index. That list needs an entry for each index that a symbol other than a
            // wild shows.
            for (const Place& place : places)
                if (SymbolMask::HasWild(*place.symbol) || !unmultiplied.at(index))
                    symbolMultiplier *= MultiplierOf(*place.symbol);
            // The multiplier is already inside this value, so the credit is just value times bet:
            // a pay of 5 at 12 makes 60, and 120 at a bet of 2 per line.
            const int64_t value = symbolMultiplier * pays.Get(index, static_cast<int>(places.size()));
            if (value <= bestValue) continue;
            best = index;
            bestValue = value;
            bestMultiplier = symbolMultiplier;
        }
        // The multiplier of the spin is told with the win, but doesn't raise it.
        if (bestValue > 0) AddOnLine(best, Collect(best), 0, bestMultiplier).earnCredit = bestValue * GetBetPerLine();
    }
    bool MarksCells() const override { return false; }

    // Also counts a symbol with the first mask of a mix that pays under this index, so different
    // symbols add up. A wild with that attribute counts as shown too, and can then stand without
    // other symbols.
    bool Shows(const SymbolInfo& symbol, int symbolIndex) const override {
        const List<MixedLineWinInfo>& mixes = slot->mixedLineWinInfos;
        return ScatteredLineCalculator::Shows(symbol, symbolIndex) ||
               std::any_of(mixes.begin(), mixes.end(), [&](const MixedLineWinInfo& mix) {
                   return mix.payIndex == symbolIndex && SymbolMask::HasAttribute(symbol, mix.masks.at(0));
               });
    }
};
DESCRIBE(CalcMixedScatterLineWin, ScatteredLineCalculator, FIELDS(notMultiplied))

}

}
