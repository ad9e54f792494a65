#pragma once

#include <algorithm>

#include "core/math/MathUtils.h"
#include "engine/base/Random.h"

// What the standard library lacks for lists of any kind. An empty list gives the default of its items.
namespace Korvane::GenericExtension {

template <class L>
using ItemOf = std::iter_value_t<decltype(std::declval<const L&>().begin())>;

bool IsValidIndex(const auto& list, int index) { return index >= 0 && index < std::ssize(list); }

// The list goes round.
template <class L>
ItemOf<L> CircularIndexing(const L& list, int index) {
    if (list.empty()) return {};
    return list[MathUtils::NormalizeArrayIndex(index, static_cast<int>(list.size()))];
}
// The first or last item for what lies beyond.
template <class L>
ItemOf<L> RangedIndexing(const L& list, int index) {
    if (list.empty()) return {};
    return list[std::clamp(index, 0, static_cast<int>(list.size()) - 1)];
}
template <class L>
ItemOf<L> RandomItem(const L& list) {
    return RangedIndexing(list, Random::Range(0, static_cast<int>(list.size())));
}
template <class T>
T PopRandom(std::vector<T>& list) {
    if (list.empty()) return {};
    const auto drawn = list.begin() + Random::Range(0, static_cast<int>(list.size()));
    T item = std::move(*drawn);
    list.erase(drawn);
    return item;
}

template <class L>
void AddDistinctly(L& list, const ItemOf<L>& item) {
    if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}

// The first of ascending bounds that the value doesn't pass; their number when it passes all, and -1 without any.
template <class L>
int IndexOfRange(const L& bounds, const ItemOf<L>& value) {
    if (bounds.empty()) return -1;
    return static_cast<int>(std::find_if(bounds.begin(), bounds.end(), [&](auto bound) { return bound >= value; }) -
                            bounds.begin());
}

}
