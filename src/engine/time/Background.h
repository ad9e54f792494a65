#pragma once

#include <functional>
#include <future>

#include "engine/time/Routine.h"

namespace Engine {

namespace Detail {
void AddBackgroundJob(std::function<void()> job);
}

// Does a job that nobody waits for: one after the other, on a thread that gives way to all others. It may still run
// while the program ends, so it uses nothing that goes then.
void RunAside(std::function<void()> job);

// Does a job beside the frames: reading, digests, decoding. It touches no engine object that others know of, and runs
// to its end even when nobody waits any more. Jobs start in their order, a few at a time.
template <class F>
std::future<std::invoke_result_t<F>> RunInBackground(F job) {
    const auto task = std::make_shared<std::packaged_task<std::invoke_result_t<F>()>>(std::move(job));
    Detail::AddBackgroundJob([task] { (*task)(); });
    return task->get_future();
}

// Blocks until no job is left: for who steps the frames on a clock of his own.
void FinishBackgroundJobs();

template <class T>
bool IsReady(const std::future<T>& result) {
    return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

// Waits for a job in a routine. That goes on in a later frame even if the job is done at once: how fast the device is
// shows in no call.
template <class T>
Task<T> WhenDone(std::future<T> job) {
    do co_await NextFrame();
    while (!IsReady(job));
    co_return job.get();
}

}
