/*
 * Cuts a new block into equal pieces, returns the first and puts the others on the free list.
 */
#include "engine/base/MemoryPool.h"

namespace Engine {

void* MemoryPool::Grow(size_t size) {
    constexpr size_t BLOCK = 16 * 1024;
    size = (size + STEP - 1) / STEP * STEP;
    auto* const block = static_cast<std::byte*>(::operator new(BLOCK));
    for (size_t at = BLOCK / size * size - size; at > 0; at -= size) Give(block + at, size);
    return block;
}

}
