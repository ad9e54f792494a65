/*
 * Settles what a line pays for, the run or its leading wilds, and adds it as a win; the pay table
 * is read before the base class starts, because GetOffer looks up its pays there.
 */
#include "slot/tasks/wins/SymbolLineCalculator.h"

namespace Korvane::Tasks::Actions::Contents {

void SymbolLineCalculator::FindWins() {
    pays.Read(payTable);
    LineCalculator::FindWins();
}

SymbolLineCalculator::Offer SymbolLineCalculator::GetOffer(const Run& run) const {
    const int64_t pay = pays.Get(run.symbolIndex, run.count), wildPay = pays.Get(0, run.wilds);
    // On equal pay the run keeps the line.
    if (wildPay > pay) return {0, run.wilds, wildPay, Places(line).first(run.wilds)};
    return {run.symbolIndex, run.count, pay, Places(line).first(run.count)};
}

void SymbolLineCalculator::Take(const Offer& offer, int64_t symbolMultiplier) {
    if (offer.pay <= 0 || IsExcluded(offer.count)) return;
    AddOnLine(offer.symbolIndex, offer.places, offer.pay, symbolMultiplier).hitCount = offer.count;
}

int64_t SymbolLineCalculator::GetMultiplier(Places places) const {
    const bool adds = MultiplierOperation == OperationMethod::Add;
    int64_t total = adds ? 0 : 1;
    for (const Place& place : places)
        total = OperationUtils::Operate(total, MultiplierOf(*place.symbol), MultiplierOperation);
    // A sum of 0 means that no symbol multiplies, so the win pays once; 2 and 3 give 5.
    return adds && total == 0 ? 1 : total;
}

DESCRIBE(SymbolLineCalculator, LineCalculator, FIELDS(payTable, symbolMultipliers, MultiplierOperation))

}
