#pragma once

#include <algorithm>
#include <functional>
#include <map>

#include "core/Namespaces.h"
#include "engine/object/Callback.h"

namespace Korvane {

// When a set of conditions holds. Without any only the last two do.
enum class TrueCase { ANY_TRUE, ANY_FALSE, ALL_TRUE, ALL_FALSE };

bool Holds(TrueCase rule, const auto& conditions, auto isTrue) {
    const bool sought = rule == TrueCase::ANY_TRUE || rule == TrueCase::ALL_FALSE;
    const bool found =
        std::ranges::any_of(conditions, [&](const auto& condition) { return isTrue(condition) == sought; });
    return found == (rule == TrueCase::ANY_TRUE || rule == TrueCase::ANY_FALSE);
}

// Named conditions as one. They are asked anew each time that it is.
template <class Key>
class ConditionChecker {
public:
    explicit ConditionChecker(TrueCase trueCase) : trueCase(trueCase) {}

    bool State() {
        const bool now = Holds(trueCase, keyStateDict, [](const auto& entry) { return entry.second(); });
        if (std::exchange(state, now) != now) onChange();
        return now;
    }

    bool SetOrAddState(const Key& key, std::function<bool()> condition) {
        if (!condition) return false;
        keyStateDict[key] = std::move(condition);
        State();
        return true;
    }
    bool SetOrAddState(const Key& key, std::same_as<bool> auto value) {
        return SetOrAddState(key, [value] { return value; });
    }
    bool RemoveState(const Key& key) { return keyStateDict.erase(key) > 0; }
    void ClearState() { keyStateDict.clear(), State(); }

    Callbacks<> onChange;  // when it is found to have turned, from false at first

private:
    const TrueCase trueCase;
    std::map<Key, std::function<bool()>> keyStateDict;
    bool state = false;
};

}
