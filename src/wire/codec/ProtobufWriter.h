#pragma once

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

inline void WriteNested(const MessageTable& table, const void* message, ByteWriter& writer) {
    const size_t before = writer.GetSize();
    writer = table.write(message, writer);
    writer.Reserve();
    writer.WriteUInt32(static_cast<uint32_t>(writer.GetSize() - before));
}

// What needs no code of its own in each message.
ByteWriter WriteItems(const FieldTable& field, const void* list, ByteWriter writer);
ByteWriter WriteEntries(const FieldTable& field, const void* map, ByteWriter writer);
ByteWriter WriteUnion(const FieldTable& field, const void* message, ByteWriter writer);

// Whether a field holds something else than at first.
inline bool IsSet(const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::Enum: return As<int32_t>(value) != field.initial;
    case FieldKind::UInt32:
    case FieldKind::SFixed32: return As<int32_t>(value) != 0;
    case FieldKind::Int64: return As<int64_t>(value) != 0;
    case FieldKind::Bool: return As<bool>(value);
    case FieldKind::Float: return As<float>(value) != 0;
    case FieldKind::Double: return As<double>(value) != 0;
    case FieldKind::String:
    case FieldKind::Bytes: return !As<std::string>(value).empty();
    default: return false;
    }
}

inline void WriteValue(const FieldTable& field, const void* value, ByteWriter& writer) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::Enum: writer.WriteInt32(As<int32_t>(value)); break;
    case FieldKind::Int64: writer.WriteInt64(As<int64_t>(value)); break;
    case FieldKind::UInt32: writer.WriteUInt32(As<uint32_t>(value)); break;
    case FieldKind::SFixed32: writer.WriteFixed(As<int32_t>(value)); break;
    case FieldKind::Bool: writer.WriteFixed(As<bool>(value)); break;
    case FieldKind::Float: writer.WriteFixed(As<float>(value)); break;
    case FieldKind::Double: writer.WriteFixed(As<double>(value)); break;
    case FieldKind::String:
    case FieldKind::Bytes: writer.WriteBytes(As<std::string>(value)); break;
    case FieldKind::Message: WriteNested(field.Of<MessageTable>(), value, writer); break;
    default: break;
    }
    writer.WriteKey({field.number, GetWire(field.kind)});
}

inline void WriteField(const FieldTable& field, const void* message, ByteWriter& writer) {
    const void* const place = field.In(message);
    if (field.isRepeated) {
        if (!field.list || field.list->getItems(place).count) writer = WriteItems(field, place, writer);
    } else if (field.kind == FieldKind::Message) {
        if (const void* const nested = field.Of<MessageTable>().get(place)) WriteValue(field, nested, writer);
    } else if (field.kind == FieldKind::Map) {
        if (field.Of<MapTable>().getEntries(place).count) writer = WriteEntries(field, place, writer);
    } else if (field.kind == FieldKind::Union) {
        if (As<AnyMessage>(place)) writer = WriteUnion(field, message, writer);
    } else if (field.isRequired || IsSet(field, place)) {
        WriteValue(field, place, writer);
    }
}

template <const auto& FIELDS, size_t... I>
void WriteFields(const void* message, ByteWriter& writer, std::index_sequence<I...>) {
    (WriteField(FIELDS[sizeof...(I) - 1 - I], message, writer), ...);
}

// The TWrite of a message, with code of its own like ReadMessage.
template <const auto& FIELDS>
[[gnu::noinline, gnu::flatten]] ByteWriter WriteMessage(const void* message, ByteWriter writer) {
    static_assert(std::size(FIELDS) * 12 <= ByteWriter::RESERVED, "a key and a number take 12 bytes");
    writer.Reserve();
    WriteFields<FIELDS>(message, writer, FieldIndices<FIELDS>());
    return writer;
}

}
