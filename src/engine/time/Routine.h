#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <tuple>
#include <vector>

namespace Engine {

class Component;
class Object;

// Asks routines to end. Whoever holds the source cancels; each routine that was given the token as a parameter then
// ends at its next step, with Cancelled thrown from the wait it is in.
class CancelToken {
public:
    bool IsCancelled() const { return cancelled && *cancelled; }

private:
    friend class CancelSource;
    std::shared_ptr<bool> cancelled;
};

class CancelSource {
public:
    CancelSource() { token.cancelled = std::make_shared<bool>(false); }
    CancelToken Token() const { return token; }
    void Cancel() { *token.cancelled = true; }

private:
    CancelToken token;
};

struct Cancelled : std::runtime_error {
    Cancelled() : runtime_error("cancelled") {}
};

// What a routine can wait for, besides another routine.
struct Wait {
    enum class For { Frame, FixedStep, EndOfFrame, Time, RealTime } what;
    float seconds = 0;
};
inline Wait NextFrame() { return {Wait::For::Frame}; }
inline Wait NextFixedStep() { return {Wait::For::FixedStep}; }
inline Wait EndOfFrame() { return {Wait::For::EndOfFrame}; }
// Scaled game time: passes faster or slower with the time scale.
inline Wait Seconds(float seconds) { return {Wait::For::Time, seconds}; }
inline Wait RealSeconds(float seconds) { return {Wait::For::RealTime, seconds}; }

class RoutineList;

// One running routine, shared by its handles and by the queue that it waits in.
class RoutineState : public std::enable_shared_from_this<RoutineState> {
public:
    explicit RoutineState(std::coroutine_handle<> frame) : frame(frame) {}
    virtual ~RoutineState();

    bool IsRunning() const { return started && frame && !stopped; }

    // Starts it, once: with the component whose activity it shares, or with none for as long as the program runs.
    void Begin(Component* owner);
    // The same from its own call, which then runs its first stretch itself.
    void BeginInCall(Component* owner);
    // Goes on after its wait of that number; nothing when it has left that wait.
    void Resume(unsigned wait);
    void Stop();

    // Called by the routine itself, from its promise.
    void Suspend(Wait wait);
    void Suspend(RoutineState& awaited);
    void Fail(std::exception_ptr error);
    void Finish();
    // Throws what it ended with, if not with success, to whoever waits for it.
    void Rethrow();
    void ThrowIfCancelled() const {
        if (token.IsCancelled()) throw Cancelled();
    }
    // Logs a failure that nobody has waited for.
    void Report();

    CancelToken token;
    Component* owner = nullptr;

private:
    friend class RoutineList;
    bool Join(Component* owner);
    void Leave();

    std::coroutine_handle<> frame;
    RoutineList* list = nullptr;
    RoutineState* previous = nullptr;
    RoutineState* next = nullptr;
    std::vector<std::shared_ptr<RoutineState>> waiting;  // for this one to end
    std::exception_ptr error;
    bool isHeard = false;  // somebody who waited got the error
    std::string failedIn;
    unsigned waits = 0;  // how often it has waited: tells its place in a queue from one that it has left
    bool started = false;
    bool inside = false;  // its code is running right now
    bool stopped = false;
};

// The routines of one component, or of the program.
class RoutineList {
public:
    RoutineList() = default;
    RoutineList(const RoutineList&) = delete;
    RoutineList& operator=(const RoutineList&) = delete;
    ~RoutineList() { StopAll(); }

    void StopAll();

private:
    friend class RoutineState;
    RoutineState* first = nullptr;
};

template <class T>
class Task;

namespace Detail {

template <class T>
struct TaskState : RoutineState {
    using RoutineState::RoutineState;
    std::optional<T> result;
};
template <>
struct TaskState<void> : RoutineState {
    using RoutineState::RoutineState;
};

// The component that a coroutine belongs to, from its first parameter: the component itself, or anything that names
// one.
template <class T>
Component* OwnerOf(T& first) {
    if constexpr (requires {
                      { first.RoutineOwner() } -> std::convertible_to<Component*>;
                  })
        return first.RoutineOwner();
    else if constexpr (requires {
                           { first->RoutineOwner() } -> std::convertible_to<Component*>;
                       })
        return first ? first->RoutineOwner() : nullptr;
    else return nullptr;
}

template <class T>
struct PromiseBase {
    std::shared_ptr<TaskState<T>> made;  // until the call has its handle; the state owns the routine, not the other way
    TaskState<T>* state = nullptr;

