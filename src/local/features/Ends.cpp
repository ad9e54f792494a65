/*
 * Collects the settling functions as EndRule objects are constructed, and calls them in that
 * order.
 */
#include "local/features/Ends.h"

namespace Korvane::Local {

namespace {

// A static inside a function exists by its first use, whichever file's globals are constructed
// first.
std::vector<void (*)(Call&)>& AllEndRules() {
    static std::vector<void (*)(Call&)> rules;
    return rules;
}

}

EndRule::EndRule(void (*settle)(Call&)) { AllEndRules().push_back(settle); }

void SettleEnds(Call& call) {
    for (const auto settle : AllEndRules()) settle(call);
}

}
