#pragma once

#include "core/graph/OperationUtils.h"
#include "slot/tasks/wins/LineCalculator.h"
#include "slot/tasks/wins/PayTable.h"

namespace Korvane::Tasks::Actions::Contents {

// Pays a line for the symbols on it, times what they multiply it by.
class SymbolLineCalculator : public LineCalculator {
    OBJECT(SymbolLineCalculator)

    Parameter<BlackboardList> payTable;
    Parameter<List<int64_t>> symbolMultipliers;  // by symbol; may be none
    OperationMethod MultiplierOperation = OperationMethod::Multiply;

protected:
    // What a line may be paid for.
    struct Offer {
        int symbolIndex = 0;
        int count = 0;
        int64_t pay = 0;
        Places places;
    };
    // The run, or the wilds that lead it where they are worth more by themselves.
    Offer GetOffer(const Run& run) const;
    // Adds it as the win of the line, if it pays. The places are those whose symbols multiply it.
    void Take(const Offer& offer, int64_t symbolMultiplier);
    void Take(const Offer& offer, Places multiplying) {
        if (offer.pay > 0) Take(offer, GetMultiplier(multiplying));
    }

    int64_t GetMultiplier(Places places) const;
    virtual int64_t MultiplierOf(const SymbolInfo& symbol) const {
        return MultiplierIn(symbolMultipliers, symbol.symbol);
    }
    // Where multipliers are added, one adds nothing.
    int64_t Counted(int64_t symbolMultiplier) const {
        return MultiplierOperation == OperationMethod::Add && symbolMultiplier == 1 ? 0 : symbolMultiplier;
    }
    int64_t MultiplierIn(const List<int64_t>& multipliers, int index) const {
        return Counted(multipliers.empty() || index < 0 ? 1 : multipliers.at(index));
    }

    void FindWins() override;

    PayTable pays;
};

}
