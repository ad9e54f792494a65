#pragma once

#include <limits>
#include <new>

#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

// Makes messages side by side in blocks of memory, which spares an allocation for each. A block goes with the last of
// its messages.
class MessageMaker {
public:
    // Throws a WireError once the blocks would take more bytes than the limit.
    explicit MessageMaker(size_t blockSize, size_t limit = std::numeric_limits<size_t>::max())
        : blockSize(blockSize), limit(limit) {}
    MessageMaker(const MessageMaker&) = delete;
    MessageMaker& operator=(const MessageMaker&) = delete;
    ~MessageMaker() {
        if (block) Release(block);
    }

    static size_t GetSize(const MessageTable& table) { return sizeof(AnyMessage::Held) + (table.size + 7) / 8 * 8; }

    AnyMessage Make(const MessageTable& table) {
        const size_t size = GetSize(table);
        if (size > left) StartBlock(size);
        auto* const held =
            new (next) AnyMessage::Held{&table, 1, static_cast<uint32_t>(next - reinterpret_cast<char*>(block))};
        next += size;
        left -= size;
        ++block->users;
        table.construct(held + 1);
        return AnyMessage(held);
    }

private:
    friend class AnyMessage;

    struct Block {      // the messages follow it
        int64_t users;  // its messages, and the maker while it fills the block
    };

    void StartBlock(size_t size);
    static void Release(Block* block) {
        if (--block->users == 0) ::operator delete(block);
    }

    size_t blockSize;
    size_t limit;
    Block* block = nullptr;
    char* next = nullptr;
    size_t left = 0;
};

}
