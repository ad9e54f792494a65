/*
 * Runs jobs on threads of its own, taken from a queue in the order they came. There are two sets
 * of helpers, one of up to three threads for background jobs and a single one of low priority for
 * jobs set aside. Both share the same loop: wait, take a job, run it without the lock, count it
 * off.
 */
#include "engine/time/Background.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace Engine {

namespace {

class Helpers {
public:
    explicit Helpers(unsigned count, int niceness = 0) {
        for (unsigned i = 0; i < count; ++i)
            threads.emplace_back([this, niceness] {
                // Of this thread alone.
                if (niceness > 0) setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), niceness);
                Work();
            });
    }
    // What has not begun by the end of the program never does.
    ~Helpers() {
        {
            const std::lock_guard lock(mutex);
            // Set under the lock, so that no thread misses it between its check and its sleep.
            ends = true;
        }
        wake.notify_all();
        for (std::thread& thread : threads) thread.join();
    }

    void Add(std::function<void()> job) {
        {
            const std::lock_guard lock(mutex);
            jobs.push_back(std::move(job));
            // Counts jobs waiting and running; an empty queue alone doesn't mean that all is done.
            ++unfinished;
        }
        wake.notify_one();
    }
    void Finish() {
        std::unique_lock lock(mutex);
        idle.wait(lock, [this] { return unfinished == 0; });
    }

    static Helpers& All() {
        // Eight cores give 3 threads, two give 1, and so does an unknown number, reported as 0.
        static Helpers helpers(std::clamp(std::thread::hardware_concurrency() / 2, 1u, 3u));
        return helpers;
    }
    static Helpers& Aside() {
        static Helpers& helper = *new Helpers(1, 10);  // the end of the program doesn't wait for it
        return helper;
    }

private:
    void Work() {
        std::unique_lock lock(mutex);
        for (;;) {
            wake.wait(lock, [this] { return ends || !jobs.empty(); });
            if (ends) return;
            {
                // Lives in a block of its own, so what the job holds is released without the lock
                // and before the job counts as finished.
                const std::function<void()> job = std::move(jobs.front());
                jobs.pop_front();
                lock.unlock();
                job();
            }
            lock.lock();
            if (--unfinished == 0) idle.notify_all();
        }
    }

    std::mutex mutex;
    std::condition_variable wake, idle;
    std::deque<std::function<void()>> jobs;
    int unfinished = 0;
    bool ends = false;
    std::vector<std::thread> threads;
};

}

void Detail::AddBackgroundJob(std::function<void()> job) { Helpers::All().Add(std::move(job)); }

// The job must not throw: nothing catches it on that thread, and the program would end.
void RunAside(std::function<void()> job) { Helpers::Aside().Add(std::move(job)); }

// Not for use inside a job, which would wait for itself.
void FinishBackgroundJobs() {
    Helpers::All().Finish();
    Helpers::Aside().Finish();
}

}
