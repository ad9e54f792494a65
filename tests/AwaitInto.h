#pragma once

#include <optional>

#include "engine/time/Routine.h"

// Once started, waits for a task, as a view's routine would. There is no result until it has ended.
template <class T>
Engine::Routine AwaitInto(Engine::Task<T> task, std::optional<T>& result) {
    result.reset();
    result = co_await std::move(task);
}
