#pragma once

#include "blackboard/BlackboardTree.h"

namespace Korvane::Tasks::Actions::Contents {

// What so many of a symbol pay, in bets of a line.
class PayTable {
public:
    // By symbol index: a blackboard whose "value" holds the pays for one symbol, two, and so on. The first is the
    // wild's, the last may belong to symbols that win together.
    void Read(const BlackboardList& table);

    int GetSymbolCount() const { return static_cast<int>(pays.size()); }
    // Throws std::out_of_range for a symbol or a number that the table doesn't have.
    int64_t Get(int symbolIndex, int count) const;

private:
    std::vector<const List<int64_t>*> pays;
};

}
