#pragma once

#include "engine/base/List.h"
#include "engine/base/Random.h"

namespace Vyx::Utils {

using namespace Engine;

namespace ListUtility {

// The last one, which leaves the list.
template <class T>
T Pop(const List<T>& list) {
    const T last = list.back();
    list->pop_back();
    return last;
}

template <class T>
const T& RandomPeek(const List<T>& list) {
    return list.at(Random::Range(0, static_cast<int>(list.size())));
}

// Returns whether it is new.
template <class T>
bool AddUnique(const List<T>& list, const T& item) {
    if (list.Contains(item)) return false;
    list->push_back(item);
    return true;
}

}

}
