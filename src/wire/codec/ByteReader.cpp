#include "wire/codec/ByteReader.h"

#include <algorithm>

namespace Korvane::ClientModels {

uint32_t ByteReader::ReadLongUInt32() {
    uint32_t value = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        const auto byte = static_cast<unsigned char>(*Take(1));
        value |= static_cast<uint32_t>(byte & 0x7f) << shift;
        if (byte >= 0x80) continue;
        if (shift == 28 && byte >= 0x10) throw FormatError("Not in range of int32");
        return value;
    }
    throw FormatError("Too many bytes in what should have been a 7 bit encoded Int32.");
}

uint64_t ByteReader::ReadUInt64() {
    uint64_t value = 0;
    for (int shift = 0; shift < 70; shift += 7) {
        const auto byte = static_cast<unsigned char>(*Take(1));
        value |= static_cast<uint64_t>(byte & 0x7f) << shift;
        if (byte >= 0x80) continue;
        if (shift == 63 && byte >= 0x02) throw FormatError("Not in range of int64");
        return value;
    }
    throw FormatError("Too many bytes in what should have been a 7 bit encoded Int64.");
}

std::string_view ByteReader::ReadBytes() {
    const int32_t length = ReadInt32();
    if (length < 0) throw WireError("Invalid binary file (length < 0)");
    return {Take(static_cast<size_t>(length)), static_cast<size_t>(length)};
}

// What is skipped may pass the end of the message, which then ends with the fields read so far.
void ByteReader::Skip(Wire type) {
    int32_t length = 0;
    switch (type) {
    case Wire::Varint:
        while (static_cast<unsigned char>(*Take(1)) >= 0x80) {}
        return;
    case Wire::Fixed64: length = 8; break;
    case Wire::LengthDelimited: length = ReadInt32(); break;
    case Wire::Fixed32: length = 4; break;
    default: throw WireError("Unknown wire type: " + std::to_string(static_cast<int>(type)));
    }
    if (length < 0) throw WireError("Invalid binary file (length < 0)");
    at += std::min<ptrdiff_t>(length, bodyEnd - at);
}

ByteReader::Mark::Mark(ByteReader& reader) : reader(reader), before(reader.end) {
    const int32_t length = reader.ReadInt32();
    if (length < 0 || length > reader.bodyEnd - reader.at)
        throw WireError("a nested message passes the end of the body");
    reader.end = reader.at + length;
}

}
