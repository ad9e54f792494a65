#pragma once

#include "blackboard/BlackboardTree.h"

// Short ways to what the server has answered, and to what a machine notes for itself.
namespace ZaruDovido::Slot {

// One list of a list of lists.
template <class T = int>
List<T> InnerList(const Ref<Blackboard>& element) {
    return element->GetValue<List<T>>(BlackboardUtils::LIST_WRAPPER_KEY);
}

// A member of the open bonus's result, or of the answer to the open spin. An empty one where the server has left it
// out.
template <class T>
T BonusValue(std::string_view name) {
    return BlackboardUtils::FindVariable<T>("./bonus/response/" + std::string(name)).Or({});
}
template <class T>
T SpinValue(std::string_view name) {
    return BlackboardUtils::FindVariable<T>("./spin/response/" + std::string(name)).Or({});
}

// What the server keeps at the bet that is set, as it last was told.
template <class T>
T BetValue(std::string_view name) {
    const auto bet = BlackboardUtils::FindValue<int64_t>("./betCredit");
    return BlackboardUtils::FindVariable<T>(fmt::format("./game/bets/{}/{}", bet, name)).Or({});
}

// A variable of "./customData", which is there from its first use on.
template <class T>
VariableOf<T> Noted(std::string_view name) {
    return BlackboardUtils::GetOrCreateVariable<T>("./customData/" + std::string(name));
}

}
