#include <array>
#include <bit>

#include "slot/tasks/wins/SymbolLineCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

namespace {

// Beside equal symbols, a line pays for different ones with an attribute in common, such as any bars.
class CalcMixedLineWin : public SymbolLineCalculator {
    OBJECT(CalcMixedLineWin)

protected:
    struct Best {
        Offer offer;
        Places places;  // all that take part in a run, paid or not: they multiply the win
    };
    Best FindBest() const {
        const Run run = FindRun(line);
        const auto [shared, mixedCount] = FindMix();
        const Places places = Places(line).first(std::max(run.count, mixedCount));
        Offer offer = GetOffer(run);
        if (offer.count == run.count) offer.places = places;
        for (const MixedLineWinInfo& mix : slot->mixedLineWinInfos) {
            if (!SymbolMask::HasAttribute(shared, mix.masks.at(0))) continue;
            if (const int64_t pay = pays.Get(mix.payIndex, mixedCount); pay > offer.pay)
                offer = {mix.payIndex, mixedCount, pay, offer.places};
            break;
        }
        return {offer, places};
    }

    void FindLineWin() override {
        const auto [offer, places] = FindBest();
        Take(offer, places);
    }

private:
    struct Mix {
        SymbolAttribute shared{};
        int count = 0;
    };
    Mix FindMix() const {
        Mix mix;
        for (const auto& [cell, symbol] : line) {
            if (SymbolMask::HasReject(*symbol)) break;
            if (mix.count == 0 || SymbolMask::HasAttribute(mix.shared, SymbolAttribute::Wild)) {
                mix.shared = symbol->mask;
            } else if (!SymbolMask::HasWild(*symbol)) {
                if (!SymbolMask::HasAnyAttribute(mix.shared, symbol->mask)) break;
                mix.shared = mix.shared & symbol->mask;
            }
            ++mix.count;
        }
        return mix;
    }
};
DESCRIBE(CalcMixedLineWin, SymbolLineCalculator)

class CalcMixedLineWinWithMultiplier : public CalcMixedLineWin {
    OBJECT(CalcMixedLineWinWithMultiplier)

protected:
    int64_t MultiplierOf(const SymbolInfo& symbol) const override { return Counted(symbol.multiplier); }
};
DESCRIBE(CalcMixedLineWinWithMultiplier, CalcMixedLineWin)

// So many symbols with an attribute, no more and no less, anywhere on a line.
struct AnyMixedCondition {
    RECORD(AnyMixedCondition)

    SymbolAttribute mask{};
    int symbolCount = 0;

    // The place of the attribute among all; -1 when the mask isn't a single one.
    int GetMaskIndex() const {
        const auto bits = static_cast<unsigned>(mask);
        return std::has_single_bit(bits) ? std::countr_zero(bits) : -1;
    }
};
DESCRIBE_RECORD(AnyMixedCondition, FIELDS(mask, symbolCount))

// Two more pays for what a whole line shows: a pattern of attributes from reel to reel, and numbers of them in any
// order. The symbols don't multiply these.
class CalcClassicLineWin : public CalcMixedLineWin {
    OBJECT(CalcClassicLineWin)

    Parameter<List<int64_t>> subSymbolMultipliers;  // by sub-symbol; may be none
    List<List<SymbolAttribute>> specialPay;         // by reel
    Parameter<BlackboardList> specialPayTable;      // by pattern, as the pay table
    List<List<AnyMixedCondition>> anyMixedPay;
    Parameter<BlackboardList> anyMixedPayTable;

protected:
    void FindWins() override {
        specialPays.Read(specialPayTable);
        anyMixedPays.Read(anyMixedPayTable);
        CalcMixedLineWin::FindWins();
    }

    void FindLineWin() override {
        auto [offer, places] = FindBest();
        int64_t symbolMultiplier = GetMultiplier(places);
        if (symbolMultiplier == 0) symbolMultiplier = 1;
        const int reels = static_cast<int>(line.size());
        const auto improve = [&](int64_t pay) {
            if (pay <= symbolMultiplier * offer.pay) return false;
            offer = {offer.symbolIndex, reels, pay, line};
            symbolMultiplier = 1;
            return true;
        };
        for (size_t i = 0; i < specialPay.size(); ++i)
            if (Shows(specialPay[i])) improve(specialPays.Get(static_cast<int>(i), reels));
        CountAttributes();
        for (size_t i = 0; i < anyMixedPay.size(); ++i)
            if (Shows(anyMixedPay[i]) && improve(anyMixedPays.Get(static_cast<int>(i), reels)))
                offer.places = Collect(anyMixedPay[i]);
        Take(offer, symbolMultiplier);
    }

    int64_t MultiplierOf(const SymbolInfo& symbol) const override {
        const int subSymbol = symbol.subSymbol ? symbol.subSymbol->symbol : -1;
        return OperationUtils::Operate(CalcMixedLineWin::MultiplierOf(symbol),
                                       MultiplierIn(subSymbolMultipliers, subSymbol), MultiplierOperation);
    }

private:
    bool Shows(const List<SymbolAttribute>& pattern) const {
        return std::all_of(line.begin(), line.end(), [&](const Place& place) {
            return SymbolMask::HasAttribute(place.symbol->mask, pattern.at(place.cell.column));
        });
    }
    bool Shows(const List<AnyMixedCondition>& conditions) const {
        return std::all_of(conditions.begin(), conditions.end(), [&](const AnyMixedCondition& condition) {
            return attributeCounts.at(condition.GetMaskIndex()) == condition.symbolCount;
        });
    }
    void CountAttributes() {
        attributeCounts = {};
        for (const Place& place : line)
            for (size_t i = 0; i < attributeCounts.size(); ++i)
                attributeCounts[i] += SymbolMask::HasAttribute(place.symbol->mask, SymbolAttribute(1 << i));
    }
    // Condition by condition, and from the first reel on whatever the direction.
    Places Collect(const List<AnyMixedCondition>& conditions) {
        collected.clear();
        for (const AnyMixedCondition& condition : conditions)
            for (size_t reel = 0; reel < line.size(); ++reel) {
                const Place& place = direction > 0 ? line[reel] : line[line.size() - 1 - reel];
                if (SymbolMask::HasAttribute(place.symbol->mask, condition.mask)) collected.push_back(place);
            }
        return collected;
    }

    PayTable specialPays, anyMixedPays;
    std::array<int, 15> attributeCounts{};  // of the line, from Wild to Overlay
    std::vector<Place> collected;
};
DESCRIBE(CalcClassicLineWin, CalcMixedLineWin,
         FIELDS(subSymbolMultipliers, specialPay, specialPayTable, anyMixedPay, anyMixedPayTable))

class CalcClassicLineWin1 : public CalcClassicLineWin {
    OBJECT(CalcClassicLineWin1)

protected:
    int64_t MultiplierOf(const SymbolInfo& symbol) const override { return Counted(symbol.multiplier); }
};
DESCRIBE(CalcClassicLineWin1, CalcClassicLineWin)

}

}
