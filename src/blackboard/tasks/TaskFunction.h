#pragma once

#include "blackboard/BlackboardUtils.h"
#include "engine/time/Routine.h"
#include "graph/AnyParameter.h"

// A task that is no more than a function. Content sets its parameters by their names; the caption shows them by their
// places.
//
//     ACTION(GetTier, "{0} = TierUtils.GetTier({1})", Out<int> saveTier, At<int64_t> valueA) {
//         saveTier = TierUtils::GetTier(*valueA);
//     };
//     CONDITION(CheckSlotSpin, "Is Spin == {0}", bool checkValue = true) { return IsSpin() == checkValue; };
//
// An action succeeds unless it returns false or throws. One that says `-> Routine` or `-> Task<bool>` lasts as long as
// that, and its routine ends when the graph leaves it. Its TaskCall is `self`. Its full name begins with the nearest
// constant TASK_NAMESPACE.
#define ACTION(name_, caption_, ...) TASK_FUNCTION(name_, caption_, false, __VA_ARGS__)
#define CONDITION(name_, caption_, ...) TASK_FUNCTION(name_, caption_, true, __VA_ARGS__)

#define TASK_FUNCTION(name_, caption_, isCondition_, ...)                                               \
    extern const ::RedoDoror::TaskFunction name_##Function;                                             \
    const ::Engine::Class::Registration name_##Registration(                                            \
        []() -> const ::Engine::Class& { return name_##Function.GetClass(); });                         \
    const ::RedoDoror::TaskFunction name_##Function =                                                   \
        ::RedoDoror::TaskFunction::Head{TASK_NAMESPACE, #name_, caption_, #__VA_ARGS__, isCondition_} + \
        +[]([[maybe_unused]] ::RedoDoror::TaskCall & self __VA_OPT__(, ) __VA_ARGS__)

namespace Engine {
class GraphTask;
}

namespace RedoDoror {

// What a task's function knows of the task that runs it.
class TaskCall {
public:
    // The agent, and the blackboard from which paths begin.
    Ref<SceneObject> sceneObject;
    Ref<Blackboard> board;

    // The agent's component of that kind. Throws MissingObject where it has none.
    template <class T>
    T& Need() const {
        return *Ref<T>(sceneObject->template Get<T>());
    }
    // An event for the graphs of the agent.
    void SendEvent(const std::string& name) const;

    // What the task keeps from one run to the next: one record, of the same kind each time.
    template <class T>
    T& Kept() {
        if (!kept) kept = std::make_shared<T>();
        return *static_cast<T*>(kept.get());
    }

    GraphTask* task = nullptr;
    std::vector<AnyParameter> parameters;

private:
    std::shared_ptr<void> kept;
};

namespace TaskDetail {

class OutBase {
public:
    OutBase(TaskCall& call, size_t place);
    bool IsBound() const { return task && parameter->IsBound(); }

protected:
    Value Read() const { return task ? parameter->Get() : Value(); }
    void Write(const Value& value) const {
        if (task) parameter->Set(value);
    }

private:
    Ref<Object> task;
    AnyParameter* parameter;
};

}

// A parameter that the task writes, and may read. It may be kept: once the task is gone, it takes nothing.
template <class T>
class Out : public TaskDetail::OutBase {
public:
    using OutBase::OutBase;

    T Get() const { return Read().template To<T>(); }
    const T& operator=(const T& value) const { return Write(value), value; }
    void operator=(const Out&) = delete;
    Out(const Out&) = default;
};

// A variable that content names by its path. To read one that is missing fails the task.
template <class T>
class At : public VariableOf<T> {
public:
    At(TaskCall& call, size_t place)
        : VariableOf<T>(BlackboardUtils::FindVariable<T>(call.board, call.parameters[place].Get().To<std::string>())) {}
};

struct TaskFunction {
    struct Head {
        std::string_view space, name, caption, parameters;
        bool isCondition;
    };

    const Class& GetClass() const;

    Head head;
    void (*function)();
    Value (*call)(void (*function)(), TaskCall& self);
    std::span<const Type& (*const)()> kinds;
};

namespace TaskDetail {

template <class T>
struct TaskArgument {
    static const Type& GetKind() { return TypeOf<T>(); }
    static T Get(TaskCall& call, size_t place) { return call.parameters[place].Get().template To<T>(); }
};
template <class T>
struct TaskArgument<Out<T>> : TaskArgument<T> {
    static Out<T> Get(TaskCall& call, size_t place) { return {call, place}; }
};
template <class T>
struct TaskArgument<At<T>> : TaskArgument<std::string> {
    static At<T> Get(TaskCall& call, size_t place) { return {call, place}; }
};

template <class Result, class Places, class... A>
struct TaskCaller;
template <class Result, size_t... PLACES, class... A>
struct TaskCaller<Result, std::index_sequence<PLACES...>, A...> {
    static constexpr const Type& (*KINDS[])() = {&TaskArgument<A>::GetKind..., nullptr};

    static Value Call(void (*function)(), TaskCall& self) {
        const auto typed = reinterpret_cast<Result (*)(TaskCall&, A...)>(function);
        if constexpr (std::is_void_v<Result>) return typed(self, TaskArgument<A>::Get(self, PLACES)...), true;
        else return typed(self, TaskArgument<A>::Get(self, PLACES)...);
    }
};

}

template <class Result, class... A>
TaskFunction operator+(const TaskFunction::Head& head, Result (*function)(TaskCall&, A...)) {
    static_assert(std::is_void_v<Result> || std::is_same_v<Result, bool> || std::is_same_v<Result, Routine> ||
                  std::is_same_v<Result, Engine::Task<bool>>);
    using Caller = TaskDetail::TaskCaller<Result, std::index_sequence_for<A...>, A...>;
    return {head, reinterpret_cast<void (*)()>(function), &Caller::Call, {Caller::KINDS, sizeof...(A)}};
}

}
