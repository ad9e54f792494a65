/*
 * Manages the blocks that messages live in, by counting users: each message is one, and so is the
 * maker while it fills the block. Whoever takes the count to zero frees the memory.
 */
#include "wire/codec/MessageMaker.h"

#include <algorithm>

#include "wire/codec/Errors.h"

namespace Korvane::ClientModels {

void MessageMaker::StartBlock(size_t size) {
    if (block) Release(block);
    // Cleared before the throw below, or the destructor would release the old block a second time.
    block = nullptr;
    // A message larger than the usual block gets one of its own size.
    left = std::max(size, blockSize);
    if (left > limit) throw WireError("the message takes too much memory for its length");
    limit -= left;
    block = new (::operator new(sizeof(Block) + left)) Block{1};
    next = reinterpret_cast<char*>(block + 1);
    // Starting from 960, the sizes run 960, 3840, 8192.
    blockSize = std::min<size_t>(4 * blockSize, 8192);  // a message that is kept for long keeps its block
}

// The temporary maker gives up its use at the end of this expression, which leaves the message as
// the block's one user.
AnyMessage::AnyMessage(const MessageTable& table)
    : AnyMessage(MessageMaker(MessageMaker::GetSize(table)).Make(table)) {}

void AnyMessage::Make(const MessageTable& table) const {
    AnyMessage made(table);
    std::swap(held, made.held);
}

void AnyMessage::Destroy() {
    // The place is the message's distance from the start of its block, which leads back to the
    // count.
    char* const block = reinterpret_cast<char*>(held) - held->place;
    held->table->destroy(held + 1);
    MessageMaker::Release(reinterpret_cast<MessageMaker::Block*>(block));
}

}
