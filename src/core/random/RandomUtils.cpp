/*
 * Picks by weight, draws different numbers and makes random names. Weighted picks take two steps:
 * GetAccumulatedWeightList prepares the sums once, then WeightRandom can use them for many draws.
 */
#include "core/random/RandomUtils.h"

#include <fmt/core.h>

#include <numeric>
#include <stdexcept>
#include <unordered_set>

namespace RedoDoror {

List<int> RandomUtils::GetAccumulatedWeightList(std::span<const int> weights) {
    List<int> sums = List<int>::Empty();
    std::partial_sum(weights.begin(), weights.end(), std::back_inserter(*sums));
    return sums;
}

int RandomUtils::WeightRandom(std::span<const int> sums) {
    const int random = sums.empty() ? 0 : Random::Range(0, sums.back());
    // Weights 2, 0, 3 have the sums 2, 2, 5: 0 and 1 give index 0, while 2 to 4 give index 2. A
    // weight of 0 adds nothing to its sum, so the index before it is found first.
    for (size_t i = 0; i < sums.size(); ++i)
        if (random < sums[i]) return static_cast<int>(i);
    return static_cast<int>(sums.size()) - 1;
}

List<int> RandomUtils::UniqueRandomList(int min, int max) {
    // Subtracts in 64 bits, as the span between two ints may not fit an int. A max below min gives
    // an empty list.
    std::vector<int> numbers(std::max(int64_t{max} - min, int64_t{0}));
    std::iota(numbers.begin(), numbers.end(), min);
    return Shuffle(List(std::move(numbers)));
}

List<int> RandomUtils::UniqueRandomList(int min, int max, int count) {
    // Without this check the loop below would wait forever for a new number.
    if (count > int64_t{max} - min) throw std::invalid_argument("asked for more different numbers than there are");
    std::unordered_set<int> drawn;
    List<int> numbers = List<int>::Empty();
    while (static_cast<int>(numbers.size()) < count)
        if (const int number = Random::Range(min, max); drawn.insert(number).second) numbers.push_back(number);
    return numbers;
}

std::string RandomUtils::MakeUid() {
    const uint64_t a = Random::Next(), b = Random::Next();
    // Splits a into 8, 4 and 4 digits and b into 4 and 12: an a of 0x1122334455667788 begins the
    // name with 11223344-5566-7788.
    return fmt::format("{:08x}-{:04x}-{:04x}-{:04x}-{:012x}", a >> 32, a >> 16 & 0xffff, a & 0xffff, b >> 48,
                       b & 0xffff'ffff'ffff);
}

}
