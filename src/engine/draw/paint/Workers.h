#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

// Threads that share out the pieces of one job at a time.
class Workers {
public:
    // Those of the program, for the main thread to use.
    static Workers& All();

    Workers();
    ~Workers();

    // Runs each piece from 0 on, here and on the threads, and returns when all are done.
    void Run(int pieces, const std::function<void(int piece)>& piece);

private:
    void Work();
    void TakePieces();

    std::mutex mutex;
    std::condition_variable started, finished;
    const std::function<void(int)>* job = nullptr;
    std::atomic<int> next = 0;
    int pieces = 0;
    int jobs = 0;
    int busy = 0;
    bool ends = false;
    std::vector<std::thread> threads;
};

}
