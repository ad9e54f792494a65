#pragma once

#include <cstdlib>
#include <new>

// Counts what each thread of the program takes from the heap. For the one file of a program that includes it.
inline thread_local size_t allocations = 0;

// Not inlined: the compiler would take a pair of them that it sees only half of for a mistake.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }
