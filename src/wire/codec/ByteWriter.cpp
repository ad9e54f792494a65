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

char* ByteWriter::WriteLongest(uint64_t value, char* at) {
    const int length = value >> 63 ? 10 : 9;
    at -= length;
    for (int i = 0; i < length - 1; ++i, value >>= 7) at[i] = static_cast<char>(value | 0x80);
    at[length - 1] = static_cast<char>(value);
    return at;
}

}
