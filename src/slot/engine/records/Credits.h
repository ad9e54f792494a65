#pragma once

#include <cmath>
#include <cstdint>
#include <stdexcept>

namespace RedoDoror {

// Halves go to the even credit. Throws std::overflow_error for more than a credit can be.
inline int64_t MultiplyCredit(double credit, double multiplier) {
    const double product = std::nearbyint(credit * multiplier);
    if (!(std::abs(product) < 0x1p63)) throw std::overflow_error("a win is worth more than a credit can be");
    return static_cast<int64_t>(product);
}

}