    struct First {
        bool ready;
        bool await_ready() const noexcept { return ready; }
        void await_suspend(std::coroutine_handle<>) const noexcept {}
        void await_resume() const noexcept {}
    };
    struct Last {
        RoutineState& state;
        bool await_ready() const noexcept { return false; }
        void await_suspend(std::coroutine_handle<>) const noexcept { state.Finish(); }
        void await_resume() const noexcept {}
    };
    struct Pause {
        RoutineState& state;
        Wait wait;
        bool await_ready() const { return false; }
        void await_suspend(std::coroutine_handle<>) const { state.Suspend(wait); }
        void await_resume() const { state.ThrowIfCancelled(); }
    };
    template <class U>
    struct Join {
        RoutineState& state;
        std::shared_ptr<TaskState<U>> awaited;
        bool await_ready() const {
            awaited->Begin(state.owner);
            return !awaited->IsRunning();
        }
        void await_suspend(std::coroutine_handle<>) const { state.Suspend(*awaited); }
        U await_resume() const {
            awaited->Rethrow();
            state.ThrowIfCancelled();
            // Others may wait for it too.
            if constexpr (std::is_copy_constructible_v<U>) return *awaited->result;
            else if constexpr (!std::is_void_v<U>) return std::move(*awaited->result);
        }
    };

    First initial_suspend() const { return {state->IsRunning()}; }
    Last final_suspend() const noexcept { return {*state}; }
    void unhandled_exception() const { state->Fail(std::current_exception()); }

    Pause await_transform(Wait wait) const { return {*state, wait}; }
    template <class U>
    Join<U> await_transform(const Task<U>& task) const {
        return {*state, task.state};
    }

protected:
    template <class... A>
    void Make(std::coroutine_handle<> frame, A&... parameters) {
        made = std::make_shared<TaskState<T>>(frame);
        state = made.get();
        (Take(parameters), ...);
        if constexpr (sizeof...(A) > 0)
            if (Component* owner = OwnerOf(std::get<0>(std::tie(parameters...)))) state->BeginInCall(owner);
    }

private:
    void Take(const CancelToken& token) { state->token = token; }
    void Take(const auto&) {}
};

template <class T>
struct Promise : PromiseBase<T> {
    template <class... A>
    explicit Promise(A&... parameters) {
        this->Make(std::coroutine_handle<Promise>::from_promise(*this), parameters...);
    }
    Task<T> get_return_object() { return Task<T>(std::move(this->made)); }
    template <class U>
    void return_value(U&& value) {
        this->state->result.emplace(std::forward<U>(value));
    }
};

template <>
struct Promise<void> : PromiseBase<void> {
    template <class... A>
    explicit Promise(A&... parameters) {
        Make(std::coroutine_handle<Promise>::from_promise(*this), parameters...);
    }
    Task<void> get_return_object();
    void return_void() {}
};

}

// A coroutine that goes on over several frames: co_await NextFrame(), Seconds(0.2f), EndOfFrame() or another one.
//
// A member function of a component runs up to its first wait at once, and stops when its scene object is deactivated or
// the component destroyed. So does one whose first parameter is a component. Any other starts when it is started or
// awaited. Parameters go by value: references would outlive the call. Dropping the handle doesn't stop it.
//
// What it throws reaches whoever awaits it. When nobody does, it is logged in the same frame.
template <class T>
class Task {
public:
    using promise_type = Detail::Promise<T>;

    Task() = default;

    bool IsRunning() const { return state && state->IsRunning(); }
    void Stop() const {
        if (state) state->Stop();
    }
    // Starts one that waits for that: on a component, or for as long as the program runs.
    const Task& Start(Component* owner = nullptr) const {
        if (state) state->Begin(owner);
        return *this;
    }

private:
    template <class>
    friend struct Detail::PromiseBase;
    friend promise_type;
    explicit Task(std::shared_ptr<Detail::TaskState<T>> state) : state(std::move(state)) {}

    std::shared_ptr<Detail::TaskState<T>> state;
};

using Routine = Task<void>;

// Holds the routine that does one thing: whichever it is given ends the one before, once its own first stretch has run.
class SoleRoutine : public Routine {
public:
    SoleRoutine() = default;
    SoleRoutine(Routine first) : Routine(std::move(first)) {}
    SoleRoutine(const SoleRoutine&) = delete;
    SoleRoutine& operator=(const SoleRoutine&) = delete;
    SoleRoutine& operator=(Routine next) {
        std::swap(static_cast<Routine&>(*this), next);
        next.Stop();
        return *this;
    }
};

inline Task<void> Detail::Promise<void>::get_return_object() { return Task<void>(std::move(made)); }

}
