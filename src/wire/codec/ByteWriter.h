#pragma once

#include <cstdint>
#include <cstring>
#include <string_view>

#include "wire/codec/ByteReader.h"

namespace Korvane::ClientModels {

// How many bytes the writer takes for a value.
constexpr int LengthOfUInt32(uint32_t value) {
    return value < 1u << 7 ? 1 : value < 1u << 14 ? 2 : value < 1u << 21 ? 3 : value < 1u << 28 ? 4 : 5;
}
constexpr int LengthOfInt32(int32_t value) { return LengthOfUInt32(static_cast<uint32_t>(value)); }
constexpr int LengthOfUInt64(uint64_t value) {
    int length = 1;
    while (value >>= 7) ++length;
    return length;
}
constexpr int LengthOfInt64(int64_t value) { return LengthOfUInt64(static_cast<uint64_t>(value)); }
constexpr int LengthOfBytes(size_t count) {
    return LengthOfUInt32(static_cast<uint32_t>(count)) + static_cast<int>(count);
}

// Writes into room that is known to suffice: the caller has counted the bytes.
class ByteWriter {
public:
    explicit ByteWriter(char* at) : at(at) {}

    char* GetPosition() const { return at; }

    void WriteKey(uint32_t number, Wire type) { WriteUInt32(number << 3 | static_cast<uint32_t>(type)); }
    void WriteUInt32(uint32_t value) { WriteUInt64(value); }
    // A negative value takes 5 bytes, not the 10 that others write.
    void WriteInt32(int32_t value) { WriteUInt32(static_cast<uint32_t>(value)); }
    void WriteUInt64(uint64_t value) {
        for (; value >= 0x80; value >>= 7) *at++ = static_cast<char>(value | 0x80);
        *at++ = static_cast<char>(value);
    }
    void WriteInt64(int64_t value) { WriteUInt64(static_cast<uint64_t>(value)); }
    void WriteBool(bool value) { *at++ = value; }
    template <class T>
    void WriteFixed(T value) {
        std::memcpy(at, &value, sizeof value);
        at += sizeof value;
    }
    void WriteBytes(std::string_view bytes) {
        WriteUInt32(static_cast<uint32_t>(bytes.size()));
        std::memcpy(at, bytes.data(), bytes.size());
        at += bytes.size();
    }

private:
    char* at;
};

}
