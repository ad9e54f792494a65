/*
 * Sends each field to the code that reads its kind, and holds what one body may use while it's
 * read. ReadField chooses between list, union and single value, and ReadValue stores a single
 * value through an untyped pointer, trusting the table for its type. One Allowance goes through
 * all nested reads, so the memory limit holds for the body as a whole and not for each message.
 */
#pragma once

#include <string>

#include "wire/codec/ByteReader.h"
#include "wire/codec/MessageMaker.h"

namespace Korvane::ClientModels {

// What one body may use. A few of its bytes can ask for hundreds in memory.
struct Allowance {
    // The limit on message blocks is 1 MiB plus 64 bytes for each byte of the body: a body of 1000
    // bytes may take 1048576 + 64000 = 1112576.
    explicit Allowance(std::string_view body)
        : bodyEnd(body.data() + body.size()), messages(960, (1 << 20) + 64 * body.size()) {}

    // The end of the whole body, also while a nested message is being read.
    const char* const bodyEnd;
    MessageMaker messages;
};

// The TRead of every message.
const char* ReadMessage(const MessageTable& table, void* message, ByteReader reader, Allowance& allowance);

// What it's made of. These return where they stopped.
const char* ReadNested(const MessageTable& table, AnyMessage& message, ByteReader reader, Allowance& allowance);
const char* ReadItems(const FieldTable& field, Key key, void* list, ByteReader reader, Allowance& allowance);
// Takes the whole message and not just the field's place, because the selector stands elsewhere in
// it.
const char* ReadUnion(const FieldTable& field, Key key, void* message, ByteReader reader, Allowance& allowance);

// Bytes that are no UTF-8 become U+FFFD.
void SetText(std::string& text, std::string_view bytes);

// Reads one value of the field's kind.
[[gnu::always_inline]] inline void ReadValue(const FieldTable& field, void* value, ByteReader& reader,
                                             Allowance& allowance) {
    switch (field.kind) {
    case FieldKind::Int32: As<int32_t>(value) = reader.ReadInt32(); break;
    case FieldKind::Int64: As<int64_t>(value) = reader.ReadInt64(); break;
    case FieldKind::UInt32: As<uint32_t>(value) = reader.ReadUInt32(); break;
    case FieldKind::SFixed32: As<int32_t>(value) = reader.ReadFixed<int32_t>(); break;
    case FieldKind::Bool: As<bool>(value) = reader.ReadBool(); break;
    case FieldKind::Float: As<float>(value) = reader.ReadFixed<float>(); break;
    case FieldKind::Double: As<double>(value) = reader.ReadFixed<double>(); break;
    case FieldKind::String: SetText(As<std::string>(value), reader.ReadBytes()); break;
    case FieldKind::Bytes: As<std::string>(value) = reader.ReadBytes(); break;
    case FieldKind::Enum: {
        const int32_t number = reader.ReadInt32();
        // A number that the enumeration lacks is not kept: with the values 0, 1 and 2, a 7 becomes
        // -666.
        As<int32_t>(value) = field.Of<EnumTable>().Has(number) ? number : UNKNOWN;
        break;
    }
    case FieldKind::Message:
        reader.SetPosition(ReadNested(field.Of<MessageTable>(), As<AnyMessage>(value), reader, allowance));
        break;
    // Reads one entry. A map of three entries comes as three fields of the same number, each
    // adding to the same map.
    case FieldKind::Map: reader.SetPosition(field.Of<MapTable>().read(value, reader, allowance)); break;
    // Reads nothing, as the selector can't be reached from here. ReadField sends unions to
    // ReadUnion instead.
    case FieldKind::Union: break;
    }
}

// Reads what stands behind the key of a field.
[[gnu::always_inline]] inline void ReadField(const FieldTable& field, Key key, void* message, ByteReader& reader,
                                             Allowance& allowance) {
    void* const place = field.In(message);
    // Asked before the kind, which for a repeated field is that of its items.
    if (field.isRepeated) reader.SetPosition(ReadItems(field, key, place, reader, allowance));
    else if (field.kind == FieldKind::Union) reader.SetPosition(ReadUnion(field, key, message, reader, allowance));
    else ReadValue(field, place, reader, allowance);
}

}
