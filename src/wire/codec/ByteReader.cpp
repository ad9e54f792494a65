#include "wire/codec/ByteReader.h"

#include <string>

namespace Korvane::ClientModels {

ByteReader::Value<uint32_t> ByteReader::ReadLongUInt32(const char* at, const char* end) {
    if (end - at >= 2 && Byte(at[1]) < 0x80) return {(Byte(at[0]) & 0x7f) | Byte(at[1]) << 7, at + 2};
    uint32_t value = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        if (at >= end) RefuseEnd();
        const uint32_t byte = Byte(*at++);
        value |= (byte & 0x7f) << shift;
        if (byte >= 0x80) continue;
        if (shift == 28 && byte >= 0x10) throw FormatError("Not in range of int32");
        return {value, at};
    }
    throw FormatError("Too many bytes in what should have been a 7 bit encoded Int32.");
}

ByteReader::Value<uint64_t> ByteReader::ReadLongUInt64(const char* at, const char* end) {
    uint64_t value = 0;
    if (end - at >= 10) {
        value = Byte(*at++);
#pragma GCC unroll 8
        for (int shift = 7; shift < 63; shift += 7) {
            const uint64_t byte = Byte(*at++);
            value += (byte - 1) << shift;
            if (byte < 0x80) return {value, at};
        }
        at -= 9;
        value = 0;
    }
    for (int shift = 0; shift < 70; shift += 7) {
        if (at >= end) RefuseEnd();
        const uint64_t byte = Byte(*at++);
        value |= (byte & 0x7f) << shift;
        if (byte >= 0x80) continue;
        if (shift == 63 && byte >= 0x02) throw FormatError("Not in range of int64");
        return {value, at};
    }
    throw FormatError("Too many bytes in what should have been a 7 bit encoded Int64.");
}

ptrdiff_t ByteReader::GetWidth(Wire type) {
    if (type == Wire::Fixed64) return 8;
    if (type == Wire::Fixed32) return 4;
    throw WireError("Unknown wire type: " + std::to_string(static_cast<int>(type)));
}

void ByteReader::RefuseEnd() { throw EndOfStreamError(); }
void ByteReader::RefuseLength() { throw WireError("Invalid binary file (length < 0)"); }
void ByteReader::RefuseNested() { throw WireError("a nested message passes the end of the body"); }

}
