#pragma once

#include <span>
#include <string>
#include <vector>

#include "core/Namespaces.h"
#include "engine/base/List.h"
#include "engine/base/Random.h"

// Picks by weight and shuffles, from the one shared source of chance.
namespace RedoDoror::RandomUtils {

// The sum of the weights up to each; the last one is their total.
List<int> GetAccumulatedWeightList(std::span<const int> weights);
// An index by these sums. The last one when all weights are 0, -1 when there are none.
int WeightRandom(std::span<const int> accumulatedWeights);

// As many samples, each picked by its weight, whatever was picked before.
template <class T>
List<T> WeightRandomList(const List<T>& samples, std::span<const int> weights, int count) {
    const List<int> sums = GetAccumulatedWeightList(weights);
    List<T> picked = List<T>::Empty();
    for (int i = 0; i < count; ++i) picked.push_back(samples.at(WeightRandom(sums)));
    return picked;
}

// A list of its own with the same samples in random order.
template <class T>
List<T> Shuffle(const List<T>& samples) {
    List<T> shuffled = samples.IsNone() ? List<T>::Empty() : samples.Copy();
    for (int i = static_cast<int>(shuffled.size()) - 1; i > 0; --i)
        std::iter_swap(shuffled.begin() + i, shuffled.begin() + Random::Range(0, i + 1));
    return shuffled;
}

// All numbers from min to below max in random order, or as many different ones of them. Throws std::invalid_argument
// when there aren't as many.
List<int> UniqueRandomList(int min, int max);
List<int> UniqueRandomList(int min, int max, int count);

// A random name that nothing else has: 32 hexadecimal digits in five groups.
std::string MakeUid();

}
