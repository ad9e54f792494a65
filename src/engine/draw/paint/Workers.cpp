/*
 * Shares out the pieces of a job through one counter: the caller and the woken threads each take
 * the next number until none is left. The job and the counts of jobs and busy threads change only
 * under the mutex, and Run returns when nobody is busy any more.
 */
#include "engine/draw/paint/Workers.h"

#include <algorithm>

namespace Engine {

Workers& Workers::All() {
    static Workers workers;
    return workers;
}

Workers::Workers() {
    // One less than the cores, as the caller works too. An unknown count is 0 and gives no
    // helpers, so Run does it all.
    const int helpers = std::clamp(static_cast<int>(std::thread::hardware_concurrency()) - 1, 0, 7);
    for (int i = 0; i < helpers; ++i) threads.emplace_back([this] { Work(); });
}

Workers::~Workers() {
    {
        const std::lock_guard lock(mutex);
        ends = true;
    }
    started.notify_all();
    for (std::thread& thread : threads) thread.join();
}

void Workers::Run(int count, const std::function<void(int)>& piece) {
    {
        const std::lock_guard lock(mutex);
        job = &piece;
        pieces = count;
        next = 0;
        ++jobs;
    }
    for (size_t helper = 1; helper < static_cast<size_t>(count) && helper <= threads.size(); ++helper)
        started.notify_one();
    TakePieces();
    std::unique_lock lock(mutex);
    finished.wait(lock, [this] { return busy == 0; });
    // A thread that wakes only now finds no job and waits on, so it can't call a piece that is
    // gone.
    job = nullptr;
}

void Workers::TakePieces() {
    for (int piece = next++; piece < pieces; piece = next++) (*job)(piece);
}

void Workers::Work() {
    int seen = 0;
    std::unique_lock lock(mutex);
    for (;;) {
        started.wait(lock, [&] { return ends || (job && jobs != seen); });
        if (ends) return;
        seen = jobs;
        ++busy;
        lock.unlock();
        TakePieces();
        lock.lock();
        if (--busy == 0) finished.notify_one();
    }
}

}
