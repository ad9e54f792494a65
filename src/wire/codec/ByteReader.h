#pragma once

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string_view>
#include <utility>

#include "wire/codec/Errors.h"
#include "wire/codec/Key.h"

namespace Korvane::ClientModels {

// A cursor over one received body, which must outlive it. No read passes the end of the message that is being read.
// Functions take it by value and return where they stopped: so it stays in registers.
class ByteReader {
public:
    explicit ByteReader(std::string_view body) : at(body.data()), end(at + body.size()) {}

    bool CanRead() const { return at < end; }
    const char* GetPosition() const { return at; }
    void SetPosition(const char* position) { at = position; }

    Key ReadKey() {
        const uint32_t key = ReadUInt32();
        return {key >> 3, static_cast<Wire>(key & 7)};
    }
    // Passes the next key if it is that one.
    bool SkipIfExpected(Key key) {
        ByteReader next = *this;
        if (!next.CanRead() || next.ReadKey() != key) return false;
        *this = next;
        return true;
    }

    uint32_t ReadUInt32() {
        if (at < end && Byte(*at) < 0x80) return Byte(*at++);
        return Take(ReadLongUInt32(at, end));
    }
    int32_t ReadInt32() { return static_cast<int32_t>(ReadUInt32()); }
    uint64_t ReadUInt64() {
        if (at < end && Byte(*at) < 0x80) return Byte(*at++);
        return Take(ReadLongUInt64(at, end));
    }
    int64_t ReadInt64() { return static_cast<int64_t>(ReadUInt64()); }
    bool ReadBool() { return *Take(1) != 0; }
    // A number of fixed width, little-endian as on every machine that this runs on.
    template <class T>
    T ReadFixed() {
        T value;
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    // The bytes of a text or byte string, valid as long as the body.
    std::string_view ReadBytes() {
        const ptrdiff_t length = ReadLength();
        return {Take(length), static_cast<size_t>(length)};
    }
    // A reader of the nested message that begins here. It may pass the end of this message, but not of the body; this
    // reader is to go on where that one stops.
    ByteReader ReadNested(const char* bodyEnd) {
        const ptrdiff_t length = ReadInt32();
        if (length < 0 || length > bodyEnd - at) RefuseNested();
        return {at, at + length};
    }

    void Skip(Wire type) { Skip(type, end); }
    // What is skipped may pass the end of this message too, which then ends with the fields read so far.
    void Skip(Wire type, const char* bodyEnd) {
        if (type == Wire::Varint) return SkipVarint();
        const ptrdiff_t length = type == Wire::LengthDelimited ? ReadLength() : GetWidth(type);
        at += std::min(length, bodyEnd - at);
    }

private:
    template <class T>
    using Value = std::pair<T, const char*>;  // with the place behind it

    ByteReader(const char* at, const char* end) : at(at), end(end) {}

    static constexpr uint32_t Byte(char byte) { return static_cast<unsigned char>(byte); }
    static Value<uint32_t> ReadLongUInt32(const char* at, const char* end);
    static Value<uint64_t> ReadLongUInt64(const char* at, const char* end);
    static ptrdiff_t GetWidth(Wire type);
    [[noreturn]] static void RefuseEnd();
    [[noreturn]] static void RefuseLength();
    [[noreturn]] static void RefuseNested();

    ptrdiff_t ReadLength() {
        const int32_t length = ReadInt32();
        if (length < 0) RefuseLength();
        return length;
    }
    void SkipVarint() {
        while (Byte(*Take(1)) >= 0x80) {}
    }
    const char* Take(ptrdiff_t count) {
        if (end - at < count) RefuseEnd();
        return std::exchange(at, at + count);
    }
    template <class T>
    T Take(Value<T> read) {
        at = read.second;
        return read.first;
    }

    const char* at;
    const char* end;  // of the message that is being read
};

}
