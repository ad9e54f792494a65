#pragma once

#include <vector>

namespace Korvane {

// The lengths of rows that follow each other. To change one, to ask where one starts and which one is at a place all
// take logarithmic time.
class RowLengths {
public:
    int GetCount() const { return static_cast<int>(lengths.size()); }
    float Get(int index) const { return lengths[index]; }
    void Set(int index, float length);
    // Puts others in place of so many from that one on. That takes as long as there are rows behind it.
    void Replace(int index, int count, const std::vector<float>& others);

    // Behind the last one, the length of all.
    double GetStart(int index) const;
    // The first or the last one for a place beside them.
    int GetIndexAt(double place) const;

private:
    std::vector<float> lengths;
    std::vector<double> sums{0};  // a Fenwick tree: sums[n] is that of the lowbit(n) lengths before n
};

}
