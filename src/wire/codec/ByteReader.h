#pragma once

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <utility>

#include "wire/codec/Errors.h"

namespace Korvane::ClientModels {

enum class Wire : int32_t { Varint = 0, Fixed64 = 1, LengthDelimited = 2, Fixed32 = 5 };

struct Key {
    uint32_t Field = 0;
    Wire WireType = Wire::Varint;
};

// A cursor over one received body, which must outlive it. No read passes the end of the message that is being read.
class ByteReader {
public:
    explicit ByteReader(std::string_view body)
        : begin(body.data()), at(begin), bodyEnd(begin + body.size()), end(bodyEnd) {}

    bool CanRead() const { return at < end; }
    int GetPosition() const { return static_cast<int>(at - begin); }

    Key ReadKey() {
        const uint32_t key = ReadUInt32();
        return {key >> 3, static_cast<Wire>(key & 7)};
    }
    uint32_t ReadUInt32() {
        if (at < end && static_cast<unsigned char>(*at) < 0x80) return static_cast<unsigned char>(*at++);
        return ReadLongUInt32();
    }
    int32_t ReadInt32() { return static_cast<int32_t>(ReadUInt32()); }
    uint64_t ReadUInt64();
    int64_t ReadInt64() { return static_cast<int64_t>(ReadUInt64()); }
    bool ReadBool() { return *Take(1) != 0; }
    // A value of fixed width, little-endian as on every machine that this runs on.
    template <class T>
    T ReadFixed() {
        T value;
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    // The bytes of a text or byte string, valid as long as the body.
    std::string_view ReadBytes();
    void Skip(Wire type);

    // The end of a nested message: until the mark is unset, reading stops there.
    class Mark {
    public:
        explicit Mark(ByteReader& reader);
        ~Mark() { reader.end = before; }
        Mark(const Mark&) = delete;
        Mark& operator=(const Mark&) = delete;

    private:
        ByteReader& reader;
        const char* before;
    };

private:
    uint32_t ReadLongUInt32();
    const char* Take(size_t count) {
        if (static_cast<size_t>(end - at) < count || at > end) throw EndOfStreamError();
        return std::exchange(at, at + count);
    }

    const char* begin;
    const char* at;
    const char* bodyEnd;
    const char* end;  // of the message that is being read
};

}
