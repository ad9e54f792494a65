#pragma once

#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <string_view>

#include "wire/codec/ByteReader.h"

namespace Korvane::ClientModels {

// What a ByteWriter fills, from its end.
class WriteBuffer {
private:
    friend class ByteWriter;
    char* Grow(char* at, size_t room);

    char small[8192];  // enough for nearly every request
    std::unique_ptr<char[]> large;
    char* begin = small;
    char* end = small + sizeof small;
};

// Writes backwards: what is written first stands last. So the length of a message is known when it is to be written in
// front of it. Like the reader, it is handed on by value.
class ByteWriter {
public:
    // What a message's keys and numbers may take without asking for room.
    static constexpr size_t RESERVED = 2048;

    explicit ByteWriter(WriteBuffer& buffer) : at(buffer.end), buffer(&buffer) {}

    char* GetPosition() const { return at; }
    void SetPosition(char* position) { at = position; }
    size_t GetSize() const { return buffer->end - at; }
    std::string GetBytes() const { return {at, GetSize()}; }

    // Makes room for so many bytes and, behind them, for what is RESERVED.
    void Reserve(size_t count = 0) {
        if (static_cast<size_t>(at - buffer->begin) < count + RESERVED) at = buffer->Grow(at, count + RESERVED);
    }

    void WriteKey(Key key) { WriteUInt32(key.Field << 3 | static_cast<uint32_t>(key.WireType)); }
    void WriteUInt32(uint32_t value) {
        if (value < 0x80) {
            *--at = static_cast<char>(value);
        } else if (value < 0x4000) {
            *--at = static_cast<char>(value >> 7);
            *--at = static_cast<char>(value | 0x80);
        } else {
            at = WriteLong(value, at);
        }
    }
    // A negative value takes 5 bytes, not the 10 that others write.
    void WriteInt32(int32_t value) { WriteUInt32(static_cast<uint32_t>(value)); }
    void WriteUInt64(uint64_t value) { at = WriteLong(value, at); }
    void WriteInt64(int64_t value) { WriteUInt64(static_cast<uint64_t>(value)); }
    template <class T>
    void WriteFixed(T value) {
        at -= sizeof value;
        std::memcpy(at, &value, sizeof value);
    }
    void WriteBytes(std::string_view bytes) {
        Reserve(bytes.size());
        at -= bytes.size();
        std::memcpy(at, bytes.data(), bytes.size());
        WriteUInt32(static_cast<uint32_t>(bytes.size()));
    }

private:
    // Has no branch for the length: pulls the seven bits of each byte apart, in halves, quarters and eighths, moves
    // them to the top and marks all but the last as followed by more. What that leaves in front of them is overwritten
    // next.
    static char* WriteLong(uint64_t value, char* at) {
        if (value >> 56) [[unlikely]]
            return WriteLongest(value, at);
        value = (value & 0x0fffffff) | value >> 28 << 32;
        value += (value & 0x0fffc0000fffc000) * 3;
        value += (value & 0x3f803f803f803f80);
        const uint64_t unused = __builtin_clzll(value | 1) & 56;
        value = value << unused | 0x0080808080808080;
        std::memcpy(at - 8, &value, 8);
        return at - 8 + unused / 8;
    }
    static char* WriteLongest(uint64_t value, char* at);

    char* at;
    WriteBuffer* buffer;
};

}
