#pragma once

#include "wire/codec/ByteWriter.h"
#include "wire/codec/Table.h"

namespace Korvane::ClientModels {

// What needs no code of its own in each message.
ByteWriter WriteNested(uint32_t number, const MessageTable& table, const void* message, ByteWriter writer);
ByteWriter WriteItems(const FieldTable& field, const void* list, ByteWriter writer);
ByteWriter WriteEntries(const FieldTable& field, const void* map, ByteWriter writer);
ByteWriter WriteUnion(const FieldTable& field, const void* message, ByteWriter writer);

// Whether a field holds something else than at first.
inline bool IsSet(const FieldTable& field, const void* value) {
    switch (field.kind) {
    case FieldKind::Int32:
    case FieldKind::UInt32:
    case FieldKind::SFixed32:
    case FieldKind::Enum: return As<int32_t>(value) != field.initial;
    case FieldKind::Int64: return As<int64_t>(value) != field.initial;
    case FieldKind::Bool: return As<bool>(value) != field.initial;
    case FieldKind::Float: return As<float>(value) != 0;
    case FieldKind::Double: return As<double>(value) != 0;
    case FieldKind::String:
    case FieldKind::Bytes: return !As<std::string>(value).empty();
    default: return false;
    }
}

template <FieldKind KIND>
void WriteValue(const FieldTable& field, const void* value, ByteWriter& writer) {
    if constexpr (KIND == FieldKind::Int32 || KIND == FieldKind::Enum) writer.WriteInt32(As<int32_t>(value));
    else if constexpr (KIND == FieldKind::Int64) writer.WriteInt64(As<int64_t>(value));
    else if constexpr (KIND == FieldKind::UInt32) writer.WriteUInt32(As<uint32_t>(value));
    else if constexpr (KIND == FieldKind::SFixed32) writer.WriteFixed(As<int32_t>(value));
    else if constexpr (KIND == FieldKind::Bool) writer.WriteFixed(As<bool>(value));
    else if constexpr (KIND == FieldKind::Float) writer.WriteFixed(As<float>(value));
    else if constexpr (KIND == FieldKind::Double) writer.WriteFixed(As<double>(value));
    else writer.WriteBytes(As<std::string>(value));
    writer.WriteKey({field.number, GetWire(KIND)});
}

template <const auto& FIELDS, size_t I>
void WriteField(const void* message, ByteWriter& writer) {
    constexpr const FieldTable& FIELD = FIELDS[I];
    const void* const place = FIELD.In(message);
    if constexpr (FIELD.isRepeated && FIELD.kind == FieldKind::Message) {
        if (!As<Engine::List<AnyMessage>>(place).empty()) writer = WriteItems(FIELD, place, writer);
    } else if constexpr (FIELD.isRepeated) {
        writer = WriteItems(FIELD, place, writer);
    } else if constexpr (FIELD.kind == FieldKind::Message) {
        const auto& nested = As<AnyMessage>(place);
        if (nested) writer = WriteNested(FIELD.number, *nested.GetTable(), nested.Get(), writer);
    } else if constexpr (FIELD.kind == FieldKind::Map) {
        writer = WriteEntries(FIELD, place, writer);
    } else if constexpr (FIELD.kind == FieldKind::Union) {
        if (As<AnyMessage>(place)) writer = WriteUnion(FIELD, message, writer);
    } else {
        if (FIELD.isRequired || IsSet(FIELD, place)) WriteValue<FIELD.kind>(FIELD, place, writer);
    }
}

template <const auto& FIELDS, size_t... I>
void WriteFields([[maybe_unused]] const void* message, ByteWriter& writer, std::index_sequence<I...>) {
    (WriteField<FIELDS, sizeof...(I) - 1 - I>(message, writer), ...);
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
