#include "wire/codec/ByteWriter.h"

namespace Korvane::ClientModels {

char* WriteBuffer::Grow(char* at, size_t room) {
    const size_t written = end - at, size = 8 * (written + room);
    std::unique_ptr<char[]> grown(new char[size]);
    std::memcpy(grown.get() + size - written, at, written);
    large = std::move(grown);
    begin = large.get();
    end = begin + size;
    return end - written;
}

char* ByteWriter::WriteLong(uint64_t value, char* at) {
    const unsigned length = LengthOfUInt64(value);
    if (length > 8) {
        at -= length;
        for (unsigned i = 0; i < length - 1; ++i, value >>= 7) at[i] = static_cast<char>(value | 0x80);
        at[length - 1] = static_cast<char>(value);
        return at;
    }
    // Without a branch: pulls the seven bits of each byte apart, in halves, quarters and eighths, moves them to the top
    // and marks all but the last as followed by more. What that leaves in front of them is overwritten next.
    value += (value & 0x00fffffff0000000) * 15;
    value += (value & 0x0fffc0000fffc000) * 3;
    value += (value & 0x3f803f803f803f80);
    value = value << (-8 * length & 63) | 0x0080808080808080;
    std::memcpy(at - 8, &value, 8);
    return at - length;
}

}
