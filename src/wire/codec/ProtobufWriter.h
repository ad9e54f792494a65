/*
 * Chooses for each field whether and how it's written. WriteField handles lists, maps and unions
 * apart and leaves out single values that are neither required nor set; WriteValue then puts down
 * the value and, in front of it, the key. As the writer moves towards the start, whatever comes
 * first in the bytes must be written last.
 */
#pragma once

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

// The TWrite of every message.
char* WriteMessage(const MessageTable& table, const void* message, ByteWriter writer);

// What it's made of. These return where they stopped.
char* WriteFlags(const FieldTable& field, const Engine::List<bool>& flags, ByteWriter writer);
char* WriteEntries(const FieldTable& field, const void* map, ByteWriter writer);
char* WriteUnion(const FieldTable& field, const void* message, ByteWriter writer);

inline char* WriteNested(uint32_t number, const MessageTable& table, const void* message, ByteWriter writer) {
    // The size before and after the body gives its length. For field 3 with a body of 300 bytes,
    // the length AC 02 is written next and then the key 1A, so the bytes read 1A AC 02 and the
    // body.
    const size_t before = writer.GetSize();
    writer.SetPosition(table.write(table, message, writer));
    // The body may have used up the room reserved earlier, and the length and key need some.
    writer.Reserve();
    writer.WriteUInt32(static_cast<uint32_t>(writer.GetSize() - before));
    writer.WriteKey({number, Wire::LengthDelimited});
    return writer.GetPosition();
}

// Whether a value is sent although its field isn't required.
[[gnu::always_inline]] inline bool IsSet(const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::SFixed32:
    // An enumeration starts at -666 unless told otherwise, so its 0 is sent, whereas the 0 of a
    // plain number is left out.
    case FieldKind::Enum: return As<int32_t>(value) != field.initial;
    case FieldKind::Int64: return As<int64_t>(value) != field.initial;
    case FieldKind::Bool: return As<bool>(value) != field.initial;
    // Negative zero equals 0 and is left out; NaN differs from it and is sent.
    case FieldKind::Float: return As<float>(value) != 0;
    case FieldKind::Double: return As<double>(value) != 0;
    case FieldKind::String:
    case FieldKind::Bytes: return !As<std::string>(value).empty();
    case FieldKind::Message: return static_cast<bool>(As<AnyMessage>(value));
    default: return true;
    }
}

// Writes one value of the field's kind and its key.
[[gnu::always_inline]] inline void WriteValue(const FieldTable& field, const void* value, ByteWriter& writer) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::Enum: writer.WriteInt32(As<int32_t>(value)); break;
    case FieldKind::Int64: writer.WriteInt64(As<int64_t>(value)); break;
    case FieldKind::UInt32: writer.WriteUInt32(As<uint32_t>(value)); break;
    case FieldKind::SFixed32: writer.WriteFixed(As<int32_t>(value)); break;
    // A bool is one byte of 0 or 1, which is also its varint, so it fits the Varint key that
    // GetWire gives it.
    case FieldKind::Bool: writer.WriteFixed(As<bool>(value)); break;
    case FieldKind::Float: writer.WriteFixed(As<float>(value)); break;
    case FieldKind::Double: writer.WriteFixed(As<double>(value)); break;
    case FieldKind::String:
    case FieldKind::Bytes: writer.WriteBytes(As<std::string>(value)); break;
    default:
        writer.SetPosition(WriteNested(field.number, field.Of<MessageTable>(), As<AnyMessage>(value).Get(), writer));
        // WriteNested has written the key already; going on would write a second one.
        return;
    }
    writer.WriteKey({field.number, GetWire(field.kind)});
}

inline char* WriteItems(const FieldTable& field, Items items, ByteWriter writer) {
    const size_t size = field.list->itemSize;
    const char* const first = static_cast<const char*>(items.first);
    // Each item carries its own key, and a key with a number takes at most 12 bytes.
    writer.Reserve(12 * items.count);
    for (const char* item = first + items.count * size; item > first;) {
        item -= size;
        // Empty messages in a list are left out, so the reader gets a shorter list.
        if (field.kind != FieldKind::Message || As<AnyMessage>(item)) WriteValue(field, item, writer);
    }
    writer.Reserve();
    return writer.GetPosition();
}

[[gnu::always_inline]] inline void WriteField(const FieldTable& field, const void* message, ByteWriter& writer) {
    const void* const place = field.In(message);
    // Has to come first: a list of booleans has no ListAccess, and the next branch would go
    // through a null pointer.
    if (field.isRepeated && field.kind == FieldKind::Bool) {
        writer.SetPosition(WriteFlags(field, As<Engine::List<bool>>(place), writer));
    } else if (field.isRepeated) {
        const Items items = field.list->getItems(place);
        if (items.count) writer.SetPosition(WriteItems(field, items, writer));
    } else if (field.kind == FieldKind::Map) {
        writer.SetPosition(WriteEntries(field, place, writer));
    } else if (field.kind == FieldKind::Union) {
        // A union without a member is left out whatever its selector says.
        if (As<AnyMessage>(place)) writer.SetPosition(WriteUnion(field, message, writer));
    } else if (field.isRequired || IsSet(field, place)) {
        WriteValue(field, place, writer);
    }
}

}
