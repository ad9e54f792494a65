/*
 * Keeps partial sums beside the lengths, so that starts and lookups need only a few additions. Set
 * and Replace keep both in step.
 */
#include "views/list/RowLengths.h"

#include <algorithm>
#include <bit>

namespace Korvane {

void RowLengths::Set(int index, float length) {
    const double more = static_cast<double>(length) - lengths[index];
    lengths[index] = length;
    for (int node = index + 1; node <= GetCount(); node += node & -node) sums[node] += more;
}

void RowLengths::Replace(int index, int count, const std::vector<float>& others) {
    const auto at = lengths.erase(lengths.begin() + index, lengths.begin() + index + count);
    lengths.insert(at, others.begin(), others.end());
    sums.resize(lengths.size() + 1);
    for (int node = index + 1; node <= GetCount(); ++node) {  // those before hold nothing that has changed
        sums[node] = lengths[node - 1];
        for (int step = 1; step < (node & -node); step *= 2) sums[node] += sums[node - step];
    }
}

double RowLengths::GetStart(int index) const {
    double start = 0;
    // For index 6 this adds sums[6], which covers lengths 4 and 5, and sums[4], which covers 0 to
    // 3.
    for (int node = index; node > 0; node -= node & -node) start += sums[node];
    return start;
}

int RowLengths::GetIndexAt(double place) const {
    int passed = 0;
    // A border belongs to the row after it: with lengths 10, 20 and 30, place 30 is index 2.
    for (int step = static_cast<int>(std::bit_floor(lengths.size())); step > 0; step /= 2)
        if (passed + step <= GetCount() && sums[passed + step] <= place) place -= sums[passed += step];
    // Without rows this gives -1.
    return std::min(passed, GetCount() - 1);
}

}
