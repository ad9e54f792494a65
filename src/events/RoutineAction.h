#pragma once

#include <functional>

#include "core/Namespaces.h"
#include "engine/time/Routine.h"

namespace Korvane {

// What is done when something comes due: a call, or a routine that is waited for. It may take an argument or leave it.
template <class... A>
class ActionOrRoutine {
public:
    template <class F>
    requires(!std::is_same_v<std::remove_cvref_t<F>, ActionOrRoutine>)
    ActionOrRoutine(F action)
        : start([action = std::move(action)](A... arguments) -> Routine {
              if constexpr (std::is_invocable_v<const F&, A...>) return Start(action, arguments...);
              else return Start(action);
          }) {}

    // The routine to wait for; one that has ended already for a mere call.
    Routine operator()(A... arguments) const { return start(arguments...); }

private:
    template <class F, class... B>
    static Routine Start(const F& action, B&... arguments) {
        if constexpr (std::is_same_v<std::invoke_result_t<const F&, B&...>, Routine>) {
            return action(arguments...);
        } else {
            action(arguments...);
            return {};
        }
    }

    std::function<Routine(A...)> start;
};

class Trigger;
using RoutineAction = ActionOrRoutine<>;
using TriggerAction = ActionOrRoutine<Trigger&>;

// Begins an action on a component and waits for its end. What it throws is logged there.
Routine RunToEnd(Component* agent, std::function<Routine()> begin);

}
