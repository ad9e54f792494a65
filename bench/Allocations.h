#pragma once

#include <cstdlib>
#include <new>

// Counts what the program takes from the heap. For the one file of a program that includes it.
inline size_t allocations = 0;

void* operator new(size_t size) {
    ++allocations;
    if (void* const memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
