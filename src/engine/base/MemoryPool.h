#pragma once

#include <array>
#include <cstddef>
#include <new>
#include <utility>

namespace Engine {

// Memory for small things that come and go by the thousand: what one gives back, the next one of its size takes. It
// never returns to the system.
class MemoryPool {
public:
    static void* Take(size_t size) {
        if (size > LARGEST) return ::operator new(size);
        Free*& first = free[(size - 1) / STEP];
        return first ? std::exchange(first, first->next) : Grow(size);
    }
    static void Give(void* memory, size_t size) {
        if (size > LARGEST) return ::operator delete(memory);
        Free*& first = free[(size - 1) / STEP];
        first = new (memory) Free{first};
    }

private:
    struct Free {
        Free* next;
    };
    static constexpr size_t STEP = 16, LARGEST = 512;

    static void* Grow(size_t size);

    static thread_local constinit inline std::array<Free*, LARGEST / STEP> free{};
};

// Inside a class whose objects come from the pool, and those of all derived ones. A build that looks for misuse of
// memory must see each object by itself.
#ifdef __SANITIZE_ADDRESS__
#define POOLED
#else
#define POOLED                                                                          \
    static void* operator new(size_t size) { return ::Engine::MemoryPool::Take(size); } \
    static void operator delete(void* at, size_t size) { ::Engine::MemoryPool::Give(at, size); }
#endif

}
