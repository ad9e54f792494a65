#pragma once

#include "blackboard/BlackboardUtils.h"

namespace Korvane::BlackboardQueryUtils {

// A question that one variable answers:
//
//     inline constexpr StateValue<int64_t> GetMyCoin{"/me/credit"};
//     if (GetMyCoin() < price) OpenShop();
//
// While there is no such variable, the answer is the one given behind the path, or the default of its type.
template <class T>
struct StateValue {
    const char* path;
    std::conditional_t<std::is_scalar_v<T>, T, bool> missing{};

    T operator()() const {
        const auto variable = BlackboardUtils::FindVariable<T>(path);
        if constexpr (std::is_scalar_v<T>) return variable.Or(missing);
        else return variable.Or(T());
    }
    // Adds the variable where there is none, if its blackboard is there.
    void Set(const T& value) const {
        if (const auto variable = BlackboardUtils::GetOrCreateVariable<T>(path)) variable.Set(value);
    }
};

// A variable that isn't there isn't made.
template <class T>
void SetIfThere(std::string_view path, const T& value) {
    if (const auto variable = BlackboardUtils::FindVariable<T>(path)) variable.Set(value);
}

}
